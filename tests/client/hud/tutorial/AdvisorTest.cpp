/*
 * Checks when the advisor puts its bubble on the map, where the bubble sits, what takes it away,
 * and that asking for advice changes nothing in the match. Positions are reached by sending what
 * the computer would choose for player 1, so no test depends on a fixed list of orders. A test
 * then lets the advisor's delay pass and reads the number of questions, the proposal or the bubble
 * itself.
 */
#include "client/core/events/GameEvents.h"
#include "client/core/events/InputEvents.h"
#include "client/diagnostics/scripts/Hand.h"
#include "client/hud/techtree/TechView.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/text/CommandExtensions.h"
#include "logic/commands/MoveCommand.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/client/hud/tutorial/GuidedTest.h"
#include "tests/support/TableServer.h"

namespace advisor_test {

struct AdvisorTest : GuidedTest {
    static void Ring(WorldCoordinates tile, bool open) { UIEvents::OnQuickActionsOpen.Raise(tile, open); }
    static WorldCoordinates Home() { return Match().GetPlayer(1).startTile; }
    static std::shared_ptr<CommandBase> BestMove()
    {
        return GameManager::Instance()->ChooseBotCommand(Match(), Match().GetPlayer(1));
    }

    // Needs a unit on the start tile; the cases below use it in a match that has just been opened.
    static Unit* Selectable() { return UnitExtensions::GetInstance(*MapDataExtensions::GetTile(Match().Map, Home())->unit); }

    /// As the computer would, until so many units have been moved and the next is about to be.
    void Move(int count)
    {
        // The count goes down only when the next order is a Move, so whatever else comes between
        // is sent but not counted. Move(3) sends three moves and stops with the fourth about to be
        // made.
        for (; BestMove()->GetCommandType() != CommandType::Move || count-- > 0; AnswerAll()) Send(*BestMove());
    }
    void Watch()
    {
        Leave();
        Manager().backend = &server.emplace(TableServer::MakeMatch());
        const Task<bool> opening = Manager().OpenReplay(Guid::New(), {}, GameType::Multiplayer);
        RunUntil([&] { return opening.IsDone(); });
        Idle();
    }

