/*
 * Places resources around cities and gives a capital its first ones. AddResources goes from city
 * to city and hands each tile that wins its draw to AddResource, which weighs the continent's
 * chances and the terrain. For a capital, getStartingResourceForPlayer picks the resource and
 * addStartingResourcesToCapital puts it around the player's startTile, which must be set by then.
 * Many choices come from one shared random sequence, so an added or moved draw changes what
 * follows.
 */
#include "base/Exceptions.h"
#include "logic/data/DataExtensions.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/mapgen/RandomGeneratorUtils.h"
#include "logic/mapgen/WorldContinent.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

using Resources = std::vector<const ResourceData*>;

static bool IsNextToWhaleOrCity(const MapData& map, const TileData& tile)
{
    return std::ranges::any_of(MapDataExtensions::GetTileNeighbors(map, tile.coordinates), [](const TileData* neighbor) {
        return neighbor->HasResource(ResourceData::Type::Whale) || neighbor->HasImprovement(ImprovementData::Type::City);
    });
}

// Picks one resource that may lie on this tile and puts it there; null means that none was placed.
// The numbers are looked up by coordinates and a running count instead of being drawn in sequence,
// so one tile's choices do not shift another's.
const ResourceData* MapGenerator::AddResource(TileData& tile, std::span<const ResourceData* const> resources, const MapData& map,
                                              const XXHash& fixedRng)
{
    if (tile.improvement) {
        Log::Error("Something is wrong! Trying to add resources to tile {0}", tile.coordinates);
        return nullptr;
    }
    if (!tile.continent) {
        Log::Verbose("Something is wrong, tile {0} has no continent", tile.coordinates);
        tile.terrain = TerrainData::Type::Ice;
        return nullptr;
    }
    const auto [x, y] = tile.coordinates;
    int32_t count = 0; // of those looked at: each has a number of its own
    ShortList<const ResourceData*, 16> candidates;
    for (const ResourceData* resource : resources) {
        const float chance = tile.continent->GetModifier(resource->type());
        // Counted up before any test can skip the resource, so its number depends on its place in
        // the list alone: the third gets 2 even if the first two were refused.
        const float value = fixedRng.Value(x, y, count++);
        // Chance 0 needs its own test, as a value of 0 would not be above it.
        if (chance == 0 || value > chance) continue;
        const auto& terrains = resource->resourceTerrainRequirements;
        if (!terrains.empty() && !DataExtensions::Contains(terrains, tile.terrain)) continue;
        // This sees whales put on earlier tiles too, since each is written to its tile at once.
        if (resource->type() == ResourceData::Type::Whale && IsNextToWhaleOrCity(map, tile)) continue;
        candidates.push_back(resource);
    }
    if (candidates.empty()) return nullptr;
    // By now count is the length of the list, a number that no resource used: 5 resources took 0
    // to 4, and the choice takes 5.
    const ResourceData* chosen = candidates[fixedRng.Range(0, static_cast<int32_t>(candidates.size()), x, y, count)];
    tile.resource.emplace(chosen->type());
    return chosen;
}

