/*
 * Builds small maps from text and checks what the renderers make of them: terrain, fog, units,
 * cities and improvements. Most tests change the match state directly, then call Render on a tile
 * or Refresh on the map, and look at the resulting objects, sprites or tints. The local player
 * decides what is hidden or grey, so tests about that set it before they refresh.
 */
#include "client/assets/PrefabManager.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/cities/CityAreaSelection.h"
#include "client/mapview/tiles/Resource.h"
#include "client/mapview/tiles/TerrainMaterialHelper.h"
#include "client/mapview/tiles/Tower.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/kit/ColorUtil.h"
#include "tests/client/mapview/MapTest.h"

TEST_F(MapTest, DrawsWhatStandsThere)
{
    // The last string is row 0: View(0, 1) is the city at the start of the first string, and
    // View(0, 0) the forest below it.
    Show({"f1/city+warrior  f1/fruit  m", "t                w         o"});
    EXPECT_TRUE(View(0, 1).GetUnit() && View(0, 1).GetImprovement());
    EXPECT_TRUE(View(1, 1).GetResource());
    EXPECT_EQ(Map().RenderedUnits().size(), 1u);
    EXPECT_TRUE(View(0, 0).terrainRenderer->object.Find("Forest")->IsActiveInTree());
    EXPECT_TRUE(View(2, 1).terrainRenderer->object.Find("Mountain")->IsActiveInTree());
    EXPECT_GT(View(0, 0).Depth(), View(1, 0).Depth()) << "what is nearer lies in front";
    EXPECT_TRUE(View(1, 0).shoreline->north->object.IsActiveInTree()) << "the water meets land there";
    // This tile has land to its north too, the mountain, but unlike the w tile it shows no
    // shoreline.
    EXPECT_FALSE(View(2, 0).shoreline->north->object.IsActiveInTree());
}

TEST_F(MapTest, HidesWhatNobodyHasSeen)
{
    Show({"f1/city+warrior  t2+warrior"});
    local = 1;
    // Only the right tile is hidden from player 1; the left one stays explored for comparison.
    match->Tile(1, 0).SetExplored(1, false);
    Map().Refresh(true);
    EXPECT_TRUE(View(1, 0).fogOfWarRenderer->object.IsActive());
    EXPECT_FALSE(View(1, 0).forestRenderer->object.IsActiveInTree());
    EXPECT_FALSE(View(1, 0).GetUnit()->GetVisible());
    EXPECT_FALSE(View(1, 0).UnitVisible());
    EXPECT_FALSE(View(0, 0).fogOfWarRenderer->object.IsActive());
    EXPECT_EQ(View(1, 0).SortedSpriteRenderers(), std::vector<QuennoriaSpriteRenderer*>{View(1, 0).fogOfWarRenderer.Get()});
}

/// The tile to the west is drawn first and takes the view over; the former one must not destroy it.
TEST_F(MapTest, AUnitThatStandsElsewhereKeepsItsView)
{
    Show({"f  f  f1+warrior"});
    // The unit first goes from x = 2 to 1 with just the two tiles rendered, the new one before the
    // old, and then from 1 to 0 with the whole map refreshed.
    for (const bool wholeMap : {false, true}) {
        TileData &from = match->Tile(wholeMap ? 1 : 2, 0), &to = match->Tile(wholeMap ? 0 : 1, 0);
        Unit* const view = Map().RenderedUnits().at(0);
        // The exchange empties the old tile, so the unit never stands on two at once. Its own
        // coordinates have to be set separately.
        to.unit = std::exchange(from.unit, {});
        to.unit->coordinates = to.coordinates;
        if (wholeMap)
            Map().Refresh(true);
        else
            for (const TileData* const tile : {&to, &from}) View(tile->coordinates.x, 0).Render();
        ASSERT_EQ(Map().RenderedUnits(), std::vector<Unit*>{view});
        EXPECT_EQ(View(to.coordinates.x, 0).GetUnit(), view);
        EXPECT_EQ(View(from.coordinates.x, 0).GetUnit(), nullptr);
        EXPECT_EQ(view->object.position, View(to.coordinates.x, 0).object.position);
    }
}

