#include "client/assets/SpriteAtlasManager.h"
#include "client/core/app/Classes.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"
#include "logic/data/RulesFolder.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "tests/support/OffscreenWindow.h"
#include "tests/support/SmallAtlases.h"
#include "tests/support/StageTest.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/NewMatch.h"

namespace {

constexpr int WIDTH = 911, HEIGHT = 607; // edges of tiles lie on no pixel's middle

/// Real matches in their real pictures, drawn by software. Somebody else turns the pages: Play does the next thing in the match.
class LooksTest : public StageTest, IMatchView {
protected:
    LooksTest()
    {
        OpenOffscreenWindow(900, 600);
        Input::Open(Options());
        Stage::drawsFrames = false;
        QuennoriaDataManager::provider = &rules;
        KnowClient();
        EXPECT_TRUE(Await(SpriteAtlasManager::Get().PreloadAllSpriteAtlases()));
    }
    ~LooksTest() override
    {
        Input::Close();
        Stage::drawsFrames = true;
        QuennoriaDataManager::provider = nullptr;
    }

    void Begin(const NewMatch& wish)
    {
        match = std::make_unique<GameState>(wish.Create());
        runner = std::make_unique<MatchRunner>(*match);
    }
    void Show()
    {
        Object& level = Template::Get("scenes/Level").Make();
        level.Find("Pool")->SetActive(false); // with the fires in it, which never look the same twice
        Run();
        Map().RenderMap();
        CameraController::Instance()->SetCameraZoom(1);
        Run(1);
    }
    bool Play()
    {
        if (match->CurrentState == GameState::State::Ended) return false;
        runner->Run(runner->ChooseCommand());
        return true;
    }
    void PlayOneCommandOnTheScreen()
    {
        Play();
        Map().Refresh(true);
        Run();
    }
    GameState* State() override { return match.get(); }
    MapRenderer& Map() { return *MapRenderer::Current(); }
    Pixels Look()
    {
        Run(0.1); // not all tiles are joined in one frame
        return Camera::Main()->Snapshot(Map().GetWorldBounds(), WIDTH, HEIGHT)->Read();
    }

    std::unique_ptr<GameState> match;
    std::unique_ptr<MatchRunner> runner;

private:
    RulesFolder rules{"assets/rules"};
    const Token plug = Seam<IMatchView>::Plug(*this);
};

int Distance(uint32_t a, uint32_t b)
{
    int most = 0;
    for (int shift = 0; shift < 32; shift += 8) most = std::max(most, std::abs(int(a >> shift & 255) - int(b >> shift & 255)));
    return most;
}

size_t CountDifferences(const Pixels& a, const Pixels& b)
{
    size_t count = 0;
    for (size_t i = 0; i < a.colors.size(); ++i) count += Distance(a.colors[i], b.colors[i]) > 1;
    return count;
}

} // namespace

/// Joined ground is only quicker. Houses of a town overlap and are sorted differently, and so are the very corners at which the tiles
/// of a row touch: a pixel each.
TEST_F(LooksTest, JoinedTilesLookAsBefore)
{
    for (const MapPreset preset : {MapPreset::Dryland, MapPreset::Lakes, MapPreset::Archipelago, MapPreset::Pangea}) {
        NewMatch wish;
        wish.preset = preset;
        wish.size = 14;
        wish.players = 3;
        Begin(wish);
        while (match->CurrentTurn < 12 && Play()) {
        }
        Show();
        const Pixels joined = Look();
        Map().batchBudget = 0;
        Map().Refresh(true);
        const Pixels apart = Look();
        const Rect world = Map().GetWorldBounds();
        size_t differences = 0;
        for (int y = 0; y < HEIGHT; ++y)
            for (int x = 0; x < WIDTH; ++x) {
                const Vec2 place{world.x + (x + 0.5f) * world.width / WIDTH,
                                 world.y + (HEIGHT - y - 0.5f) * world.height / HEIGHT};
                const bool isTown = std::ranges::any_of(match->Map.tiles, [&](const TileData& tile) {
                    if (!tile.improvement || tile.improvement->type != ImprovementData::Type::City) return false;
                    const Vec2 from = place - Map().GetTileInstance(tile.coordinates)->object.position;
                    return std::abs(from.x) < 0.6f && from.y > -0.4f && from.y < 1.2f;
                });
                differences += !isTown && Distance(joined.At(x, y), apart.At(x, y)) > 1;
            }
        EXPECT_LE(differences, size_t(WIDTH * HEIGHT / 20'000)) << EnumText(preset);
        Stage::Clear();
    }
}

/// Whoever watches a match command by command sees the same as somebody who comes later, also when the match is replaced by what
/// was saved of it.
TEST_F(LooksTest, EveryCommandIsDrawnWhole)
{
    NewMatch wish;
    wish.size = 14;
    wish.players = 4;
    Begin(wish);
    Show();
    for (int command = 1; command <= 400; ++command) {
        const uint32_t before = match->CurrentCommand;
        PlayOneCommandOnTheScreen();
        ASSERT_EQ(match->CurrentCommand, before + 1);
        if (command % 2 == 0) *match = match->Copy();
        if (command % 40) continue;
        const Pixels watched = Look();
        Map().Clear();
        Map().RenderMap();
        EXPECT_LE(CountDifferences(watched, Look()), watched.colors.size() / 1000) << "at command " << command;
    }
}
