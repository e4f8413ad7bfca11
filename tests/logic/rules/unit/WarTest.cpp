/*
 * Hands FightWars five fixed versions and whatever GAME_VERSION currently is.
 */
#include "tests/support/War.h"

namespace war_test {

TEST(War, NeverGetsOutOfStep) { FightWars({51, 82, 98, 101, 108, VersionManager::GAME_VERSION}, 2); }

} // namespace war_test
