/*
 * Follows the calls that bring a player to a lobby or a match, and checks that none is lost,
 * repeated after an answer or shown over the wrong screen. The fixture restarts the server with a
 * file of tournaments, and BeginCup adds one to it and moves its start into the past to get a
 * lobby with a clock. Tests then press buttons, cut the line or stop the server, and look at which
 * popup is in front. Where the client may be wrong, the server itself is asked.
 */
#include "backend/records/Json.h"
#include "backend/server/events/Programme.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/menus/result/ResultScreen.h"
#include "client/ui/text/Localization.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/HubTest.h"

#include <fstream>
#include <set>

namespace calls_test {

using Standing = PlayerInvitationState;

/// A call lasts until the server has its answer, whatever leads the player away meanwhile. Everybody has a pass for tournaments.
struct Calls : HubTest {
    Calls()
    {
        // The server is stopped while its options change, and the file of events is written before
        // it starts again.
        server.Stop();
        server.options.events = server.options.store.parent_path() / "events.json";
        Announce();
        server.Start();
        SignIn();
        for (BackendAdapter* const who : Everybody()) {
            // The code for linking is whatever follows the first "=" in the address. The address
            // is copied into a string of its own because the awaited answer is gone after this
            // statement.
            const std::string address = *Await(Granted(who->StartOauthFlow({}))).Url;
            Await(Granted(who->LinkAccountAsync(address.substr(address.find('=') + 1))));
        }
        OpenList();
    }
    ~Calls() override { ForgiveLineErrors(); }

    // The order matters to BeginCup, which signs up from the front: 2 slots take the player and
    // Bo, 4 take everybody.
    std::vector<BackendAdapter*> Everybody() { return {&Backend(), &Other("Bo"), &Other("Cy"), &Other("Di")}; }
    /// At once: the server never reads half of it.
    void Announce() const
    {
        const std::filesystem::path written = server.options.events.string() + ".new";
        // The stream is a temporary, so it is flushed and closed at the end of this statement,
        // before the file is renamed.
        std::ofstream(written) << ToJson(programme);
        std::filesystem::rename(written, server.options.events);
    }

    /// For the first so many people, until the player's match is ready.
    void BeginCup(size_t slots = 2, bool isLive = false)
    {
        const auto in = [](double hours) { return Clock::UtcNow() + TimeSpan::FromHours(hours); };
        // Numbered by the cups announced so far, so a second one in the same test is "Cup 2" and
        // cannot be mistaken for the first.
        const std::string name = Format("Cup {0}", programme.Tournaments.size() + 1);
        programme.Tournaments.push_back(
            {.Key = name, .Name = name, .Slots = static_cast<int32_t>(slots), .Ready = in(-2), .Start = in(1)});
        programme.Tournaments.back().Settings.LiveMode = isLive;
        Announce();
        // Emptied so that the wait below ends with the new cup and not at once with the one
        // before.
        cup = {};
        const auto isListed = [&] {
            const TournamentListViewModel list = Await(Granted(Backend().GetTournamentList({})));
            for (const TournamentViewModel& one : *list.Tournaments)
                if (one.Name == name) cup = one.Id;
            return !cup.IsEmpty();
        };
        WaitUntil(isListed, FRAME);
        // With 2 slots, the first two sign up and the third finds the count at 0 and leaves the
        // loop. The count wraps around in that last step, but it is not read again.
        for (BackendAdapter* const who : Everybody())
            if (slots-- > 0) {
                Await(Granted(who->SignupToTournament({cup})));
                Await(Granted(who->ConfirmTournament({cup})));
            } else
                break;
        // The start was an hour ahead so that people could sign up; now it has passed, and the
        // server may pair them.
        programme.Tournaments.back().Start = in(-1);
        Announce();
        WaitUntil([&] { return !LobbyOfCup().IsEmpty(); }, FRAME);
        Rest();
    }
    /// The newest; empty without one.
    Guid LobbyOfCup() { return Await(Lobbies().FindLobbyStartedByTournament(cup)).value_or(Guid()); }
    static bool IsInFront(const Guid& lobby)
    {
        // The first check is needed: with no popup open and none for this lobby, both sides of the
        // comparison could be null and would count as equal.
        return PopupManager::PopupShowing() && PopupManager::GetCurrentPopup() == LobbyPopup::Find(lobby);
    }
    static bool IsCallInFront(const char* header)
    {
        // Compares translated texts, so the key works in whatever language is set.
        return PopupManager::PopupShowing() && PopupManager::GetCurrentPopup()->Header() == Localization::Get(header);
    }
    /// Who resigns in their own turn has lost at once.
    bool IsOnTurn(OtherPerson& who, const Guid& match)
    {
        // Read from the server through that person's own account, so it does not depend on how far
        // the player's client has got.
        const GameSummaryViewModel summary = Await(Granted(who.GetGameSummaryViewModelByIdAsync(match)));
        const auto state = SerializationHelpers::FromByteArray<GameStateSummary>(*summary.GameSummaryData).value();
        const auto current = std::ranges::find(state.PlayerSummaries, state.CurrentPlayer, &GamePlayerSummary::Id);
        return current->QuennoriaId == who.Id();
    }
    Standing OnServer(const Guid& lobby)
    {
        // Asks the server and not the cache, which may already hold an answer that has not arrived
        // there.
        return Await(Granted(Backend().GetLobby({lobby}))).GetInvitationStateForPlayer(Me()).value();
    }

