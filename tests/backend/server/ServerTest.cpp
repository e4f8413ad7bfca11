#include "backend/server/OperationTable.h"
#include "backend/server/matches/Results.h"
#include "base/Clock.h"
#include "logic/ai/AI.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/commands/UnitCommand.h"
#include "logic/engine/ActionManager.h"
#include "logic/match/GameStateUtils.h"
#include "logic/match/ResignCommand.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreDetails.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/RawClient.h"
#include "tests/support/RecordingAdapter.h"
#include "tests/support/ServerProcess.h"
#include "tests/support/TestServer.h"

#include <fstream>
#include <random>

namespace server_test {

using Server::States;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
constexpr int32_t VERSION = VersionManager::GAME_VERSION;

template<class T> auto Granted(Task<T> task)
{
    const T response = Finish(std::move(task));
    if (!response.Success) throw std::runtime_error("Refused: " + response.ErrorMessage.value_or(""));
    return *response.Data;
}
template<class T> ErrorCode CodeOf(Task<T> task) { return Finish(std::move(task)).ErrorCode; }

std::string TextOf(const std::filesystem::path& file)
{
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

/// A client that keeps its own match, as the game does: a push must go on just where that stands.
struct Person : RecordingAdapter {
    Person(const std::string& address, const std::string& name) : RecordingAdapter(address)
    {
        id = Granted(LoginSteam(TestServer::TicketOf(name))).User->QuennoriaId;
        Finish(Connect());
    }

    void Join(const Guid& joined)
    {
        game = joined;
        state = States::Decode(*Granted(JoinGameHttp({game})).CurrentGameStateData);
        Granted(SubscribeToGame({game}));
    }
    Task<> OnCommand(CommandArrayViewModel push) override
    {
        for (const QuennoriaCommandViewModel& command : *push.Commands) {
            EXPECT_EQ(command.CommandIndex, std::ssize(state.CommandStack));
            Apply(CommandBase::FromByteArray(*command.SerializedData));
        }
        co_return;
    }
    void Apply(const std::shared_ptr<CommandBase>& command)
    {
        std::string error;
        EXPECT_TRUE(ActionManager(state).ExecuteCommand(command, error)) << error;
    }
    SendCommandBindingModel Request(const CommandBase& command, int32_t shift = 0) const
    {
        return {game, {{CommandBase::ToByteArray(command, VERSION), int32_t(state.CommandStack.size()) + shift}}};
    }
    void Send(const std::shared_ptr<CommandBase>& command)
    {
        const auto request = Request(*command);
        Apply(command);
        const auto response = Finish(SendCommand(request));
        if (!response.Success) throw std::runtime_error("An honest command is refused: " + command->ToString());
    }
    void Move() { Send(NextMove(state)); }
    void EndTurn() { Send(std::make_shared<EndTurnCommand>(state.CurrentPlayer())); }
    static std::shared_ptr<CommandBase> NextMove(const GameState& state)
    {
        const GameState copy = state.Copy();
        const auto owed = CommandTriggerUtils::TryGetTriggerCommand(copy);
        return owed ? owed : AI::GetMove(copy, *copy.TryGetPlayer(copy.CurrentPlayer()));
    }
    /// All that the server has pushed so far has come.
    void CatchUp() { Granted(GetFriends()); }
    GameSummaryViewModel Summary() { return Granted(GetGameSummaryViewModelByIdAsync(game)); }
    ParticipatorViewModel Seat(size_t place) { return Summary().Participators->at(place); }
    uint64_t ServersDigest() { return StateDigest(States::Decode(*Granted(JoinGameHttp({game})).CurrentGameStateData)); }

    Guid id, game;
    GameState state;
};

CreateLobbyBindingModel LobbyOf(const std::vector<Person*>& people, int bots = 0, bool isLive = false)
{
    CreateLobbyBindingModel lobby{
        .Version = VERSION, .MapSize = 11, .MapPreset = MapPreset::Dryland, .GameMode = GameMode::Glory};
    lobby.TimeLimit = 60;
    lobby.ScoreLimit = 2500;
    lobby.IsPersistent = !isLive;
    lobby.Invitations.emplace(bots, PlayerBindingModel{.AutoPlay = true});
    for (const Person* const person : people) lobby.Invitations->push_back({.UserId = person->id});
    return lobby;
}

Guid StartMatch(const std::vector<Person*>& people, int bots = 0, bool isLive = false)
{
    const Guid id = Granted(people[0]->CreateLobby(LobbyOf(people, bots, isLive))).Id;
    for (Person* const person : people) Granted(person->RespondToLobbyInvitation({id, true}));
    EXPECT_EQ(Granted(people[0]->StartLobbyGame({id})).StartedGameId, id);
    for (Person* const person : people) person->Join(id);
    return id;
}

struct Served : testing::Test {
    Served() { Clock::Freeze(DateTime::UtcNow()); }
    ~Served() override { Clock::Thaw(); }

    /// In steps, so that the clients keep their lines.
    void Pass(int seconds)
    {
        for (; seconds > 0; seconds -= 10) {
            for (Person* const person : {&ada, &bo, &cy}) person->CatchUp();
            Clock::Advance(TimeSpan::FromSeconds(std::min(seconds, 10)));
        }
    }

    TestServer server{Server::Options()};
    Person ada{server.Address(), "Ada"}, bo{server.Address(), "Bo"}, cy{server.Address(), "Cy"};
};

TEST(Operations, EachHasItsRowAndOnlyTenAreForAnybody)
{
    int open = 0;
    Operations::ForEach([&](const auto& row) {
        const Server::Operation* found = Server::FindHubOperation(row.name);
        if constexpr (requires { row.path; }) found = Server::FindHttpOperation(row.verb, "/" + std::string(row.path));
        ASSERT_TRUE(found) << row.name;
        open += !found->needsToken;
    });
    EXPECT_EQ(open, 10);
}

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
}

TEST_F(Served, NobodyDoesWhatIsNotTheirs)
{
    const Guid game = StartMatch({&ada, &bo});
    const Guid lobby = Granted(ada.CreateLobby(LobbyOf({&bo}))).Id;
    const uint64_t digest = ada.ServersDigest();
    const std::string before = ToJson(Granted(ada.GetLobby({lobby}))) + ToJson(ada.Summary());
    const auto explode = ExplodeCommand(1, ada.state.PlayerStates[0].startTile);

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
                                ada.Request(explode),
                                ada.Request(EndTurnCommand(1), 1),
                                ada.Request(StartMatchCommand(1), -1),
                                {game, {{{{1, 2}}, 1}}}})
        EXPECT_EQ(CodeOf(ada.SendCommand(request)), ErrorCode::InvalidUserCommand);
    EXPECT_EQ(ada.ServersDigest(), digest);
    EXPECT_EQ(ToJson(Granted(ada.GetLobby({lobby}))) + ToJson(ada.Summary()), before);

    ada.EndTurn();
    Granted(ada.SendCommand(ada.Request(EndTurnCommand(1), -1)));
    EXPECT_EQ(ada.ServersDigest(), StateDigest(ada.state));
}

