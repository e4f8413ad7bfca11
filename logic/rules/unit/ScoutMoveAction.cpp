/*
 * Leads an explorer over the map one tile per action. Execute chooses a tile, towards a village or
 * by the distance to the fog, stores it in To and Path, and pushes a successor that starts there
 * with one move less and a new seed. SendOut begins this chain with the full number of moves and
 * an empty path. The seed decides between equally good tiles, and the path tells where the
 * explorer has been.
 */
#include "logic/rules/unit/ScoutMoveAction.h"

#include "base/Clock.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/paths/FastPath.h"
#include "logic/paths/PathFinder.h"
#include "logic/rules/consequences/ActionUtils.h"

namespace {

constexpr uint32_t WAY = 15; // steps

using Tiles = ShortList<const TileData*, 8>;

/// The fog around an explorer, worked out for the whole neighbourhood at once.
class FogMap {
public:
    FogMap(const GameState& gameState, const PlayerState& player, const std::vector<const TerrainData*>& movements,
           WorldCoordinates center)
        : center(center), adapter(PathFinderSettings::CreateForScout(player, movements, gameState), center, RADIUS)
    {
        // The lookup must be filled first, because the fog distances are worked out from it.
        FastPath::PopulateLookup(lookup, center, RADIUS, movements, player.Id, gameState);
        FastPath::PopulateFogDistanceMap(distances, lookup, WIDTH, adapter);
    }
    bool CanEnter(const TileData& neighbor) const
    {
        // CanMoveOver settles the matter alone; with CheckFromTo the answer depends on the step,
        // so the adapter is asked about going from the centre to this cell.
        const int32_t cell = CellOf(neighbor);
        return Has(lookup[cell], FastPath::LookupFlags::CanMoveOver) ||
               (Has(lookup[cell], FastPath::LookupFlags::CheckFromTo) && adapter.CanMoveFromTo(CENTER, cell));
    }
    int32_t DistanceFrom(const TileData& neighbor) const { return distances[CellOf(neighbor)]; }

private:
    // RADIUS 5 gives a square 11 cells wide with 121 cells, and 121 / 2 = 60 is the one in the
    // middle.
    static constexpr int32_t RADIUS = 5, WIDTH = 2 * RADIUS + 1, CENTER = WIDTH * WIDTH / 2;

    // Holds only for tiles within RADIUS of the centre, as there is no bounds check; FindOptions
    // passes direct neighbours.
    int32_t CellOf(const TileData& tile) const { return CENTER + (tile.coordinates - center).ToIndex(WIDTH); }

