#pragma once

/// Tells templates the classes of friends, profiles and the choice of who plays.
void KnowPeople();
