#include "tests/support/War.h"

// Wars by the rules that players get, with all their tribes, units and buildings.

namespace real_war_test {

static const bool IS_REAL = [] {
    SmallWorld::folder = "assets/rules";
    return true;
}();

TEST(RealWar, NeverGetsOutOfStep)
{
    ASSERT_TRUE(IS_REAL);
    FightWars({51, 79, 94, 98, 105, 109}, 2);
    FightWars({VersionManager::GAME_VERSION}, 10);
}

} // namespace real_war_test
