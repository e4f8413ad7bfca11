/*
 * ShowUnits shows one page of a muster on a map of its own. SortIntoPages collects pointers to the
 * muster's tiles, LayOutPage moves those of the chosen page into a fresh map that replaces the old
 * one, and ShowMuster renders it and fits the camera around it. The order is fixed: the pages come
 * from the old map, and the new one must be in place before it is rendered.
 */
#include "client/assets/LevelManager.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/app/Classes.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/data/RulesFolder.h"
#include "stage/core/Stage.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"
#include "stage/system/Files.h"
#include "tools/gallery/Gallery.h"
#include "tools/gallery/Muster.h"

namespace {

constexpr int MUSTER_COLUMNS = 12, MUSTER_ROWS = 5; // of a page; a tile stays free between the rows

// A column steps by (1, -1) and so stays on one diagonal of the map, which is a level line in the
// view; a row steps by (2, 2) and leaves a diagonal free. Column 11 of row 4 is (20, 9).
WorldCoordinates PlaceOnPage(int column, int row) { return {1 + column + 2 * row, MUSTER_COLUMNS - column + 2 * row}; }

/// The units of one people come first, then the buildings; towns, which are tall, have a page of their own.
std::vector<std::vector<TileData*>> SortIntoPages(Muster& muster, uint8_t people)
{
    std::vector<TileData*> units, buildings, towns;
    for (TileData& tile : muster.Map.tiles) {
        if (tile.unit && tile.unit->owner == people) {
            if (UnitDataExtensions::HasAbility(tile.unit->GetUnitData(), UnitAbility::Type::Tentacles))
                units.insert(units.end(), {nullptr, &tile, nullptr}); // its arms need the places beside it
            else
                units.push_back(&tile);
        }
        if (tile.improvement) (tile.owner ? towns : buildings).push_back(&tile);
    }
    std::vector<std::vector<TileData*>> pages;
    for (const std::vector<TileData*>* const kind : {&units, &buildings, &towns})
        for (size_t i = 0; i < kind->size(); ++i) {
            // The index starts again for each kind, so no page mixes two kinds: item 60 opens a
            // second page, and an empty kind adds none.
            if (i % (MUSTER_COLUMNS * MUSTER_ROWS) == 0) pages.emplace_back();
            pages.back().push_back((*kind)[i]);
        }
    return pages;
}

/// The map is replaced by one on which nothing else stands.
void LayOutPage(Muster& muster, const std::vector<TileData*>& page)
{
    // The largest coordinate in use is 12 + 2 * 4 = 20, so a side of 24 leaves free tiles all
    // around.
    constexpr uint16_t SIDE = MUSTER_COLUMNS + 2 * MUSTER_ROWS + 2;
    MapData map(SIDE, SIDE);
    for (TileData& tile : map.tiles) {
        tile.terrain = TerrainData::Type::Field;
        tile.climate = page.front()->climate;
        tile.skin = page.front()->skin;
    }
    for (int i = 0; i < int(page.size()); ++i) {
        if (!page[size_t(i)]) continue;
        const WorldCoordinates place = PlaceOnPage(i % MUSTER_COLUMNS, i / MUSTER_COLUMNS);
        TileData& tile = map.tiles[size_t(place.ToIndex(SIDE))] = std::move(*page[size_t(i)]);
        // The move brought the old coordinates along, so the new ones are set after it, for the
        // tile, its unit and the ruling city; a town rules itself.
        tile.coordinates = place;
        if (tile.unit) tile.unit->coordinates = place;
        if (tile.owner) tile.rulingCityCoordinates = place;
    }
    // This comes last, since the page points into the tiles of the map that is dropped here. No
    // other page can be laid out afterwards.
    muster.Map = std::move(map);
}

Task<> ShowMuster()
{
    const bool areThere = co_await SpriteAtlasManager::Get().PreloadAllSpriteAtlases();
    if (!areThere) throw std::runtime_error("There are no pictures; build the target atlases");
    Template::Get("scenes/Level").Make().Find("Interface")->SetActive(false); // it would wait behind its loading screen
    MapRenderer& map = *MapRenderer::Current();
    map.RenderMap();
    CameraController& controller = *CameraController::Instance();
    Camera& camera = *controller.object.Get<Camera>();
    controller.Destroy();
    const Vec2 low = MapExtensions::ToPosition(PlaceOnPage(0, 0)) - Vec2{0.7f, 0.5f},
               high = MapExtensions::ToPosition(PlaceOnPage(MUSTER_COLUMNS - 1, MUSTER_ROWS - 1)) + Vec2{0.7f, 1.1f};
    camera.object.SetPosition((low + high) / 2);
    // Size is half the visible height. The width is turned into the height it needs in this
    // window, and the greater of the two lets both fit: 16 wide in 1600 by 900 needs 9.
    camera.size = std::max(high.y - low.y, (high.x - low.x) * float(Window::Height()) / float(Window::Width())) / 2;
}

} // namespace

int ShowUnits(const Arguments& arguments)
{
    const Options options = Options::Parse(arguments);
    Arguments words = options.rest;
    const bool showsSkins = std::erase(words, "skins") > 0;
    if (words.size() > 2) throw std::invalid_argument("gallery units [skins] [PEOPLE [PAGE]] [options]");
    // Text that is no number becomes 0, which the checks below refuse.
    const int people = words.empty() ? 1 : std::atoi(words[0].c_str()), page = words.size() < 2 ? 1 : std::atoi(words[1].c_str());
    RulesFolder rules(AssetFolder() / "rules");
    QuennoriaDataManager::provider = &rules;
    KnowClient();
    Screen::Open(options, "Quennoria: units");
    Muster muster(showsSkins);
    if (people < 1 || people > int(muster.PlayerStates.size()))
        throw std::invalid_argument(Format("There are the peoples 1 to {0}", muster.PlayerStates.size()));
    const std::vector<std::vector<TileData*>> pages = SortIntoPages(muster, uint8_t(people));
    if (page < 1 || page > int(pages.size())) throw std::invalid_argument(Format("There are the pages 1 to {0}", pages.size()));
    LayOutPage(muster, pages[size_t(page - 1)]);
    const Task<> shows = ShowMuster();
    Stage::Run(options);
    Screen::Close();
    return 0;
}