TEST_F(MapTest, NumbersCanBeReadBesideMirroredUnits)
{
    Show({"f1+warrior"});
    match->Tile(0, 0).unit->flipped = true;
    Unit& unit = *View(0, 0).GetUnit();
    // The x part of the object's x axis is negative when it is drawn mirrored. The unit must have
    // it negative, and the status display inside it positive.
    const auto direction = [&] { return unit.spriteContainer->Below<UnitStatusDisplay>().at(0)->object.World().x.x; };
    unit.UpdateObject();
    EXPECT_LT(unit.object.World().x.x, 0);
    EXPECT_GT(direction(), 0);
    // Hiding and showing the unit again must not turn the numbers round.
    unit.SetVisible(false);
    unit.SetVisible(true);
    EXPECT_GT(direction(), 0);
}

TEST_F(MapTest, JoinsTheGroundOfATileAndTakesItApartAgain)
{
    Show({"t1/city  t1"});
    Run(0.1);
    Tile& tile = View(1, 0);
    EXPECT_FALSE(tile.IsDirty());
    EXPECT_TRUE(tile.combined->object.IsActive());
    EXPECT_FALSE(tile.forestRenderer->IsOn()) << "the joined shape shows it";
    // With no budget for joining, the tile that is rendered anew stays in its single parts.
    Map().batchBudget = 0;
    tile.Render();
    Run();
    EXPECT_FALSE(tile.combined->object.IsActive());
    EXPECT_TRUE(tile.forestRenderer->IsOn());
}

/// Everybody in a match sees the same town, whatever the machine.
TEST_F(MapTest, ATownIsTheSameForEverybody)
{
    Show({"f f f f", "f f f f1/city", "f f f f", "f f f f", "f f f f", "f f f f"});
    match->Tile(3, 4).improvement->level = 2;
    match->Tile(3, 4).capitalOf = 0;
    View(3, 4).Render();
    const CityRenderer& town = *dynamic_cast<City&>(*View(3, 4).GetImprovement()).cityRenderer;
    std::string houses;
    const auto plots = town.object.Find("city")->Children();
    for (auto plot = plots.rbegin(); plot != plots.rend(); ++plot) { // from the back
        if (!(*plot)->Get<CityPlot>()) continue;
        // The seventh character of a sprite name is a digit that tells the houses apart.
        for (const QuennoriaSpriteRenderer* const house : (*plot)->Get<CityPlot>()->Houses())
            houses += house->GetSpriteName().substr(6, 1);
        houses += ' ';
    }
    // There is one group for each of nine plots and one digit for each house, so "12" is a plot
    // with two houses. Both the choice of houses and their order are fixed by this.
    EXPECT_EQ(houses, "2 12 12 22 2 2 22 2 1 ");
}

TEST_F(MapTest, TheLineAroundACityFollowsItsLand)
{
    Show({"f f f f f", "f f1 f1 f1 f", "f f1 f1/city f1 f", "f f1 f1 f1 f", "f f f f f"});
    const City& city = dynamic_cast<City&>(*View(2, 2).GetImprovement());
    match->Tile(2, 2).improvement->borderSize = 1;
    CityAreaSelection& line = *Stage::Root().Below<CityAreaSelection>(Hidden::Include).at(0);
    line.Show(city);
    // The city's land is a block of three by three tiles, which has 4 * 3 = 12 outer edges.
    EXPECT_EQ(line.CountLines(), 12u);
    match->Tile(2, 2).improvement->borderSize = 2;
    match->Tile(4, 2).owner = 1;
    match->Tile(4, 2).rulingCityCoordinates = {2, 2};
    line.Show(city);
    // The new tile touches the block on one side: it adds three edges and covers one, so 12 + 3 -
    // 1 = 14. The unowned tiles within the larger border add none.
    EXPECT_EQ(line.CountLines(), 14u) << "not beside the old one";
    line.Hide();
    EXPECT_EQ(line.CountLines(), 0u);
}

