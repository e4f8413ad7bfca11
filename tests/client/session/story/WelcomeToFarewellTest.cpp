// The welcome, the questions that a match asks, and its end.

#include "base/SubtractiveRandom.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/events/GameEvents.h"
#include "client/hud/rewards/CommandTriggerUIUtils.h"
#include "client/hud/rewards/IconRewardPopup.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/input/cursor/SnapSearch.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/tiles/Tile.h"
#include "client/session/reactions/story/Story.h"
#include "logic/diplomacy/MeetAction.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/player/ExploreAction.h"
#include "logic/turns/EndTurnCommand.h"
#include "stage/system/Preferences.h"
#include "tests/client/session/story/StoryTest.h"
#include "tools/match/prepared/Rehearsal.h"

namespace welcome_to_farewell_test {

// Plays prepared matches frame by frame and checks the popups a player meets, from the welcome to
// the winner. The tests open a match, push or play an event, let time run until a popup is up, and
// answer it or escape from it before they look at texts, camera, music or match state.
// OpenWithWelcome() stops once the level is loaded and the session is in its recap, so the welcome
// itself is still to come.
struct WelcomeToFarewellTest : StoryTest {
    void OpenWithWelcome(std::string mode)
    {
        Manager();
        PreparedMatch::Make({"42", "--players", "2", "--mode", mode, "--welcome"}).Open();
        RunUntil([this] { return Manager().IsLevelLoaded() && Session().IsRecap(); });
    }
    static bool IsMusicUp() { return AudioManager::GetAudioSource(AudioManager::AudioSourceTypes::TribeMusic)->volume > 0; }
    static TileData& Capital() { return *MapDataExtensions::GetTile(Match().Map, Match().GetPlayer(1).startTile); }
    /// Whatever comes before it is read and closed.
    RewardPopup& Reward()
    {
        // Idle() runs before each look, since closing one popup may bring up the next. The loop
        // also ends when nothing is open, so a reward has to be due when this is called.
        for (Idle(); Popup() && !PopupManager::IsPopupShowing<RewardPopup>(); Idle()) Answer();
        return dynamic_cast<RewardPopup&>(*Ref(Popup()));
    }
};

TEST_F(WelcomeToFarewellTest, TheMatchBeginsWhenTheWelcomeHasBeenRead)
{
    int starts = 0;
    const auto hears = GameEvents::OnMatchStart.Add(Manager(), [&] { ++starts; });
    OpenWithWelcome("glory");
    // RunUntil() gives back frames, 60 to the second: the welcome is up about 162 frames after the
    // recap is reached.
    EXPECT_NEAR(RunUntil([] { return Popup(); }) / 60.0, 2.7, 0.2);
    EXPECT_TRUE(IsTold("gamemode.glory.description"));
    EXPECT_THAT(Popup()->Description(), testing::HasSubstr("10,000"));
    EXPECT_FALSE(InputManager::IsEnabled(InputType::Camera));
    EXPECT_EQ(starts, 0);
    EXPECT_TRUE(IsMusicUp());
    Escape();
    EXPECT_EQ(starts, 1);
    AnswerAll();
    Run(1.1);
    EXPECT_FALSE(IsMusicUp());
    EXPECT_TRUE(InputManager::IsEnabled(InputManager::GameInputs));
}

TEST_F(WelcomeToFarewellTest, AWelcomeThatIsLeftInMidGlideNeverShows)
{
    OpenWithWelcome("perfection");
    // The welcome needs about 2.7 seconds to come up, so after 1.5 the match is left while it is
    // still on its way. The 240 frames below make 4 seconds, well past the moment at which it
    // would have shown.
    Run(1.5);
    GameManager::ReturnToMenu();
    for (int frame = 0; frame < 240; ++frame, Run(1.0 / 60)) ASSERT_FALSE(Popup());
    EXPECT_TRUE(InputManager::IsEnabled(InputManager::GameInputs));
}

TEST_F(WelcomeToFarewellTest, ATurnBeginsWhereOnesPeopleAreUnlessThePlayerHasGoneElsewhere)
{
    // The rounds differ in who moves the camera to the other player's start: first the match, to
    // show an exploration, then the player. Only in the first may the next turn bring it home.
    for (const bool isByHand : {false, true}) {
        OpenMatch({"42", "--players", "2", "--size", "20"});
        const Tile& home = *MapRenderer::Current()->GetTileInstance(Match().GetPlayer(1).startTile);
        const Tile& foreign = *MapRenderer::Current()->GetTileInstance(Match().GetPlayer(2).startTile);
        if (isByHand)
            CameraController::Instance()->CenterOnPosition(foreign.Position(), 0, {}, true);
        else
            Begin<ExploreAction>(uint8_t(1), foreign.Coordinates()); // the match shows it
        AnswerAll();
        UIManager::Instance->ShowScreen(Screens::TechTree);
        Run(0.1);
        UIManager::Instance->OnBack();
        Run(0.1);
        // Home has to be out of sight by now, also after another screen has come and gone, or the
        // last check would hold without any move of the camera.
        ASSERT_FALSE(SnapSearch::IsOnScreen(home));
        Session().SendCommand(std::make_shared<EndTurnCommand>(1));
        AnswerAll();
        EXPECT_EQ(SnapSearch::IsOnScreen(home), !isByHand);
    }
}

TEST_F(WelcomeToFarewellTest, ATownThatGrowsTwiceAsksTwiceAlsoWhenTheMatchIsOpenedAnew)
{
    OpenMatch();
    // Four people are queued and the fifth is begun, enough for the town to grow two levels and so
    // to owe two choices.
    for (int person = 0; person < 4; ++person)
        PushAction<IncreasePopulationAction>(Match(), 1, Capital().coordinates, Capital().coordinates, 0);
    Begin<IncreasePopulationAction>(1, Capital().coordinates, Capital().coordinates, 0);
    Idle();
    EXPECT_THAT(Reward().Rewards(), testing::ElementsAre(CityReward::Workshop, CityReward::Explorer));
    // Escape() puts the question off without answering it, so it can be called up again, as one
    // popup and not two.
    Escape();
    EXPECT_TRUE(CommandTriggerUIUtils::TryShowNextCommandTrigger());
    EXPECT_EQ(PopupManager::OpenPopups().size(), 1);
    Answer();
    Idle();
    EXPECT_THAT(Reward().Rewards(), testing::ElementsAre(CityReward::CityWall, CityReward::Resources));

    // The second choice is still open when the match is left and has to be asked again after it is
    // resumed. Button 1 is Resources; Workshop comes from the Answer() above, which takes the
    // first reward.
    Leave();
    Manager().ResumeSingleplayerGame();
    RunUntil([] { return Popup(); });
    Reward().RewardButtons().at(1)->OnButtonClicked();
    AnswerAll();
    EXPECT_THAT(Capital().improvement->rewards, testing::ElementsAre(CityReward::Workshop, CityReward::Resources));
}

TEST_F(WelcomeToFarewellTest, WhoGrowsAGiantReadsItsNumbersAndWhoHasNoRoomForIt)
{
    OpenMatch();
    TileData& town = Capital();
    town.improvement->level = 5;
    // Each call sets the popup's data anew, so the text follows the map as it stands at that
    // moment.
    const auto describe = [&] {
        RewardPopup& popup = PopupManager::GetRewardPopup();
        popup.SetData(Match().GetPlayer(1), town, {CityReward::Park, CityReward::SuperUnit}, RewardPopup::PopupType::CityLevelUp,
                      false);
        return popup.Description();
    };
    // This unit is put on the other tiles further down. If it were null, they would stay free and
    // the last check would fail.
    ASSERT_TRUE(town.unit);
    EXPECT_TRUE(Reads(describe(), "world.unit.numbers"));
    EXPECT_FALSE(Reads(describe(), "world.unit.noroom"));
    for (TileData& tile : Match().Map.tiles)
        if (&tile != &town) tile.unit = town.unit;
    EXPECT_TRUE(Reads(describe(), "world.unit.noroom"));
}

TEST_F(WelcomeToFarewellTest, OnlyWhoLivesOnIsCalledToTakeTheirCapitalBack)
{
    OpenMatch();
    for (const bool livesOn : {true, false}) {
        // The new owner stays, so the round in which player 1 lives on has to come first.
        if (!livesOn) Capital().owner = 2;
        Rehearsal::Play("TakeCapital", 2, 1);
        RunUntil([] { return Popup(); });
        EXPECT_TRUE(IsTold("wcontroller.capital.lost.description"));
        EXPECT_EQ(IsTold("wcontroller.capital.lost.alive"), livesOn);
        Answer();
    }
}

TEST_F(WelcomeToFarewellTest, AMeetingNamesWhatItPays)
{
    OpenMatch();
    Match().GetPlayer(2).score = 2500;
    const int32_t before = Match().GetPlayer(1).Currency();
    Begin<MeetAction>(1, 2, Capital().coordinates);
    Idle();
    EXPECT_TRUE(IsTold("wcontroller.meet.tribe.distant"));
    // The text is copied while its popup is open, because Escape() closes it and another takes its
    // place.
    const std::string named = dynamic_cast<IconRewardPopup&>(*Popup()).rewardButton->textInContainer->text;
    Escape();
    ASSERT_TRUE(Popup());
    EXPECT_TRUE(IsMusicUp());
    AnswerAll();
    Run(1.1);
    EXPECT_FALSE(IsMusicUp());
    EXPECT_EQ(named, "7");
    EXPECT_EQ(Match().GetPlayer(1).Currency() - before, 7);
}

TEST_F(WelcomeToFarewellTest, PeaceIsAskedForOnceAndNotByTheDead)
{
    OpenMatch({"42", "--players", "3", "--size", "14"});
    for (TileData& tile : Match().Map.tiles) tile.SetExplored(1, true);
    Rehearsal::Play("AskPeace", 2, 1);
    EXPECT_FALSE(Popup()) << "The camera is on its way";
    CommandTriggerUIUtils::TryShowNextCommandTrigger();
    Run(1);
    Escape();
    ASSERT_TRUE(IsTold("diplomacy.peacetreaty.description"));
    AnswerAll();
    EXPECT_EQ(PlayerDiplomacyExtensions::GetRelation(Match().GetPlayer(1), 2).State, DiplomacyRelationState::Peace);

    // With its tiles handed to player 2, player 3 owns none and counts as dead. Its request must
    // neither open a popup nor stay among the pending triggers, where it could come up later.
    for (TileData& tile : Match().Map.tiles)
        if (tile.owner == 3) tile.owner = 2;
    Rehearsal::Play("AskPeace", 3, 1);
    Idle();
    EXPECT_FALSE(Popup());
    EXPECT_THAT(Match().pendingCommandTriggers, testing::IsEmpty());
}

TEST_F(WelcomeToFarewellTest, WhoHasResignedFromAnOnlineMatchIsNotItsWinnerHoweverFarAhead)
{
    OpenMatch({"42", "--players", "2", "--mode", "perfection"});
    GameSettings& settings = Match().Settings;
    settings.gameType = GameType::Multiplayer;
    settings.rulesGameMode = GameMode::Custom;
    settings.rules.TurnLimit = 0;
    // Player 2 is far ahead and is even the one for whom the win is played, yet its resignation
    // rules it out, so the text names player 1.
    Match().GetPlayer(2).score = 100'000;
    Match().GetPlayer(2).resignedAtCommandIndex = 1;
    Rehearsal::Play("Win", 2, 1);
    RunUntil([] { return Popup(); });
    EXPECT_EQ(Popup()->Description(), Localization::Get("endscreen.winner", Story::RulerName(1)));
}

TEST_F(WelcomeToFarewellTest, AMatchIsPlayedFromItsWelcomeToItsWinner)
{
    OpenWithWelcome("domination");
    GameManager::debugAutoPlayLocalPlayer = true;
    // The fixed seed makes the choice between answering and escaping the same in each run.
    SubtractiveRandom random(1);
    std::string lastWords;
    for (int frame = 0; !Session().IsSessionEnded(); ++frame) {
        // The bound turns a match that is stuck into a failure that tells what is under way.
        ASSERT_LT(frame, 50'000) << WhatIsUnderWay();
        ASSERT_LE(PopupManager::OpenPopups().size(), 1);
        if (Popup()) {
            lastWords = Popup()->Description();
            // A popup that cannot be skipped is answered without a draw. For the others the draw
            // decides, so both ways out are tried.
            Popup()->IsUnskippable || random.Next(2) == 0 ? Answer() : Escape();
        }
        Run(0.25, 4);
    }
    EXPECT_TRUE(Reads(lastWords, "gamemode.domination.win") || Reads(lastWords, "gamemode.domination.loss")) << lastWords;
    EXPECT_EQ(Preferences::GetInt("LocalPlayedGames"), 1);
    Run(3);
    EXPECT_TRUE(Pump().IsProcessing()) << "It stays on the end";
    Pump().Pause();
    EXPECT_TRUE(Pump().IsPaused());
}

} // namespace welcome_to_farewell_test
