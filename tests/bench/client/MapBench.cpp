/*
 * Measures the map view on a late match in an offscreen window. Each benchmark makes its own
 * LargeMap, which plugs itself in as the match view, builds the scene and lets frames pass before
 * anything is measured. Opening and refreshing the map are judged by time, in sorts; the three
 * drawing benchmarks are judged by counts of draws, vertices or allocations instead. Those counts
 * come from globals: Graphics::work is zeroed before what it shall count, and
 * CountedMemory::allocations is read before and after.
 */
#include "base/Clock.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/backdrops/RaruRudaManager.h"
#include "client/core/app/Classes.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "stage/core/Stage.h"
#include "stage/core/Template.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Scenery.h"
#include "stage/draw/Target.h"
#include "stage/draw/Window.h"
#include "tests/bench/Yardstick.h"
#include "tests/support/CountedMemory.h"
#include "tests/support/LateMatch.h"
#include "tests/support/MapMotion.h"
#include "tests/support/OffscreenWindow.h"
#include "tests/support/SmallAtlases.h"

namespace {

/// The largest map, late, seen as a whole.
class LargeMap : IMatchView {
public:
    // The members are initialized before this body runs, so the match exists and the seam is
    // plugged by the time the scene is made and the map rendered.
    LargeMap()
    {
        OpenOffscreenWindow(1920, 1080);
        Stage::drawsFrames = false;
        KnowClient();
        Clock::Freeze(DateTime({2026, 1, 1, 12, 0, 0})); // each frame waits for the workers
        Await(SpriteAtlasManager::Get().PreloadAllSpriteAtlases());
        Template::Get("scenes/Level").Make();
        Map().RenderMap();
        Stage::RunFrame();
        CameraController::Instance()->SetCameraZoom(1);
        for (int frame = 0; frame < 30; ++frame) Stage::RunFrame();
    }
    ~LargeMap() { Stage::Clear(); }

    GameState* State() override { return &match; }
    MapRenderer& Map() { return *MapRenderer::Current(); }

    TestMatch match = MakeLateMatch();

private:
    // Declared after the match, so it is plugged in when the match exists and goes before the
    // match does. The destructor's body clears the stage earlier still, while both are there.
    const Token plug = Seam<IMatchView>::Plug(*this);
};

} // namespace

/// A match opens.
static void ShowLargeMap(benchmark::State& state)
{
    LargeMap map;
    MeasureInSorts(state, 20, [&] {
        // Clearing belongs to the measured work: without it, the second round would render onto a
        // map that already stands.
        map.Map().Clear();
        map.Map().RenderMap();
    });
}
BENCHMARK(ShowLargeMap)->Unit(benchmark::kMillisecond)->Iterations(10);

/// A turn begins.
static void RefreshLargeMap(benchmark::State& state)
{
    LargeMap map;
    MeasureInSorts(state, 5, [&] { map.Map().Refresh(true); });
}
BENCHMARK(RefreshLargeMap)->Unit(benchmark::kMillisecond)->Iterations(10);

/// Nothing happens: the graphics card only gets told to draw what it has.
static void DrawStillMap(benchmark::State& state)
{
    LargeMap map;
    for (auto _ : state) {
        // Zeroed in each round, so the counters after the loop tell of one snapshot and not of the
        // sum of five.
        Graphics::work = {};
        Camera::Main()->Snapshot(Camera::Main()->Seen(), 1920, 1080);
    }
    state.counters["draws"] = double(Graphics::work.draws);
    state.counters["vertices"] = double(Graphics::work.vertices);
    // Time is not judged here: at most 1000 draws and not a single vertex written.
    state.counters["ok"] = Graphics::work.draws <= 1000 && !Graphics::work.vertices;
}
BENCHMARK(DrawStillMap)->Unit(benchmark::kMillisecond)->Iterations(5);

