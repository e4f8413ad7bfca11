/*
 * Runs tournaments, matchmaking queues and the ladder on a real server while the clock stands
 * still and moves only when a test moves it. The fixture writes its programme as JSON to the
 * events file; the server takes it up at a start or while it runs. Guests send single requests,
 * whereas a Person holds a connection and records what is pushed to it. After a leap in time a
 * test either restarts the server, which then does at once what is due, or waits with RunUntil for
 * the running one to get there.
 */
#include "backend/records/LadderWish.h"
#include "backend/server/events/Programme.h"
#include "tests/backend/server/Guest.h"

#include <random>

namespace server_test {

using OfferState = TournamentMatchmakingOfferState;
using Server::Programme;
using testing::Not;

// Holds one server, the programme it is given and the guests who have come. Tests change the
// programme in place and then announce or write it, so later entries build on what is already
// there.
struct Events : testing::Test {
    Events()
    {
        // Has to stand still before the first start with events, as the tests compare times such
        // as In(60) for equality.
        Clock::Freeze(DateTime::UtcNow());
        server.Stop();
        server.options.events = server.options.store.parent_path() / "events.json";
        Announce();
    }
    // The clock is shared by the whole process, so a later test would otherwise find it frozen.
    ~Events() override { Clock::Thaw(); }

    // Counts from the present moment of the frozen clock, so the same number means another time
    // after a leap.
    static DateTime In(double minutes) { return Clock::UtcNow() + TimeSpan::FromMinutes(minutes); }
    static void Leap(double minutes) { Clock::Advance(TimeSpan::FromMinutes(minutes)); }
    void Write(const std::string& text) const
    {
        // Written beside the file and then renamed over it, so that a running server does not read
        // half a text. The temporary stream is closed at the end of its statement, before the
        // renaming.
        const std::filesystem::path whole = server.options.events.string() + ".new";
        std::ofstream(whole) << text;
        std::filesystem::rename(whole, server.options.events);
    }
    void Restart() { server.Stop(), server.Start(); }
    /// A start does at once what else the next tick would.
    void Announce() { server.Stop(), Write(ToJson(programme)), server.Start(); }

    Guest& Come(const std::string& name)
    {
        // Tests keep the returned reference while others come; a deque leaves its elements in
        // place when it grows at the end, a vector would not.
        Guest& guest = guests.emplace_back(server, name);
        EXPECT_EQ(guest.Redeem(guest.NewCode()), ErrorCode::Success);
        return guest;
    }
    // The id has to be that of a guest who has come, as the result of the search is used without a
    // check.
    Guest& GuestOf(const Guid& id) { return *std::ranges::find(guests, id, &Guest::id); }
    std::vector<TournamentViewModel> Listed(const Guest& to, Platform platform = Platform::Steam)
    {
        return *to.Get(O::GetTournamentList, {platform}).Tournaments;
    }
    /// All have signed up and confirmed in their order; it starts in two minutes.
    Guid OpenCup(int players, int slots, bool isLive = true)
    {
        programme.Tournaments = {{.Key = "cup", .Name = "Cup", .Slots = slots, .Ready = In(0), .Start = In(2)}};
        programme.Tournaments[0].Settings = {.LiveMode = isLive, .TimeLimit = 60};
        Announce();
        // Names count from 1 but positions from 0: guests[0] is Player1.
        for (int i = 1; i <= players; ++i) Come(Format("Player{0}", i));
        const Guid cup = Listed(guests[0]).at(0).Id;
        // Each signs up and confirms before the next does. The order matters, since the tests
        // expect Player1 to be the best seed and the last to come to be the worst.
        for (const Guest& guest : guests) guest.Get(O::SignupToTournament, {cup}), guest.Get(O::ConfirmTournament, {cup});
        return cup;
    }
    Guid StartCup(int players, bool isLive = true)
    {
        // One player alone still gets a cup with two slots.
        const Guid cup = OpenCup(players, std::max(players, 2), isLive);
        Leap(2);
        Restart();
        return cup;
    }
    static void Begin(const Guid& lobby, const Guest& one, const Guest& other)
    {
        for (const Guest* const guest : {&one, &other}) guest->Get(O::RespondToLobbyInvitation, {lobby, true});
        one.Get(O::StartLobbyGame, {lobby});
    }
    // A resignation need not end the match at once, so the winner goes on moving until the state
    // says it has ended. The state is fetched again before each move because a command is sent
    // with the number of those before it.
    static void Win(const Guid& game, const Guest& winner, const Guest& loser)
    {
        loser.Get(O::Resign, {game});
        for (;;) {
            const GameState state = States::Decode(*winner.Get(O::JoinGameHttp, {game}).CurrentGameStateData);
            if (state.CurrentState == GameState::State::Ended) return;
            const auto bytes = CommandBase::ToByteArray(*Person::NextMove(state), VERSION);
            winner.Get(O::SendCommand, {game, {{bytes, int32_t(state.CommandStack.size())}}});
        }
    }
    std::pair<int, std::string> Browse(const std::string& address) const
    {
        return RawClient(server.Port()).Ask(HttpVerb::Get, address.substr(address.find('/', sizeof "https://") + 1), "");
    }
    // Counts the pushes of one name that end with the given text, mostly the reason as JSON. An
    // empty end fits each push of that name.
    static size_t Count(const Person& person, std::string_view push, const std::string& end)
    {
        return std::ranges::count_if(person.told, [&](auto& one) { return one.starts_with(push) && one.ends_with(end); });
    }

