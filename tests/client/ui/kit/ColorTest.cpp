/*
 * Checks the ways between colours, packed numbers and hex text, and a player's colour.
 */
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/model/players/PlayerState.h"

TEST(Colors, AreKeptAsNumbers)
{
    EXPECT_EQ(ColorUtil::ColorToInt(WHITE), ColorUtil::WhiteInt);
    // 0.5 * 255 is 127.5, which is cut to 127, or 7F, and not rounded up to 80.
    EXPECT_EQ(ColorUtil::ColorToHex({0.5f, 0.5f, 0.5f}), "7F7F7F");
    EXPECT_EQ(ColorUtil::ColorToHex(BLACK), "000000");
    EXPECT_EQ(ColorUtil::ColorToHex(ColorConstants::red), "FF3300");
    PlayerState player;
    player.color = 0x7F0099FF; // what lies above the colour does not count
    EXPECT_EQ(ClientPlayerExtensions::GetPlayerColor(player), ColorConstants::blue);
    // Each of the 256 greys has to survive the way there and back, so no channel may lose a step.
    for (int32_t part = 0; part < 256; ++part)
        EXPECT_EQ(ColorUtil::ColorToInt(ColorUtil::ColorFromInt(part * 0x010101)), part * 0x010101);
}