/// Of a map under a camera that moves, only the night is written anew.
static void DrawPannedMap(benchmark::State& state)
{
    LargeMap map;
    // Moves the camera by way from where it stands, so steps add up: five rounds of 0.1 end 0.5
    // further along x, while 0 leaves it in place. Zeroing comes first, so that what the updates
    // and the frame write counts as well as the snapshot.
    const auto drawFrame = [](float way) {
        Graphics::work = {};
        CameraController::Instance()->SetPosition(Camera::Main()->object.position + Vec2{way, 0});
        RaruRudaManager::Update();
        Stage::RunFrame();
        Camera::Main()->Snapshot(Camera::Main()->Seen(), 1920, 1080);
        return double(Graphics::work.vertices);
    };
    // A frame whose result is dropped, so that what is written just for a first drawing does not
    // count as panning.
    drawFrame(0);
    for (auto _ : state) state.counters["vertices"] = drawFrame(0.1f);
    state.counters["at rest"] = drawFrame(0);
    state.counters["ok"] = state.counters["vertices"] <= 2000 && state.counters["at rest"] == 0;
}
BENCHMARK(DrawPannedMap)->Unit(benchmark::kMillisecond)->Iterations(5);

/// Ten towns burn and ten people walk: the ground is not written anew, and no frame asks for memory.
static void DrawBusyMap(benchmark::State& state)
{
    LargeMap map;
    map.Map().object.Find("../Audio")->SetActive(false); // it looks around now and then, whatever moves
    std::vector<std::vector<WorldCoordinates>> ways;
    int fires = 0;
    for (const TileData& tile : map.match.Map.tiles) {
        const WorldCoordinates here = tile.coordinates;
        // The count runs on past ten, but only the first ten tiles with an improvement, in the
        // order of the tiles, get a fire.
        if (tile.improvement && fires++ < 10) map.Map().GetTileInstance(here)->SpawnFire(-1);
        // A way leads to the neighbour at y + 1 and back, twice. On 30 rows the last y is 29, so a
        // unit at 28 may still step to 29, and one at 29 is left out.
        if (tile.unit && ways.size() < 10 && here.y < 29)
            ways.push_back({here, {here.x, here.y + 1}, here, {here.x, here.y + 1}, here});
    }
    const auto drawFrame = [] {
        // LargeMap froze the clock, so time is moved by hand: the thirty counted frames make half
        // a second.
        Clock::Advance(TimeSpan::FromSeconds(1 / 60.0));
        Stage::RunFrame();
        Scenery::Draw({Camera::Main()->Seen(), 1920, 1080});
    };
    const std::unique_ptr<Target> target = Target::Make(1920, 1080, false);
    // Scenery is drawn directly here and not through a snapshot, so the target stays begun until
    // the loop is over.
    target->Begin(BLACK);
    Scenery::ChangeAll();
    Graphics::work = {};
    drawFrame();
    // The frame after ChangeAll gives the number that the busy frames are held against.
    const size_t allVertices = Graphics::work.vertices;
    size_t vertices = 0, allocations = 0;
    for (auto _ : state) { // the last round counts; those before warm up
        for (const auto& way : ways) Walk(map.match, way);
        // One frame passes after the walks are started and before allocations are read, so what
        // starting them takes is not counted.
        drawFrame();
        vertices = 0;
        const size_t before = CountedMemory::allocations;
        for (int frame = 0; frame < 30; ++frame) {
            Graphics::work = {};
            drawFrame();
            // The worst of the thirty frames counts, so one frame that writes the ground anew
            // cannot hide among the others.
            vertices = std::max(vertices, Graphics::work.vertices);
        }
        allocations = CountedMemory::allocations - before;
    }
    target->End();
    state.counters["vertices"] = double(vertices);
    state.counters["of"] = double(allVertices);
    state.counters["allocations"] = double(allocations);
    state.counters["ok"] = vertices < allVertices / 2 && !allocations;
}
BENCHMARK(DrawBusyMap)->Unit(benchmark::kMillisecond)->Iterations(3);
