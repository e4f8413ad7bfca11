// Saving, resuming and seeking in a long match, without the map.

#include <gmock/gmock.h>

#include "client/core/GameManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/Clients.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/ClientTest.h"
#include "tools/match/prepared/PreparedMatch.h"

namespace session_bench {

// A match brought to the given turn, saved and opened again by the client type under test.
template<class Session> class LongMatch : ClientTest {
public:
    explicit LongMatch(const char* turn)
    {
        Object::Make("GameManager").Add<GameManager>().Initialize();
        PreparedMatch match =
            PreparedMatch::Make({"1", "--size", "30", "--players", "16", "--mode", "sandbox", "--turns", "100", "--turn", turn});
        // Both states get the type that the session is later opened with, and this must happen
        // before saving.
        match.initial.Settings.gameType = match.current.Settings.gameType = TYPE;
        id = match.Save();
        Open();
    }

    void Open() { session.OpenSession(id, TYPE); }
    /// Gives the frames that it took.
    int SeekBack(int commands)
    {
        bool isThere = false;
        // Counts back from the end of the command stack: with 1000 commands, 220 leads to 780. The
        // stack must hold at least that many, since the subtraction is unsigned.
        session.SeekToCommand(static_cast<uint16_t>(session.GetGameState()->CommandStack.size() - commands),
                              [&](bool) { isThere = true; });
        // Starts at 0, so a seek that is done within the call gives no frames.
        int frames = 0;
        for (; !isThere; ++frames) Run();
        return frames;
    }
    using ClientTest::Run;

    Session session;
    Guid id;

private:
    // The client decides the type of game, so a test names just the client and cannot mix the two
    // up.
    static constexpr GameType TYPE = std::same_as<Session, HotseatClient> ? GameType::PassAndPlay : GameType::SinglePlayer;
    void TestBody() override {}
};

void SaveInRound40(benchmark::State& state)
{
    LongMatch<LocalClient> match("40");
    MeasureInSorts(state, 0.5, [&] { match.session.SaveSession(match.id, false); });
    // Waits after the measuring, so saves still under way neither count nor outlast the match.
    ClientBase::WaitForSaves();
}
BENCHMARK(SaveInRound40)->Unit(benchmark::kMillisecond)->Iterations(20);

void ResumeInRound100(benchmark::State& state)
{
    LongMatch<LocalClient> match("100");
    // The constructor has opened the match once already, so what is timed is opening it again from
    // the same save into the same session.
    MeasureInSorts(state, 10, [&] { match.Open(); });
}
BENCHMARK(ResumeInRound100)->Unit(benchmark::kMillisecond)->Iterations(5);

/// The next person sees what happened since the own last turn.
void HandOverInRound40(benchmark::State& state)
{
    LongMatch<HotseatClient> match("40");
    // One seek before the measuring, so that what only a first seek has to do stays out of the
    // limit.
    match.SeekBack(1);
    MeasureInSorts(state, 5, [&] { state.counters["frames"] = match.SeekBack(220); });
}
BENCHMARK(HandOverInRound40)->Unit(benchmark::kMillisecond)->Iterations(5);

void KeyFramesOf100Rounds(benchmark::State& state)
{
    constexpr double LIMIT = 12;
    LongMatch<HotseatClient> match("100");
    // The seek comes before the key frames are weighed; its time is not judged, just their size in
    // millions of bytes.
    for (auto _ : state) match.SeekBack(1);
    const double megabytes = static_cast<double>(match.session.KeyFrames().TotalSize()) / 1e6;
    state.counters["MB"] = megabytes;
    state.counters["limit"] = LIMIT;
    state.counters["ok"] = megabytes <= LIMIT;
}
BENCHMARK(KeyFramesOf100Rounds)->Unit(benchmark::kMillisecond)->Iterations(1);

} // namespace session_bench
