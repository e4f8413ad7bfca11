/*
 * Turns a plan into a town of pooled sprites on a diamond of plots. RefreshCity compares the plan
 * with the last one and calls Build only for a difference; Build clears the old town, lays out the
 * plots, then puts up houses, embassies, palace and wall in that order. One random generator,
 * seeded from the match and the coordinates, runs through all of it, so the order and number of
 * draws are part of the result: an extra draw would change the towns. The sprites belong to the
 * object pool and must go back before the city object is destroyed.
 */
#include "client/mapview/cities/CityRenderer.h"

#include "base/Log.h"
#include "base/SubtractiveRandom.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/TerrainMaterialHelper.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

namespace {

constexpr float PLOT = CityRenderer::SCALE * 50 / CityRenderer::PIXELS_PER_UNIT;

/// The houses of a town in the order in which they are put up. A new kind never comes directly before the last one or after it.
std::vector<int> ListHouses(const CityRenderer::Plan& plan, SubtractiveRandom& random)
{
    std::vector<int> houses;
    // Level 1 gives 16 / 10 + 4 - 1 = 4 houses, level 2 gives 64 / 10 + 8 - 1 = 13, both with
    // whole-number division. Each takes two draws, kind and then place, except the first, which
    // needs no place and stays behind all the later ones.
    for (int i = 0; i < CityRenderer::CountHouses(plan.level); ++i) {
        const int kind = 1 + random.Next(CityRenderer::CountHouseKinds(plan.level));
        const int place = houses.empty() ? 0 : random.Next(0, int(houses.size()) - 1);
        houses.insert(houses.begin() + place, kind);
    }
    if (plan.haveWorkshop) houses.push_back(CityRenderer::HOUSE_WORKSHOP);
    houses.insert(houses.end(), size_t(plan.parkCount), CityRenderer::HOUSE_PARK);
    return houses;
}

} // namespace

void CityRenderer::RefreshCity(const Plan& newPlan)
{
    if (isBuilt && newPlan == plan) return;
    plan = newPlan;
    // A level below 1 is built as level 1, but the level asked for is put back afterwards.
    // Otherwise the next call with the same plan would find a difference and build again.
    plan.level = std::max(plan.level, 1);
    Build();
    plan.level = newPlan.level;
    isBuilt = true;
}

void CityRenderer::SetVisible(bool visible)
{
    for (const CityPlot* const plot : plots)
        for (QuennoriaSpriteRenderer* const house : plot->Houses()) house->object.SetActive(visible);
    // A wall sprite exists even for a town without wall, so showing the town must not switch it
    // on.
    if (wall) wall->object.SetActive(visible && plan.haveWall);
}

void CityRenderer::Clear()
{
    // The houses hang below the city object, so they leave for the pool before it is destroyed.
    for (CityPlot* const plot : plots) plot->Clear();
    plots.clear();
    if (wall) wall->ReturnToPool();
    wall = nullptr;
    spriteRenderers.clear();
    if (city) city->Destroy();
    isBuilt = false;
}

Vec2 CityRenderer::PlaceOfPlot(int side, int a, int b)
{
    // Larger towns start further in front so that they stay centred on the tile: the front plot is
    // at -0.07 for side 2 and -0.145 for side 3, while the back ones end near 0.075 and 0.145.
    const float front = -0.07f - 0.075f * float(side - 2);
    return {float(a - b) * PLOT * 0.5f, front + float(a + b) * PLOT * 0.3f};
}

void CityRenderer::MakePlots(int side)
{
    int count = 0;
    // Goes row by row from the front, a + b being the same within a row. For side 2 this gives (0,
    // 0), (1, 0), (0, 1), (1, 1).
    for (int row = 0; row <= 2 * side - 2; ++row)
        for (int a = std::min(row, side - 1); a >= std::max(0, row - side + 1); --a) {
            const int b = row - a;
            Object& place = Object::Make(Format("plot_{0}_{1}", a, b), city.Get());
            place.SetPosition(PlaceOfPlot(side, a, b));
            CityPlot& plot = place.Add<CityPlot>();
            // Plots further in front get a higher order and cover those behind. For side 2 the
            // offsets are 13, 11, 10, 8; for side 4 they run from 21 down to 0, so none falls
            // below sortOrder.
            plot.sortingOrder = sortOrder + 4 * side + 5 - count++ - row;
            // Stays off until GetNextRandomPlot or the palace uses it.
            place.SetActive(false);
            plots.push_back(&plot);
        }
    std::reverse(plots.begin(), plots.end());
}

