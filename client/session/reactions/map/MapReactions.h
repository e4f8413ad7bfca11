#pragma once

#include "client/session/reactions/ReactionManager.h"

/// The reactions that play on the map itself. A reaction sees the state after its action, and the views as they were before it: who
/// has fallen is in its view alone, and who moves still stands on the tile that it left.
ReactionManager::Table MapReactions();

// Its rows, a file for each theme.
ReactionManager::Table CombatReactions();
ReactionManager::Table ImprovementReactions();
ReactionManager::Table MovementReactions();
ReactionManager::Table KillReactions();
ReactionManager::Table GrowthReactions();
ReactionManager::Table FreezeAndHealReactions();
ReactionManager::Table TrainingReactions();
ReactionManager::Table RevealReactions();
ReactionManager::Table TileUpdateReactions();