    // The limit of calls is raised so far that the many quick requests of a test do not meet it.
    // Being declared before the guests, the server also outlives them.
    TestServer server{Server::Options{.limits = {.callsPerSecond = 1e9}}};
    Programme programme;
    std::deque<Guest> guests;
};

struct CupOf : Events, testing::WithParamInterface<int> {};

TEST_P(CupOf, EndsWithOneWinnerAndAPlaceForEverybodyWhateverHappens)
{
    const int players = GetParam();
    // Seeded with the number of players, so each size takes the same course in every run and a
    // failure can be repeated.
    std::mt19937 chance(players);
    const Guid cup = StartCup(players);
    std::set<Guid> losers;
    // Decides the pair of this guest, if there is one to decide, and tells whether it did. A lobby
    // that somebody has already accepted is left alone: there the winner is waiting for the
    // loser's time to run out.
    const auto playOne = [&](const Guest& guest) {
        const auto lobbies = *guest.Get(O::GetLobbiesInvitations).Lobbies;
        if (lobbies.empty() || lobbies[0].GetAcceptedPlayersCount() > 0) return false;
        const LobbyGameViewModel& lobby = lobbies[0];
        const size_t lucky = chance() % 2;
        const Guest &winner = GuestOf(lobby.Participators->at(lucky).UserId),
                    &loser = GuestOf(lobby.Participators->at(!lucky).UserId);
        // Nobody may lose twice, and who has lost may not turn up again as a winner.
        EXPECT_TRUE(losers.insert(loser.id).second && !losers.contains(winner.id));
        // One pair in four ends by a refusal and one by the loser's silence; the rest play, and a
        // quarter of those see a restart in the middle of the match.
        if (const auto how = chance() % 4; how == 0)
            loser.Get(O::RespondToLobbyInvitation, {lobby.Id, false});
        else if (how == 1)
            winner.Get(O::RespondToLobbyInvitation, {lobby.Id, true});
        else {
            Begin(lobby.Id, winner, loser);
            if (chance() % 4 == 0) Restart();
            EXPECT_EQ(winner.In(cup).CurrentMatchId, lobby.Id);
            Win(lobby.Id, winner, loser);
        }
        return true;
    };
    for (int round = 0; guests[0].Get(O::GetTournament, cup).State == TournamentState::Running; ++round) {
        // 64 players are halved to one in six rounds; the bound keeps a cup that never ends from
        // running on.
        ASSERT_LE(round, 6);
        while (std::ranges::count_if(guests, playOne) > 0) Restart();
        // Lets the time run out for the losers who have not answered, so that the next round can
        // begin.
        Leap(5);
        for (const Guid& loser : losers) ASSERT_TRUE(RunUntil([&] { return GuestOf(loser).In(cup).PariticipationComplete; }));
    }

    std::map<std::pair<int, int>, int> places;
    for (const Guest& guest : guests) {
        const TournamentPersonalViewModel own = guest.In(cup);
        ++places[{own.BestPlacment.value(), own.WorstPlacement.value()}];
        EXPECT_EQ(own.BestPlacment == 1, !losers.contains(guest.id));
    }
    // The ranges have to follow each other without gap or overlap, each as wide as the number of
    // guests who share it. With five players, 1-1, 2-2, 3-4 (twice) and 5-5 take next from 1 to 2,
    // 3, 5 and 6, which is players + 1.
    int next = 1;
    for (const auto& [range, count] : places) {
        EXPECT_EQ(range, std::pair(next, next + count - 1));
        next += count;
    }
    EXPECT_EQ(next, players + 1);
}
// Two is the smallest cup, three and five leave byes, and 64 fills a whole bracket; 65 slots are
// refused in a test below.
INSTANTIATE_TEST_SUITE_P(Players, CupOf, testing::Values(2, 3, 5, 64));

TEST_F(Events, TheBestGetTheByesAndWhoSleepsLosesToTheBetterSeed)
{
    const Guid cup = OpenCup(5, 8);
    Person first(server.Address(), "Player1");
    // The start is moved into the past and the file written without a restart, so the running
    // server has to notice the change itself.
    programme.Tournaments[0].Ready = In(-2), programme.Tournaments[0].Start = In(-1);
    Write(ToJson(programme) + " ");
    ASSERT_TRUE(RunUntil([&] { return Count(first, "OnTournamentUpdated", ToJson(TournamentUpdateReason::Walkover)) == 1; }));
    // Five players in a bracket of eight leave three byes, for Players 1 to 3. Thus 2 and 3
    // already meet each other, while 1 waits for the winner of 4 against 5.
    EXPECT_TRUE(guests[0].In(cup).WaitingForNextMatch);
    EXPECT_EQ(guests[1].In(cup).CurrentLobbyId.value(), guests[2].In(cup).CurrentLobbyId);
    EXPECT_EQ(guests[3].In(cup).CurrentLobbyId.value(), guests[4].In(cup).CurrentLobbyId);
    Finish(first.CloseConnection());

    const Guid cutOff = *guests[4].In(cup).CurrentLobbyId;
    guests[4].Get(O::RespondToLobbyInvitation, {cutOff, true}); // and does not come back
    server.Stop(), Leap(60), server.Start();
    EXPECT_EQ(guests[4].Get(O::GetLobby, {cutOff}).StartTime, In(60)) << "nobody could come while the server was away";
    // With the first leap of the loop this makes the full hour, after which Player5 is out.
    // Player4 then falls to Player1 in the semi-final and Player2 in the final, five minutes
    // apart.
    Leap(55);
    for (const int out : {4, 3, 1}) {
        Leap(5);
        ASSERT_TRUE(RunUntil([&] { return guests[out].In(cup).PariticipationComplete; }));
    }
    std::vector<std::string> places;
    for (const Guest& guest : guests)
        places.push_back(Format("{0}-{1}", *guest.In(cup).BestPlacment, *guest.In(cup).WorstPlacement));
    EXPECT_THAT(places, ElementsAre("1-1", "2-2", "3-4", "3-4", "5-5"));
    const std::string page = Browse(*guests[0].Get(O::GetTournament, cup).OverviewUrl + "/brackets/1/").second;
    EXPECT_THAT(page, testing::AllOf(HasSubstr("Won by Player1."), HasSubstr("Semi-finals"), HasSubstr("A bye")));
}

TEST_F(Events, APairThatDoesNotMeetHearsOfTheTournamentOnly)
{
    // Player1 meets Player4 and declines; Player2 and Player3 both stay silent. So 4 goes on by
    // the refusal and 2 as the better seed, while 3 has run out of time.
    const Guid cup = StartCup(4), declined = *guests[0].In(cup).CurrentLobbyId;
    std::deque<Person> people;
    for (int i = 1; i <= 4; ++i) people.emplace_back(server.Address(), Format("Player{0}", i));
    Granted(people[0].RespondToLobbyInvitation({declined, false}));
    Leap(5);
    const auto hears = [&](int who, TournamentUpdateReason reason) {
        return RunUntil([&] { return Count(people[who], "OnTournamentUpdated", ToJson(reason)) == 1; });
    };
    EXPECT_TRUE(hears(3, TournamentUpdateReason::Walkover) && hears(1, TournamentUpdateReason::Walkover));
    EXPECT_TRUE(hears(2, TournamentUpdateReason::GotoGameTimeout));
    // The comma ends the value, so a reason that merely begins alike does not match.
    const auto isClosed = HasSubstr(Format("\"UpdatedReason\":{0},", ToJson(LobbyUpdatedReason::Deleted)));
    for (const Person& person : people) EXPECT_THAT(person.told, testing::Each(Not(isClosed)));
}

TEST_F(Events, AReserveMovesUpAndWhoHasNoSeatIsThroughAtTheStart)
{
    // Two slots for four guests put Players 3 and 4 on the waiting list.
    const Guid cup = OpenCup(4, 2);
    Person third(server.Address(), "Player3");
    EXPECT_TRUE(guests[2].In(cup).OnWaitingList);
    guests[0].Get(O::LeaveTournament, {cup});
    third.CatchUp();
    EXPECT_EQ(Count(third, "OnTournamentPersonalUpdated", ""), 1u);
    EXPECT_FALSE(guests[2].In(cup).OnWaitingList);
    Finish(third.CloseConnection());
    Leap(2);
    // Once the start has come, signing up is refused even though the tournament has not been drawn
    // yet.
    EXPECT_EQ(guests[0].Ask(O::SignupToTournament, SignupTournamentBindingModel{cup}).ErrorCode,
              ErrorCode::CmStateProhibitsOperation);
    Restart();
    EXPECT_TRUE(guests[2].In(cup).CurrentLobbyId);
    // Player4 never got a seat: complete from the start, with no lobby and no place.
    EXPECT_TRUE(
        HaveEqualFields(guests[3].In(cup), TournamentPersonalViewModel{.HasSignedUp = true, .PariticipationComplete = true}));
}

TEST_F(Events, OneAloneHasNoTournament)
{
    const Guid cup = StartCup(1);
    EXPECT_EQ(guests[0].Get(O::GetTournament, cup).State, TournamentState::Cancelled);
    EXPECT_TRUE(guests[0].In(cup).PariticipationComplete);
}

TEST_F(Events, WhoCouldNotConfirmWhileTheServerWasAwayGetsTheTimeAgain)
{
    // There are 20 minutes between ready and start. Each absence of an hour passes both, and each
    // time the start is set to 20 minutes after the return.
    programme.Tournaments = {{.Key = "cup", .Name = "Cup", .Slots = 2, .Ready = In(10), .Start = In(30)}};
    Announce();
    const Guid cup = Listed(Come("Player1")).at(0).Id;
    Come("Player2");
    for (const Guest& guest : guests) guest.Get(O::SignupToTournament, {cup});
    for (const Guest& guest : guests) {
        server.Stop(), Leap(60), server.Start();
        EXPECT_EQ(guests[0].Get(O::GetTournament, cup).ScheduledStartTime, In(20));
        guest.Get(O::ConfirmTournament, {cup});
    }
    // All have confirmed, but that does not bring the start forward; it still takes the 20
    // minutes.
    Restart();
    EXPECT_EQ(guests[0].Get(O::GetTournament, cup).State, TournamentState::Published);
    Leap(20);
    Restart();
    EXPECT_TRUE(guests[0].In(cup).CurrentLobbyId);
}

TEST_F(Events, NeitherATournamentNorAnOfferWaitsForAClockThatWasAhead)
{
    programme.Tournaments = {{.Key = "cup", .Name = "Cup", .Slots = 2, .Ready = In(10), .Start = In(30)}};
    programme.Queues = {{.Key = "duel", .Name = "Duel", .Slots = 2}};
    Announce();
    const DateTime start = In(30);
    const Guid cup = Listed(Come("Player1")).at(0).Id, queue = Come("Player2").Get(O::ListMatchmakingQueues).at(0).QueueId;
    guests[0].Get(O::SignupToTournament, {cup});
    // The server now runs with a clock that is ten hours ahead, so both the new start and the
    // deadline of the offer are reckoned from there.
    server.Stop(), Leap(600), server.Start();
    for (const Guest& guest : guests) guest.Get(O::JoinTournamentMatchmaking, {queue});
    ASSERT_EQ(guests[0].Get(O::GetTournament, cup).ScheduledStartTime, In(20));

    // Back at the real time, the cup has to return to the times of the programme and the offer to
    // one minute from now. Otherwise both would wait for ten hours.
    Clock::Freeze(In(-600));
    EXPECT_TRUE(RunUntil([&] { return guests[0].Get(O::GetTournament, cup).ScheduledStartTime == start; }));
    EXPECT_EQ(guests[0].Get(O::GetTournament, cup).ReadyTime, In(10));
    EXPECT_TRUE(RunUntil([&] { return guests[0].InQueue().value().Offer.value().Deadline == In(1); }));
}

TEST_F(Events, TheServerStartsAPairThatWaitsAndKicksWhoHoldsItUp)
{
    const Guid cup = StartCup(2, false), game = *guests[0].In(cup).CurrentLobbyId;
    // Both accept but neither starts the match, which is left to the server once the day is over.
    for (const Guest& guest : guests) guest.Get(O::RespondToLobbyInvitation, {game, true});
    server.Stop(), Leap(24 * 60), server.Start();
    // Both sign in again after the day that has passed; the same names lead back to the same
    // accounts.
    guests = {Guest(server, "Player1"), Guest(server, "Player2")};
    ASSERT_TRUE(RunUntil([&] { return guests[0].In(cup).MatchRunning; }));
    const GameViewModel match = guests[0].Get(O::JoinGameHttp, {game});
    EXPECT_EQ(States::Decode(*match.CurrentGameStateData).Settings.gameType, GameType::Competitive);
    EXPECT_EQ(match.GameContext.value().ExternalTournamentId, cup);
    const auto isKicked = [&] {
        return guests[0].Get(O::GetGameSummaryViewModelByIdAsync, game).Participators->at(0).InvitationState ==
               PlayerInvitationState::Resigned;
    };
    server.Stop(), Leap(120), server.Start();
    EXPECT_FALSE(isKicked()) << "nobody could move while the server was away";
    // 59 and 60 minutes make 119, one short of the 120 after which a player is out. The restart in
    // between was no absence and must not begin the count again.
    Leap(59);
    Restart();
    Leap(60);
    EXPECT_FALSE(isKicked());
    Leap(1);
    ASSERT_TRUE(RunUntil(isKicked));
    Leap(120); // if the match still needs the other one, who sleeps as well
    ASSERT_TRUE(RunUntil([&] { return guests[0].Get(O::GetTournament, cup).State == TournamentState::Completed; }));
    EXPECT_EQ(guests[1].In(cup).BestPlacment, 1);
}

TEST_F(Events, APairHasItsDayAgainOnceAndNotByAClockThatWasAhead)
{
    constexpr int A_DAY = 24 * 60;
    const Guid cup = StartCup(2, false), game = *guests[0].In(cup).CurrentLobbyId;
    const auto hasADay = [&] { return Guest(server, "Player1").Get(O::GetLobby, {game}).StartTime == In(A_DAY); };
    // A pair that is not live has a day to meet, and gets it in full after an absence of any
    // length, here 100 days.
    server.Stop(), Leap(100 * A_DAY), server.Start();
    EXPECT_TRUE(hasADay());
    // The clock goes back by 99 days, so a deadline set before would lie 100 days ahead; it has to
    // come down to one day again.
    Leap(-99 * A_DAY);
    EXPECT_TRUE(RunUntil(hasADay));
    // A second absence gives no further day, so the pair is decided.
    server.Stop(), Leap(A_DAY), server.Start();
    EXPECT_TRUE(Guest(server, "Player2").In(cup).PariticipationComplete) << "or it would never end in the evenings";
}

TEST_F(Events, TheMatchesOfATournamentAreKeptAsLongAsItIsListed)
{
    const Guid cup = StartCup(2), game = *guests[0].In(cup).CurrentLobbyId;
    // A match outside the cup, played in the same way, shows that it is the tournament which keeps
    // the other one.
    const Guid another = guests[0].Get(O::CreateLobby, LobbyOf({})).Id;
    guests[0].Get(O::ActivateLobbyLinkInvitations, {another});
    for (const Guid& match : {game, another}) {
        Begin(match, guests[0], guests[1]);
        Win(match, guests[0], guests[1]);
    }
    const std::string page = *guests[0].Get(O::GetTournament, cup).OverviewUrl;
    for (const Guest& guest : guests) guest.Ask(O::DebugRemoveSelf); // and nobody has them in a list
    Leap(120);
    Restart();
    const Guest& viewer = Come("Viewer");
    const auto isThere = [&](const Guid& match) { return viewer.Ask(O::SpectateGame, match).Success; };
    ASSERT_TRUE(RunUntil([&] { return !isThere(another); }));
    EXPECT_TRUE(isThere(game));
    EXPECT_THAT(Browse(page).second, HasSubstr(game.ToString()));

    // With the entry gone from the programme nothing holds the match any longer, and its page
    // stops naming it.
    programme.Tournaments.clear();
    Announce();
    ASSERT_TRUE(RunUntil([&] { return !isThere(game); }));
    EXPECT_THAT(Browse(page).second, Not(HasSubstr(game.ToString())));
}

TEST_F(Events, ABrokenFileChangesNothingAndAnEntryThatGoesTakesItsGamesAlong)
{
    const Guid cup = StartCup(4), game = *guests[0].In(cup).CurrentLobbyId;
    Begin(game, guests[0], guests[3]);
    Programme tooMany = programme, noTime = programme;
    tooMany.Tournaments[0].Slots = 65;
    noTime.Tournaments[0].Settings = {.TimeLimit = 99'999};
    // The message has to name the entry and what is wrong with it, since that is what whoever
    // writes the file gets to see.
    for (const auto& [text, place] : {std::pair{std::string("{\"Tournaments\":[{}]}"), "Key"},
                                      {ToJson(tooMany), "cup: Slots"},
                                      {ToJson(noTime), "cup: A turn"}}) {
        EXPECT_THAT([&text = text] { Programme::Read(text); }, testing::ThrowsMessage<std::exception>(HasSubstr(place)));
        // A start with an unreadable programme goes on with what the server had before, so the cup
        // keeps running.
        server.Stop(), Write(text), server.Start();
        EXPECT_EQ(Listed(guests[0]).at(0).State, TournamentState::Running);
    }

    Person player(server.Address(), "Player1");
    // Valid but empty, unlike the texts above, so it does take effect: the cup is cancelled and
    // its running match deleted. It can still be asked for by its id but is no longer listed.
    Write("{}");
    ASSERT_TRUE(RunUntil([&] { return Count(player, "OnGameDeleted", ToJson(GameDeleteReason::CmCanceledGame)) == 1; }));
    EXPECT_EQ(guests[0].Get(O::GetTournament, cup).State, TournamentState::Cancelled);
    EXPECT_TRUE(Listed(guests[0]).empty());
    for (const Guest& guest : guests) {
        EXPECT_TRUE(guest.In(cup).PariticipationComplete);
        EXPECT_TRUE(guest.Get(O::GetLobbiesInvitations).Lobbies->empty());
        EXPECT_TRUE(guest.Get(O::GetGameSummariesByParticipation).empty());
    }
}

TEST_F(Events, AnAccountThatGoesHoldsNobodyUp)
{
    // Player1 has the bye and removes the account while waiting. When Player3 then leaves the
    // lobby, Player2 has won at once, as nobody is left for the final.
    const Guid cup = StartCup(3);
    guests[0].Ask(O::DebugRemoveSelf);
    guests[2].Get(O::LeaveLobby, *guests[2].In(cup).CurrentLobbyId);
    EXPECT_EQ(guests[1].In(cup).BestPlacment, 1);
}

TEST_F(Events, AnOfferThatRunsOutSendsTheOthersToTheFrontAndTheNextMakesATournament)
{
    programme.Queues = {{.Key = "duel", .Name = "Duel", .Slots = 2, .Closes = In(30)}};
    Announce();
    const Guest &ada = Come("Ada"), &bo = Come("Bo"), &cy = Come("Cy"), &di = Come("Di");
    const Guid queue = ada.Get(O::ListMatchmakingQueues).at(0).QueueId;
    for (const Guest* const guest : {&ada, &bo}) guest->Get(O::JoinTournamentMatchmaking, {queue});
    EXPECT_EQ(bo.InQueue()->Offer.value().State, OfferState::Open);
    // Only Ada accepts. Her offer runs out after the 0.9 and 0.1 minutes below, which drops Bo and
    // pairs her with Cy, who came in between.
    ada.Get(O::RespondTournamentMatchmakingOffer, {queue, true});
    Leap(0.9);
    cy.Get(O::JoinTournamentMatchmaking, {queue});
    Leap(0.1);
    ASSERT_TRUE(RunUntil([&] { return !bo.InQueue(); }));
    for (const Guest* const guest : {&ada, &cy}) guest->Get(O::RespondTournamentMatchmakingOffer, {queue, true});

    EXPECT_EQ(ada.InQueue()->Offer->State, OfferState::Playing);
    const Guid cup = ada.InQueue()->Offer->TournamentId.value();
    EXPECT_EQ(Listed(cy).size(), 1u);
    EXPECT_TRUE(Listed(bo).empty());
    cy.Get(O::LeaveLobby, *cy.In(cup).CurrentLobbyId);
    EXPECT_FALSE(ada.InQueue() || cy.InQueue());

    di.Get(O::JoinTournamentMatchmaking, {queue});
    // Each try moves the clock a little, because on a frozen one the time after which an absent
    // guest is dropped would not pass.
    ASSERT_TRUE(RunUntil([&] { return Leap(0.01), ada.Get(O::GetTournamentMatchmakingInfo).WaitingCount == 0; }))
        << "Di is offline";
    Leap(30);
    EXPECT_EQ(di.Ask(O::JoinTournamentMatchmaking, JoinTournamentMatchmakingBindingModel{queue}).ErrorCode,
              ErrorCode::CmStateProhibitsOperation);
    Leap(7 * 24 * 60);
    Restart();
    EXPECT_TRUE(Listed(Guest(server, "Cy")).empty());
}

TEST_F(Events, TheLadderCountsAMatchForTheSeasonInWhichItBegan)
{
    // The first season began two days less three minutes ago, so the current one ends in three
    // minutes.
    programme.Ladder = {.Name = "Ladder", .First = In(3 - 2 * 24 * 60), .Days = 2};
    Announce();
    const Guest &ada = Come("Ada"), &bo = Come("Bo"), &cy = Come("Cy"), &stranger = Come("Di");
    const RecurringLadderViewModel seasons = ada.Get(O::GetRecurringLadder);
    const Guid season = seasons.Current.value().Id;
    for (const Guest* const guest : {&cy, &ada, &bo}) guest->Get(O::JoinLadder, {season});
    EXPECT_EQ(ada.Ask(O::JoinLadder, JoinLadderBindingModel{seasons.Upcoming->Id}).ErrorCode,
              ErrorCode::CmStateProhibitsOperation);

    const auto wish = LadderWish(VERSION, Platform::Steam);
    EXPECT_EQ(stranger.Ask(O::SubmitMatchmakingRequest, wish).ErrorCode, ErrorCode::CmStateProhibitsOperation);
    // The first wish has to wait and the second is paired with it, so Ada and Bo always get each
    // other.
    const auto meet = [&] {
        EXPECT_TRUE(ada.Get(O::SubmitMatchmakingRequest, wish).IsWaitingForOpponents);
        const Guid game = bo.Get(O::SubmitMatchmakingRequest, wish).MatchmakingGameSummaryViewModel->LobbyId.value();
        return Begin(game, ada, bo), game;
    };
    const auto ranking = [&](const Guid& id) {
        std::vector<std::string> rows;
        const auto placements = *ada.Get(O::GetLadderPlacements, id).Placements;
        for (const auto& one : placements) rows.push_back(Format("{0} {1} {2}", one.Placement, *one.DisplayName, one.Score));
        return rows;
    };
    Win(meet(), bo, ada);
    // Who has joined without playing is listed with the place -1.
    EXPECT_THAT(ranking(season), ElementsAre("1 Bo 1", "2 Ada 0", "-1 Cy 0"));
    // The match begins 2.9 minutes in, just before the season ends, and is won at 3.1; it still
    // counts for the old season.
    Leap(2.9);
    const Guid late = meet();
    Leap(0.2);
    Win(late, ada, bo);
    Restart();
    EXPECT_THAT(ranking(season), ElementsAre("1 Ada 1", "2 Bo 1", "-1 Cy 0"));
    const Guid pass = *bo.Get(O::GetChallengermodeConnectionStatus).ChallengermodeUserId;
    const auto matches = *ada.Get(O::GetLadderMatches, {season, pass}).Matches;
    EXPECT_EQ(*matches.at(0).ResolutionString + *matches.at(1).ResolutionString, "WonLost");
    EXPECT_EQ(ada.Get(O::GetRecurringLadder).Current->Id, seasons.Upcoming->Id);
    // Nobody is carried over into the new season, so Ada has to join again before she can ask for
    // a match.
    EXPECT_TRUE(ranking(seasons.Upcoming->Id).empty());
    EXPECT_EQ(ada.Ask(O::SubmitMatchmakingRequest, wish).ErrorCode, ErrorCode::CmStateProhibitsOperation);
    EXPECT_THAT(Browse(server.Address() + "/portal").second,
                testing::AllOf(HasSubstr("1. Ada, 1 win<"), HasSubstr("2. Bo, 1 win<"), Not(HasSubstr("Cy"))));
}

TEST_F(Events, ACodeWorksOnceInTimeAndForItsOwnAccountAlone)
{
    const Guest ada(server, "<b>Ada"), bo(server, "Bo");
    const std::string old = ada.NewCode();
    // Long enough for the first code to run out, so that only the second one works.
    Leap(10);
    const std::string address = *ada.Get(O::StartOauthFlow, {}).Url, code = address.substr(address.find('=') + 1);
    EXPECT_THAT(Browse(address).second,
                testing::AllOf(HasSubstr("&#60;b&#62;Ada"), HasSubstr("quennoria://cm_oauth_callback?code=" + code)));
    EXPECT_EQ(ada.Redeem(""), ErrorCode::CmGameAccountNotLinked);
    EXPECT_EQ(ada.Redeem(old), ErrorCode::CmUserAuthenticationFailed);
    // The failed tries of Bo must not use the code up: Ada still redeems it below.
    EXPECT_EQ(bo.Redeem(code), ErrorCode::CmUserAuthenticationFailed);
    EXPECT_EQ(bo.Ask(O::LinkAccountAsync, CmLinkAccountBindingModel{code}).ErrorCode, ErrorCode::CmUserAuthenticationFailed);
    EXPECT_EQ(ada.Redeem(code), ErrorCode::Success);
    EXPECT_EQ(ada.Redeem(code), ErrorCode::CmTriedToResendAuthCode);
    EXPECT_EQ(ada.Redeem(""), ErrorCode::Success);
    EXPECT_EQ(Browse(address).first, 404);
    EXPECT_FALSE(bo.Get(O::GetChallengermodeConnectionStatus).IsConnected);
    server.Stop();
    // Finding the name shows that the text searched is the right one; the codes must not stand in
    // it as they were given out.
    EXPECT_THAT(TextOf(server.options.store), testing::AllOf(HasSubstr("<b>Ada"), Not(HasSubstr(code)), Not(HasSubstr(old))));
}

TEST_F(Events, TheExampleOfTheManualLoadsAndAnExcludedPlatformDoesNotSeeAnEntry)
{
    const std::string manual = TextOf(AssetFolder() / "../docs/server.md");
    // Cuts the example out of the manual by its indentation: from the first brace set in by four
    // spaces to the one that closes it. The 6 is the length of "\n    }", so the closing brace is
    // included.
    const size_t first = manual.find("\n    {", manual.find("## Events"));
    programme = Programme::Read(manual.substr(first, manual.find("\n    }", first) + 6 - first));
    programme.Tournaments.at(0).Settings.AllowMobilePlayers = false;
    programme.Queues.at(0).Settings.AllowSteamPlayers = false;
    // Tries both the escaping and the formatting of the pages: the tag has to come out escaped and
    // {0} as it stands, not filled in as a placeholder.
    programme.Tournaments[0].Name = "<script>{0}";
    Announce();
    const Guest ada(server, "Ada");
    EXPECT_THAT(*Listed(ada).at(0).OverviewUrl, StartsWith(programme.Address.value()));
    EXPECT_TRUE(Listed(ada, Platform::Android).empty());
    EXPECT_TRUE(ada.Get(O::ListMatchmakingQueues).empty());
    EXPECT_TRUE(ada.Get(O::GetRecurringLadder).Upcoming);
    for (const std::string& address : {server.Address() + "/portal?game=quennoria", *Listed(ada)[0].OverviewUrl})
        EXPECT_THAT(Browse(address).second, testing::AllOf(HasSubstr("&#60;script&#62;{0}"), Not(HasSubstr("<script"))));
}

} // namespace server_test
