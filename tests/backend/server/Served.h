/*
 * Gives the server tests people who log in and play through a client, and helpers that build
 * lobbies, matches and attempts for them. A Person keeps a copy of one match: Join loads it from
 * the server, Send applies a command to it and then submits it, and OnCommand goes on with what
 * the server pushes, checking that each command comes at its place. Most calls go through Granted,
 * which turns a refusal into an exception.
 */
#pragma once

#include "backend/server/matches/States.h"
#include "base/Clock.h"
#include "logic/ai/AI.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/engine/ActionManager.h"
#include "logic/match/GameStateUtils.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/PlayedAttempt.h"
#include "tests/support/RecordingAdapter.h"
#include "tests/support/TestServer.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <gmock/gmock.h>

#include <fstream>

/// People at a server, for all tests of this folder.
namespace server_test {

using Server::States;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
constexpr int32_t VERSION = VersionManager::GAME_VERSION;

// Runs the task to its end and returns a copy of the data. A refusal throws, so a test stops at a
// failed preparation; CodeOf suits tests that expect the refusal.
template<class T> auto Granted(Task<T> task)
{
    const T response = Finish(std::move(task));
    if (!response.Success) throw std::runtime_error("Refused: " + response.ErrorMessage.value_or(""));
    return *response.Data;
}
template<class T> ErrorCode CodeOf(Task<T> task) { return Finish(std::move(task)).ErrorCode; }

inline std::string TextOf(const std::filesystem::path& file)
{
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

inline std::string AllInStore(const TestServer& server)
{
    // A second, read-only connection, which waits up to ten seconds for a lock that the server
    // holds.
    const SQLite::Database store(server.options.store.string(), SQLite::OPEN_READONLY, 10'000);
    std::string all;
    // Each value of each table is followed by a line break, so two such texts can be compared to
    // see whether something was written.
    for (SQLite::Statement tables(store, "SELECT name FROM sqlite_master WHERE type = 'table'"); tables.executeStep();)
        for (SQLite::Statement rows(store, "SELECT * FROM " + tables.getColumn(0).getString()); rows.executeStep();)
            for (int column = 0; column < rows.getColumnCount(); ++column) all += rows.getColumn(column).getString() + '\n';
    return all;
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
        // The id is set first because ServersState asks by it, and the state is loaded before the
        // subscription, so a push finds a match to go on from.
        game = joined;
        state = ServersState();
        Granted(SubscribeToGame({game}));
    }
    Task<> OnCommand(CommandArrayViewModel push) override
    {
        for (const QuennoriaCommandViewModel& command : *push.Commands) {
            // The index is the place in the stack: with five commands there, a push of two must
            // bear 5 and 6, as Apply lengthens the stack in between.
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
    // Shift moves the index off the next free place: with seven commands in the stack, 0 gives 7
    // and -1 gives 6, which is already taken.
    SendCommandBindingModel Request(const CommandBase& command, int32_t shift = 0) const
    {
        return {game, {{CommandBase::ToByteArray(command, VERSION), int32_t(state.CommandStack.size()) + shift}}};
    }
    void Send(const std::shared_ptr<CommandBase>& command)
    {
        // Made before Apply, which lengthens the stack and would put the index one too high.
        // Applying comes before sending, so a push that follows the command finds it already in
        // the state.
        const auto request = Request(*command);
        Apply(command);
        const auto response = Finish(SendCommand(request));
        if (!response.Success) throw std::runtime_error("An honest command is refused: " + command->ToString());
    }
    void Move() { Send(NextMove(state)); }
    void EndTurn() { Send(std::make_shared<EndTurnCommand>(state.CurrentPlayer())); }
    static std::shared_ptr<CommandBase> NextMove(const GameState& state)
    {
        // A command that is owed goes before any choice of the AI. Both look at a copy, so
        // choosing leaves the match untouched.
        const GameState copy = state.Copy();
        const auto owed = CommandTriggerUtils::TryGetTriggerCommand(copy);
        return owed ? owed : AI::GetMove(copy, *copy.TryGetPlayer(copy.CurrentPlayer()));
    }
    /// All that the server has pushed so far has come.
    void CatchUp() { Granted(GetFriends()); }
    GameSummaryViewModel Summary() { return Granted(GetGameSummaryViewModelByIdAsync(game)); }
    ParticipatorViewModel Seat(size_t place) { return Summary().Participators->at(place); }
    GameState ServersState() { return States::Decode(*Granted(JoinGameHttp({game})).CurrentGameStateData); }
    uint64_t ServersDigest() { return StateDigest(ServersState()); }

    Guid id, game;
    GameState state;
};

inline CreateLobbyBindingModel LobbyOf(const std::vector<Person*>& people, int bots = 0, bool isLive = false)
{
    CreateLobbyBindingModel lobby{
        .Version = VERSION, .MapSize = 11, .MapPreset = MapPreset::Dryland, .GameMode = GameMode::Glory};
    lobby.TimeLimit = 60;
    lobby.ScoreLimit = 2500;
    lobby.IsPersistent = !isLive;
    // Bots head the list. The optional is filled even when there are none, so people can be added
    // without a check.
    lobby.Invitations.emplace(bots, PlayerBindingModel{.AutoPlay = true});
    for (const Person* const person : people) lobby.Invitations->push_back({.UserId = person->id});
    return lobby;
}

/// Only friends can be invited.
inline void Befriend(Person& one, Person& other)
{
    Granted(one.SendFriendRequest({other.id}));
    Granted(other.AcceptFriendRequest({one.id}));
}

/// Strangers may play, too: all come by the link.
inline Guid StartMatch(const std::vector<Person*>& people, int bots = 0, bool isLive = false)
{
    // The first person owns the lobby, so the list must not be empty. Nobody is invited by name,
    // hence the link is activated before anyone responds.
    const Guid id = Granted(people[0]->CreateLobby(LobbyOf({}, bots, isLive))).Id;
    Granted(people[0]->ActivateLobbyLinkInvitations({id}));
    for (Person* const person : people) Granted(person->RespondToLobbyInvitation({id, true}));
    EXPECT_EQ(Granted(people[0]->StartLobbyGame({id})).StartedGameId, id);
    for (Person* const person : people) person->Join(id);
    return id;
}

/// The older way to begin a match.
inline CreateGameBindingModel GameWith(const std::vector<Person*>& invited)
{
    GameSettings settings;
    settings.ApplyGameTypeDefaults(GameType::Multiplayer);
    // One bot heads the list, so a call with a single person asks for two players.
    CreateGameBindingModel request{false, VERSION, {{{.AutoPlay = true}}}, SerializationHelpers::ToByteArray(settings, VERSION)};
    for (const Person* const person : invited) request.Players->push_back({.UserId = person->id});
    return request;
}

/// A match for Perfection of so many turns, as it was made and as it ended.
inline std::pair<GameState, GameState> PlayAlone(int32_t turns = 3)
{
    GameSettings settings;
    settings.SetBaseGameMode(GameMode::Perfection);
    settings.rules.TurnLimit = turns;
    PlayerState own;
    own.Id = 1;
    own.AccountId = Guid::New();
    own.tribe = GameStateUtils::GetTribes(VERSION)[0]->type();
    // Only the copy is played, so the initial state stays as it was made.
    GameState initial = GameStateUtils::CreateLocalGame(VERSION, settings, std::move(own)), state = initial.Copy();
    for (std::shared_ptr<CommandBase> command = std::make_shared<StartMatchCommand>(1);; command = Person::NextMove(state)) {
        if (std::string error; !ActionManager(state).ExecuteCommand(command, error)) throw std::logic_error(error);
        if (state.CurrentState == GameState::State::Ended) return {std::move(initial), std::move(state)};
    }
}

inline UploadWeeklyChallengeGameBindingModel UploadOf(const WeeklyChallengeStartViewModel& start, const GameState& played)
{
    return {start.GameId, start.GameStateData, States::Encode(played), false, played.Seed};
}

inline UploadWeeklyChallengeGameBindingModel GiveUp(const WeeklyChallengeStartViewModel& start)
{
    // The attempt is played from the very state that the server handed out, and UploadOf sends
    // that state back beside the result.
    return UploadOf(start, PlayAttempt(States::Decode(*start.GameStateData), 0));
}

struct Served : testing::Test {
    // Members are built before this body runs, so the three have already logged in when the clock
    // stops.
    Served() { Clock::Freeze(DateTime::UtcNow()); }
    ~Served() override { Clock::Thaw(); }

    // Declared ahead of the people, who need its address and are destroyed before it.
    TestServer server{Server::Options()};
    Person ada{server.Address(), "Ada"}, bo{server.Address(), "Bo"}, cy{server.Address(), "Cy"};
};

} // namespace server_test