void CityRenderer::Build()
{
    Clear();
    const GameState& state = *Seam<IMatchView>::Get().State();
    SubtractiveRandom random(int32_t(state.RandomHash().GetHash(plan.coordinates.x, plan.coordinates.y)));
    city = &Object::Make("city", &object);
    const int side = CountPlotsOfSide(plan.level);
    const float size = SizeOfTown(side);
    city->SetScale(size);
    MakePlots(side);
    // After the reversal in MakePlots the last plot is (0, 0), the one in front.
    CityPlot& palacePlot = *plots.back();

    size_t cursor = 0;
    for (const int house : ListHouses(plan, random)) {
        CityPlot& plot = GetNextRandomPlot(random, cursor, plots.size());
        plot.AddHouse(GetHouse(plan.tribe, house, skin));
    }
    for (const uint8_t id : plan.playerEmbassies) { // never on the palace's plot
        // The plot is drawn before the player is looked up, so an unknown id uses up a draw as
        // well and the plots of later embassies do not shift.
        CityPlot& plot = GetNextRandomPlot(random, cursor, plots.size() - 1);
        if (const PlayerState* const player = state.TryGetPlayer(id)) plot.AddHouse(GetEmbassy(*player));
    }
    if (plan.isCapitalOf) {
        // A capital has the look of the player whose capital it is, which can differ from the
        // plan's tribe. It is added after the houses and so stands on top of those already on this
        // plot.
        const PlayerState* const player = state.TryGetPlayer(plan.isCapitalOf);
        palacePlot.object.SetActive(true);
        palacePlot.AddHouse(player
                                ? GetHouse(PlayerExtensions::GetVisualTribeType(*player), HOUSE_CAPITAL, player->GetVisualSkin())
                                : GetHouse(plan.tribe, HOUSE_CAPITAL, skin));
    }
    wall = &GetPooledSpriteRenderer();
    TerrainMaterialHelper::SetSpriteSaturated(*wall, plan.isEnemyCity);
    wall->SetSprite(SpriteAtlasManager::Get().DoSpriteLookup("CityWallGFX", plan.tribe, skin).sprite);
    wall->object.SetParent(city.Get());
    wall->object.SetPosition({});
    // Cancels the scale of the town, so the wall has the same size around a small town drawn at
    // 1.35 as around a large one.
    wall->object.SetScale(1 / size);
    wall->SetLayer(Layer("Terrain"));
    wall->SetOrder(sortOrder + MapRenderer::WALLS_SORT_OFFSET);
    wall->object.SetActive(plan.haveWall);

    for (const CityPlot* const plot : plots)
        spriteRenderers.insert(spriteRenderers.end(), plot->Houses().begin(), plot->Houses().end());
    if (plan.haveWall) spriteRenderers.push_back(wall);
}

CityPlot& CityRenderer::GetNextRandomPlot(SubtractiveRandom& random, size_t& cursor, size_t size)
{
    // The step is 1 for draws up to two thirds and 2 above; the lower bound catches a draw of
    // exactly 0. The cursor counts from 1, with 0 before the first plot. With size 4, a step of 2
    // from 3 gives 5, which wraps to 1 and so to plots[0].
    const int step = std::max(1, int(std::ceil(random.NextDouble() * 1.5)));
    cursor += size_t(step);
    if (cursor > size) cursor = 1;
    plots[cursor - 1]->object.SetActive(true);
    return *plots[cursor - 1];
}

QuennoriaSpriteRenderer& CityRenderer::GetHouse(TribeData::Type tribe, int type, SkinType houseSkin)
{
    QuennoriaSpriteRenderer& house = GetPooledSpriteRenderer();
    const std::string name = type == HOUSE_WORKSHOP ? "House_Workshop"
                             : type == HOUSE_PARK   ? "House_Park"
                                                    : Format("House_{0}", type);
    const auto& found = SpriteAtlasManager::Get().DoSpriteLookup(name, tribe, houseSkin);
    // A missing sprite is only logged; the renderer is returned all the same and takes up a floor.
    if (found.HasSprite()) {
        TerrainMaterialHelper::SetSpriteSaturated(house, plan.isEnemyCity);
        house.SetSprite(found.sprite);
    } else
        Log::Warning("Could not find sprite for sprite: '{0}', tribe: '{1}', skin: {2}, count: {3}", name, tribe, houseSkin,
                     type);
    return house;
}

QuennoriaSpriteRenderer& CityRenderer::GetEmbassy(const PlayerState& owner)
{
    QuennoriaSpriteRenderer& embassy = GetPooledSpriteRenderer();
    SpriteAtlasManager& atlases = SpriteAtlasManager::Get();
    // Two layers: the building itself and above it a part tinted in the player's colour.
    embassy.SetSprites({{atlases.DoSpriteLookup("embassy", owner.tribe, owner.GetVisualSkin()).sprite},
                        {atlases.DoSpriteLookup("embassy-tint", owner.tribe, owner.GetVisualSkin()).sprite,
                         ClientPlayerExtensions::GetPlayerColor(owner)}});
    return embassy;
}

QuennoriaSpriteRenderer& CityRenderer::GetPooledSpriteRenderer()
{
    QuennoriaSpriteRenderer& renderer = *ObjectPool::GetPooledObject<QuennoriaSpriteRenderer>("QuennoriaSpriteRenderer");
    renderer.IsUsed = true;
    // The last user may have left it scaled, as the wall is, or switched off by SetVisible.
    renderer.object.SetScale(1);
    renderer.object.SetActive(true);
    return renderer;
}