    Server::Programme programme;
    // Belongs to the newest cup. A test that begins another must keep the lobby of the earlier one
    // itself.
    Guid cup;
};

TEST_F(Calls, OverTheTribesComesOnlyAClockAndTheRestComesAfterwards)
{
    const Guid first = BeInvitedBy("Bo"), second = BeInvitedBy("Cy");
    // Leads to the choice of tribes. The other invitation has no clock and must stay hidden there,
    // while the cup's lobby may come up over it.
    Press("buttons.accept");
    Rest();
    EXPECT_FALSE(PopupManager::PopupShowing());
    BeginCup();
    const Guid game = LobbyOfCup();
    ASSERT_TRUE(IsInFront(game));
    Press("buttons.accept");
    // Comes during the choice of tribes for the cup, so it has to wait like the first two.
    const Guid third = BeInvitedBy("Di");
    EXPECT_FALSE(PopupManager::PopupShowing());
    PickTribe();
    Rest();
    EXPECT_TRUE(IsInFront(game));
    EXPECT_EQ(OnServer(game), Standing::Accepted);
    // A set, because the three may come back in any order, as long as each comes once.
    std::set<Guid> called;
    for (int i = 0; i < 3; ++i) {
        // One popup at a time: closing it brings the next, and they do not pile up.
        ASSERT_EQ(PopupManager::OpenPopups().size(), 1u);
        Press("buttons.back");
        Rest();
        ASSERT_TRUE(PopupManager::IsPopupShowing<LobbyPopup>());
        called.insert(PopupManager::GetCurrentPopup<LobbyPopup>()->Lobby()->Id);
    }
    EXPECT_EQ(called, (std::set{first, second, third}));
    Press("buttons.back");
    Rest();
    EXPECT_FALSE(PopupManager::PopupShowing());
}

TEST_F(Calls, TwoWithAClockDoNotThrowEachOtherOutOfTheTribesForEver)
{
    BeginCup();
    const Guid first = LobbyOfCup();
    Press("buttons.accept");
    BeginCup();
    const Guid second = LobbyOfCup();
    ASSERT_TRUE(IsInFront(second));
    // Accepting the second leaves the choice for the first unfinished. The first may not call
    // again until the tribe for the second has been picked, or the two would take turns without
    // end.
    Press("buttons.accept");
    Rest();
    ASSERT_FALSE(PopupManager::PopupShowing());
    PickTribe();
    Rest();
    EXPECT_EQ(OnServer(second), Standing::Accepted);
    EXPECT_TRUE(IsInFront(first));
}

TEST_F(Calls, WhoIsLedAwayFromTheTribesIsCalledAgainUntilBack)
{
    const Guid match = StartMatchWith("Cy", {"--name", "A"});
    const Guid first = BeInvitedBy("Bo"), second = BeInvitedBy("Di");
    Press("buttons.accept");
    Rest();
    // Gives the player the turn, so the call to the match comes up during the choice of tribes.
    Await(Other("Cy").Move(match));
    Rest();
    ASSERT_TRUE(IsCallInFront("wcontroller.online.yourturn.title"));
    Press("buttons.ok");
    Run(1);
    AnswerAll();
    ASSERT_TRUE(Manager().IsLevelLoaded());
    Leave();
    Rest();
    // Neither invitation has been answered, since the player left before picking a tribe, so both
    // must call again.
    std::set<Guid> called;
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(PopupManager::IsPopupShowing<LobbyPopup>());
        called.insert(PopupManager::GetCurrentPopup<LobbyPopup>()->Lobby()->Id);
        Press("buttons.back");
        Rest();
    }
    EXPECT_EQ(called, (std::set{first, second}));
    EXPECT_FALSE(PopupManager::PopupShowing());
    // Both have been put away with the back button by now, so a second visit to the match must not
    // bring them back.
    OpenMatch();
    Leave();
    Rest();
    EXPECT_FALSE(PopupManager::PopupShowing());
}

