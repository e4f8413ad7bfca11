// The real server with 1,000 players in 250 matches. It ends with 1 when a limit is missed.

#include "backend/server/matches/States.h"
#include "backend/server/weekly/Referee.h"
#include "base/AssetFolder.h"
#include "base/Clock.h"
#include "logic/ai/AI.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/data/RulesFolder.h"
#include "logic/engine/ActionManager.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "logic/weekly/WeeklyChallengeUtils.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/PlayedAttempt.h"
#include "tests/support/RawClient.h"
#include "tests/support/ServerProcess.h"

#include <poll.h>
#include <sys/resource.h>

#include <fstream>
#include <thread>

namespace {

constexpr int32_t VERSION = VersionManager::GAME_VERSION;
constexpr size_t MATCHES = 250, MOVES_AT_FULL_SPEED = 30, MOVES_AT_PACE = 8;

struct Table {
    Table(uint16_t port, size_t people, size_t bots, int32_t width)
    {
        CreateLobbyBindingModel lobby{
            .Version = VERSION, .MapSize = width, .MapPreset = MapPreset::Dryland, .GameMode = GameMode::Might};
        lobby.IsPersistent = true;
        lobby.Invitations.emplace(bots, PlayerBindingModel{.AutoPlay = true});
        while (players.size() < people) players.emplace_back(port).Enter(Guid::New().ToString());
        game = players[0].Call(Operations::CreateLobby, lobby).Data.value().Id;
        players[0].Call(Operations::ActivateLobbyLinkInvitations, {game});
        for (RawClient& player : players) player.Call(Operations::RespondToLobbyInvitation, {game, true});
        players[0].Call(Operations::StartLobbyGame, {game}).Data.value();
        for (RawClient& player : players) player.Call(Operations::SubscribeToGame, {game});
    }

    GameState Fetch()
    {
        return Server::States::Decode(*players[0].Call(Operations::JoinGame, game).Data.value().CurrentGameStateData);
    }
    SendCommandBindingModel Request(const GameState& state, const CommandBase& command) const
    {
        return {game, {{CommandBase::ToByteArray(command, VERSION), int32_t(state.CommandStack.size())}}};
    }

    void PlanMoves(size_t count)
    {
        for (GameState state = Fetch(); moves.size() < count;) {
            const GameState copy = state.Copy();
            auto command = CommandTriggerUtils::TryGetTriggerCommand(copy);
            if (!command) command = AI::GetMove(copy, copy.PlayerStates[copy.CurrentPlayerIndex]);
            if (!state.PlayerStates[state.CurrentPlayerIndex].AutoPlay) // nature moves on the server
                moves.emplace_back(state.CurrentPlayerIndex,
                                   HubMessages::Call("1", Operations::SendCommand.name, Request(state, *command)));
            if (std::string error; !ActionManager(state).ExecuteCommand(command, error)) throw std::runtime_error(error);
        }
    }

    /// The people only ever end their turns.
    void KeepBotsBusy(std::stop_token stop)
    {
        for (GameState state; !stop.stop_requested() && (state = Fetch()).CurrentState != GameState::State::Ended;) {
            auto command = CommandTriggerUtils::TryGetTriggerCommand(state);
            if (!command) command = AI::EndCommand(state, state.PlayerStates[state.CurrentPlayerIndex]);
            players[state.CurrentPlayerIndex].Call(Operations::SendCommand, Request(state, *command));
        }
    }