/// Nearly every tile beside a city gets one, and a third of those in the ring around them.
void MapGenerator::AddResources(GameState& gameState, float richness)
{
    MapData& map = gameState.Map;
    const Resources resources = gameState.GetGameLogicData().GetAllResources();
    Mask isDone(map.tiles.size());
    const auto visit = [&](TileData& tile, float threshold, const Resources& choice) {
        const bool isWanted = RandomGeneratorUtils::Value(random) < threshold;
        // Marked even when the draw says no, so a tile has one try however many cities it lies
        // near. The first draw is spent on every call; the second, for the hash, only when a
        // resource may be placed.
        const bool wasDone = std::exchange(isDone[MapDataExtensions::GetIndexUnsafe(map, tile.coordinates)], true);
        if (!isWanted || wasDone || tile.resource || tile.improvement) return static_cast<const ResourceData*>(nullptr);
        return AddResource(tile, choice, map, XXHash(static_cast<int32_t>(RandomGeneratorUtils::Value(random) * 1000)));
    };

    // A learner finds no more than two fruits beside a city before it looks for other things.
    Resources withoutFruit = resources;
    std::erase_if(withoutFruit, [](const ResourceData* resource) { return resource->type() == ResourceData::Type::Fruit; });
    std::vector<TileData*> cities;
    MapDataExtensions::SelectTiles(map, cities,
                                   [](const TileData& tile) { return tile.HasImprovement(ImprovementData::Type::City); });
    for (const TileData* city : cities) {
        int32_t fruits = 0;
        for (TileData* tile : MapDataExtensions::GetTileNeighbors(map, city->coordinates)) {
            // Only fruit placed for this city counts. After the second, the rest of its neighbours
            // choose from the list without fruit.
            const bool hasEnoughFruit = mapGenerationType == MapGenerationType::Tutorial && fruits > 1;
            const ResourceData* placed = visit(*tile, richness, hasEnoughFruit ? withoutFruit : resources);
            if (placed && placed->type() == ResourceData::Type::Fruit) ++fruits;
        }
    }
    // A pass of its own, after every city has had its neighbours at full richness. Otherwise a
    // tile beside one city could lose its only try to another city's ring, at a third of the
    // chance.
    for (const TileData* city : cities)
        for (TileData* tile : MapDataExtensions::GetArea(map, city->coordinates, 2, true, false))
            if (!tile->improvement) visit(*tile, richness / 3, resources);
}

/// The resource that the first of the technology's improvements needs, or null.
static const ResourceData* GetResourceForTech(const TechData* tech, const TribeData& tribe, const GameState& state)
{
    if (!tech) return nullptr;
    for (const ImprovementData* common : tech->improvementUnlocks) {
        const ImprovementData* improvement = state.GetGameLogicData().GetOverride(common, &tribe);
        if (!improvement) continue;
        for (const TerrainRequirements& requirement : improvement->terrainRequirements) {
            if (!requirement.resource || requirement.resource->type() == ResourceData::Type::None) continue;
            Log::Verbose(
                "{0} used {1}, and so needs {2}", [&] { return tribe.displayName(); }, [&] { return improvement->displayName(); },
                requirement.resource->type());
            return requirement.resource;
        }
    }
    return nullptr;
}

static const TribeData& GetTribe(const GameState& gameState, const PlayerState& player)
{
    if (const TribeData* tribe = gameState.GetGameLogicData().TryGetData(player.tribe)) return *tribe;
    const std::string message = Format("Could not get Tribe for player: {0}", player);
    Log::Error("{0} {1}", MapGenerator::LOG_PREFIX, message);
    throw DerevuvoException(message);
}

// Looks in three places, in this order: the tribe's own starting resource, what its starting
// technologies need, and a draw among what the technologies unlocked by Basic need. Only the last
// uses a random number.
const ResourceData& MapGenerator::getStartingResourceForPlayer(const GameState& gameState, const PlayerState& player)
{
    const TribeData& tribe = GetTribe(gameState, player);
    if (!tribe.startingResource.empty() && tribe.startingResource[0]) return *tribe.startingResource[0];

    const ResourceData* resource = nullptr;
    for (const TechData* tech : tribe.startingTech) resource = GetResourceForTech(tech, tribe, gameState);
    if (resource) return *resource;

    Resources candidates;
    for (const TechData* tech : gameState.GetGameLogicData().GetTechData(TechData::Type::Basic).techUnlocks) {
        const ResourceData* found = GetResourceForTech(tech, tribe, gameState);
        if (!found) continue;
        Log::Verbose("resource for {0} is {1}", tech->type(), found->type());
        // A resource that two technologies need stands here twice and is twice as likely. If the
        // list stays empty, at() throws below.
        candidates.push_back(found);
    }
    resource = candidates.at(random.Next(static_cast<int32_t>(candidates.size())));
    Log::Verbose("{0} Starting Resource {1} for Tribe {2}", LOG_PREFIX, resource->type(), tribe.type());
    return *resource;
}

