/*
 * Hands FightWars six fixed versions, the last being 111.
 */
#include "tests/support/War.h"

TEST(War, NeverGetsOutOfStep) { FightWars({51, 82, 98, 101, 108, 111}, 2); }
