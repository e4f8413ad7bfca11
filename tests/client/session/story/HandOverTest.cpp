// Friends at one device.

#include "client/core/events/GameEvents.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/session/reactions/ReactionManager.h"
#include "client/session/reactions/story/PassPlayerReaction.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/turns/EndTurnCommand.h"
#include "stage/canvas/text/Label.h"
#include "tests/client/hud/HudTest.h"
#include "tests/client/session/story/StoryTest.h"
#include "tools/match/play/MatchRunner.h"

#include <numeric>

namespace hand_over_test {

// Fixture for a match that several people play in turn at one device. Its helpers tell two states
// of the curtain apart: standing, when the overlay is active and something waits for an answer,
// and closing, when it is no longer active but its screen is still the current one.
struct HandOverTest : StoryTest {
    void Open() { OpenMatch({"42", "--players", "4", "--people", "3", "--size", "14", "--welcome"}); }

    static bool IsAtCurtain() { return HotSeatOverlay::IsActive() && WhatAsksThePerson(); }
    // Stops at the curtain of the next person and does not answer it, so a test can look at that
    // moment. Call Answer() or AnswerAll() to go on playing.
    void PassOn()
    {
        Session().SendCommand(std::make_shared<EndTurnCommand>(Match().CurrentPlayer()));
        RunUntil(&IsAtCurtain);
    }

    static bool IsCurtainClosing()
    {
        return !HotSeatOverlay::IsActive() && UIManager::Instance->CurrentScreen() == Screens::HotSeatOverlay;
    }
    // Takes the text of every label below the bar, so two snapshots differ as soon as one counter
    // has moved.
    static std::vector<std::string> NumbersOfBar()
    {
        std::vector<std::string> texts;
        for (const Label* const label : ResourceBar::GetInstance()->object.Below<Label>()) texts.push_back(label->text);
        return texts;
    }

    // Compares the bar with the local wallet of the player, not with the match state. A debt is
    // shown as nothing: a currency of -3 must read as 0.
    static void ExpectWalletOf(uint8_t playerId)
    {
        const ResourceBar& bar = *ResourceBar::GetInstance();
        if (!bar.IsOn()) return; // before the first welcome has been read
        const ResourceManager::LocalWallet& wallet = ResourceManager::GetWallet(playerId);
        ASSERT_EQ(bar.scoreContainer->amountLabel->text, LocalizationUtils::FormatNumber(wallet.score));
        ASSERT_EQ(bar.currencyContainer->amountLabel->text, LocalizationUtils::FormatNumber(std::max(0, wallet.currency)));
    }