TEST_F(Served, ALiveTurnUsesUpItsBankAndTheThirdStrikeKicks)
{
    const Guid game = StartMatch({&ada, &bo, &cy}, 0, true);
    EXPECT_EQ(ada.Seat(0).DateCurrentTurnDeadline, Clock::UtcNow() + TimeSpan::FromSeconds(51));
    Pass(40);
    ada.EndTurn();
    EXPECT_EQ(ada.Seat(0).TimeBank, TimeSpan::FromSeconds(11));
    EXPECT_EQ(ada.Seat(0).LastConsumedTimeBank, TimeSpan::FromSeconds(19));
    for (int strike = 1; strike <= 3; ++strike) {
        for (Person* const person : {&ada, &bo, &cy}) Granted(person->SkipTurn({game, bo.id, 0, true}));
        Pass(int((ada.Seat(1).DateCurrentTurnDeadline.value() - Clock::UtcNow()).TotalSeconds()) + 2);
        ASSERT_TRUE(RunUntil([&] { return cy.state.CurrentPlayer() == 3; }));
        EXPECT_EQ(ada.Seat(1).AutoSkipStrikeCount, strike);
        cy.EndTurn();
        ada.CatchUp();
        ada.EndTurn();
    }
    EXPECT_EQ(ada.Seat(1).InvitationState, PlayerInvitationState::Resigned);
}

