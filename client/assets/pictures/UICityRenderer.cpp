/*
 * Puts together a town of plots, houses and a wall below one city object. CreateCity clears the
 * old town, makes the plots, fills them as PlanHouses says and adds the wall last. The plan draws
 * its numbers from a hash with a fixed seed, so the same tribe and level give the same town.
 */
#include "client/assets/pictures/UICityRenderer.h"

#include "base/Format.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/pictures/MapImage.h"
#include "client/mapview/cities/CityRenderer.h"
#include "logic/model/support/XXHash.h"

#include <algorithm>

std::vector<UICityRenderer::House> UICityRenderer::PlanHouses(TribeData::Type tribe, int level)
{
    const XXHash chance(1234567);
    level = std::max(level, 1);
    std::vector<House> houses;
    for (int j = 1; j <= CityRenderer::CountHouses(level); ++j) {
        // The tribe has no part in the kinds of the houses, only in their order and their plots.
        const int type = 1 + chance.Range(0, CityRenderer::CountHouseKinds(level), j);
        const int place = houses.size() < 2 ? 0 : chance.Range(0, int(houses.size()) - 1, int(tribe) + j);
        houses.insert(houses.begin() + place, {type, 0});
    }
    const int side = CityRenderer::CountPlotsOfSide(level);
    int plot = 0, key = int(tribe) + 123;
    for (House& house : houses) {
        // A value of 0.5 moves on by one plot and 0.8 by two; past the last plot it begins again
        // at 1. With four plots, 3 + 2 becomes 1.
        plot += int(std::ceil(chance.Value(key++) * 1.5f));
        if (plot < 1 || plot > side * side) plot = 1;
        house.plot = plot;
    }
    return houses;
}

void UICityRenderer::CreateCity(TribeData::Type tribe, int level, bool isCapital, SkinType skin)
{
    Clear();
    city = MapImage::MakePlace("city", object).object;
    const int side = CityRenderer::CountPlotsOfSide(level);
    city->SetScale(CityRenderer::SizeOfTown(side));
    for (int a = side - 1; a >= 0; --a)
        for (int b = side - 1; b >= 0; --b) {
            Box& place = MapImage::MakePlace(Format("plot_{0}_{1}", a, b), *city);
            place.SetPosition(CityRenderer::PlaceOfPlot(side, a, b) * MapImage::UNITS);
            place.object.SetActive(false);
            plots.push_back(&place.object.Add<UICityPlot>());
        }
    // They were made from the back. Now plot (0, 0) comes first, and with two to a side the number
    // of a plot is 2a + b + 1.
    std::ranges::reverse(plots);

    for (const House house : PlanHouses(tribe, level)) plots[size_t(house.plot - 1)]->AddHouse(GetHouse(tribe, house.type, skin));
    // Added after the others, so it stands on top of the houses that the front plot already has.
    if (isCapital) plots.front()->AddHouse(GetHouse(tribe, CityRenderer::HOUSE_CAPITAL, skin));
    wall = GetResource("CityWallGFX", tribe, skin);
    wall->name = "Wall";
    // The wall is below the city, which is scaled; this cancels that scale.
    wall->SetScale(1 / CityRenderer::SizeOfTown(side));
    SetWallActive(wallActive);
}

void UICityRenderer::Clear()
{
    plots.clear();
    if (city) city->Destroy();
}

bool UICityRenderer::WallActive() const { return wall && wall->IsActive(); }

void UICityRenderer::SetWallActive(bool active)
{
    wallActive = active;
    if (wall) wall->SetActive(active && wall->Get<Image>()->sprite);
}

Object& UICityRenderer::GetHouse(TribeData::Type tribe, int type, SkinType skin)
{
    Object& house = GetResource(Format("House_{0}", type), tribe, skin);
    house.name = Format("House_{0}_{1}", tribe, type);
    return house;
}

Object& UICityRenderer::GetResource(const std::string& baseName, TribeData::Type tribe, SkinType skin)
{
    return MapImage::Make(baseName, SpriteAtlasManager::Get().DoSpriteLookup(baseName, tribe, skin).sprite, *city).object;
}