    /// No tile lies open, and no unit is drawn, where that player has never been.
    static void ExpectOnlySeenBy(uint8_t playerId)
    {
        // A failed ASSERT leaves just the function it stands in. That is why the nested call
        // below, and the call in the long match, are wrapped in ASSERT_NO_FATAL_FAILURE.
        ASSERT_EQ(GameManager::LocalPlayer()->Id, playerId);
        ASSERT_NO_FATAL_FAILURE(ExpectWalletOf(playerId));
        for (const TileData& data : Match().Map.tiles) {
            const Tile& tile = *MapRenderer::Current()->GetTileInstance(data.coordinates);
            if (data.GetExplored(playerId)) continue;
            // Runs only when an assertion fails. CurrentCommand counts from one, so after command
            // 5 the text shows CommandStack[4].
            const auto where = [&] {
                return Format("{0} after command {1}, {2}", data.coordinates, Match().CurrentCommand,
                              *Match().CommandStack[Match().CurrentCommand - 1]);
            };
            ASSERT_TRUE(tile.fogOfWarRenderer->object.IsActive()) << where();
            const Unit* const unit = tile.GetUnit();
            ASSERT_FALSE(unit && unit->GetVisible() && !unit->IsUnderWay()) << where(); // one may walk into the clouds
        }
    }
};

TEST_F(HandOverTest, EachSeesWhatTheOthersDidSinceTheirTurnAndNothingThatIsTheirs)
{
    Open();
    std::vector<uint16_t> recapped;
    // Notes the number of each command that is executed during a recap, in order, to be compared
    // with what the holder has missed.
    const auto hears = GameEvents::OnCommandExecuted.Add(Manager(), [&] {
        if (Session().IsRecap()) recapped.push_back(Match().CurrentCommand);
    });
    std::map<uint8_t, uint16_t> seen; // commands, up to the end of each one's turn
    uint8_t holder = 0;
    size_t commandsAtStart = 0;
    int handOvers = 0;
    // Each pass does at most one thing: answer the curtain, answer a popup or give one order. The
    // frame limit turns a match that is stuck into a failure that names what is under way.
    for (int frame = 0; Match().CurrentTurn < 15 && !Session().IsSessionEnded(); ++frame, Run(0.2, 5)) {
        ASSERT_LT(frame, 30'000) << WhatIsUnderWay();
        if (!HotSeatOverlay::IsActive()) ASSERT_NO_FATAL_FAILURE(ExpectOnlySeenBy(holder));
        if (IsAtCurtain() && !Pump().IsSimulating()) {
            EXPECT_FALSE(InputManager::IsEnabled(InputType::Map) || InputManager::IsEnabled(InputType::Camera));
            // Holder and stack size are read before the answer, because the answer sets off the
            // recap. The list is emptied here for the same reason: later it would lose commands
            // already recapped.
            holder = Match().CurrentPlayer();
            commandsAtStart = Match().CommandStack.size();
            recapped.clear();
            ++handOvers;
            Answer();
            RunUntil([] { return !HotSeatOverlay::IsActive(); });
            // Waits until the new holder can act or is asked something. HasFailure() ends the
            // wait, since a failed EXPECT inside the condition would not stop it.
            RunUntil([] {
                EXPECT_FALSE(NotificationManager::GetCurrentAlert()) << "The one before is not waited for";
                return WhatIsUnderWay().empty() || Popup() || HasFailure();
            });
        } else if (Popup()) {
            Answer();
        } else if (WhatIsUnderWay().empty() && !Pump().IsPaused()) {
            // True until the holder's first order of this turn has joined the stack, which is when
            // the recap is complete and can be judged.
            if (Match().CommandStack.size() == commandsAtStart) {
                // If the holder's last turn ended with command 11 and the stack now holds 14, the
                // recap must be 12, 13, 14, in this order and without repeats. Someone who has not
                // played yet has a seen value of 0 and must be shown everything from command 1.
                std::vector<uint16_t> unseen(commandsAtStart - seen[holder]);
                std::iota(unseen.begin(), unseen.end(), seen[holder] + 1);
                ASSERT_EQ(recapped, unseen) << "player " << int(holder) << " in turn " << Match().CurrentTurn;
            }
            const std::shared_ptr<CommandBase> command = MatchRunner(Match()).ChooseCommand();
            // Counts the order about to be sent, so it has to come before SendCommand. Each order
            // overwrites the last, and the value that stays is that of the one that ended the
            // turn.
            seen[holder] = static_cast<uint16_t>(Match().CommandStack.size() + 1);
            Session().SendCommand(command);
        }
    }
    // Three people over fourteen turns make 42 hand-overs. A match that ended early would have
    // tested too little.
    EXPECT_GE(handOvers, 40);
}

TEST_F(HandOverTest, NothingFliesOrIsCountedWhileTheCurtainCloses)
{
    Open();
    AnswerAll();
    // Sets a gain of 9 going for player 1 shortly before the turn ends, so that there is something
    // that could still move while the curtain closes.
    ResourceManager::AddResourceOfTypeToResourceBar(1, WalletType::Currency, 9, Match().GetPlayer(1).startTile);
    Run(0.8);
    Session().SendCommand(std::make_shared<EndTurnCommand>(1));
    RunUntil(&IsCurtainClosing);
    const std::vector<std::string> numbers = NumbersOfBar();
    // Compares the bar with the first closing frame on every step until the closing is over, or
    // until one comparison has failed.
    RunUntil([&] {
        if (!IsCurtainClosing()) return true;
        EXPECT_EQ(NumbersOfBar(), numbers);
        EXPECT_FALSE(WorldIconContainer::HasActiveScoreAnimation());
        return HasFailure();
    });
    AnswerAll();
    // The gain given to player 1 must not have ended up in the wallet of player 2.
    EXPECT_EQ(ResourceManager::GetWallet(2).currency, Match().GetPlayer(2).Currency());
}

TEST_F(HandOverTest, ASecondPressAPressDuringAnAbortAndLeavingAtTheCurtainLoseNothing)
{
    Open();
    AnswerAll();
    PassOn();
    // The cast to a reference throws if something other than the overlay is asking, so the test
    // cannot press a wrong button.
    UIButtonBase& start = *dynamic_cast<HotSeatOverlay&>(*WhatAsksThePerson()).startButton;
    // Two presses with no frame between them, as in a double click.
    start.OnButtonClicked();
    start.OnButtonClicked();
    AnswerAll();
    EXPECT_EQ(GameManager::LocalPlayer()->Id, 2);
    // The count is 2 here and 3 after one more end of turn, so a command that ran twice would
    // show.
    EXPECT_EQ(Match().CurrentCommand, 2);

    PassOn();
    // The id is read while the session is still there, since Escape at the curtain leaves the
    // match.
    const Guid id = Session().CurrentGameId();
    Escape();
    Idle();
    EXPECT_FALSE(Manager().IsLevelLoaded());
    Manager().ResumeHotseatGame(id);
    Idle();
    ASSERT_TRUE(IsAtCurtain());

    // The press now meets a pump that was just aborted. After the reset the curtain has to stand
    // again, still waiting for player 3.
    Pump().AbortExecution();
    Answer();
    Session().ResetGameState(StateUpdateReason::StateReset);
    Run(1);
    ASSERT_TRUE(IsAtCurtain());
    AnswerAll();
    ExpectOnlySeenBy(3);
    EXPECT_EQ(Match().CurrentPlayer(), 3);
    EXPECT_EQ(Match().CurrentCommand, 3);
    EXPECT_TRUE(InputManager::IsEnabled(InputManager::GameInputs));
}

TEST_F(HandOverTest, WhoeverEndsATurnBeforeTheCurtainIsOpenPassesTheDeviceOn)
{
    Open();
    AnswerAll();
    const Guid id = Session().CurrentGameId();
    // Twenty rounds, each pressing start and then ending the turn a little later: at once, after 2
    // frames, after 4, up to 38. This covers the moments at which the curtain is still opening.
    for (int frames = 0; frames < 40; frames += 2) {
        Leave(); // in the middle of the turn
        Manager().ResumeHotseatGame(id);
        Idle();
        ASSERT_TRUE(IsAtCurtain());
        const uint8_t player = Match().CurrentPlayer();
        Answer();
        Run(frames / 60.0);
        // Offers the order again on each step until the session accepts it.
        RunUntil([&] { return Session().GiveOrder(std::make_shared<EndTurnCommand>(player)); }, 120);
        // The player has to be another one, as the curtain just answered could otherwise satisfy
        // the wait.
        RunUntil([&] { return IsAtCurtain() && Match().CurrentPlayer() != player; }, 600);
        AnswerAll();
    }
}

TEST_F(HandOverTest, EachBeginsAtHomeWithNothingOfTheLastPlayerInSight)
{
    Open();
    AnswerAll();
    // Looks up the local player on each call, so the same check serves whoever holds the device.
    const auto isAtHome = [] {
        const PlayerState& player = *GameManager::LocalPlayer();
        const Vec2 home = MapRenderer::Current()->GetTileInstance(player.startTile)->Position();
        return (CameraController::Instance()->object.WorldPosition() - home).Length() < 0.01f;
    };
    // Two screens alternate among three people, so with turns in order each person leaves both
    // open at some time: the first has rounds 0, 3, 6 and 9, which are TechTree, StatsScreen,
    // TechTree and StatsScreen.
    for (int turn = 0; turn < 12; ++turn) {
        ClientInteraction& hands = *ClientInteraction::Current();
        hands.SetMarkedTile(MapRenderer::Current()->GetTileInstance(GameManager::LocalPlayer()->startTile), false);
        UIManager::Instance->ShowScreen(turn % 2 ? Screens::StatsScreen : Screens::TechTree);
        PassOn();
        // Checked while the curtain still stands: mark, selection and camera must be settled
        // before the next person sees the map.
        EXPECT_FALSE(hands.MarkedTile() || ClientInteraction::HasSelection());
        EXPECT_TRUE(isAtHome());
        AnswerAll();
        Run(1);
        EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::Hud);
        EXPECT_TRUE(isAtHome()) << "player " << int(GameManager::LocalPlayer()->Id) << " in turn " << Match().CurrentTurn;
    }
}

using PadAtHandOver = WithHud<HandOverTest>;

TEST_F(PadAtHandOver, BeginsOnTheOwnCapital)
{
    Open();
    AnswerAll();
    for (int turn = 0; turn < 4; ++turn) {
        // Uses the pad before each hand-over, so the cursor is not just left untouched from one
        // player to the next.
        Strike(PadPart::Up);
        PassOn();
        AnswerAll();
        Run(1);
        const Tile* const at = QuennoriaInput::Omnicursor().AffixedTile();
        ASSERT_TRUE(at);
        EXPECT_EQ(at->Coordinates(), GameManager::LocalPlayer()->startTile);
    }
}

TEST_F(HandOverTest, WhoeverDiesBehindTheCurtainComesBackToIt)
{
    Open();
    AnswerAll();
    const Guid id = Session().CurrentGameId();
    PassOn();
    // The save has to be finished before it is copied, or the copy might not hold the hand-over.
    ClientBase::WaitForSaves();
    const std::filesystem::path save = Session().GetSavePath(id), kept = options.data / "kept";
    std::filesystem::copy_file(save, kept);
    Leave();
    // Leaving may write a newer save. Putting the kept one back gives the state of a program that
    // ended at the curtain. Without overwrite_existing the copy would fail, as the target exists.
    std::filesystem::copy_file(kept, save, std::filesystem::copy_options::overwrite_existing);
    Manager().ResumeHotseatGame(id);
    Idle();
    ASSERT_TRUE(IsAtCurtain());
    AnswerAll();
    EXPECT_EQ(GameManager::LocalPlayer()->Id, 2);
}

TEST_F(HandOverTest, TheNextCurtainTellsWhoHasFallen)
{
    Open();
    AnswerAll();
    PassOn();
    AnswerAll();
    // Writes the fall straight into the state instead of playing it. The index counts from zero,
    // so with 5 commands on the stack the next one has index 5.
    Match().GetPlayer(1).killerId = 2;
    Match().GetPlayer(1).wipedAtCommandIndex = static_cast<int32_t>(Match().CommandStack.size()); // by the next command
    PassOn();
    EXPECT_TRUE(IsTold("wcontroller.tribe.destroy2"));
    Answer();
    Run(1);
    EXPECT_FALSE(Popup());
    AnswerAll();
    // The fall has been told once; the curtain after that must not bring it up again.
    PassOn();
    EXPECT_FALSE(Popup());
}

/// Between the press and the rewind somebody else stops the pump, and so takes it over.
struct OvertakenHandOver : ReactionBase {
    // Shows the usual overlay, but its button first aborts the pump and then reports completion.
    // The player is fixed as 2, so this fits the first hand-over of a match.
    void Execute(Completion onComplete) override
    {
        PassPlayerReaction::ShowOverlay(GameManager::GetGameState()->GetPlayer(2), false, Completion([onComplete] {
                                            GameManager::Client()->ActionManager()->AbortExecution();
                                            onComplete();
                                        }));
    }
};

TEST_F(HandOverTest, AfterAFailedRewindStartCanBePressedAgain)
{
    Open();
    AnswerAll();
    Token row =
        ReactionManager::Replace(ActionType::PassPlayer, [](const auto&) { return std::make_unique<OvertakenHandOver>(); });
    PassOn();
    // Ended once the overlay is up: this curtain keeps the overtaken completion, while the one
    // after the reset gets the real reaction.
    row.End();
    Answer();
    Run(1);
    ASSERT_TRUE(IsAtCurtain());

    Session().ResetGameState(StateUpdateReason::StateReset);
    Run(1);
    Answer();
    RunUntil([] { return !HotSeatOverlay::IsActive(); }, 60);
    AnswerAll();
    ExpectOnlySeenBy(2);
    EXPECT_EQ(Match().CurrentCommand, 2);
}

} // namespace hand_over_test
