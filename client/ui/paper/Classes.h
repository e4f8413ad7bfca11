#pragma once

/// Tells templates the names of all that the kit is made of: paper, buttons, lists, widgets, popups and the curtain.
void KnowKit();
