/*
 * Seats players at matches on a running server, plans commands for them and measures how fast
 * these are answered. StartMatch makes the match for a new Table; Plan then plays on a local copy
 * of its state and writes down what the people would send. Play sends such steps to many tables
 * from a single thread, with one command open at each table. The tables count the steps they have
 * made, so a later Play goes on where the last one stopped.
 */
#include "tests/bench/server/Tables.h"

#include "backend/server/matches/States.h"
#include "base/Clock.h"
#include "logic/ai/AI.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/engine/ActionManager.h"
#include "logic/engine/CommandBase.h"

#include <poll.h>

// The number is how many commands came before this one, so it must be taken before the command is
// executed: the first of a match gets 0.
static QuennoriaCommandViewModel Next(const GameState& state, const CommandBase& command)
{
    return {CommandBase::ToByteArray(command, VERSION), int32_t(state.CommandStack.size())};
}

Guid StartMatch(std::deque<RawClient>& players, RawClient& owner, size_t bots, int32_t width)
{
    CreateLobbyBindingModel lobby{
        .Version = VERSION, .MapSize = width, .MapPreset = MapPreset::Dryland, .GameMode = GameMode::Might};
    lobby.IsPersistent = true;
    // One equal invitation for each computer player; with 0 bots the list is there but empty.
    lobby.Invitations.emplace(bots, PlayerBindingModel{.AutoPlay = true});
    const Guid game = owner.Call(Operations::CreateLobby, lobby).Data.value().Id;
    // Must come before the answers, since the others join without an invitation of their own. The
    // owner is among the players and accepts too.
    owner.Call(Operations::ActivateLobbyLinkInvitations, {game});
    for (RawClient& player : players) player.Call(Operations::RespondToLobbyInvitation, {game, true});
    // Throws if the server gives no data, so a match that can't start ends the run here.
    owner.Call(Operations::StartLobbyGame, {game}).Data.value();
    return game;
}

Table::Table(uint16_t port, size_t people, size_t bots, int32_t width)
{
    while (players.size() < people) players.emplace_back(port).Enter(Guid::New().ToString());
    game = StartMatch(players, players[0], bots, width);
    for (RawClient& player : players) player.Call(Operations::SubscribeToGame, {game});
}

GameState Table::Fetch()
{
    return Server::States::Decode(*players[0].Call(Operations::JoinGame, game).Data.value().CurrentGameStateData);
}

// Only the local state moves on; the server hears nothing of it until Play sends the steps.
std::vector<Step> Table::Plan(size_t count, size_t movesInTurn)
{
    std::vector<Step> steps;
    size_t turn = 0, moves = 0;
    for (GameState state = Fetch(); steps.size() < count;) {
        const GameState copy = state.Copy();
        // Refers to the copy, so after the command has been executed it is still the player who
        // gave it, though the state may already be at the next one.
        const PlayerState& player = copy.PlayerStates[copy.CurrentPlayerIndex];
        auto command = CommandTriggerUtils::TryGetTriggerCommand(copy);
        // Triggered commands go first and don't count as moves. With movesInTurn 1 the first free
        // choice is a move and the second ends the turn; with 0 every turn ends at once.
        if (!command) command = moves++ < movesInTurn ? AI::GetMove(copy, player) : AI::EndCommand(copy, player);
        if (!player.AutoPlay) // nature moves on the server
            steps.emplace_back(copy.CurrentPlayerIndex, turn, Next(state, *command));
        if (std::string error; !ActionManager(state).ExecuteCommand(command, error)) throw std::runtime_error(error);
        // Turns of nature reset the moves but don't raise the turn number, so Step::turn counts
        // only the turns of people.
        if (command->GetCommandType() == CommandType::EndTurn) moves = 0, turn += !player.AutoPlay;
    }
    return steps;
}

void Table::KeepBotsBusy(const std::stop_token& stop)
{
    // Fetches the state anew in each round, because computer players move on the server in
    // between. A stop is noticed only between two rounds.
    for (GameState state; !stop.stop_requested() && (state = Fetch()).CurrentState != GameState::State::Ended;) {
        auto command = CommandTriggerUtils::TryGetTriggerCommand(state);
        if (!command) command = AI::EndCommand(state, state.PlayerStates[state.CurrentPlayerIndex]);
        players[state.CurrentPlayerIndex].Call(Operations::SendCommand, {game, Next(state, *command)});
    }
}

void KeepAlive(std::deque<Table>& tables)
{
    // Shared by all callers, whichever tables they pass: after one round of pings, each call in
    // the next 5 seconds does nothing. That makes it cheap enough for busy loops.
    static double next = 0;
    if (Clock::Seconds() < next) return;
    next = Clock::Seconds() + 5;
    for (Table& table : tables)
        for (RawClient& player : table.players) player.Send(HubMessages::Ping());
}

std::vector<double> Play(std::deque<Table>& tables, std::span<const Step> steps,
                         const std::function<double(size_t table, size_t step)>& secondsUntil)
{
    // Ordered by table and then by seat, which the division further down relies on. So all tables
    // need as many players as the first: with 4 seats, place 9 is seat 1 of table 2.
    std::vector<pollfd> files;
    for (const Table& table : tables)
        for (const RawClient& player : table.players) files.push_back({player.file, POLLIN});
    // Every run makes the same number of steps at each table, so the count of the first stands for
    // all. After a run of 30, a table with 32 steps made is at index 2 of the new ones.
    const size_t seats = tables[0].players.size(), total = steps.size() * tables.size(), before = tables[0].stepsMade;
    const double start = Clock::Seconds();
    std::vector<double> times;
    for (; times.size() < total; KeepAlive(tables)) {
        for (size_t place = 0; place < tables.size(); ++place) {
            Table& table = tables[place];
            const size_t at = table.stepsMade - before;
            // Passes over tables that still wait for an answer, have finished, or whose next step
            // isn't due yet.
            if (table.sentAt || at == steps.size() || Clock::Seconds() < start + secondsUntil(place, at)) continue;
            table.sentAt = Clock::Seconds();
            table.players[steps[at].seat].Send(
                HubMessages::Call("1", Operations::SendCommand.name, SendCommandBindingModel{table.game, steps[at].command}));
            ++table.stepsMade;
        }
        // Waits 1 ms at most, so that steps falling due meanwhile aren't sent late.
        poll(files.data(), files.size(), 1);
        for (size_t place = 0; place < files.size(); ++place) {
            Table& table = tables[place / seats];
            RawClient& player = table.players[place % seats];
            // One wake-up can bring several frames, so it reads on while the client has more.
            // Frames that answer no call are dropped.
            for (bool hasMore = files[place].revents; hasMore; hasMore = player.HasUnread())
                if (const auto answer = RawClient::AnswerIn(player.ReadFrame())) {
                    if (!answer->result.value().Read<ServerResponse<ResponseViewModel>>().Success)
                        throw std::runtime_error("Refused");
                    // Emptying sentAt is what lets the table send its next step.
                    times.push_back(Clock::Seconds() - std::exchange(table.sentAt, std::nullopt).value());
                }
        }
    }
    std::ranges::sort(times);
    return times;
}
