#include "backend/server/matches/Results.h"
#include "logic/commands/AttackCommand.h"
#include "logic/commands/UnitCommand.h"
#include "logic/match/CommandBatch.h"
#include "logic/match/ResignCommand.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreDetails.h"
#include "tests/backend/server/Served.h"
#include "tests/support/FaultyLine.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/ServerProcess.h"

#include <SQLiteCpp/Database.h>

#include <random>

namespace server_test {

TEST(Ratings, FollowTheOdds)
{
    EXPECT_THAT(Server::Results::RatingChanges({1000, 1000}), ElementsAre(16, -16));
    EXPECT_THAT(Server::Results::RatingChanges({1200, 1000}), ElementsAre(8, -8));
    EXPECT_THAT(Server::Results::RatingChanges({1000, 1200}), ElementsAre(24, -24));
    EXPECT_THAT(Server::Results::RatingChanges({1000, 1000, 1000}), ElementsAre(16, 0, -16));
}

TEST_F(Served, TheSecretIsTheAccountAndItsTokenEnds)
{
    RecordingAdapter other(server.Address());
    EXPECT_FALSE(Finish(other.WhoAmI()).Success);
    EXPECT_EQ(CodeOf(other.LoginFake({.UserName = "Eve"})), ErrorCode::LoginFailed);
    const auto namesake = *Granted(other.LoginSteam(TestServer::TicketOf(" A\ada\n", "another"))).User;
    EXPECT_EQ(namesake.Alias, "Ada");
    EXPECT_EQ(namesake.UserName, "Ada2");
    EXPECT_EQ(Granted(other.LoginSteam(TestServer::TicketOf("", "another"))).User->Alias, "Anonymous");
    EXPECT_EQ(Granted(other.WhoAmI()).User->QuennoriaId, namesake.QuennoriaId);

    EXPECT_ANY_THROW(Finish(ada.DebugThrowException("now")));
    Granted(ada.Logout());
    EXPECT_TRUE(RunUntil([&] { return !ada.IsConnected(); }));
    Clock::Advance(TimeSpan::FromDays(1));
    EXPECT_FALSE(Finish(other.WhoAmI()).Success);
}

TEST_F(Served, FriendsFindEachOtherAndPlayToTheEnd)
{
    EXPECT_TRUE(Granted(ada.SearchUsers({"%"})).empty());
    std::string code = bo.cachedUser->GetPresentableFriendCode();
    EXPECT_EQ(Granted(ada.SearchUsers({code})).size(), 1u);
    code[5] = ' '; // as it was read out
    EXPECT_EQ(Granted(ada.SearchUsers({code})).size(), 1u);
    Granted(ada.SendFriendRequest({Granted(ada.SearchUsers({"bO"})).at(0).User->QuennoriaId}));
    EXPECT_EQ(CodeOf(ada.AcceptFriendRequest({bo.id})), ErrorCode::InvalidFriendshipStatus);
    bo.CatchUp();
    EXPECT_THAT(bo.told, ElementsAre(StartsWith("OnFriendsUpdated"), StartsWith("OnFriendRequestReceived")));
    Granted(bo.SendFriendRequest({ada.id}));
    EXPECT_EQ(Granted(ada.GetFriends()).at(0).FriendshipStatus, FriendshipStatus::Accepted);

    const std::vector people = {&ada, &bo, &cy};
    const Guid game = StartMatch(people, 1);
    EXPECT_EQ(CodeOf(ada.GetLobby({game})), ErrorCode::MissingLobby);
    for (bool hasResigned = false; ada.state.CurrentState != GameState::State::Ended;) {
        Person& mover = **std::ranges::find(people, GameStateUtils::GetCurrentPlayerAccountId(ada.state).value(), &Person::id);
        const uint8_t seat = mover.state.CurrentPlayer();
        if (&mover == &ada && ada.state.CurrentTurn == 3 && !std::exchange(hasResigned, true)) {
            Granted(cy.Resign({game}));
            ada.CatchUp();
        }
        const uint32_t turn = mover.state.CurrentTurn;
        while (mover.state.CurrentPlayer() == seat && mover.state.CurrentTurn == turn &&
               mover.state.CurrentState != GameState::State::Ended)
            mover.Move();
        for (Person* const person : people) person->CatchUp();
        for (Person* const person : people) ASSERT_EQ(StateDigest(person->state), ada.ServersDigest());
    }
    const auto rankings = *ada.Summary().Result.value().PlayerRankings;
    ASSERT_EQ(rankings.size(), 4u);
    EXPECT_EQ(rankings[3].QuennoriaUserId, cy.id);
    EXPECT_EQ(Granted(cy.WhoAmI()).User->Elo, 984);
    Granted(ada.SetParticipationDone({game}));
    EXPECT_TRUE(Granted(ada.GetGameListingsV3()).gameSummaries->empty());
    EXPECT_EQ(Granted(ada.GetRecentGames({5})).size(), 1u);
    for (const bool save : {true, true, false, false}) {
        Granted(ada.SaveGame({game, save}));
        EXPECT_EQ(Granted(ada.GetSavedGames()).size(), save ? 1u : 0u);
    }
}

TEST_F(Served, WhoDeclinesAndGoesLeavesAListOfFriendsThatCanStillBeRead)
{
    for (Person* const other : {&bo, &cy}) Granted(ada.SendFriendRequest({other->id}));
    Granted(bo.RemoveFriend({ada.id}));
    for (Person* const other : {&bo, &cy}) Granted(other->DebugRemoveSelf());
    EXPECT_TRUE(Granted(ada.GetFriends()).empty());
}

TEST_F(Served, AMatchOnLinesThatAreCutAtRandomEndsEqual)
{
    std::deque<FaultyLine> lines;
    std::deque<Person> all;
    std::vector<Person*> people;
    for (const char* const name : {"Di", "Ed", "Flo"})
        people.push_back(&all.emplace_back(lines.emplace_back(server.Port()).Address(), name));
    const Guid game = StartMatch(people, 1);
    std::minstd_rand random(1);
    int cuts = 0;
    for (const GameState& state = all[0].state; state.CurrentState != GameState::State::Ended;) {
        Person& mover = all[state.CurrentPlayer() - 1];
        const auto command = Person::NextMove(mover.state);
        const auto request = mover.Request(*command);
        mover.Apply(command);
        auto sending = mover.SendCommand(request);
        const size_t unlucky = random() % (3 * all.size());
        if (unlucky < all.size()) {
            std::this_thread::sleep_for(std::chrono::microseconds(random() % 1000));
            lines[unlucky].Cut();
            ++cuts;
        }
        const ErrorCode code = CodeOf(std::move(sending));
        if (unlucky < all.size()) {
            lines[unlucky].Mend();
            Person& person = all[unlucky];
            Finish(person.Connect());
            if (code == ErrorCode::ConnectionError) Granted(mover.SendCommand(request));
            const GameState servers = person.ServersState();
            while (person.state.CommandStack.size() < servers.CommandStack.size())
                person.Apply(servers.CommandStack[person.state.CommandStack.size()]);
            Granted(person.SubscribeToGame({game}));
        }
        ASSERT_THAT(code, testing::AnyOf(ErrorCode::None, ErrorCode::ConnectionError));
        for (Person& person : all) person.CatchUp();
    }
    EXPECT_GT(cuts, 10);
    for (Person& person : all) EXPECT_EQ(StateDigest(person.state), person.ServersDigest());
}

TEST_F(Served, AFailingCommitChangesNothingAndTellsNobody)
{
    StartMatch({&ada, &bo});
    const std::string summary = ToJson(bo.Summary());
    bo.told.clear();
    SQLite::Database other(server.options.store.string(), SQLite::OPEN_READWRITE, 10'000);
    other.exec("CREATE TRIGGER full BEFORE UPDATE ON matches BEGIN SELECT RAISE(FAIL, 'The disk is full'); END");
    EXPECT_EQ(CodeOf(ada.SendCommand(ada.Request(EndTurnCommand(1)))), ErrorCode::InternalServerError);
    EXPECT_EQ(ToJson(bo.Summary()), summary);
    EXPECT_EQ(bo.ServersDigest(), StateDigest(ada.state));
    EXPECT_TRUE(bo.told.empty());
    other.exec("DROP TRIGGER full");
    ada.EndTurn();
}

TEST_F(Served, WhatTheStoreHasLostSpoilsNothingElse)
{
    const Guid lost = StartMatch({&ada, &bo}), unreadable = StartMatch({&ada, &bo}), whole = StartMatch({&ada, &bo}),
               damaged = StartMatch({&ada, &bo}), misspelt = StartMatch({&ada, &bo});
    for (Person* const person : {&cy, &ada})
        Granted(person->UploadWeeklyChallengeHighscoresHttp(GiveUp(Granted(person->StartWeeklyChallengeHttp({})))));
    const auto [initial, played] = PlayAlone();
    for (Person* const person : {&cy, &ada})
        Granted(person->UploadHighscoresHttp({States::Encode(initial), States::Encode(played)}));
    server.Stop();
    SQLite::Database store(server.options.store.string(), SQLite::OPEN_READWRITE);
    store.exec("DELETE FROM matches WHERE id = '" + lost.ToString() + "'");
    store.exec("UPDATE states SET bytes = x'00' WHERE game = '" + unreadable.ToString() + "'");
    store.exec("UPDATE matches SET record = substr(record, 2) WHERE id = '" + damaged.ToString() + "'");
    store.exec("UPDATE matches SET record = replace(record, '\"GameId\":\"', '\"GameId\":\"?') WHERE id = '" +
               misspelt.ToString() + "'");
    store.exec("DELETE FROM accounts WHERE id = '" + cy.id.ToString() + "'");
    server.Start();

    Granted(ada.LoginSteam(TestServer::TicketOf("Ada")));
    Finish(ada.Connect());
    Granted(ada.GetStartViewModel({}));
    EXPECT_EQ(Granted(ada.GetGameListingsV3()).gameSummaries->size(), 2u);
    EXPECT_THAT(Granted(ada.GetGamesByParticipation()), ElementsAre(testing::Field(&GameViewModel::Id, whole)));
    EXPECT_THAT(Granted(ada.GetGamesByOwner()), ElementsAre(testing::Field(&GameViewModel::Id, whole)));
    EXPECT_THAT(Granted(ada.GetUserViewModelsByIds({cy.id, bo.id})),
                ElementsAre(testing::Field(&QuennoriaUserViewModel::QuennoriaId, bo.id)));
    Granted(ada.Resign({unreadable}));
    EXPECT_THAT(*Granted(ada.GetGameListingsV3()).gameSummaries,
                ElementsAre(testing::Field(&GameSummaryViewModel::GameId, whole)));
    EXPECT_EQ(Granted(ada.GetHighscores({})).size(), 1u);
    Granted(ada.CreateLobby(LobbyOf({})));
    Clock::Advance(TimeSpan::FromDays(7));
    Granted(ada.LoginSteam(TestServer::TicketOf("Ada")));
    EXPECT_EQ(Granted(ada.GetWeeklyChallengeDataHttp({Clock::UtcNow() - TimeSpan::FromDays(7), 10}))
                  .LeagueHighscoreViewModels->at(0)
                  .Highscores->size(),
              1u);
    Granted(ada.DebugRemoveSelf());
}

TEST_F(Served, FriendsHearWhoPlaysAndWhoHasGone)
{
    Befriend(ada, bo);
    const auto hasHeard = [&](const PlayerStatus& status) {
        return RunUntil(
            [&] { return std::ranges::count(ada.told, "OnPlayerStatusUpdated " + ToJson(bo.id) + " " + ToJson(status)) > 0; });
    };
    EXPECT_TRUE(hasHeard(PlayerStatus::Online));
    EXPECT_TRUE(hasHeard(PlayerStatus::PlayingGame(StartMatch({&bo, &cy}))));
    Finish(bo.CloseConnection());
    EXPECT_TRUE(hasHeard(PlayerStatus::Offline));
    cy.CatchUp();
    EXPECT_THAT(cy.told, testing::Not(Contains(StartsWith("OnPlayerStatusUpdated"))));
}

TEST_F(Served, TribeRatingsKeepTheHigherOfEachField)
{
    const auto tribe = static_cast<int32_t>(GameStateUtils::GetTribes(VERSION)[0]->type());
    for (const TribeRatingViewModel& sent : {TribeRatingViewModel{tribe, 80, 100}, {tribe, 50, 900}, {tribe}}) {
        UploadTribeRatingBindingModel upload;
        upload.Entries.emplace()[tribe] = sent;
        Granted(ada.UploadTribeRatingHttp(upload));
    }
    EXPECT_EQ(ToJson((*Granted(ada.GetTribeRatingsHttp()).Ratings)[tribe]), ToJson(TribeRatingViewModel{tribe, 80, 900}));
}

TEST_F(Served, NobodyDoesWhatIsNotTheirs)
{
    Befriend(ada, bo);
    const Guid game = StartMatch({&ada, &bo});
    const Guid lobby = Granted(ada.CreateLobby(LobbyOf({&bo}))).Id;
    const uint64_t digest = ada.ServersDigest();
    const std::string before = ToJson(Granted(ada.GetLobby({lobby}))) + ToJson(ada.Summary());
    const WorldCoordinates home = ada.state.PlayerStates[0].startTile;
    AttackCommand attack(1, *MapDataExtensions::GetTile(ada.state.Map, home)->unit, {0, 0}), ghostly = attack;
    ghostly.UnitId = 999;
    const LogRecorder log(Logger::LoggingLevel::Error);

    EXPECT_EQ(CodeOf(cy.JoinGame(game)), ErrorCode::PlayerNotFound);
    EXPECT_EQ(CodeOf(cy.SpectateGame(game)), ErrorCode::ReplayGameStillOngoing);
    EXPECT_EQ(CodeOf(cy.SubscribeToGame({game})), ErrorCode::ReplayGameStillOngoing);
    EXPECT_EQ(CodeOf(cy.Resign({game})), ErrorCode::StateProhibitsOperation);
    EXPECT_EQ(CodeOf(cy.JoinGame(lobby)), ErrorCode::GameNotFound);
    EXPECT_EQ(CodeOf(bo.SkipTurn({game, ada.id})), ErrorCode::StateProhibitsOperation);
    EXPECT_EQ(CodeOf(bo.Kick({game, ada.id})), ErrorCode::KickPlayerFailed);
    EXPECT_EQ(CodeOf(bo.RemindPlayer({game, ada.id})), ErrorCode::RemindPlayerFailed);
    EXPECT_EQ(CodeOf(bo.SetParticipationDone({game})), ErrorCode::StateProhibitsOperation);
    EXPECT_EQ(CodeOf(cy.GetLobby({lobby})), ErrorCode::MissingLobby);
    EXPECT_EQ(CodeOf(cy.RespondToLobbyInvitation({lobby, true})), ErrorCode::MissingLobby);
    EXPECT_EQ(CodeOf(bo.DeleteLobby({lobby})), ErrorCode::StateProhibitsOperation);
    EXPECT_EQ(CodeOf(ada.StartLobbyGame({lobby})), ErrorCode::StartGameFailed);
    EXPECT_EQ(CodeOf(bo.RespondToLobbyInvitation({lobby, true, 999})), ErrorCode::StateProhibitsOperation);
    EXPECT_EQ(CodeOf(ada.ModifyPlayersInLobby({lobby, {}, std::vector<int32_t>(30), {{bo.id}}})),
              ErrorCode::GameCreationTooManyPlayers);
    EXPECT_EQ(CodeOf(bo.SendCommand(bo.Request(EndTurnCommand(1)))), ErrorCode::InvalidUserCommand);
    for (const auto& request : {ada.Request(EndTurnCommand(2)),
                                ada.Request(ResignCommand(1, 2)),
                                ada.Request(ExplodeCommand(1, home)),
                                ada.Request(attack),
                                ada.Request(ghostly),
                                ada.Request(EndTurnCommand(1), 1),
                                ada.Request(StartMatchCommand(1), -1),
                                {game, {{{{1, 2}}, 1}}}})
        EXPECT_EQ(CodeOf(ada.SendCommand(request)), ErrorCode::InvalidUserCommand);
    EXPECT_TRUE(log.lines.empty()) << "or anybody could fill the server's log";
    EXPECT_EQ(ada.ServersDigest(), digest);
    EXPECT_EQ(ToJson(Granted(ada.GetLobby({lobby}))) + ToJson(ada.Summary()), before);

    ada.EndTurn();
    Granted(ada.SendCommand(ada.Request(EndTurnCommand(1), -1)));
    EXPECT_EQ(ada.ServersDigest(), StateDigest(ada.state));
}

TEST_F(Served, ALiveTurnUsesUpItsBankAndTheThirdStrikeKicks)
{
    Person di(server.Address(), "Di");
    const Guid game = StartMatch({&ada, &bo, &cy, &di}, 0, true);
    EXPECT_EQ(ada.Seat(0).DateCurrentTurnDeadline, Clock::UtcNow() + TimeSpan::FromSeconds(51));
    Clock::Advance(TimeSpan::FromSeconds(40));
    ada.EndTurn();
    EXPECT_EQ(ada.Seat(0).TimeBank, TimeSpan::FromSeconds(11));
    EXPECT_EQ(ada.Seat(0).LastConsumedTimeBank, TimeSpan::FromSeconds(19));
    for (int strike = 1; strike <= 3; ++strike) {
        for (Person* const person : {&ada, &bo, &cy, &di}) Granted(person->SkipTurn({game, bo.id, 0, true}));
        EXPECT_EQ(di.state.CurrentPlayer(), 2);
        Clock::Advance(ada.Seat(1).DateCurrentTurnDeadline.value() - Clock::UtcNow() + TimeSpan::FromSeconds(2));
        ASSERT_TRUE(RunUntil([&] { return cy.state.CurrentPlayer() == 3; }));
        EXPECT_EQ(ada.Seat(1).AutoSkipStrikeCount, strike);
        cy.EndTurn();
        di.CatchUp();
        di.EndTurn();
        ada.CatchUp();
        ada.EndTurn();
    }
    EXPECT_EQ(ada.Seat(1).InvitationState, PlayerInvitationState::Resigned);
}

TEST_F(Served, ATurnBeginsAgainAfterAnAbsenceAndWhenTheClockIsSetBack)
{
    const Guid game = StartMatch({&ada, &bo}), live = StartMatch({&ada, &bo}, 0, true);
    const auto timeLeft = [&](const Guid& match) {
        bo.game = match;
        return bo.Seat(0).DateCurrentTurnDeadline.value() - Clock::UtcNow();
    };
    server.Stop();
    Clock::Advance(TimeSpan::FromHours(2));
    server.Start();
    for (Person* const person : {&ada, &bo}) Finish(person->Connect());
    EXPECT_EQ(timeLeft(game), TimeSpan::FromHours(1));
    EXPECT_EQ(timeLeft(live), TimeSpan::FromSeconds(51));
    EXPECT_EQ(CodeOf(bo.Kick({game, ada.id})), ErrorCode::KickPlayerFailed);
    Clock::Advance(TimeSpan::FromMinutes(59));
    EXPECT_TRUE(RunUntil([&] { return timeLeft(live) == TimeSpan::FromSeconds(51); })) << "her game is back, Ada is not";

    bo.told.clear();
    Clock::Freeze(Clock::UtcNow() - TimeSpan::FromDays(2));
    EXPECT_TRUE(RunUntil([&] { return timeLeft(game) == TimeSpan::FromHours(1); }));
    EXPECT_TRUE(RunUntil([&] { return timeLeft(live) == TimeSpan::FromSeconds(51); }));
    EXPECT_EQ(std::ranges::count_if(bo.told, [](auto& push) { return push.starts_with("OnGameSummaryUpdated"); }), 2);
    server.Stop();
    Clock::Advance(TimeSpan::FromHours(1));
    server.Start();
    Finish(bo.Connect());
    Granted(bo.Kick({game, ada.id})); // or nobody could, at a server that runs in the evenings
    Clock::Advance(TimeSpan::FromHours(1));
    bo.game = live;
    EXPECT_TRUE(RunUntil([&] { return bo.Seat(0).AutoSkipStrikeCount == 1; })) << "nor does a live match wait for ever";
}

TEST_F(Served, WhoIsAwaitedInALiveMatchAfterAnAbsenceIsRemindedOnce)
{
    StartMatch({&ada, &bo}, 0, true);
    server.Stop();
    Clock::Advance(TimeSpan::FromHours(2));
    server.Start();
    for (Person* const person : {&ada, &bo}) Finish(person->Connect());
    const auto remindersAfter = [&](Person& awaited, double seconds) {
        awaited.told.clear();
        Clock::Advance(TimeSpan::FromSeconds(seconds));
        const auto isTold = [](const std::string& push) { return push.starts_with("OnGameSummaryUpdated"); };
        EXPECT_TRUE(RunUntil([&] { return std::ranges::any_of(awaited.told, isTold); })) << "the turn begins again";
        return std::ranges::count_if(awaited.told, [&](auto& push) { return isTold(push) && push.ends_with(" 16"); });
    };
    EXPECT_EQ(remindersAfter(ada, 10), 1);
    EXPECT_EQ(remindersAfter(ada, 10), 0);
    ada.EndTurn();
    bo.CatchUp();
    EXPECT_EQ(remindersAfter(bo, 10), 0) << "he has just been called";
    EXPECT_EQ(remindersAfter(bo, 50), 1);
    EXPECT_EQ(remindersAfter(bo, 10), 0);
}

TEST_F(Served, ATurnBeginsAgainWhenTheMachineHasSlept)
{
    StartMatch({&ada, &bo});
    server.Stop(), server.Start();
    Finish(bo.Connect());
    bo.told.clear();
    Clock::Freeze(Clock::UtcNow() + TimeSpan::FromHours(2)); // the date alone goes on
    const auto isBack = [](const std::string& push) { return push.starts_with("OnReconnected"); };
    EXPECT_TRUE(RunUntil([&] { return std::ranges::any_of(bo.told, isBack); })) << "and the game asks for the new time";
    EXPECT_EQ(bo.Seat(0).DateCurrentTurnDeadline, Clock::UtcNow() + TimeSpan::FromHours(1));
}

TEST_F(Served, FriendsStillStartAMatchTheOlderWay)
{
    const CreateGameBindingModel request = GameWith({&bo});
    EXPECT_EQ(CodeOf(ada.CreateGame(request)), ErrorCode::StateProhibitsOperation);
    Befriend(ada, bo);
    const Guid game = Granted(ada.CreateGame(request)).Id;
    const auto tribe = static_cast<int32_t>(GameStateUtils::GetTribes(VERSION)[0]->type());
    Granted(bo.RespondToInvitation({game, true}));
    Granted(ada.PickTribe({game, tribe}));
    EXPECT_EQ(CodeOf(ada.StartGame({game})), ErrorCode::StartGameFailed);
    Granted(bo.PickTribe({game, tribe}));
    Granted(ada.StartGame({game}));
    EXPECT_THAT(ada.told, Contains(StartsWith("OnGameReadyToStart")));
    ada.Join(game);
    ada.EndTurn();
}

TEST_F(Served, AHighscoreIsWhatItsCommandsGive)
{
    auto [made, ended] = PlayAlone();
    const auto initial = States::Encode(made);
    const uint32_t score = PlayerExtensions::GetScore(ended.PlayerStates[0], ended).TotalScoreIncludingBonus();
    ended.PlayerStates[0].score = ended.PlayerStates[0].endScore = 999'999;
    Granted(ada.UploadHighscoresHttp({initial, States::Encode(ended)}));
    ended.CommandStack.pop_back();
    ended.CurrentCommand--;
    EXPECT_EQ(CodeOf(bo.UploadHighscoresHttp({initial, States::Encode(ended)})), ErrorCode::StateProhibitsOperation);
    EXPECT_EQ(Granted(bo.GetHighscoresHttp({})).at(0).Score, score);
}

TEST_F(Served, ASecondServerLeavesPortAndStoreAlone)
{
    const auto refusalOf = [](const Server::Options& options) -> std::string {
        try {
            return Server::Instance(options).Address();
        } catch (const std::exception& error) {
            return error.what();
        }
    };
    const auto damaged = server.options.store.parent_path() / "damaged.db";
    std::ofstream(damaged) << std::string(5000, 'x');
    EXPECT_THAT(refusalOf(server.options), HasSubstr("cannot be had"));
    EXPECT_THAT(refusalOf({.store = server.options.store, .port = 0}), HasSubstr("in use"));
    EXPECT_THAT(refusalOf({.store = damaged, .address = "0.0.0.0", .port = 0}), HasSubstr("certificate"));
    EXPECT_THAT(refusalOf({.store = damaged, .port = 0}), HasSubstr("is damaged"));
    EXPECT_EQ(TextOf(damaged), std::string(5000, 'x'));

    const auto copy = server.options.store.parent_path() / "copy.db";
    SQLite::Database(server.options.store.string(), SQLite::OPEN_READWRITE).exec("VACUUM INTO '" + copy.string() + "'");
    {
        SQLite::Database other(copy.string(), SQLite::OPEN_READWRITE);
        other.exec("PRAGMA journal_mode = WAL; BEGIN IMMEDIATE");
        EXPECT_THAT(refusalOf({.store = copy, .port = 0}), StartsWith("http://")) << "the start itself has nothing to write";
    }
    SQLite::Database(copy.string(), SQLite::OPEN_READWRITE)
        .exec("PRAGMA journal_mode = WAL; UPDATE accounts SET record = '{' WHERE id = '" + bo.id.ToString() + "'");
    EXPECT_THAT(refusalOf({.store = copy, .port = 0}), testing::AllOf(HasSubstr(copy.string()), HasSubstr(bo.id.ToString())));
    create_directory(std::filesystem::path(copy.string() + "-wal")); // as when the disk is full
    EXPECT_THAT(refusalOf({.store = copy, .port = 0}), testing::Not(HasSubstr("damaged")));

    const auto newer = server.options.store.parent_path() / "newer.db";
    SQLite::Database(newer.string(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE).exec("PRAGMA user_version = 1000000");
    const std::string before = TextOf(newer);
    EXPECT_THAT(refusalOf({.store = newer, .port = 0}), HasSubstr("a newer server"));
    EXPECT_EQ(TextOf(newer), before);
}

TEST_F(Served, ALobbyRemembersWhomItRemovedAndPassesToTheNext)
{
    Befriend(ada, bo);
    const Guid id = Granted(ada.CreateLobby(LobbyOf({&bo}))).Id;
    Granted(ada.ActivateLobbyLinkInvitations({id}));
    Granted(cy.RespondToLobbyInvitation({id, true}));
    Granted(ada.ModifyPlayersInLobby({.LobbyId = id, .RemovePlayers = {{bo.id}}}));
    EXPECT_EQ(CodeOf(bo.RespondToLobbyInvitation({id, true})), ErrorCode::MissingLobby);
    bo.told.clear();
    Granted(ada.LeaveLobby(id));
    EXPECT_EQ(Granted(bo.GetLobby({id})).OwnerId, cy.id);
    EXPECT_TRUE(bo.told.empty());
    Granted(cy.LeaveLobby(id));
    EXPECT_EQ(CodeOf(bo.GetLobby({id})), ErrorCode::MissingLobby);
}

static Person& MoverOf(const std::vector<Person*>& people) { return *people.at(people[0]->state.CurrentPlayer() - 1); }

/// Gives who is on the move then.
static Person& PlayUntil(const std::vector<Person*>& people, const std::function<bool()>& isSo)
{
    while (!isSo()) {
        MoverOf(people).Move();
        for (Person* const person : people) person->CatchUp();
    }
    return MoverOf(people);
}

/// The defeated have no say.
static Person& SomebodyElseThan(const Person& slow, const std::vector<Person*>& people)
{
    const GameState& state = slow.state;
    return **std::ranges::find_if(people, [&](const Person* one) {
        return one != &slow && PlayerExtensions::IsAlive(*state.TryGetPlayer(one->id), state);
    });
}

TEST_F(Served, ASlowPlayerIsRemindedOnceAndSkippedEvenInTheFinalTurn)
{
    CreateLobbyBindingModel lobby = LobbyOf({});
    lobby.TimeLimit = 1;
    const Guid game = Granted(ada.CreateLobby(lobby)).Id;
    for (Person* const person : {&bo, &cy}) {
        Befriend(ada, *person);
        Granted(ada.ModifyPlayersInLobby({game, {{person->id}}}));
        Granted(person->RespondToLobbyInvitation({game, true}));
    }
    Granted(ada.StartLobbyGame({game}));
    for (Person* const person : {&ada, &bo, &cy}) person->Join(game);
    Clock::Advance(TimeSpan::FromSeconds(30));
    Granted(bo.RemindPlayer({game, ada.id}));
    EXPECT_EQ(CodeOf(cy.RemindPlayer({game, ada.id})), ErrorCode::RemindPlayerFailed);

    const std::vector people = {&ada, &bo, &cy};
    const auto skip = [&](Person& slow) {
        Clock::Advance(TimeSpan::FromSeconds(60));
        Granted(SomebodyElseThan(slow, people).SkipTurn({game, slow.id}));
        for (Person* const person : people) person->CatchUp();
    };
    Person& undecided = PlayUntil(people, [&] {
        return ada.state.TryGetPendingCommandTrigger(ada.state.CurrentPlayer(), CommandTriggerType::CityLevelUp);
    });
    skip(undecided);
    EXPECT_NE(&MoverOf(people), &undecided);
    skip(PlayUntil(people, [&] { return ada.state.CurrentState == GameState::State::FinalTurn; }));
    EXPECT_EQ(ada.Summary().State, GameSessionState::Ended);
}

TEST_F(Served, AKickTakesNoVictoryAway)
{
    const std::vector people = {&ada, &bo, &cy};
    const Guid game = StartMatch(people);
    const Person& winner = PlayUntil(people, [&] { return ada.state.CurrentState == GameState::State::FinalTurn; });
    ASSERT_EQ(ada.state.GetPlayersSortedByRank().front()->AccountId, winner.id);
    Clock::Advance(TimeSpan::FromHours(1));
    Granted(SomebodyElseThan(winner, people).Kick({game, winner.id}));
    EXPECT_EQ(ada.Summary().Result.value().PlayerRankings->at(0).QuennoriaUserId, winner.id);
}

TEST(OperatorsFiles, GiveTlsAndNotices)
{
    const std::filesystem::path folder = testing::TempDir();
    const Server::Options options{
        .certificate = folder / "certificate.pem", .key = folder / "key.pem", .notices = folder / "notices.json"};
    ChildProcess maker({"openssl", "req", "-x509", "-newkey", "rsa:2048", "-nodes", "-subj", "/CN=localhost", "-addext",
                        "subjectAltName=DNS:localhost", "-keyout", options.key, "-out", options.certificate},
                       folder / "openssl.log");
    ASSERT_EQ(maker.Status(0), 0);
    setenv("SSL_CERT_FILE", options.certificate.c_str(), 1);
    std::ofstream(options.notices) << R"({"News": [{"Id": 1}], "Disabled": [{"Feature": 4, "Below": "0.2.0.0"}]})";
    const TestServer server(options);
    Person ada(Format("https://localhost:{0}", server.Port()), "Ada");
    ada.CatchUp();
    EXPECT_EQ(Granted(ada.GetVersioning({"0.1.0.0"})).VersionEnabledStatuses->size(), 1u);
    EXPECT_TRUE(Granted(ada.GetVersioning({"0.2.0.0"})).VersionEnabledStatuses->empty());
    std::ofstream(options.notices) << "{";
    EXPECT_EQ(Granted(ada.GetStartViewModel({})).UnseenNewsItemCount, 1);
    std::ofstream(options.notices) << "{}";
    EXPECT_TRUE(Granted(ada.GetNews({})).News->empty());
}

TEST(KilledServer, HasEveryConfirmedCommandAndNoSecret)
{
    const TestServer rules;
    const auto folder = std::filesystem::path(testing::TempDir()) / "killed";
    ServerProcess server(folder);
    Person ada(server.Address(), "Ada"), bo(server.Address(), "Bo");
    std::vector<Guid> games;
    for (int count = 0; count < 10; ++count) games.push_back(StartMatch({&ada, &bo}));
    for (Person* const person : {&ada, &bo}) Finish(person->Connect()); // without their subscriptions
    struct Sent {
        Person& mover;
        SendCommandBindingModel request;
        uint64_t digest; // afterwards
        std::optional<PendingResponse<ResponseViewModel>> answer;
        bool isConfirmed = false;
    };
    std::minstd_rand random(1);
    for (int kill = 0; kill < 30; ++kill) {
        std::vector<Sent> all;
        for (const Guid& game : games) {
            ada.game = game;
            ada.state = ada.ServersState();
            if (ada.state.CurrentState == GameState::State::Ended) continue;
            const auto command = Person::NextMove(ada.state);
            Sent& sent = all.emplace_back(Sent{ada.state.CurrentPlayer() == 1 ? ada : bo, ada.Request(*command)});
            GameStateUtils::Commands executed;
            GameStateUtils::CommandResultEvents events;
            ASSERT_TRUE(GameStateUtils::PerformCommands(ada.state, {command}, executed, events).Success); // with nature's turn
            sent.digest = StateDigest(ada.state);
        }
        for (Sent& sent : all) sent.answer.emplace(sent.mover.SendCommand(sent.request));
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 8000));
        server.Kill();
        for (Sent& sent : all) sent.isConfirmed = Finish(std::move(*sent.answer)).Success;
        server.Start();
        for (Person* const person : {&ada, &bo}) Finish(person->Connect());
        for (const Sent& sent : all) {
            ada.game = sent.request.GameId;
            if (sent.isConfirmed) ASSERT_EQ(ada.ServersDigest(), sent.digest);
            Granted(sent.mover.SendCommand(sent.request));
            ASSERT_EQ(ada.ServersDigest(), sent.digest);
        }
    }
    for (const auto& file : std::filesystem::directory_iterator(folder))
        for (const std::string& secret : {ada.storedToken.value(), std::string("the secret of")})
            EXPECT_EQ(TextOf(file).find(secret), std::string::npos) << file;
    EXPECT_EQ(server.process->End(SIGTERM), 0);
}

} // namespace server_test