TEST_F(Calls, WhatTheServerHasNotHeardIsAskedAgain)
{
    const Guid lobby = BeInvitedBy("Bo");
    // The same lobby serves both rounds: the acceptance was lost and the lobby is asked about
    // again, which leaves it open for the refusal.
    for (const bool accepts : {true, false}) {
        SCOPED_TRACE(accepts);
        line.Cut();
        Press(accepts ? "buttons.accept" : "buttons.decline");
        if (accepts) {
            PickTribe();
            Press("buttons.back");
        }
        // The answer cannot get through the cut line, so the error has to show up before the line
        // is mended.
        WaitUntil([] { return IsCallInFront("misc.error.backend"); }, FRAME);
        Run(1);
        EXPECT_EQ(LobbyPopup::Find(lobby) != nullptr, accepts) << "no other button closes it";
        line.Mend();
        WaitUntil([] { return Backend().IsConnected(); }, FRAME);
        Rest();
        // The error is still there after the line is back and waits for the person; the lobby
        // comes up only once it has been closed.
        ASSERT_TRUE(IsCallInFront("misc.error.backend"));
        Press("buttons.ok");
        Rest();
        ASSERT_TRUE(IsInFront(lobby));
        EXPECT_TRUE(LobbyPopup::Find(lobby)->IsNotice);
    }
}

TEST_F(Calls, ARefusalOfWhichOnlyTheAnswerIsLostIsNotAskedAgain)
{
    const Guid lobby = BeInvitedBy("Bo");
    // Opens a gap of a second between the moment the server hears the answer and the moment the
    // player learns of it.
    line.Delay(std::chrono::seconds(1));
    Press("buttons.decline");
    // Asked through Bo, whose line is not delayed. If the player is no longer in the lobby, the
    // state is empty, which differs from Invited and counts as heard too.
    const auto hasServerHeard = [&] {
        const LobbyGameViewModel known = Await(Granted(Other("Bo").GetLobby({lobby})));
        return known.GetInvitationStateForPlayer(Me()) != Standing::Invited;
    };
    WaitUntil(hasServerHeard);
    // Cut inside that gap: the refusal has arrived, its confirmation has not.
    line.Cut();
    WaitUntil([] { return !Backend().IsConnected(); });
    line.Mend();
    WaitUntil([] { return Backend().IsConnected(); }, FRAME);
    Rest();
    Rest();
    DismissAll();
    Run(1);
    EXPECT_FALSE(PopupManager::PopupShowing());
    EXPECT_FALSE(Lobbies().TryGetCachedLobby(lobby));
}

