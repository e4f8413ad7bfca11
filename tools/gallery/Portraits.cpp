/*
 * ShowPortraits sets up the rules, the window and a muster, then starts the coroutine
 * HangPortraits and runs the stage. Once the atlases are there, HangPortraits renders the muster's
 * map, fixes the camera, fits a canvas to the same view and lets a PortraitWall fill both. The
 * wall keeps a cursor, column and y, that moves on with each pair: the methods for a unit, a
 * building or a town call Hang, which puts the real tile at the cursor and returns the ground
 * beside it for the portrait.
 */
#include "client/assets/QuennoriaDataHolder.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/backdrops/RaruRudaManager.h"
#include "client/assets/pictures/MapImage.h"
#include "client/assets/pictures/UIBuildingRenderer.h"
#include "client/assets/pictures/UICityRenderer.h"
#include "client/assets/pictures/UIDuplicatedSprites.h"
#include "client/assets/pictures/UIUnitRenderer.h"
#include "client/core/app/Classes.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "stage/canvas/Canvas.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "tools/gallery/Gallery.h"
#include "tools/gallery/Muster.h"

/// Pairs: on the left a tile that is taken from the map, on the right what the interface makes of the thing on it.
namespace {

class PortraitWall {
public:
    static constexpr int COLUMNS = 9;
    static constexpr float HEIGHT = 19.2f; // of all, in units of the map

    PortraitWall(Muster& muster, Object& canvas) : muster(muster), canvas(canvas) {}

    void HangAll()
    {
        // Everything is hidden first; Hang shows again just the tiles that it moves to the wall.
        for (const TileData& tile : muster.Map.tiles) Show(tile, false);
        for (int kind = 0; kind < int(muster.GetGameLogicData().AllUnitData().Size()); ++kind) HangUnit(kind, kind * 2 + 1);
        NextRow();
        std::map<ImprovementData::Type, TileData*> highest;
        std::vector<TileData*> towns;
        // An owned tile counts as a town. The others are kept by type, each overwriting the one
        // before it, so the last tile of a type in map order stays.
        for (TileData& tile : muster.Map.tiles)
            if (tile.improvement) (tile.owner ? towns.emplace_back() : highest[tile.improvement->type]) = &tile;
        for (const auto& [type, tile] : highest) HangBuilding(*tile);
        NextRow(0.9f);
        // The index is read before Hang moves the cursor: column is 0 after NextRow, so the towns
        // 0 to 5 land in the columns 0 to 5. There must be at least six of them.
        for (const int level : {1, 3, 8})
            for (const bool hasWall : {false, true}) HangTown(*towns[size_t(column)], level, hasWall);
    }

    void HangLargeHeads()
    {
        NextRow();
        RaruRudaManager::active = true;
        // Two peoples further on than in HangAll, so with more than two players each kind comes
        // from another tile, and the pair already hung keeps its own.
        for (int kind = 2; kind < 2 + COLUMNS; ++kind) HangUnit(kind, kind * 2 + 3);
    }

private:
    Tile& Show(const TileData& data, bool isShown)
    {
        Tile& tile = *MapRenderer::Current()->GetTileInstance(data.coordinates);
        tile.object.SetActive(isShown);
        if (Unit* const unit = tile.GetUnit()) unit->object.SetActive(isShown);
        return tile;
    }

    void NextRow(float more = 0)
    {
        column = 0;
        y -= 1.3f + more;
    }

    /// Gives the place on the right, which has the same ground.
    Object& Hang(const TileData& data)
    {
        if (column == COLUMNS) NextRow();
        // Column 0 gives -4 * 2.12 - 0.5 = -8.98 and column 8 gives 7.98. With the portrait one
        // unit further right the row ends at 8.98, so it is centred.
        const Vec2 left{(float(column++) - (COLUMNS - 1) / 2.0f) * 2.12f - 0.5f, y};
        Tile& tile = Show(data, true);
        tile.Render();
        tile.object.SetPosition(left);
        if (Unit* const unit = tile.GetUnit()) unit->object.SetPosition(left);
        Box& place = MapImage::MakePlace("Portrait", canvas);
        place.SetPosition((left + Vec2{1, 0}) * MapImage::UNITS);
        MapImage::Make("Ground", tile.terrainRenderer->spriteRenderer->GetSprite(), place.object);
        return place.object;
    }

