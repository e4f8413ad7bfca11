/*
 * Turns finished worlds into text on standard output, either a description of one world or one
 * table row that sums up many. PrintWorld reads all it needs from the world and its search result
 * and keeps nothing. A Summary gathers sums and lists with each Add, and Print turns them into
 * averages and ranks, so at least one Add has to come before Print.
 */
#include "tools/mapmaker/Report.h"

#include "base/Text.h"
#include "logic/model/map/MapDataExtensions.h"

#include <iostream>
#include <map>
#include <ranges>

// A template, because the tiles come either as the map's own vector or as a view that follows
// pointers. The map keeps the types sorted, so the order of the text does not depend on the order
// of the tiles.
template<class Tiles> static std::string CountResources(const Tiles& tiles)
{
    std::map<ResourceData::Type, int32_t> counts;
    for (const TileData& tile : tiles)
        if (tile.resource) ++counts[tile.resource->type];
    std::string text;
    for (const auto& [type, count] : counts)
        text += (text.empty() ? "" : ", ") + Format("{0} {1}", count, ToLowerAscii(EnumText(type)));
    return text.empty() ? "nothing" : text;
}

void PrintWorld(const World& world)
{
    const MapGenerator::Search& search = world.search;
    std::cout << Format("{0}, version {1}\n", world.options, world.match.Version);
    if (search.attempts > 0)
        std::cout << Format("attempt {0} of {1}, with seed {2}\n", search.chosenAttempt + 1, search.attempts, search.chosenSeed);
    std::cout << Format("{0:F0} % land, {1} villages, {2} ruins\n", world.LandShare() * 100, world.CountVillages(),
                        world.Count(ImprovementData::Type::Ruin));
    std::cout << CountResources(world.match.Map.tiles) << "\n";
    for (const PlayerState* player : world.Players()) {
        const MapGenerator::CityRating rating = world.Rate(*player);
        // A village near is a visited tile with a value above 0 that holds a city and belongs to
        // nobody.
        const auto villages = std::ranges::count_if(rating.visited, [&](const auto& visit) {
            const TileData& tile = *MapDataExtensions::GetTile(world.match.Map, visit.first);
            return visit.second > 0 && tile.owner == 0 && tile.HasImprovement(ImprovementData::Type::City);
        });
        const auto around = MapDataExtensions::GetTileNeighbors(world.match.Map, player->startTile);
        std::cout << Format("{0,2} {1,-9} rating {2:F0}, {3} tiles to walk on, next capital {4} steps away, {5} villages near, ",
                            player->Id, player->tribe, rating.rating, rating.walkable, world.NearestCapital(*player), villages)
                  << CountResources(std::views::transform(around, [](const TileData* t) -> const TileData& { return *t; }))
                  << "\n";
    }
    std::cout << Format("inequality {0:F2}\n", search.inequality);
}

/// The entry behind which that part of them lies.
template<class T> static T EntryAt(std::vector<T> entries, double part)
{
    // Sorts its own copy, then rounds to the nearest index: of 10 entries, part 0.9 gives 9 * 0.9
    // + 0.5 = 8.6, so index 8. Part 0 is the least entry. The list must not be empty, since size()
    // - 1 would wrap around.
    std::ranges::sort(entries);
    return entries[static_cast<size_t>(static_cast<double>(entries.size() - 1) * part + 0.5)];
}

void Summary::PrintHead()
{
    std::cout << "preset       size players maps failed land villages  distance  inequality  locked     ms\n"
                 "                                                    least mid  middle worst\n";
}

void Summary::Add(const World& world)
{
    // The last world added names the row, so all of them should share preset, size and players.
    options = world.options;
    ++maps;
    failedAttempts += world.search.failedAttempts;
    lockedMaps += world.HasLockedCapital();
    land += world.LandShare();
    villages += world.CountVillages();
    seconds += world.seconds;
    inequalities.push_back(world.search.inequality);
    // The width stays as the result when there is no second capital to measure to.
    int32_t nearest = world.match.Map.width;
    for (const PlayerState* player : world.Players()) nearest = std::min(nearest, world.NearestCapital(*player));
    distances.push_back(nearest);
}

void Summary::Print() const
{
    std::cout << Format("{0,-12} {1,4} {2,7} {3,4} {4,6} {5,3:F0}% {6,8:F1} {7,6} {8,3} {9,7:F2} {10,5:F2} {11,7} {12,6:F1}\n",
                        options.preset, options.size, options.players, maps, failedAttempts, land / maps * 100, villages / maps,
                        EntryAt(distances, 0), EntryAt(distances, 0.5), EntryAt(inequalities, 0.5), EntryAt(inequalities, 0.9),
                        lockedMaps, seconds / maps * 1000)
              << std::flush;
}