TEST_F(MapTest, AMarketGrowsShowsItsNeighboursAndIsGreyAsAWhole)
{
    Show({"f1/city f1/sawmill f2/windmill", "f1/city f1/market f"});
    // Collects the pieces anew on each call, so that it shows what the latest Render or Refresh
    // left.
    const auto pieces = [&] {
        std::vector<QuennoriaSpriteRenderer*> shown;
        View(1, 0).GetImprovement()->AddSpriteRenderersTo(shown);
        return shown;
    };
    const auto count = [&](std::string_view name) {
        return std::ranges::count(pieces(), name, &QuennoriaSpriteRenderer::GetSpriteName);
    };
    EXPECT_EQ(count("Market_sawmill"), 1);
    EXPECT_EQ(count("Market_windmill"), 0) << "that is somebody else's";
    // There is one section fewer than the level, up to 20: level 6 has 5, and level 30 has 20.
    // Going back to level 3 at the end shows that surplus sections disappear again.
    for (const auto& [level, sections] : {std::pair(1, 0), {2, 1}, {6, 5}, {30, 20}, {3, 2}}) {
        match->Tile(1, 0).improvement->level = uint16_t(level);
        View(1, 0).Render();
        EXPECT_EQ(count("Market_section"), sections) << "level " << level;
    }
    // Player 2, who doesn't own the market, sees it grey. The owner comes second, which shows that
    // the colour returns, and the tint must be the same on the sawmill piece and the sections.
    for (const auto& [viewer, tint] : {std::pair(2, TerrainMaterialHelper::DESATURATED), {1, TerrainMaterialHelper::SATURATED}}) {
        local = uint8_t(viewer);
        Map().Refresh(true);
        for (const QuennoriaSpriteRenderer* const piece : pieces()) EXPECT_EQ(piece->tint, tint) << piece->GetSpriteName();
    }
}

TEST_F(MapTest, ALighthouseHasAFloorForEachFinderInItsColour)
{
    Show({"f1/temple f2"});
    TileData& there = match->Tile(0, 0);
    there.improvement->level = 4;
    there.explorers = {1, 2};
    // The tower is made by hand on the temple's tile and takes over the data of that improvement,
    // with its level of 4 and two finders. Data and tile are set before UpdateObject, and the
    // pieces are collected after it.
    Lighthouse& tower = *PrefabManager::GetPrefab(ImprovementData::Type::LightHouse)->Make(View(0, 0).object).Get<Lighthouse>();
    tower.SetData(*View(0, 0).GetImprovement()->Data());
    tower.SetTile(View(0, 0));
    static_cast<WorldObject&>(tower).UpdateObject();

    std::vector<QuennoriaSpriteRenderer*> pieces;
    tower.AddSpriteRenderersTo(pieces);
    std::vector<Color> bands;
    for (size_t i = 0; i < pieces.size(); ++i) {
        // The pieces are stacked in the order in which they are collected, without gaps: the first
        // lies 98 above the tile's depth and the eighth 105.
        EXPECT_EQ(pieces[i]->order, View(0, 0).Depth() + 98 + int(i)) << pieces[i]->GetSpriteName();
        if (pieces[i]->GetSpriteName() == "lighthouse_section_tint") bands.push_back(pieces[i]->tint);
    }
    const auto colorOf = [&](uint8_t player) { return ClientPlayerExtensions::GetPlayerColor(match->Player(player)); };
    // Two floors take the colours of players 1 and 2 in the order of the explorers; the third has
    // no finder and stays white.
    EXPECT_EQ(bands, (std::vector{colorOf(1), colorOf(2), WHITE}));
    EXPECT_EQ(pieces.size(), 8u) << "a foot, three floors with their bands, and a roof";
}

TEST_F(MapTest, FruitShinesWhileItsOwnerKnowsWhatToDoWithIt)
{
    Show({"f1/city f1/fruit"});
    local = 1;
    // Refreshes the map before it looks, so the outline answers to the technologies known at that
    // moment.
    const auto shines = [&] {
        Map().Refresh(true);
        return View(1, 0).GetResource()->object.Get<SkinVisualsReference>()->visualParts[0].outline->object.IsActive();
    };
    // This is a reference into the match, so adding and removing Hunting changes what the player
    // knows there.
    auto& known = match->Player(1).availableTech;
    EXPECT_FALSE(shines());
    known.push_back(TechData::Type::Hunting);
    EXPECT_TRUE(shines());
    known.pop_back();
    EXPECT_FALSE(shines()) << "a replay has jumped to before";
}