TEST_F(Served, StrangersAreMatchedAndADeclinedSeatIsFreed)
{
    const SubmitMatchmakingBindingModel any{.Version = VERSION, .OpponentCount = -1, .Platform = Platform::Steam};
    EXPECT_TRUE(Granted(ada.SubmitMatchmakingRequest(any)).IsWaitingForOpponents);
    const Guid lobby = Granted(bo.SubmitMatchmakingRequest(any)).MatchmakingGameSummaryViewModel->LobbyId.value();
    EXPECT_EQ(Granted(bo.RespondToLobbyInvitation({lobby, false})).MapSize, 14);
    EXPECT_EQ(Granted(cy.SubmitMatchmakingRequest(any)).MatchmakingGameSummaryViewModel->LobbyId, lobby);
    for (Person* const person : {&ada, &cy}) Granted(person->RespondToLobbyInvitation({lobby, true}));
    EXPECT_EQ(CodeOf(bo.StartLobbyGame({lobby})), ErrorCode::StartGameFailed);
    Granted(cy.StartLobbyGame({lobby}));
    const auto listing = Granted(ada.GetGameListingsV3());
    EXPECT_TRUE(listing.gameSummaries->at(0).MatchmakingGameId);
    EXPECT_TRUE(listing.matchmakingGameSummaries->empty());

    ada.Join(lobby);
    Granted(cy.DebugRemoveSelf());
    EXPECT_TRUE(RunUntil([&] { return ada.state.PlayerStates[1].AutoPlay; }));
}

TEST_F(Served, FriendsStillStartAMatchTheOlderWay)
{
    GameSettings settings;
    settings.ApplyGameTypeDefaults(GameType::Multiplayer);
    const CreateGameBindingModel request{
        false, VERSION, {{{.UserId = bo.id}, {.AutoPlay = true}}}, SerializationHelpers::ToByteArray(settings, VERSION)};
    EXPECT_EQ(CodeOf(ada.CreateGame(request)), ErrorCode::StateProhibitsOperation);
    Granted(ada.SendFriendRequest({bo.id}));
    Granted(bo.AcceptFriendRequest({ada.id}));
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
    GameSettings settings;
    settings.SetBaseGameMode(GameMode::Perfection);
    settings.rules.TurnLimit = 3;
    PlayerState own;
    own.Id = 1;
    own.AccountId = ada.id;
    own.tribe = GameStateUtils::GetTribes(VERSION)[0]->type();
    ada.state = GameStateUtils::CreateLocalGame(VERSION, settings, std::move(own));
    const auto initial = States::Encode(ada.state);
    ada.Apply(std::make_shared<StartMatchCommand>(1));
    EXPECT_FALSE(Finish(ada.UploadHighscoresHttp({initial, States::Encode(ada.state)})).Success);
    while (ada.state.CurrentState != GameState::State::Ended) ada.Apply(Person::NextMove(ada.state));
    const uint32_t score = PlayerExtensions::GetScore(ada.state.PlayerStates[0], ada.state).TotalScoreIncludingBonus();
    ada.state.PlayerStates[0].score = ada.state.PlayerStates[0].endScore = 999'999;
    Granted(ada.UploadHighscoresHttp({initial, States::Encode(ada.state)}));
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
}