/// The altitude that goes with a new terrain; ice keeps what it covers.
static void SetTerrain(TileData& tile, TerrainData::Type terrain)
{
    using enum TerrainData::Type;
    static const SmallMap<TerrainData::Type, int32_t> ALTITUDES{{Water, -1}, {Ocean, -2}, {Field, 1}, {Mountain, 2}, {Forest, 1}};
    tile.terrain = terrain;
    // Water made into forest goes from -1 to 1; a terrain missing from the table leaves the
    // altitude alone.
    if (const int32_t* altitude = ALTITUDES.Find(terrain)) tile.altitude = *altitude;
}

void MapGenerator::addStartingResourcesToCapital(GameState& gameState, const PlayerState& player,
                                                 const ResourceData& startingResource, int32_t minResourcesCount)
{
    using enum TerrainData::Type;
    const auto& terrains = startingResource.resourceTerrainRequirements;
    // One ground is drawn for the whole capital, not one for each tile. If the resource names no
    // terrain, at() throws.
    const TerrainData* ground = terrains.at(random.Next(static_cast<int32_t>(terrains.size())));
    DerevuvoNullNotAllowedException::ThrowIfNullAndDebug(ground, "The starting resource lies on unknown ground");
    const TerrainData::Type terrain = ground->type();
    const TribeData& tribe = GetTribe(gameState, player);
    auto around = MapDataExtensions::GetTileNeighbors(gameState.Map, player.startTile);
    Shuffle(around);
    int32_t count = 0;
    for (TileData* tile : around) {
        tile->climate = tribe.climate;
        tile->skin = player.skinType;
        count += tile->HasResource(startingResource.type());
    }
    if (count >= minResourcesCount) {
        Log::Verbose("{0} enough resources already present", LOG_PREFIX);
        return;
    }

    // First come free tiles that fit as they are. Needing 3 with 1 present, two such tiles end the
    // work here.
    for (TileData* tile : around) {
        if (tile->terrain != terrain || tile->resource) continue;
        tile->resource.emplace(startingResource.type());
        Log::Verbose("{0} Adding starting resource: {1} to {2}", LOG_PREFIX, startingResource.type(), tile->coordinates);
        if (++count == minResourcesCount) return;
    }
    // Then the land changes for it.
    for (TileData* tile : around) {
        // Tiles that hold the resource are already counted. On the others, whatever resource was
        // there is replaced.
        if (tile->IsWater() || tile->HasResource(startingResource.type())) continue;
        SetTerrain(*tile, terrain);
        tile->resource.emplace(startingResource.type());
        if (++count >= minResourcesCount) return;
    }
    // Where there is hardly any land, something to live on will do.
    const int32_t needed = std::max(minResourcesCount, 1);
    int32_t fish = 0, fruits = 0;
    // Reached when the neighbours could not carry enough of the resource. Fish replaces what lies
    // on the water and is counted from 0.
    for (TileData* tile : around) {
        if (!tile->IsWater()) continue;
        tile->resource.emplace(ResourceData::Type::Fish);
        if (++fish == needed) return;
    }
    for (TileData* tile : around) {
        if (tile->IsWater()) continue;
        SetTerrain(*tile, Field);
        tile->resource.emplace(ResourceData::Type::Fruit);
        Log::Verbose("{0} Try Adding starting resource: {1} to {2} as a last resort", LOG_PREFIX, ResourceData::Type::Fruit,
                     tile->coordinates);
        if (++fruits == needed) return;
    }
    // Nothing is thrown, and what was placed stays: needing 5 of a land resource with four tiles
    // of water and four of land ends here, with four fish and four fruits.
    Log::Error("{0} Failed to find minimum number of tiles for start resources", LOG_PREFIX);
}