    ~AdvisorTest() override { Stage::Clear(); } // while the server is still there
    std::optional<TableServer> server;
};

TEST_F(AdvisorTest, ItAsksOnceAfterThreeSecondsAndExplainsWhenPressed)
{
    OpenMatch();
    Run(2.7);
    EXPECT_EQ(Advisor().AskCount(), 0);
    // Far longer than the delay, and still one question: the same situation is not asked about
    // twice.
    Run(10);
    EXPECT_EQ(Advisor().AskCount(), 1);
    ASSERT_TRUE(Suggestion());
    EXPECT_EQ(Suggestion()->Coordinates(), Home()) << "on the unit, and not where it should go";

    const std::string advice = CommandExtensions::GetInfo(Advisor().Proposal().get());
    // The camera is pushed 1 aside, and the press has to bring it back by more than half of that.
    const Vec2 away = Camera::Main()->object.position + Vec2{1, 0};
    CameraController::Instance()->SetPosition(away);
    Step(2);
    Click(Suggestion()->bg->object);
    Run(10);
    ASSERT_TRUE(PopupManager::IsPopupShowing<IconPopup>());
    EXPECT_THAT(PopupManager::GetCurrentPopup()->Description(), testing::HasSubstr(advice));
    EXPECT_LT(Camera::Main()->object.position.x, away.x - 0.5f);
    EXPECT_FALSE(Suggestion());
    EXPECT_EQ(Advisor().AskCount(), 1);
}

TEST_F(AdvisorTest, WhatHappensDecidesWhetherThereIsABubble)
{
    const auto hesitate = [this] { Hesitate(); };
    // After moves(3) the fourth move is due and after moves(4) the fifth, which is where the table
    // expects the bubbles to end.
    const auto moves = [this](int count) { Move(count), Hesitate(); };
    const auto suggest = [](bool isOn) { SettingsUtils::Suggestions.Set(isOn); };
    const auto tree = [] { HudScreen::Current()->ShowTechTree(); };
    const auto back = [] { TechView::Current()->OnBack(); };
    const auto popup = [] { PopupManager::GetBasicPopup({"A", "B", {{"buttons.ok"}}}).Show(); };
    // Each case gets a match of its own, does what its function says and is judged by whether a
    // bubble is there at that moment. How long a case waits last is therefore part of it: two
    // seconds are too short for a new bubble, a hesitation is enough.
    const struct {
        const char* name;
        std::function<void()> happen;
        bool hasBubble;
    } CASES[] = {
        {"the fourth move", [&] { moves(3); }, true},
        {"the fifth move", [&] { moves(4); }, false},
        {"off", [&] { suggest(false), hesitate(); }, false},
        {"switched off over a bubble", [&] { hesitate(), suggest(false); }, false},
        {"on again, for a moment", [&] { suggest(false), hesitate(), suggest(true), Run(2); }, false},
        {"on again; what was done meanwhile does not count", [&] { suggest(false), moves(4), suggest(true), hesitate(); }, true},
        {"a ring on its tile", [&] { hesitate(), Ring(Home(), true); }, false},
        {"a ring there before it is due", [&] { Ring(Home(), true), hesitate(); }, false},
        {"that ring closed", [&] { hesitate(), Ring(Home(), true), Ring(Home(), false), Step(2); }, true},
        {"a ring elsewhere",
         [&] {
             hesitate(), Ring({0, 0}, true);
         },
         true},
        {"its unit selected", [&] { hesitate(), InputEvents::OnUnitSelected.Raise(Selectable()); }, false},
        {"that unit let go",
         [&] { hesitate(), InputEvents::OnUnitSelected.Raise(Selectable()), InputEvents::OnSelectionCleared.Raise(), Step(2); },
         true},
        {"a ring elsewhere straight after that",
         [&] {
             // Nothing tells the advisor that the selection was cleared; the ring on another tile
             // has to be enough to bring the bubble back.
             hesitate(), InputEvents::OnUnitSelected.Raise(Selectable()), Ring({0, 0}, true), Step(2);
         },
         true},
        {"the tree opened over it", [&] { hesitate(), tree(), hesitate(); }, false},
        {"the tree just closed", [&] { tree(), hesitate(), back(), Run(2); }, false},
        {"the tree closed", [&] { tree(), hesitate(), back(), hesitate(); }, true},
        {"a popup", [&] { popup(), hesitate(); }, false},
        {"a popup just closed", [&] { popup(), hesitate(), PopupManager::HideCurrentPopup(), Run(2); }, false},
        {"a popup closed", [&] { popup(), hesitate(), PopupManager::HideCurrentPopup(), hesitate(); }, true},
        {"the move under way", [&] { hesitate(), Session().SendCommand(BestMove()), Step(); }, false},
        {"another player's turn",
         [&] {
             Match().GetPlayer(2).AutoPlay = false; // nobody moves
             Session().SendCommand(std::make_shared<EndTurnCommand>(1));
             Run(3 * HESITATION);
             // Had the turn come back to player 1, the case would be about something else.
             ASSERT_EQ(Match().CurrentPlayer(), 2);
         },
         false},
        {"the curtain of a shared device",
         [&] {
             OpenMatch({"42", "--players", "2", "--people", "2"}), hesitate();
         },
         false},
        {"that curtain lifted",
         [&] {
             // The first wait passes behind the curtain and the second after it has been lifted.
             OpenMatch({"42", "--players", "2", "--people", "2"}), hesitate(), AnswerAll(), hesitate();
         },
         true},
        {"watching",
         [&] {
             // Hints are unblocked by hand, so that it is the watching that keeps the bubble away
             // and not a block.
             Watch(), Advisor().UnblockHints(), hesitate();
             ASSERT_TRUE(Session().IsSpectating() && GameManager::IsPlayerViewing(Match().CurrentPlayer()));
         },
         false},
    };
    for (const auto& [name, happen, hasBubble] : CASES) {
        SCOPED_TRACE(name);
        // Set again before each match, because several cases leave the setting off.
        suggest(true);
        OpenMatch();
        happen();
        EXPECT_EQ(Suggestion() != nullptr, hasBubble);
    }
}

TEST_F(AdvisorTest, ABubbleOnAButtonMovesAndGoesWithTheRow)
{
    TakePhone();
    OpenMatch();
    while (BestMove()->GetCommandType() != CommandType::EndTurn) Send(*BestMove()), AnswerAll();
    Run(HESITATION);
    ASSERT_TRUE(Suggestion());
    const auto tip = [] {
        // From the button to the bubble. It has to be 36 units of the canvas straight up, so the
        // expected distance grows with the scale of the canvas and holds for both window sizes.
        return Suggestion()->container->object.WorldPosition() - Tray().nextTurnButton->object.WorldPosition();
    };
    EXPECT_LT((tip() - Vec2{0, 36} * UIManager::GetCanvas()->scale).Length(), 1);

    Window::Resize(800, 1280);
    Step(3);
    EXPECT_LT((tip() - Vec2{0, 36} * UIManager::GetCanvas()->scale).Length(), 1);
    const Task<> selecting = Hands::Choose(Hand::Finger, Home());
    RunUntil([&] { return selecting.IsDone(); });
    Run(0.5);
    ASSERT_FALSE(Tray().IsShowing());
    // With the row away the bubble is kept but transparent, and it lets the pointer through so
    // that it cannot catch a tap meant for the map. It returns when the selection is cleared.
    EXPECT_EQ(Suggestion()->canvasGroup->alpha, 0);
    EXPECT_FALSE(Suggestion()->canvasGroup->catchesPointer);
    InputEvents::OnSelectionCleared.Raise();
    Run(0.5);
    EXPECT_EQ(Suggestion()->canvasGroup->alpha, 1);
}

TEST_F(AdvisorTest, ItsQuestionsLeaveNoTraceInTheMatch)
{
    GameManager::debugShouldSkipReactions = true;
    std::vector<std::shared_ptr<CommandBase>> given; // by the person; the first match chooses them
    // Has to be called without hints first: that match fills the list of orders which the second
    // one repeats. Each executed command adds a digest of the state, so the two lists differ from
    // the first command that a question has influenced.
    const auto play = [&](bool hasHints) {
        SettingsUtils::Suggestions.Set(hasHints);
        OpenMatch({"42", "--players", "3", "--mode", "perfection"});
        std::vector<uint64_t> digests;
        const Subscription heard = GameEvents::OnCommandExecuted.Add(Advisor(), [&] { digests.push_back(StateDigest(Match())); });
        for (size_t i = 0; !Session().IsSessionEnded() && Match().CurrentState != GameState::State::Ended; ++i) {
            if (!hasHints) {
                const GameState copy = Match().Copy(); // this match is asked nothing at all
                given.push_back(Manager().ChooseBotCommand(copy, copy.GetPlayer(1)));
            }
            // An open popup would keep the advisor from asking.
            PopupManager::RemoveAllPopups();
            if (hasHints) Hesitate();
            // Should the second match last longer than the first, at() throws instead of reading
            // past the end.
            Send(*given.at(i));
        }
        if (hasHints) EXPECT_GE(Advisor().AskCount(), std::ssize(given) - 1);
        return digests;
    };
    const std::vector<uint64_t> without = play(false);
    EXPECT_GT(without.size(), 300u);
    EXPECT_EQ(play(true), without);
}

} // namespace advisor_test