    WorldCoordinates center;
    FastPath::TemporaryPathFinderAdapter adapter;
    std::array<FastPath::LookupFlags, WIDTH * WIDTH> lookup{};
    std::array<int32_t, WIDTH * WIDTH> distances{};
};

/// The tiles that the explorer can enter, and the best of them.
struct Options {
    Tiles all;
    Tiles unvisited;
    Tiles nearestToFog;
};

Options FindOptions(const GameState& gameState, const PlayerState& player, const ScoutMoveAction& step)
{
    const std::vector<const TerrainData*> movements = gameState.GetGameLogicData().GetUnlockedMovements(&player);
    std::optional<FogMap> fogMap;
    // Since then explorers know how far the fog is.
    if (gameState.Version >= VersionManager::SKIN_PACK_3_VERSION_2) fogMap.emplace(gameState, player, movements, step.From);

    Options options;
    // Also the limit: a tile exactly this far from the fog still counts, one farther away does not
    // attract.
    int32_t least = ScoutMoveAction::EXPLORER_SEARCH_DISTANCE;
    for (const TileData* tile : MapDataExtensions::GetTileNeighbors(gameState.Map, step.From)) {
        if (!(fogMap ? fogMap->CanEnter(*tile) : tile->CanBeAccessedByPlayer(gameState, player))) continue;
        options.all.push_back(tile);
        const bool isUnvisited = !ArrayExtensions::Contains(step.Path, tile->coordinates);
        if (isUnvisited) options.unvisited.push_back(tile);
        // At first they looked only one step ahead.
        if (gameState.Version < VersionManager::DIPLOMACY_VERSION) {
            if (isUnvisited && tile->HasUnexploredNeighbours(player.Id, gameState.Map)) options.nearestToFog.push_back(tile);
            continue;
        }
        // Unlike the old rule above, this one lets tiles that were already visited compete as
        // well.
        const std::optional<int32_t> distance =
            fogMap ? fogMap->DistanceFrom(*tile) : tile->DistanceToUnexploredTile(player, gameState, movements, least);
        if (!distance || *distance > least) continue;
        // Distances of 3, 2, 2 and 3 leave the two middle tiles: the first 2 clears the list, the
        // second joins it, and the last 3 is skipped.
        if (*distance < least) options.nearestToFog.clear();
        least = *distance;
        options.nearestToFog.push_back(tile);
    }
    return options;
}

/// Null when there is nowhere to go.
const TileData* FindNextTile(const GameState& gameState, const PlayerState& player, const ScoutMoveAction& step)
{
    const bool isTimed = Log::IsWritten(Logger::LoggingLevel::Spam);
    const double start = isTimed ? Clock::Seconds() : 0;
    const Options options = FindOptions(gameState, player, step);
    if (isTimed) Log::Spam("Search scout move path took {0} ms", static_cast<int64_t>((Clock::Seconds() - start) * 1000));

    // Must not be given an empty list, hence the checks before each call.
    const auto pick = [&](const Tiles& tiles) {
        return tiles[gameState.RandomHash().Range(0, static_cast<int32_t>(tiles.size()), step.Seed)];
    };
    if (!options.nearestToFog.empty()) return pick(options.nearestToFog);
    if (!options.unvisited.empty()) return pick(options.unvisited);
    if (options.all.empty()) return nullptr;
    // At first they did not mind where they had been.
    if (gameState.Version < VersionManager::DIPLOMACY_VERSION) return pick(options.all);
    // Counts back from the end of the path. After A, B, C, tile C gives 0 and A gives 2, so an
    // explorer with only visited tiles around it returns to the one it left longest ago.
    const auto stepsSince = [&](const TileData* tile) {
        return std::find(step.Path.rbegin(), step.Path.rend(), tile->coordinates) - step.Path.rbegin();
    };
    return *std::max_element(options.all.begin(), options.all.end(),
                             [&](const TileData* a, const TileData* b) { return stepsSince(a) < stepsSince(b); });
}

/// The first step to the nearest village, or the village itself when the explorer has arrived. Null when there is no easy way.
const TileData* FindNextTileToVillage(const GameState& gameState, WorldCoordinates from)
{
    constexpr int32_t FARTHEST = 10;
    const WorldCoordinates village = MapDataExtensions::ClosestCity(gameState.Map, from, PlayerState::NO_PLAYER_ID);
    const PlayerState* nature = gameState.TryGetPlayer(PlayerState::NATURE_PLAYER_ID);
    if (village == WorldCoordinates::NULL_COORDINATES || !nature) return nullptr;
    const GameLogicData& data = gameState.GetGameLogicData();
    // Only forest and field are passed as movements, and the nature player stands in for the
    // explorer's own, so the player's unlocked terrain plays no part.
    auto settings = PathFinderSettings::CreateDefault(
        *nature, {data.TryGetData(TerrainData::Type::Forest), data.TryGetData(TerrainData::Type::Field)}, gameState.Version,
        gameState);
    settings.shouldAllowEnemyTiles = true; // the land around the city that sends it belongs to a player
    const std::vector<WorldCoordinates> path = PathFinder::GetPath(gameState.Map, from, village, FARTHEST, settings);
    if (path.empty()) return nullptr;
    // The path runs from the village back to the start: of 4 tiles, path[3] is the start and
    // path[2] the first step. A single tile means that the explorer is already there.
    return MapDataExtensions::GetTile(gameState.Map, path.size() == 1 ? path[0] : path[path.size() - 2]);
}

} // namespace

void ScoutMoveAction::Execute(GameState& gameState)
{
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!player) return;
    const TileData* tile = nullptr;
    if (ScoutBehaviour == ScoutBehaviourType::GoToNearestVillage) {
        tile = FindNextTileToVillage(gameState, From);
        // On arrival no successor is pushed, but the step is still recorded and its surroundings
        // explored.
        if (tile && tile->coordinates == From) RemainingMoves = 0;
    }
    // Without a way to a village this step follows the fog instead; the behaviour is handed on, so
    // the next step looks for a village again.
    if (!tile) tile = FindNextTile(gameState, *player, *this);
    if (!tile) {
        RemainingMoves = 0;
        To = From;
        return;
    }
    To = tile->coordinates;
    // Must come before the push, so that the successor's path includes this tile.
    Path.push_back(To);
    // Asking for at least 2 also keeps the unsigned subtraction from wrapping round at 0.
    if (RemainingMoves >= 2 && Path.size() < WAY) // a step from outside may say any number
        PushAction<ScoutMoveAction>(gameState, PlayerId, UnitId, RemainingMoves - 1, gameState.RandomHash().GetHash(Seed), To,
                                    Path, ScoutBehaviour);
    ActionUtils::ExploreFromTile(gameState, *player, *tile, 1, true);
}

void ScoutMoveAction::SendOut(GameState& gameState, uint8_t playerId, WorldCoordinates from, ScoutBehaviourType behaviour)
{
    const uint32_t seed = gameState.RandomHash().GetHash(from.x, from.y);
    // The id drawn here is handed from step to step. The path starts empty, so the tile of
    // departure counts as unvisited.
    PushAction<ScoutMoveAction>(gameState, playerId, gameState.GetNextUnitId(), WAY, seed, from, std::vector<WorldCoordinates>(),
                                behaviour);
}
