#pragma once

/// Tells templates the classes of what lies over the map during a match, and of the notices of every scene.
void KnowHud();