TEST_F(Served, ALobbyRemembersWhomItRemovedAndPassesToTheNext)
{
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

TEST_F(Served, ASlowPlayerIsRemindedOnceAndSkippedEvenInTheFinalTurn)
{
    CreateLobbyBindingModel lobby = LobbyOf({&bo});
    lobby.TimeLimit = 1;
    const Guid game = Granted(ada.CreateLobby(lobby)).Id;
    for (Person* const person : {&bo, &cy}) {
        Granted(ada.ModifyPlayersInLobby({game, {{person->id}}}));
        Granted(person->RespondToLobbyInvitation({game, true}));
    }
    Granted(ada.StartLobbyGame({game}));
    for (Person* const person : {&ada, &bo, &cy}) person->Join(game);
    Pass(30);
    Granted(bo.RemindPlayer({game, ada.id}));
    EXPECT_EQ(CodeOf(cy.RemindPlayer({game, ada.id})), ErrorCode::RemindPlayerFailed);

    const auto moverOf = [&](Person& one) -> Person& {
        return one.state.CurrentPlayer() == 1 ? ada : one.state.CurrentPlayer() == 2 ? bo : cy;
    };
    const auto playUntil = [&](auto isSo) -> Person& {
        while (!isSo()) {
            moverOf(ada).Move();
            for (Person* const person : {&ada, &bo, &cy}) person->CatchUp();
        }
        return moverOf(ada);
    };
    const auto skip = [&](Person& slow) {
        Pass(60);
        Granted((&slow == &ada ? bo : ada).SkipTurn({game, slow.id}));
        for (Person* const person : {&ada, &bo, &cy}) person->CatchUp();
    };
    Person& undecided = playUntil(
        [&] { return ada.state.TryGetPendingCommandTrigger(ada.state.CurrentPlayer(), CommandTriggerType::CityLevelUp); });
    skip(undecided);
    EXPECT_NE(&moverOf(ada), &undecided);
    skip(playUntil([&] { return ada.state.CurrentState == GameState::State::FinalTurn; }));
    EXPECT_EQ(ada.Summary().State, GameSessionState::Ended);
}

TEST(HostileClient, IsRefusedOrDroppedWhileAMatchGoesOn)
{
    TestServer server({.limits = {.unread = 1 << 20, .greeting = 1, .callsPerSecond = 1e6}});
    Person ada(server.Address(), "Ada"), bo(server.Address(), "Bo");
    const Guid game = StartMatch({&ada, &bo});
    const auto entered = [&] {
        auto client = std::make_unique<RawClient>(server.Port());
        client->Enter("Eve");
        return client;
    };

    RawClient slow(server.Port()), huge(server.Port());
    slow.Write("P");
    huge.Write("POST /api/game/upload_highscores HTTP/1.1\r\nContent-Length: 4294967296\r\n\r\n");
    EXPECT_THAT(huge.ReadHead(), StartsWith("HTTP/1.1 413"));
    for (const std::string& text : {std::string(100'000, '['), std::string(60'000, '['), std::string("nonsense")}) {
        const auto eve = entered();
        EXPECT_THROW((eve->Send(text + '\x1E'), eve->ReadAnswer()), std::runtime_error);
    }

    const auto eve = entered();
    for (const std::string& call :
         {HubMessages::Call("1", "Nothing"), HubMessages::Call("1", "JoinGame"), HubMessages::Call("1", "JoinGame", 5)}) {
        eve->Send(call);
        EXPECT_TRUE(eve->ReadAnswer().error);
    }
    std::minstd_rand random(1);
    const auto initial = *Granted(ada.JoinGame(game)).InitialGameStateData;
    for (int count = 0; count < 300; ++count) {
        auto damaged = initial;
        damaged[random() % damaged.size()] = uint8_t(random());
        EXPECT_FALSE(eve->Call(Operations::UploadHighscores, {damaged, damaged, count % 2 == 0}).Success);
    }
    const auto floodAndNeverRead = [&] {
        for (int count = 0; count < 100'000; ++count) eve->Send(HubMessages::Call("1", "GetGameSummaryViewModelByIdAsync", game));
        for (int count = 0; count < 100'000; ++count) eve->ReadFrame();
    };
    EXPECT_THROW(floodAndNeverRead(), std::runtime_error);
    EXPECT_THROW(slow.ReadHead(), std::runtime_error);
    ada.EndTurn();
    EXPECT_EQ(bo.ServersDigest(), StateDigest(ada.state));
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
    for (int kill = 0; kill < 30; ++kill) {
        for (Person* const person : {&ada, &bo}) person->Join(games[kill % games.size()]);
        Person& mover = ada.state.CurrentPlayer() == 1 ? ada : bo;
        const auto command = Person::NextMove(mover.state);
        const auto request = mover.Request(*command);
        auto sending = mover.SendCommand(request);
        std::this_thread::sleep_for(std::chrono::microseconds(kill * 100));
        server.Kill();
        const bool isConfirmed = Finish(std::move(sending)).Success;
        server.Start();
        for (Person* const person : {&ada, &bo}) Finish(person->Connect());
        mover.Apply(command);
        if (isConfirmed) ASSERT_EQ(mover.ServersDigest(), StateDigest(mover.state));
        Granted(mover.SendCommand(request));
        ASSERT_EQ(mover.ServersDigest(), StateDigest(mover.state));
    }
    for (const auto& file : std::filesystem::directory_iterator(folder))
        for (const std::string& secret : {ada.storedToken.value(), std::string("the secret of")})
            EXPECT_EQ(TextOf(file).find(secret), std::string::npos) << file;
    EXPECT_EQ(server.process->End(SIGTERM), 0);
}

} // namespace server_test