    static void PutOnFeet(Object& portrait) { portrait.Get<Box>()->SetPosition(-UIDuplicatedSprites::On(portrait).origin); }

    void HangUnit(int kind, int people)
    {
        const PlayerState& player = muster.PlayerStates[size_t(people) % muster.PlayerStates.size()];
        // A player has two columns of the map, and a kind from UNIT_ROWS on stands in the second:
        // player 3 with kind UNIT_ROWS + 1 is at x = 5 in row 1.
        const int x = (player.Id - 1) * 2 + kind / Muster::UNIT_ROWS;
        const TileData& data = muster.Map.tiles[size_t(x + kind % Muster::UNIT_ROWS * muster.Map.width)];
        UIUnitRenderer& portrait = Object::Make("Unit", &Hang(data)).Add<UIUnitRenderer>();
        portrait.Setup(data.unit->type, player.tribe, player.tribe, player.skinType, player.color);
        PutOnFeet(portrait.object);
    }

    void HangBuilding(const TileData& data)
    {
        UIBuildingRenderer& portrait = UIBuildingRenderer::GetInstance();
        portrait.object.SetParent(&Hang(data));
        portrait.SetBuilding(*Show(data, true).GetImprovement());
        if (const Sprite* const single = portrait.sprite()) portrait.rectTransform().SetPivot(single->pivot);
        PutOnFeet(portrait.object);
    }

    void HangTown(TileData& data, int level, bool hasWall)
    {
        // Level and wall go into the map's own data before Hang renders the tile, so that both
        // sides show the same town.
        data.improvement->level = uint16_t(level);
        if (hasWall) data.improvement->rewards.push_back(CityReward::CityWall);
        UICityRenderer& portrait = MapImage::MakePlace("Town", Hang(data)).object.Add<UICityRenderer>();
        portrait.SetWallActive(hasWall);
        portrait.CreateCity(muster.GetPlayer(data.owner).tribe, level, false, SkinType::Default);
    }

    Muster& muster;
    Object& canvas;
    int column = 0;
    float y = HEIGHT / 2 - 1;
};

Task<> HangPortraits(Muster& muster)
{
    const bool areThere = co_await SpriteAtlasManager::Get().PreloadAllSpriteAtlases();
    if (!areThere) throw std::runtime_error("There are no pictures; build the target atlases");
    Template::Get("scenes/Level").Make().Find("Interface")->SetActive(false); // it would wait behind its loading screen
    MapRenderer::Current()->RenderMap();
    CameraController& controller = *CameraController::Instance();
    Camera& camera = *controller.object.Get<Camera>();
    // Without its controller the camera keeps the place and the size given below.
    controller.Destroy();
    camera.object.SetPosition({});
    camera.size = PortraitWall::HEIGHT / 2;
    Canvas& canvas = Object::Make("Portraits").Add<Canvas>();
    // The window's height covers HEIGHT map units here as it does for the camera, whose size is
    // half of that, so a map position times UNITS meets the same point.
    canvas.SetScale(Window::Size().y / (PortraitWall::HEIGHT * MapImage::UNITS));
    PortraitWall wall(muster, canvas.object);
    wall.HangAll();
    co_await Delay(0.5f); // until those units have come to rest, or their heads would grow, too
    wall.HangLargeHeads();
}

} // namespace

int ShowPortraits(const Arguments& arguments)
{
    const Options options = Options::Parse(arguments);
    QuennoriaDataHolder rules;
    QuennoriaDataManager::provider = &rules;
    KnowClient();
    Screen::Open(options, "Quennoria: portraits");
    Muster muster(false);
    const Task<> hangs = HangPortraits(muster);
    const int exitCode = Stage::Run(options);
    Screen::Close();
    return exitCode;
}