TEST_F(Calls, TheTournamentsPopupLeadsToTheLobbyBeforeAndAfterTheAnswer)
{
    BeginCup();
    const Guid game = LobbyOfCup();
    // The first round reaches the lobby before the player has answered, when it is still a notice.
    // It then accepts, and the second round takes the same way to a lobby that is no notice any
    // more.
    for (const bool hasAccepted : {false, true}) {
        SCOPED_TRACE(hasAccepted);
        Press("buttons.back");
        Rest();
        ASSERT_FALSE(PopupManager::PopupShowing());
        UIManager::Instance->ShowScreen(Screens::TournamentScreen);
        Rest();
        TournamentInfoPopup::Open(Await(GameManager::GetTournamentManager().GetTournament(cup, false)));
        Rest();
        Press("buttons.gotogame");
        Rest();
        ASSERT_TRUE(IsInFront(game));
        EXPECT_EQ(LobbyPopup::Find(game)->IsNotice, !hasAccepted);
        if (hasAccepted) break;
        // Clearing everything away is no answer, so the lobby must come back by itself.
        PopupManager::RemoveAllPopups();
        Rest();
        ASSERT_TRUE(IsInFront(game));
        Press("buttons.accept");
        PickTribe();
        Rest();
    }
}

TEST_F(Calls, ALivePairIsAskedAnewAfterALongAbsenceOfTheServer)
{
    BeginCup(2, true);
    Press("buttons.accept");
    PickTribe();
    Rest();
    DismissAll();
    server.Stop();
    WaitUntil([] { return !Backend().IsConnected(); }, 0.25);
    // The time passes while the server is down, so it finds the clock of the lobby long run out
    // when it starts.
    Clock::Advance(TimeSpan::FromMinutes(20));
    server.Start();
    WaitUntil([] { return Backend().IsConnected(); }, 0.25);
    Rest();
    // The lobby is looked up again here and not remembered from before the absence.
    EXPECT_TRUE(IsInFront(LobbyOfCup()));
}

TEST_F(Calls, TheWayFromAQueueToItsTournamentCallsAsWell)
{
    BeginCup();
    const Guid game = LobbyOfCup();
    DismissAll();
    // Made up here and pushed into the client without the server. Its offer names the cup, and
    // that is what the view button follows.
    const TournamentMatchmakingQueueViewModel queue{
        .QueueId = Guid::New(),
        .OwnParticipation = {{.Offer = {{.State = TournamentMatchmakingOfferState::Playing, .TournamentId = cup}}}}};
    Backend().OnTournamentMatchmakingUpdated(queue, TournamentMatchmakingUpdateReason::DataPushed);
    // Read from the cache, so the push above has to come first.
    TournamentMatchmakingInfoPopup::Open(GameManager::GetTournamentManager().TryGetCachedQueue(queue.QueueId));
    // The invitation arrives again while the popup of the queue is open, and must not be lost on
    // the way through the tournament.
    Backend().OnLobbyInvitation(*Lobbies().TryGetCachedLobby(game));
    Press("buttons.view");
    Rest();
    ASSERT_TRUE(PopupManager::IsPopupShowing<TournamentInfoPopup>());
    PopupManager::RemoveAllPopups();
    Rest();
    EXPECT_TRUE(IsInFront(game));
}

