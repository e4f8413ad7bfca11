#pragma once

/// Tells templates the names of the hub, its list, its rows and its popups.
void KnowMatches();
