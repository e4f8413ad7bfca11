#pragma once

/// Tells templates the names of the menus and their parts.
void KnowMenus();
