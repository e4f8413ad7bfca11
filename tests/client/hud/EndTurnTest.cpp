/*
 * Opens a match in one of four ways, brings the next-turn button into a given situation, works it
 * by mouse, finger, key or pad, and compares what follows with short words. The fixture's `Open`
 * must come before such a check, because it notes how many commands the match already has and
 * `Outcome` looks only past that number. `Look` reads the button itself. `Stall` keeps an action
 * from completing, so that orders pile up behind it until the test calls `stalled`. A small server
 * made by the fixture answers for online matches and replays.
 */
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/input/map/ClientInteraction.h"
#include "client/session/reactions/story/Story.h"
#include "logic/model/GameStateSummary.h"
#include "stage/draw/Window.h"
#include "tests/client/hud/HudTest.h"
#include "tests/client/session/SessionTest.h"
#include "tests/support/TableServer.h"

namespace end_turn_test {

// `Alone` and `Shared` are opened locally from command-line style arguments, while `Online` and
// `Replay` come from the fixture's own server.
enum class Company { Alone, Shared, Online, Replay };
using Phase = GameState::State;

// Many tests call `Open` several times in a loop, so whatever a round changes here has to be set
// again by `Open` or by the test itself.
struct EndTurnTest : WithHud<SessionTest> {
    // The manager's backend points into the member `server`. Members are destroyed only after this
    // body has run, so the stage has to be cleared here and not in a base class.
    ~EndTurnTest() override { Stage::Clear(); } // while the server is still there

    // Leaves a loaded match first, then opens the wanted kind and brings it to a quiet start:
    // pointer in the corner, popups gone, commands counted.
    void Open(Company kind = Company::Alone)
    {
        if (Manager().IsLevelLoaded()) Leave();
        // A hook left by `Stall` would catch the actions of the next match as well.
        show = nullptr;
        if (kind == Company::Alone) OpenMatch({"42", "--players", "2", "--mode", "perfection", "--turn", "3"});
        if (kind == Company::Shared) OpenMatch({"42", "--players", "2", "--size", "11", "--people", "2", "--turn", "3"});
        if (kind == Company::Online || kind == Company::Replay) {
            // The server is made once and stays at its address, which the backend keeps. Later
            // calls replace only its match, so each one begins with fresh state.
            if (!server) Manager().backend = &server.emplace(TableServer::MakeMatch());
            server->match = TableServer::MakeMatch();
            const Guid id = Guid::New();
            Await(kind == Company::Online ? Manager().OpenMultiplayerGame(id)
                                          : Manager().OpenReplay(id, {}, GameType::Multiplayer));
            Idle();
        }
        Puppet::MovePointer({}); // a button under it is lit
        Run(0.7);
        // Popups that greet the player would take the clicks and keys meant for the button, and
        // `Outcome` would see them.
        PopupManager::RemoveAllPopups();
        // Must come last, since `Outcome` takes whatever is recorded from here on for the result
        // of the test's own input.
        commands = Match().CommandStack.size();
    }
    /// In the menu of the match.
    static Object& ResignButton() { return *UIManager::Instance->GetCurrentScreen()->object.Find("List/Content/Resign/Button"); }
    // Goes the whole way by hand: the menu key, the resign button, then the second button of the
    // question. A failed ASSERT returns from this helper only, and the calling test goes on.
    void Resign()
    {
        Strike(Key::One);
        ASSERT_TRUE(ResignButton().IsActiveInTree());
        ResignButton().Get<UIButtonBase>()->OnButtonClicked();
        ASSERT_TRUE(IsTold("onlineview.game.resign.info"));
        // The cast to a reference throws if some other kind of popup is on top, so a wrong popup
        // cannot be answered by mistake.
        dynamic_cast<BasicPopup&>(*PopupManager::GetCurrentPopup()).Buttons().at(1)->OnButtonClicked();
    }
    /// The pump is busy until the test ends.
    void Stall()
    {
        // Storing the completion instead of calling it is what blocks the pump. It goes on when a
        // test sets `show` to null and then calls `stalled`; in the other order the next action
        // would be caught too.
        show = [this](const ActionBase&, Completion onComplete) { stalled = onComplete; };
        Session().SendCommand(MatchRunner(Match()).ChooseCommand());
        Step(3);
        // Counted anew, so that the command which causes the stall is not taken for an outcome.
        commands = Match().CommandStack.size();
    }
    // One second is long enough to count as a hold, which selects a unit that can still act
    // instead of ending the turn.
    void Hold()
    {
        Click(Tray().nextTurnButton->object, 1);
        Run(1.5); // the camera goes to the unit first
    }
    // Puts the effect of the last input into one word. The order of the checks is a ranking: a
    // recorded command wins over a popup or a screen that is there too, and "nothing" is left when
    // no check applies.
    std::string Outcome()
    {
        // Has to be first, as the checks below ask the match and its session.
        if (!Manager().IsLevelLoaded()) return "leaves";
        // Names the first command past the mark, not the latest. With `commands` at 5 and a stack
        // of 7 it is number 5, whatever came after it.
        if (Match().CommandStack.size() > commands) return Format("{0}", Match().CommandStack[commands]->GetCommandType());
        if (Session().IsSessionEnded()) return "result";
        if (PopupManager::IsPopupShowing<BasicPopup>(HudScreen::END_TURN_POPUP_ID)) return "asks";
        if (UIManager::Instance->CurrentScreen() != Screens::Hud) return Format("{0}", UIManager::Instance->CurrentScreen());
        return ClientInteraction::HasSelection() ? "unit" : "nothing";
    }
    // Builds texts such as "Finish, green, beating". A disabled button is reported without its
    // colour, and an enabled one with any other tint gets no word for it.
    static std::string Look()
    {
        const UIRoundButton& button = *Tray().nextTurnButton;
        const Color tint = button.bg->tint;
        return button.text() +
               (!button.ButtonEnabled()         ? ", disabled"
                : tint == ColorConstants::green ? ", green"
                : tint == ColorConstants::blue  ? ", blue"
                                                : "") +
               (IsMoving(button.object) ? ", beating" : "");
    }