TEST_F(Calls, TheFinalCallsInTheMatchBeforeItAndOverItsResult)
{
    // In the first round the other semifinal ends first, so the final calls during the match. In
    // the second it ends only when the result is on the screen.
    for (const bool isResultOpen : {false, true}) {
        SCOPED_TRACE(isResultOpen);
        BeginCup(4);
        const Guid semi = LobbyOfCup();
        OtherPerson* opponent = nullptr;
        std::vector<OtherPerson*> others;
        // Who has a state in the player's lobby is the opponent; the other two must then be the
        // pair of the other semifinal.
        for (const char* const name : {"Bo", "Cy", "Di"})
            if (Lobbies().TryGetCachedLobby(semi)->GetInvitationStateForPlayer(Other(name).Id()))
                opponent = &Other(name);
            else
                others.push_back(&Other(name));
        Press("buttons.accept");
        PickTribe();
        const Guid otherSemi = *Await(Granted(others[0]->GetTournament(cup))).PersonalViewModel->CurrentLobbyId;
        for (OtherPerson* const one : others) Await(Granted(one->RespondToLobbyInvitation({otherSemi, true})));
        Await(Granted(others[0]->StartLobbyGame({otherSemi})));
        Await(Granted(opponent->RespondToLobbyInvitation({semi, true})));
        Await(Granted(opponent->StartLobbyGame({semi})));
        OpenOnlineMatch(semi);

        const auto isCalled = [] { // perhaps below the notice that the opponent has resigned
            const auto* const popup = PopupManager::GetCurrentPopup<BasicPopup>();
            // The call is recognised by its last button. Any other notice is closed with OK and
            // the answer is still no, so the wait goes on to the next frame.
            return popup && popup->Buttons().back()->Key() == "buttons.gotogame" ? true : (TryPress("buttons.ok"), false);
        };
        // The one on turn is picked to resign, because only then is the match decided at once.
        const auto decideOther = [&] { Await(Granted(others[IsOnTurn(*others[0], otherSemi) ? 0 : 1]->Resign({otherSemi}))); };
        if (!isResultOpen) decideOther();
        // The opponent has to be on turn to lose at once, so the player passes the turn first if
        // necessary.
        if (!IsOnTurn(*opponent, semi)) Session().SendCommand(std::make_shared<EndTurnCommand>(GameManager::LocalPlayer()->Id));
        WaitUntil([&] { return IsOnTurn(*opponent, semi); }, FRAME);
        Await(Granted(opponent->Resign({semi})));
        if (!isResultOpen) {
            WaitUntil(isCalled, FRAME);
            Press("buttons.back");
        }
        for (AnswerAll(); !ResultScreen::IsShowing(); AnswerAll()) Run(FRAME);
        Run(20);
        if (isResultOpen) {
            decideOther();
            WaitUntil(isCalled, FRAME);
            Press("buttons.back");
        }
        Rest();
        EXPECT_FALSE(PopupManager::PopupShowing());
        ASSERT_TRUE(ResultScreen::IsShowing());
        ResultScreen::instance->buttonRow->buttonComp->OnButtonClicked();
        Idle();
        Rest();
        EXPECT_EQ(UIManager::Instance->CurrentScreen(), Screens::TournamentScreen);
        // The newest lobby must now be the final; otherwise the next check could pass with the old
        // one.
        ASSERT_NE(LobbyOfCup(), semi);
        ASSERT_TRUE(IsInFront(LobbyOfCup()));
        // Answers the final as well, so that it does not call into the next round.
        Press("buttons.accept");
        PickTribe();
        Rest();
        DismissAll();
    }
}

TEST_F(Calls, AWayThatFailsWithTheLineIsOfferedAgain)
{
    const auto lose = [&](const char* button, double seconds) {
        line.Cut();
        Press(button);
        // The end is worked out once, when the wait begins, and the line stays cut until then.
        WaitUntil([end = Clock::Seconds() + seconds] { return Clock::Seconds() > end; }, FRAME);
        line.Mend();
        WaitUntil([] { return Backend().IsConnected(); }, FRAME);
        TakeErrors();
    };
    const Guid match = StartMatchWith("Bo", {"--live"});
    Await(Other("Bo").Move(match));
    Rest();
    ASSERT_TRUE(IsCallInFront("wcontroller.online.yourturn.title"));
    // The way to the match fails after the button has closed the call, so the same call must
    // appear again.
    lose("buttons.ok", 4);
    Idle();
    Rest();
    ASSERT_TRUE(IsCallInFront("wcontroller.online.yourturn.title"));

    GameSummaryViewModel newer = *Games().TryGetGameSummaryViewModel(match);
    newer.GameSummaryData->front() = VersionManager::GAME_VERSION + 1; // no try can open it
    // Pushed as if the server had sent it. This failure has nothing to do with the line, so
    // offering the way again would only repeat it.
    Backend().OnGameSummaryUpdated(newer, StateUpdateReason::ValidCommand);
    Rest();
    lose("buttons.ok", 4);
    Idle();
    Rest();
    EXPECT_FALSE(IsCallInFront("wcontroller.online.yourturn.title"));
    Await(Granted(Backend().Resign({match}))); // or its clock runs out below, and notices about that come in between
    Rest();
    DismissAll();

    OpenMatch();
    BeginCup();
    // Pressed from inside another match, with the line gone for 50 seconds, so the way to the
    // cup's lobby has time to fail.
    lose("buttons.gotogame", 50);
    Idle();
    Rest();
    ASSERT_TRUE(IsInFront(LobbyOfCup()));
    Press("buttons.back");
    Rest();
    EXPECT_FALSE(PopupManager::PopupShowing());
}

} // namespace calls_test
