// The real server with a thousand players, with many who ask for much, and with computer players. It ends with 1 when a limit is
// missed. With a number it only seats so many people at matches of two:
//
//     build/release/bin/bench-server 1000

#include "backend/server/weekly/Referee.h"
#include "base/AssetFolder.h"
#include "base/Clock.h"
#include "logic/data/RulesFolder.h"
#include "logic/weekly/WeeklyChallengeUtils.h"
#include "tests/bench/Yardstick.h"
#include "tests/bench/server/Tables.h"
#include "tests/support/PlayedAttempt.h"
#include "tests/support/ServerProcess.h"

#include <sys/resource.h>

#include <fstream>
#include <thread>

namespace {

// Processor time of another process since it began, so callers take the difference of two
// readings. Both calls give 0 on success, and any other result throws.
double ProcessorSeconds(pid_t process)
{
    clockid_t clock{};
    timespec time{};
    if (clock_getcpuclockid(process, &clock) || clock_gettime(clock, &time)) throw std::runtime_error("The server has no clock");
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

/// Now, or with VmHWM at most so far.
double Megabytes(pid_t process, const std::string& what = "VmRSS")
{
    // Reads word by word up to the name with its colon; the number after it is in kB, so 2048
    // gives 2. If the name is not found, the stream has failed and the result is 0.
    std::ifstream status(Format("/proc/{0}/status", process));
    std::string word;
    while (status >> word && word != what + ":") {
    }
    double kilobytes = 0;
    status >> kilobytes;
    return kilobytes / 1024;
}

void Print(const std::string& what, double value, const std::string& unit)
{
    std::printf("%-62s %8.2f %s\n", what.c_str(), value, unit.c_str());
}

// A value equal to the limit is still ok. The result is returned so that callers can go on
// measuring and join the verdicts at the end.
bool Report(const std::string& what, double value, const std::string& unit, double limit)
{
    Print(what, value, Format("{0}, limit {1}: {2}", unit, limit, value <= limit ? "ok" : "MISSED"));
    return value <= limit;
}

// The limit is in sorts, so it grows and shrinks with the speed of the machine: 10 ms are 5 sorts
// where a sort takes 2 ms.
bool ReportInSorts(const std::string& what, double seconds, double limit)
{
    const double sorts = seconds / SortSeconds();
    Print(what, seconds * 1000, Format("ms or {0:0.00} sorts, limit {1}: {2}", sorts, limit, sorts <= limit ? "ok" : "MISSED"));
    return sorts <= limit;
}

// Needs a sorted list that is not empty, and a percent below 100, or the index would lie past the
// end. Of 200 times, 99 percent gives index 198, the second largest.
double Part(const std::vector<double>& sorted, size_t percent) { return sorted[sorted.size() * percent / 100]; }

bool ReportPace(const std::string& what, std::deque<Table>& tables, std::span<const Step> steps, double limit)
{
    // Spreads the commands evenly over all tables, 500 a second together. With 250 tables, table 1
    // makes its first step after 2 ms, and table 0 its second after 0.5 seconds.
    const std::vector<double> times =
        Play(tables, steps, [&](size_t table, size_t step) { return double(step * tables.size() + table) / 500; });
    Print(what + ": median", Part(times, 50) * 1000, "ms");
    return ReportInSorts(what + ": 99th percentile", Part(times, 99), limit);
}

bool MeasureAttempt()
{
    constexpr int32_t OPPONENTS = 14;
    const auto worldOf = [](DateTime date) {
        return WeeklyWorld::Make(WeeklyChallengeUtils::GetWeeklyChallengeWeekId(date), VERSION, BotDifficulty::Easy);
    };
    // Goes forward week by week until one has the wanted number of opponents, as their number
    // differs between weeks.
    DateTime date = WeeklyChallengeUtils::GetDateFromWeekId(20240108);
    while (worldOf(date).Settings.opponentCount != OPPONENTS) date = date + WeeklyChallengeUtils::WEEK;
    const GameState played = PlayAttempt(worldOf(date));
    // The replay gets a world of its own, made from the same date as the one that was played.
    GameState world = worldOf(date);
    bool counts = false;
    const double seconds = MeasureSeconds([&] { counts = Server::Referee::Replay(world, played); });
    // The replay has to be accepted as well as fast enough.
    return ReportInSorts(Format("replay of a week, {0} commands", played.CommandStack.size()), seconds, 30) && counts;
}

/// People in matches of two who each make a move and end a turn every second. Only an idle machine can show how many it bears.
void MeasureCrowd(const std::filesystem::path& folder, size_t people)
{
    constexpr size_t TURNS = 20;
    constexpr double TURNS_A_SECOND = 2;
    ServerProcess server(folder, {"--seed", "1"});
    std::deque<Table> tables;
    // KeepAlive runs after each new table, because seating many takes long and those who already
    // sit would be silent meanwhile.
    for (; tables.size() < people / 2; KeepAlive(tables)) tables.emplace_back(server.Port(), 2, 0, 14);
    std::vector<Step> steps = tables[0].Plan(TURNS * 3, 1);
    // A turn can also hold commands that the game triggers, so the plan is made longer than a move
    // and an end for each turn and then cut at a whole turn.
    std::erase_if(steps, [](const Step& step) { return step.turn >= TURNS; });
    const double used = ProcessorSeconds(server.process->Id());
    const std::vector<double> times = Play(tables, steps, [&](size_t table, size_t step) {
        // All steps of a turn are due at once, so the second goes out as soon as the first is
        // answered. Tables are shifted against each other: of 500, table 250 begins turn 3 at (3 +
        // 0.5) / 2 = 1.75 seconds.
        return (double(steps[step].turn) + double(table) / double(tables.size())) / TURNS_A_SECOND;
    });
    const std::string what = Format("{0} people", people);
    Print(what + ": processor time of a command", (ProcessorSeconds(server.process->Id()) - used) / double(times.size()) * 1000,
          "ms");
    Print(what + ": median", Part(times, 50) * 1000, "ms");
    // This verdict is printed but not passed on, so a miss here doesn't change what the program
    // returns.
    Report(what + ": 99th percentile", Part(times, 99) * 1000, "ms", 100);
}

bool MeasureMatches(const std::filesystem::path& folder)
{
    constexpr size_t MATCHES = 250, MOVES_AT_FULL_SPEED = 30, MOVES_AT_PACE = 8;
    ServerProcess server(folder, {"--seed", "1"});
    const pid_t process = server.process->Id();
    const double emptySize = Megabytes(process);
    std::deque<Table> tables, crowded;
    for (; tables.size() < MATCHES; KeepAlive(tables)) tables.emplace_back(server.Port(), 4, 0, 16);
    // One plan for three measurements: steps 0 to 29 at full speed, 30 to 37 at pace, 38 to 45
    // beside computer players. They must be played in this order, as each step builds on the match
    // the earlier ones left.
    const std::vector<Step> steps = tables[0].Plan(MOVES_AT_FULL_SPEED + 2 * MOVES_AT_PACE, 100);
    const std::span all(steps);

    const double start = Clock::Seconds(), used = ProcessorSeconds(process);
    // Everything is due at 0, so each table sends its next command once the last is answered.
    const auto count = double(Play(tables, all.first(MOVES_AT_FULL_SPEED), [](size_t, size_t) { return 0; }).size());
    Print("full speed", count / (Clock::Seconds() - start), "commands a second");
    bool isWell = ReportInSorts("full speed: processor time of one", (ProcessorSeconds(process) - used) / count, 0.3);
    // Read before the crowded tables are opened, which would otherwise be counted in.
    isWell &= Report("an open match", (Megabytes(process) - emptySize) / MATCHES, "MB", 1);
    isWell &= ReportPace("500 a second", tables, all.subspan(MOVES_AT_FULL_SPEED, MOVES_AT_PACE), 5);

    for (; crowded.size() < 8; KeepAlive(tables)) crowded.emplace_back(server.Port(), 2, 14, 30);
    // Declared after the tables, so it is destroyed first: each jthread is asked to stop and
    // joined while its table still exists.
    std::vector<std::jthread> threads;
    for (Table& table : crowded) threads.emplace_back([&table](const std::stop_token& stop) { table.KeepBotsBusy(stop); });
    // Stands before isWell, so that it is measured even if an earlier limit was missed.
    return ReportPace("beside computer players", tables, all.last(MOVES_AT_PACE), 10) && isWell;
}

/// Asks for all its matches again and again.
void BeGreedy(const std::stop_token& stop, uint16_t port, std::string token)
{
    RawClient client(port, std::move(token));
    client.OpenHub();
    while (!stop.stop_requested()) {
        client.Send(HubMessages::Call("1", Operations::GetGamesByParticipation.name));
        // Waits for the end of the answer before asking again, so each connection has one request
        // open at a time.
        while (!stop.stop_requested() && client.ReadFrame().find("{\"type\":3") == std::string::npos) {
        }
    }
}

/// Eight accounts with 100 of the largest matches ask for all of them, over as many connections as they may have.
bool MeasureGreed(const std::filesystem::path& folder)
{
    constexpr size_t PEOPLE = 8, MATCHES_OF_EACH = 100, CONNECTIONS = 8;
    ServerProcess server(folder, {"--seed", "1"});
    std::deque<RawClient> people;
    while (people.size() < PEOPLE) people.emplace_back(server.Port()).Enter(Guid::New().ToString());
    for (size_t count = 0; count < MATCHES_OF_EACH; ++count) {
        // All eight take part in each of the 100 matches; only the owner changes from one to the
        // next.
        StartMatch(people, people[count % PEOPLE], 0, 30);
        for (RawClient& one : people) one.Send(HubMessages::Ping());
    }
    // This cuts the connections of the eight. From here on only their tokens are used.
    server.Kill();
    server.Start(); // with nothing in its memory

    std::deque<Table> honest;
    honest.emplace_back(server.Port(), 2, 0, 14);
    const std::vector<Step> steps = honest[0].Plan(150, 0);
    // Taken with the honest match already open, so the comparison at the end shows only what the
    // greedy ones leave behind.
    const double before = Megabytes(server.process->Id());
    std::vector<std::jthread> threads;
    for (const RawClient& one : people)
        for (size_t count = 0; count < CONNECTIONS; ++count) threads.emplace_back(BeGreedy, server.Port(), one.token);
    // A step every 0.2 seconds, so the 150 steps take about half a minute.
    const std::vector<double> times = Play(honest, steps, [](size_t, size_t step) { return double(step) / 5; });
    // The peak counts from the start of the process, and the restart keeps the making of the 100
    // matches out of it.
    const double most = Megabytes(server.process->Id(), "VmHWM");
    // All are asked to stop before the first is joined; clear() alone would stop and await them
    // one after another.
    for (std::jthread& thread : threads) thread.request_stop();
    threads.clear();
    std::this_thread::sleep_for(std::chrono::minutes(1));
    const std::string what = "beside eight who ask for all their matches";
    bool isWell = Report(what + ": median", Part(times, 50) * 1000, "ms", 20);
    isWell &= Report(what + ": 95th percentile", Part(times, 95) * 1000, "ms", 100);
    isWell &= Report("memory meanwhile", most, "MB", 200);
    return Report("a minute later more than before", Megabytes(server.process->Id()) - before, "MB", 50) && isWell;
}

} // namespace

int main(int count, char** arguments)
{
    // Each line appears at once, even when the output goes to a pipe.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // Every player is an open socket, and 250 tables of four alone need 1000. A process may raise
    // its own limit up to the hard one, and the servers started later inherit it.
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    RulesFolder rules(AssetFolder() / "rules");
    QuennoriaDataManager::provider = &rules;
    const auto folder = std::filesystem::temp_directory_path() / ("quennoria-bench-" + Guid::New().ToString());
    double load = 0;
    getloadavg(&load, 1);
    std::printf("%u cores, load %.1f, a sort takes %.2f ms\n", std::thread::hardware_concurrency(), load, SortSeconds() * 1000);
    // The single & lets all three run even if one misses its limit. With an argument they are
    // skipped and the result counts as good.
    const bool isWell = count > 1 || (MeasureAttempt() & MeasureMatches(folder / "matches") & MeasureGreed(folder / "greed"));
    MeasureCrowd(folder / "crowd", count > 1 ? std::stoul(arguments[1]) : 1000);
    std::filesystem::remove_all(folder);
    return isWell ? 0 : 1;
}