    // Empty until the first online match or replay is opened, then kept for the rest of the test.
    std::optional<TableServer> server;
    // Set by `Stall` once the pump shows the action; calling it lets the pump go on.
    Completion stalled;
    // Size of the command stack when the test's own input begins. `Open` and `Stall` set it.
    size_t commands = 0;
};

// Runs 13 situations with 4 hands each. Every one of the 52 rounds opens its own match, because
// most outcomes end the turn, end the match or leave it.
TEST_F(EndTurnTest, TheButtonSaysWhatItWillDoAndEveryHandDoesThat)
{
    const auto otherMoves = [] { Match().CurrentPlayerIndex = 1; };
    // With every unit spent there is none to select, so a hold gives "nothing" and the button
    // turns green.
    const auto allMoved = [] {
        for (TileData& tile : Match().Map.tiles)
            if (tile.unit) tile.unit->moved = tile.unit->attacked = true;
    };
    // Returns a function, so that the phase is set only after the match is open. The limit of 3
    // equals the turn with which `Open` starts local matches.
    const auto inPhase = [](Phase phase) {
        return [phase] { Match().CurrentState = phase, Match().Settings.rules.TurnLimit = 3; };
    };
    // The player whose turn it is now plays by itself, so the viewer only looks on.
    const auto watching = [=] { otherMoves(), Match().GetPlayer(1).AutoPlay = true; };
    const struct {
        const char* name;
        Company kind;
        std::function<void()> prepare;
        const char* look;
        std::array<const char*, 3> outcomes; // of a click, a hold, and of key and pad
    } cases[] = {
        {"own turn", Company::Alone, [] {}, "End turn", {"EndTurn", "unit", "asks"}},
        {"all is done", Company::Alone, allMoved, "End turn, green", {"EndTurn", "nothing", "asks"}},
        {"cautious", Company::Alone, [] { SettingsUtils::ConfirmTurn.Set(true); }, "End turn", {"asks", "unit", "asks"}},
        {"computer's turn", Company::Alone, otherMoves, "End turn", {"nothing", "nothing", "nothing"}},
        {"busy", Company::Alone, [this] { Stall(); }, "End turn", {"nothing", "asks", "asks"}},
        {"last turn", Company::Alone, inPhase(Phase::FinalTurn), "Finish, green, beating", {"EndMatch", "unit", "EndMatch"}},
        {"ended",
         Company::Alone,
         [=] { inPhase(Phase::Ended)(), otherMoves(); },
         "Finish, green, beating",
         {"result", "result", "result"}},
        {"shared", Company::Shared, [] {}, "End turn", {"EndTurn", "unit", "asks"}},
        {"online", Company::Online, [] {}, "End turn", {"EndTurn", "unit", "asks"}},
        {"online, the other's turn", Company::Online, otherMoves, "Leave, blue", {"leaves", "leaves", "leaves"}},
        {"watching", Company::Online, watching, "Leave, blue", {"leaves", "leaves", "leaves"}},
        {"replay",
         Company::Replay,
         [] { Session().doAutoSwitchPlayers = false, Match().CurrentPlayerIndex = 1; },
         "Leave, blue",
         {"leaves", "leaves", "leaves"}},
        {"watching the end",
         Company::Online,
         [=] { inPhase(Phase::Ended)(), watching(); },
         "Finish, green",
         {"result", "result", "result"}},
    };
    // The order matters: the index of a hand picks its column in `outcomes`.
    const std::function<void()> hands[] = {[&] { Click(Tray().nextTurnButton->object); }, [&] { Hold(); },
                                           [&] { Strike(Key::Four); }, [&] { Strike(PadPart::West); }};
    for (const auto& c : cases)
        for (size_t hand = 0; hand < std::size(hands); ++hand) {
            Open(c.kind);
            // The "cautious" case switches this on, and the setting would otherwise last into the
            // rounds after it. It must precede `prepare`, which may set it again.
            SettingsUtils::ConfirmTurn.Set(false);
            c.prepare();
            // `prepare` writes straight into the match, so the HUD has to be told to look again.
            UIEvents::OnForceRefreshHud.Raise();
            // Waits a little longer than `REST`, so that the button has settled before it is read
            // and pressed.
            Run(HudButtonBar::REST + 0.1);
            EXPECT_EQ(Look(), c.look) << c.name;
            hands[hand]();
            Step(2);
            // Hands 0 and 1 have columns of their own; key (2) and pad (3) both use column 2.
            EXPECT_EQ(Outcome(), c.outcomes[std::min<size_t>(hand, 2)]) << c.name << ", hand " << hand;
            // `Open` calls `Leave` only for a loaded match, so a departure made by the button is
            // brought to its end here.
            if (!Manager().IsLevelLoaded()) Idle();
        }
}

// Refusal and look are separate: the button refuses as soon as an end of turn waits, but turns
// grey only if that lasts. A press that spans all this must not count as a hold afterwards.
TEST_F(EndTurnTest, ItRefusesAtOnceButLooksDisabledOnlyLaterAndForgetsAHold)
{
    Open();
    // The mouse button stays down from here until `Release`, through the whole time in which the
    // button is disabled.
    PressAt(Tray().nextTurnButton->rectTransform().World().Center());
    Stall();
    // A busy pump alone is no reason to refuse, since the order can wait.
    EXPECT_FALSE(Tray().RefusesNextTurn());
    HudScreen::Current()->DoNextTurn();
    EXPECT_EQ(Look(), "End turn");
    EXPECT_TRUE(Tray().RefusesNextTurn());
    Run(0.3);
    EXPECT_EQ(Look(), "End turn, disabled");
    Strike(Key::Four);
    EXPECT_EQ(Outcome(), "nothing");
    Release();
    // The waiting end of turn is taken back before the pump goes on; otherwise it would be carried
    // out and hide what the old press does.
    Session().DropOrders();
    show = nullptr;
    stalled();
    // Longer than the second a hold needs, so a press that was still counting would show.
    Run(1.5);
    EXPECT_TRUE(Tray().nextTurnButton->ButtonEnabled());
    EXPECT_EQ(Outcome(), "nothing");
}

// Orders given while the pump is busy wait in line. They are carried out in the order given, and
// pressing the button twice adds a single end of turn.
TEST_F(EndTurnTest, WhatIsOrderedTooEarlyIsDoneInItsOrderAndTheTurnEndsOnce)
{
    Open();
    // Chosen from the same state as the command that `Stall` sends next, so by the time it is
    // offered below it is out of date.
    const std::shared_ptr<CommandBase> first = MatchRunner(Match()).ChooseCommand();
    Stall();
    const std::shared_ptr<CommandBase> next = MatchRunner(Match()).ChooseCommand();
    ASSERT_NE(next->GetCommandType(), CommandType::EndTurn);
    EXPECT_TRUE(Session().GiveOrder(next));
    EXPECT_FALSE(Session().GiveOrder(next)) << "it waits already";
    for (int i = 0; i < 2; ++i) Click(Tray().nextTurnButton->object);
    EXPECT_FALSE(Session().TakesOrder(*first));
    EXPECT_EQ(Outcome(), "nothing");
    const uint32_t turn = Match().CurrentTurn;
    show = nullptr;
    stalled();
    Idle();
    // Two new commands at least: with the mark at 5 the stack holds 7 or more, number 5 being
    // `next` and number 6 the end of the turn.
    ASSERT_GT(Match().CommandStack.size(), commands + 1);
    // Compares pointers, so it must be the very object that was ordered and not an equal one.
    EXPECT_EQ(Match().CommandStack[commands], next);
    EXPECT_EQ(Match().CommandStack[commands + 1]->GetCommandType(), CommandType::EndTurn);
    Run(1);
    // One turn further, not two, shows that the second click was not saved up for the next turn.
    EXPECT_EQ(Match().CurrentTurn, turn + 1);
}

// An order was given for the situation the player saw. A story popup, a new turn or another
// player's turn changes it, and the order must be gone even if things look the same later.
TEST_F(EndTurnTest, WhatTheMatchTellsMeanwhileDropsTheOrdersThatWait)
{
    const std::function<void()> causes[] = {
        [] {
            Story::ShowUncalled(PopupManager::GetBasicPopup({"News", "", {{"buttons.ok"}}}));
        },
        [] { Match().CurrentTurn += 1; },
        [] { Match().CurrentPlayerIndex = 1; },
    };
    for (const auto& cause : causes) {
        Open();
        Stall();
        HudScreen::Current()->DoNextTurn();
        cause();
        Step(2);
        // The turn is handed back before the pump goes on. Otherwise the third cause would pass
        // merely because the wrong player was to move.
        Match().CurrentPlayerIndex = 0;
        show = nullptr;
        stalled();
        Run(0.5);
        EXPECT_EQ(Match().CommandStack.size(), commands) << &cause - causes;
    }
}

// For a short time after a popup appears, input aimed at what was there before does nothing at
// all. Later the same click closes the popup and also does its own work.
TEST_F(EndTurnTest, WhatHasOnlyJustComeIsReadBeforeAnyButtonOfTheMatchDoesSomething)
{
    Open();
    PopupBase::surpriseSeconds = 0.4f;
    BasicPopup& news = PopupManager::GetBasicPopup({"News", "", {{"buttons.ok"}}});
    Story::ShowUncalled(news);
    Step(2);
    // All this input fits into the 0.4 seconds: 2 frames of waiting, 3 clicks of 4 frames and 2
    // keys of 2 make 18 frames, or 0.3 seconds.
    for (const HudButton button : {HudButton::Menu, HudButton::TechTree, HudButton::NextTurn})
        Click(Tray().GetButton(button).object);
    Strike(Key::Two);
    Strike(Key::Four);
    EXPECT_TRUE(news.IsShowing());
    EXPECT_EQ(Outcome(), "nothing");
    Run(0.4);
    Click(Tray().nextTurnButton->object);
    EXPECT_FALSE(news.IsShowing());
    EXPECT_EQ(Outcome(), "EndTurn");
}

// Tells three lengths of a press apart while units can act: 0.3 seconds ends the turn, 0.7 asks
// first, 1.1 selects a unit. A key differs only when short, where it asks.
TEST_F(EndTurnTest, OnlyAShortPressEndsTheTurnWhileUnitsCanAct)
{
    const auto place = [] { return Tray().nextTurnButton->rectTransform().World().Center(); };
    // Index 2 is the key, which the table of outcomes below relies on.
    const std::function<void(double)> hands[] = {
        [&](double seconds) { Click(Tray().nextTurnButton->object, seconds); },
        [&](double seconds) {
            Puppet::PutFinger(0, place());
            Run(seconds);
            Puppet::LiftFinger(0, place());
            Step(2);
        },
        [&](double seconds) {
            Puppet::PressKey(Key::Four, true);
            Run(seconds);
            Puppet::PressKey(Key::Four, false);
            Step(2);
        },
    };
    for (size_t hand = 0; hand < std::size(hands); ++hand)
        for (const auto& [seconds, outcome] : {std::pair{0.3, hand == 2 ? "asks" : "EndTurn"}, {0.7, "asks"}, {1.1, "unit"}}) {
            Open();
            hands[hand](seconds);
            // After a hold the camera moves to the unit first, and only then is there a selection
            // to find.
            if (seconds > 1) Run(1);
            EXPECT_EQ(Outcome(), outcome) << hand << ", " << seconds;
            if (Outcome() == "asks") EXPECT_TRUE(IsTold("world.turn.end.question.units"));
        }
}

// Neither press is released by the test; the loss of focus must end it. If it went on counting,
// the 1.5 seconds would make it a hold.
TEST_F(EndTurnTest, APressEndsWithTheFocusOfTheWindow)
{
    const std::function<void()> hands[] = {[] { Puppet::PressKey(Key::Four, true); },
                                           [&] { PressAt(Tray().nextTurnButton->rectTransform().World().Center()); }};
    for (const auto& press : hands) {
        Open();
        press();
        Step(2);
        for (const bool goes : {true, false}) Puppet::GoAway(goes);
        Run(1.5);
        EXPECT_EQ(Outcome(), "nothing") << &press - hands;
    }
}

// The two times stand for the two things a finger on the button could do by itself: end the turn
// at 0.1 seconds, select a unit at 1.2. A second finger on the map must rule out both.
TEST_F(EndTurnTest, AFingerThatHelpsToZoomDoesNotEndTheTurn)
{
    for (const double seconds : {0.1, 1.2}) {
        Open();
        const Vec2 button = Tray().nextTurnButton->rectTransform().World().Center(), map = Window::Size() / 2;
        Puppet::PutFinger(0, button), Puppet::PutFinger(1, map), Step();
        Puppet::MoveFinger(1, map + Vec2{60, 0}), Run(seconds);
        // The map finger goes first, so the one on the button is alone when it lifts and could
        // most easily pass for a press.
        Puppet::LiftFinger(1, map + Vec2{60, 0}), Puppet::LiftFinger(0, button);
        Run(0.7);
        EXPECT_EQ(Outcome(), "nothing") << seconds;
    }
}

// Ending an online turn turns the button into "Leave". Clicks, a key and a pad button that follow
// quickly were meant for the old button and must not leave the match.
TEST_F(EndTurnTest, ASecondClickIsNotMeantForWhatTheButtonHasBecome)
{
    Open(Company::Online);
    for (int i = 0; i < 2; ++i) Click(Tray().nextTurnButton->object);
    Strike(Key::Four);
    Run(0.5);
    Strike(PadPart::West);
    EXPECT_EQ(Outcome(), "EndTurn");
    Run(1);
    EXPECT_EQ(Look(), "Leave, blue");
    Strike(Key::Return);
    // `Outcome` goes on naming the recorded command, so this says that the match is still loaded:
    // Return does not leave, while the click below does.
    EXPECT_EQ(Outcome(), "EndTurn");
    Click(Tray().nextTurnButton->object);
    EXPECT_EQ(Outcome(), "leaves");
}

// The popup appears between two quick clicks on the button. The second one was aimed at the button
// and must not dismiss a message nobody has read.
TEST_F(EndTurnTest, ASecondClickClosesNothingThatTheFirstHasBrought)
{
    for (const Company kind : {Company::Alone, Company::Online}) {
        Open(kind);
        Click(Tray().nextTurnButton->object);
        BasicPopup& failure = PopupManager::GetBasicPopup({"It has not arrived", "", {{"buttons.ok"}}});
        failure.Show();
        Click(Tray().nextTurnButton->object);
        EXPECT_TRUE(failure.IsShowing());
    }
}

// The end of the turn can fail to arrive in two ways: it is still waiting behind a stalled pump,
// or the server refuses it. Either way the player is told in the menu that it is their turn.
TEST_F(EndTurnTest, WhoLeavesBeforeAnOrderHasArrivedIsOfferedTheWayBack)
{
    for (const bool isKept : {true, false}) {
        Open(Company::Online);
        // The summary is taken before the turn is ended, so as far as the server knows the match
        // still waits for this player.
        server->summary.GameId = Session().CurrentGameId();
        server->summary.GameSummaryData =
            SerializationHelpers::ToByteArray(GameStateSummary::Of(Match()), VersionManager::GAME_VERSION);
        if (isKept) Stall();
        server->refuses = !isKept;
        HudScreen::Current()->DoNextTurn();
        server->refuses = false; // what it is asked next
        Leave();
        Run(1);
        ASSERT_TRUE(PopupManager::PopupShowing()) << isKept;
        EXPECT_EQ(PopupManager::GetCurrentPopup()->Header(), Localization::Get("wcontroller.online.yourturn.title"));
        PopupManager::RemoveAllPopups();
    }
}

// Escape first undoes the selection. Further strokes right behind it do nothing, so hammering the
// key cannot throw the player out of the match.
TEST_F(EndTurnTest, CancelLeavesOnlyWhereNothingHasJustClosed)
{
    for (const Phase phase : {Phase::Started, Phase::FinalTurn}) {
        Open();
        Run(1);
        Match().CurrentState = phase;
        Hold();
        ASSERT_EQ(Outcome(), "unit");
        // Three strokes take 6 frames, a tenth of a second, so the second and third come right
        // after the selection has closed.
        for (int i = 0; i < 3; ++i) {
            Strike(Key::Escape);
            EXPECT_EQ(Outcome(), "nothing") << i;
        }
        Run(1);
        Strike(Key::Escape);
        EXPECT_EQ(Outcome(), phase == Phase::Started ? "leaves" : "nothing");
    }
    // In the last turn Escape does not leave on the player's own turn, but does when another
    // player is to move.
    Open(Company::Online);
    Match().CurrentState = Phase::FinalTurn;
    Match().CurrentPlayerIndex = 1;
    Run(1);
    Strike(Key::Escape);
    EXPECT_EQ(Outcome(), "leaves") << "where the button does, too";
}

// Five other players move in a row, and the button must stay disabled throughout instead of
// lighting up between them.
TEST_F(EndTurnTest, ItDoesNotFlickerWhileComputerPlayersMove)
{
    OpenMatch({"42", "--players", "6", "--turn", "8"});
    // Each action takes a quarter of a second, which gives the button time to change its look if
    // it were going to.
    show = [this](const ActionBase&, Completion onComplete) { After(Manager(), 0.25f, onComplete); };
    HudScreen::Current()->DoNextTurn();
    int changes = 0;
    RunUntil([&] {
        // An even count waits for the button to be disabled, an odd one for it to be enabled. One
        // stretch gives 0, 1, 2; a flicker in between would bring it to 4.
        changes += Tray().nextTurnButton->ButtonEnabled() == (changes % 2 == 1);
        return Match().CurrentTurn == 9 && WhatIsUnderWay().empty();
    });
    EXPECT_EQ(changes, 2);
}

// Return opens the question, another key for the same thing does not open a second one, and Return
// then confirms it without asking again.
TEST_F(EndTurnTest, ReturnAsksOnceAndItsAnswerAsksNothing)
{
    Open();
    Hold(); // which must not leave the focus on the button
    Strike(Key::Escape);
    ASSERT_EQ(Outcome(), "nothing");
    Strike(Key::Return);
    ASSERT_EQ(Outcome(), "asks");
    Strike(PadPart::West);
    EXPECT_EQ(PopupManager::OpenPopups().size(), 1u);
    // Sets the answer apart from the strokes that came while the question was opening.
    Run(0.5);
    Strike(Key::Return);
    Idle();
    EXPECT_EQ(Outcome(), "EndTurn");
    EXPECT_FALSE(PopupManager::PopupShowing());
    Run(1);
    Strike(Key::Escape);
    // "leaves" is checked before the commands, so the recorded end of turn does not hide it.
    EXPECT_EQ(Outcome(), "leaves");
}

// Keys and pad must respect a button that is blocked, and likewise a popup that cannot be skipped,
// although they never touch the button itself.
TEST_F(EndTurnTest, KeysAndPadDoNotPassByALockedButton)
{
    for (const bool isByPopup : {false, true}) {
        Open();
        // The menu button is left out on purpose: below, its key still opens and closes the menu
        // in the first round, and only the popup stops it.
        for (const HudButton button : {HudButton::Stats, HudButton::TechTree, HudButton::NextTurn})
            Tray().GetButton(button).SetBlockButton(!isByPopup);
        if (isByPopup) {
            BasicPopup& popup = PopupManager::GetBasicPopup({"Choose", "", {}});
            popup.IsUnskippable = true;
            popup.Show();
        }
        for (const Key key : {Key::Two, Key::Three, Key::Four, Key::Return}) {
            Strike(key);
            EXPECT_EQ(Outcome(), "nothing") << isByPopup << int(key);
        }
        for (const PadPart part : {PadPart::Start, PadPart::Select, PadPart::West}) {
            Strike(part);
            EXPECT_EQ(Outcome(), "nothing") << isByPopup << int(part);
        }
        Strike(Key::One);
        EXPECT_EQ(Outcome(), isByPopup ? "nothing" : "IngameMenu");
        Strike(Key::One);
        EXPECT_EQ(Outcome(), "nothing");
    }
}

// The row is closed: right from NextTurn comes Menu, and left from Menu comes NextTurn again.
TEST_F(EndTurnTest, TheBumpersGoRoundTheButtons)
{
    Open();
    for (const auto& [bumper, button] : {std::pair{PadPart::RightBumper, HudButton::NextTurn},
                                         {PadPart::RightBumper, HudButton::Menu},
                                         {PadPart::LeftBumper, HudButton::NextTurn},
                                         {PadPart::LeftBumper, HudButton::TechTree}}) {
        Strike(bumper);
        EXPECT_TRUE(QuennoriaInput::Omnicursor().IsCursorAffixedToChildOf(Tray().GetButton(button).object)) << int(button);
    }
}

// A local match offers no resigning. A weekly challenge asks with words of its own, and an online
// match that the server refuses to give up stays open with an error.
TEST_F(EndTurnTest, OnlyAMatchWithOthersCanBeResignedAndAFailureIsTold)
{
    Open();
    Strike(Key::One);
    EXPECT_FALSE(ResignButton().IsActiveInTree());
    UIManager::Instance->OnBack();
    Match().Settings.gameType = GameType::WeeklyChallenge;
    Strike(Key::One);
    ResignButton().Get<UIButtonBase>()->OnButtonClicked();
    EXPECT_TRUE(IsTold("onlineview.game.resign.attempt"));

    Open(Company::Online);
    server->refuses = true;
    Resign();
    // The alert is there at once, while the answer is still on its way; half a second later it
    // must have given way to the error.
    EXPECT_EQ(Ref(NotificationManager::GetCurrentAlert())->Message(), Localization::Get("onlineview.game.resigning"));
    Run(0.5);
    EXPECT_EQ(server->asked.back(), "resign");
    EXPECT_FALSE(NotificationManager::GetCurrentAlert());
    EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::Hud);
    EXPECT_EQ(Ref(PopupManager::GetCurrentPopup())->Header(), Localization::Get("misc.error.backend"));
}

// The answer to the resignation is held back while the player goes to the menu, so it finds no
// match on screen when it comes.
TEST_F(EndTurnTest, WhoResignsAndLeavesBeforeTheAnswerComesToTheMenu)
{
    Open(Company::Online);
    server->isHubSlow = true;
    Resign();
    GameManager::ReturnToMenu();
    Run(1);
    EXPECT_TRUE(UIManager::Instance->type == UIManager::Type::StartMenu);
    server->isHubSlow = false;
    Run(1);
}

} // namespace end_turn_test
