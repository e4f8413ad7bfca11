/*
 * Plays a session through simulated keys and map choices, then looks at the popups and the match
 * state. The fixture opens the match, and each test alternates input with running frames. One test
 * follows the popup that asks to end the turn, the other a bunny across leaving and resuming.
 */
#include "client/hud/HudScreen.h"
#include "logic/model/map/MapDataExtensions.h"
#include "tests/client/input/HandsTest.h"
#include "tests/support/GameTest.h"

namespace played_match_test {

/// What hands do that takes a session to show.
class PlayedMatch : public GameTest {
protected:
    PlayedMatch() { OpenMatch(); }

    void Strike(Key key)
    {
        for (const bool isDown : {true, false}) {
            Puppet::PressKey(key, isDown);
            Run(1.0 / 60);
        }
        Run(0.6);
    }
    void Choose(WorldCoordinates tile)
    {
        const Task<> task = Hands::Choose(Hand::Mouse, tile);
        RunUntil([&] { return task.IsDone(); });
    }
    static bool AsksToEndTurn() { return PopupManager::IsPopupShowing<BasicPopup>(HudScreen::END_TURN_POPUP_ID); }

    // Being a member, it is built before the constructor's body opens the match and outlives the
    // test body.
    OpenHands hands;
};

TEST_F(PlayedMatch, ReturnAsksToEndTheTurnUnlessSomethingElseTakesIt)
{
    const auto turn = Match().CurrentTurn;
    Choose(GameManager::LocalPlayer()->startTile);
    Strike(Key::Return);
    EXPECT_FALSE(AsksToEndTurn()) << "something is selected";
    ClientInteraction::Current()->ClearSelection();

    PopupManager::GetBasicPopup({"News", "", {{"buttons.ok", PopupButtonData::States::Selected}}}).Show();
    Run(1);
    Strike(Key::Return);
    EXPECT_FALSE(PopupManager::PopupShowing()) << "it has closed the popup, and done no more";

    for (const Key key : {Key::Return, Key::Four}) {
        Strike(key);
        ASSERT_TRUE(AsksToEndTurn());
        // Return comes first and is answered with Escape, so the turn stays as it was. Four is
        // answered with Return, which ends the turn. That order lets both passes compare with the
        // same starting turn.
        Strike(key == Key::Four ? Key::Return : Key::Escape);
        Idle();
        EXPECT_FALSE(AsksToEndTurn());
        EXPECT_EQ(Match().CurrentTurn, turn + (key == Key::Four));
    }
}

TEST_F(PlayedMatch, TheBunnyIsStillThereWhenTheMatchIsTakenUpAgain)
{
    const auto isOwnEmptyLand = [](const TileData& tile) { return tile.owner == 1 && !tile.unit && !tile.IsWater(); };
    const WorldCoordinates lawn = std::ranges::find_if(Match().Map.tiles, isOwnEmptyLand)->coordinates;
    // Finds the tile by its coordinates on each call, so the check also works on the state present
    // after resuming.
    const auto hasBunny = [&] {
        const Held<UnitState>& unit = MapDataExtensions::GetTile(Match().Map, lawn)->unit;
        return unit && unit->type == UnitData::Type::Bunny;
    };
    for (int knock = 0; knock < 18; ++knock) Choose(lawn);
    ASSERT_TRUE(hasBunny());

    Leave();
    Manager().ResumeSingleplayerGame();
    Idle();
    EXPECT_TRUE(hasBunny());
}

} // namespace played_match_test