    Guid game;
    std::deque<RawClient> players;
    std::deque<std::pair<size_t, std::string>> moves; // who sends what
    std::optional<double> sentAt;
};

/// The server drops who is silent for long.
void KeepAlive(std::deque<Table>& tables)
{
    static double next = 0;
    if (Clock::Seconds() < next) return;
    next = Clock::Seconds() + 5;
    for (Table& table : tables)
        for (RawClient& player : table.players) player.Send(HubMessages::Ping());
}

/// So many moves of every table, one in each interval. Gives the seconds until each answer, sorted.
std::vector<double> Play(std::deque<Table>& tables, size_t moves, double interval)
{
    std::vector<pollfd> files;
    for (const Table& table : tables)
        for (const RawClient& player : table.players) files.push_back({player.file, POLLIN});
    const size_t total = moves * tables.size(), seats = tables[0].players.size();
    const double start = Clock::Seconds();
    std::vector<double> times;
    for (size_t sent = 0; times.size() < total; KeepAlive(tables)) {
        for (; sent < total && !tables[sent % tables.size()].sentAt && Clock::Seconds() >= start + double(sent) * interval;
             ++sent) {
            Table& table = tables[sent % tables.size()];
            table.sentAt = Clock::Seconds();
            table.players[table.moves.front().first].Send(table.moves.front().second);
            table.moves.pop_front();
        }
        poll(files.data(), files.size(), 1);
        for (size_t place = 0; place < files.size(); ++place) {
            Table& table = tables[place / seats];
            RawClient& player = table.players[place % seats];
            for (bool hasMore = files[place].revents; hasMore; hasMore = player.HasUnread())
                if (const auto answer = RawClient::AnswerIn(player.ReadFrame())) {
                    if (!answer->result.value().Read<ServerResponse<ResponseViewModel>>().Success)
                        throw std::runtime_error("Refused");
                    times.push_back(Clock::Seconds() - std::exchange(table.sentAt, std::nullopt).value());
                }
        }
    }
    std::ranges::sort(times);
    return times;
}

double ProcessorSeconds(pid_t process)
{
    clockid_t clock{};
    timespec time{};
    if (clock_getcpuclockid(process, &clock) || clock_gettime(clock, &time)) throw std::runtime_error("The server has no clock");
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

double Megabytes(pid_t process)
{
    double all = 0, resident = 0;
    std::ifstream(Format("/proc/{0}/statm", process)) >> all >> resident;
    return resident * getpagesize() / (1 << 20);
}

bool Report(const char* what, double value, double limit)
{
    std::printf("%-52s %7.2f  limit %5.2f  %s\n", what, value, limit, value <= limit ? "ok" : "MISSED");
    return value <= limit;
}

bool ReportPace(const char* what, std::deque<Table>& tables, double limit)
{
    const std::vector<double> times = Play(tables, MOVES_AT_PACE, 1.0 / 500);
    std::printf("%-52s %7.2f\n", Format("{0}: median, sorts", what).c_str(), times[times.size() / 2] / SortSeconds());
    return Report(Format("{0}: 99th percentile, sorts", what).c_str(), times[times.size() * 99 / 100] / SortSeconds(), limit);
}

bool MeasureAttempt()
{
    constexpr int32_t OPPONENTS = 14;
    const auto worldOf = [](DateTime date) {
        return WeeklyWorld::Make(WeeklyChallengeUtils::GetWeeklyChallengeWeekId(date), VERSION, BotDifficulty::Easy);
    };
    DateTime date = WeeklyChallengeUtils::GetDateFromWeekId(20240108);
    while (worldOf(date).Settings.opponentCount != OPPONENTS) date = date + WeeklyChallengeUtils::WEEK;
    const GameState played = PlayAttempt(worldOf(date));
    GameState world = worldOf(date);
    bool counts = false;
    const double seconds = MeasureSeconds([&] { counts = Server::Referee::Replay(world, played); });
    const std::string what = Format("replay of a week, {0} commands: sorts", played.CommandStack.size());
    return Report(what.c_str(), seconds / SortSeconds(), 30) && counts;
}

bool Measure(const std::filesystem::path& folder)
{
    ServerProcess server(folder);
    const pid_t process = server.process->Id();
    const double emptySize = Megabytes(process);
    std::deque<Table> tables, crowded;
    for (; tables.size() < MATCHES; KeepAlive(tables)) tables.emplace_back(server.Port(), 4, 0, 16);
    for (Table& table : tables) {
        table.PlanMoves(MOVES_AT_FULL_SPEED + 2 * MOVES_AT_PACE);
        KeepAlive(tables);
    }

    const double start = Clock::Seconds(), used = ProcessorSeconds(process);
    const auto count = double(Play(tables, MOVES_AT_FULL_SPEED, 0).size());
    std::printf("%-52s %7.0f\n", "full speed: commands a second", count / (Clock::Seconds() - start));
    bool isWell =
        Report("full speed: processor time of one, sorts", (ProcessorSeconds(process) - used) / count / SortSeconds(), 0.3);
    isWell &= Report("an open match, MB", (Megabytes(process) - emptySize) / MATCHES, 1);
    isWell &= ReportPace("500 a second", tables, 5);

    for (; crowded.size() < 8; KeepAlive(tables)) crowded.emplace_back(server.Port(), 2, 14, 30);
    std::vector<std::jthread> threads;
    for (Table& table : crowded) threads.emplace_back([&table](std::stop_token stop) { table.KeepBotsBusy(stop); });
    return ReportPace("beside computer players", tables, 10) && isWell;
}

} // namespace

int main()
{
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    RulesFolder rules(AssetFolder() / "rules");
    QuennoriaDataManager::provider = &rules;
    const auto folder = std::filesystem::temp_directory_path() / ("quennoria-bench-" + Guid::New().ToString());
    const bool isWell = MeasureAttempt() & Measure(folder);
    std::filesystem::remove_all(folder);
    return isWell ? 0 : 1;
}
