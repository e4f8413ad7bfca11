/*
 * Generates a world from its options and answers questions about the result. The constructor does
 * all the work: it gathers the players, runs the generator or builds the tutorial, and writes the
 * size and player count that came out back into the options. The other methods only read the
 * finished match, and several build on Players, which leaves nature out. FindFaults hands the
 * world to an Inspector that checks capitals first and then tile after tile, and returns its
 * findings as text.
 */
#include "tools/mapmaker/World.h"

#include "base/Clock.h"
#include "logic/data/GameLogicData.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"

using MapDataExtensions::ChebyshevDistance;

constexpr int32_t TUTORIAL_PLAYERS = 2;

std::string WorldOptions::ToString() const
{
    if (isTutorial) return "tutorial";
    return Format("{0}, size {1}, {2} players, seed {3}", preset, size, players, seed);
}

// Only the learner is described here; opponentCount leaves that player out, so two players mean
// one opponent.
static GameState CreateTutorial(int32_t gameVersion)
{
    GameSettings settings;
    settings.SetBaseGameMode(GameMode::Tutorial);
    settings.mapPreset = MapPreset::Lakes;
    settings.opponentCount = TUTORIAL_PLAYERS - 1;
    PlayerState learner;
    learner.Id = 1;
    learner.tribe = TribeData::Type::Zizerazo;
    learner.hasChosenTribe = true;
    return GameStateUtils::CreateLocalGame(gameVersion, settings, std::move(learner));
}

// The parameter hides the member of the same name, which is why the end of the constructor writes
// through this->options.
World::World(const WorldOptions& options) : options(options)
{
    const double start = Clock::Seconds();
    if (options.isTutorial) {
        match = CreateTutorial(options.gameVersion);
        search.inequality = MapGenerator::GetInequality(match);
    } else {
        // One random source, seeded from the options, serves the gathering of players first and
        // the generator afterwards. Keep that order, or a seed no longer stands for the same
        // world.
        SubtractiveRandom random(options.seed);
        match = options.GatherPlayers(random);
        // The last player state keeps its tribe, and surplus tribes are ignored: with three states
        // and five tribes, only the first two states change.
        for (size_t i = 0; i < options.firstTribes.size() && i < match.PlayerStates.size() - 1; ++i)
            match.PlayerStates[i].tribe = options.firstTribes[i];
        // The tribes have just changed, so the colours are set once more.
        if (!options.firstTribes.empty()) GameStateUtils::SetPlayerColors(match);
        MapGenerator generator(&random);
        const MapGeneratorSettings settings = match.Settings.GetMapGeneratorSettings();
        // A given attempt replaces the search. Its result is filled in by hand, so that PrintWorld
        // can report it as attempt 1 of 1.
        if (options.attempt) {
            generator.GenerateWithSeed(*options.attempt, match, settings);
            search = {.attempts = 1, .chosenAttempt = 0, .chosenSeed = *options.attempt};
            search.inequality = MapGenerator::GetInequality(match);
        } else
            search = generator.Generate(match, settings);
    }
    this->options.size = match.Map.width;
    this->options.players = match.PlayerCount();
    // The time covers gathering the players and generating the map, but not the later inspection.
    seconds = Clock::Seconds() - start;
}

// The pointers lead into match.PlayerStates and hold only as long as that list keeps its elements
// in place.
std::vector<const PlayerState*> World::Players() const
{
    std::vector<const PlayerState*> players;
    for (const PlayerState& player : match.PlayerStates)
        if (player.Id != PlayerState::NATURE_PLAYER_ID) players.push_back(&player);
    return players;
}

// Throws when the index of the start tile lies outside the map, so it suits only players with a
// valid start.
const TileData& World::CapitalOf(const PlayerState& player) const
{
    return match.Map.tiles.at(MapDataExtensions::GetTileIndex(match.Map, player.startTile));
}

MapGenerator::CityRating World::Rate(const PlayerState& player) const
{
    return MapGenerator::GetCityRating(CapitalOf(player), match, &player);
}

// A player is told from the others by address, so the argument must come from this world's own
// list; a copy would find itself at distance 0. On a square map 16 wide no two tiles are more than
// 15 steps apart, so a result of 16 means that there is no other capital.
int32_t World::NearestCapital(const PlayerState& player) const
{
    int32_t nearest = match.Map.width;
    for (const PlayerState* other : Players())
        if (other != &player) nearest = std::min(nearest, ChebyshevDistance(player.startTile, other->startTile));
    return nearest;
}

int32_t World::Count(ImprovementData::Type type) const
{
    return static_cast<int32_t>(
        std::ranges::count_if(match.Map.tiles, [&](const TileData& tile) { return tile.HasImprovement(type); }));
}

// Takes it that each player holds exactly one city: 20 cities and 4 players leave 16 villages.
int32_t World::CountVillages() const { return Count(ImprovementData::Type::City) - match.PlayerCount(); }

double World::LandShare() const
{
    const auto land = std::ranges::count_if(match.Map.tiles, [](const TileData& tile) { return !tile.IsWater(); });
    return static_cast<double>(land) / static_cast<double>(match.Map.tiles.size());
}

// Rates one player after another and stops at the first locked capital.
bool World::HasLockedCapital() const
{
    return std::ranges::any_of(Players(), [&](const PlayerState* player) { return Rate(*player).isLocked; });
}

// ---- Faults

namespace {

// Holds references into the world, so it must not outlive it. It serves for one inspection,
// because Inspect moves the collected faults out.
class Inspector {
public:
    explicit Inspector(const World& world) : world(world), match(world.match), map(match.Map) {}

    std::vector<std::string> Inspect()
    {
        for (const PlayerState* player : world.Players()) InspectCapital(*player);
        for (const TileData& tile : map.tiles) {
            InspectPlace(tile);
            // Around a frozen start only the checks of the ground are skipped; the distances
            // between cities and ruins still count there.
            if (!IsFrozenStart(tile)) InspectGround(tile);
        }
        return std::move(faults);
    }

private:
    // The condition is what should hold; a fault is noted, behind the coordinates of the tile,
    // when it does not.
    void Expect(bool isSound, const TileData& tile, std::string_view fault)
    {
        if (!isSound) faults.push_back(Format("{0}: {1}", tile.coordinates, fault));
    }
    // The area has to leave out the tile itself, or every city would be too close to itself.
    bool HasOtherNear(const TileData& tile, int32_t radius, ImprovementData::Type type) const
    {
        return std::ranges::any_of(MapDataExtensions::GetArea(map, tile.coordinates, radius, true, false),
                                   [&](const TileData* other) { return other->HasImprovement(type); });
    }
    void InspectCapital(const PlayerState& player)
    {
        const TileData* start = MapDataExtensions::GetTile(map, player.startTile);
        // The checks below need the start tile, so a player without a capital gets this single
        // fault and no more.
        if (!start || !start->HasImprovement(ImprovementData::Type::City) || start->owner != player.Id) {
            faults.push_back(Format("player {0} has no capital", player.Id));
            return;
        }
        // The generator itself names the least distance for this width and number of players, so
        // the check follows the same rule.
        const int32_t distance = MapGenerator::MinCapitalDistance(map.width, match.PlayerCount());
        Expect(world.NearestCapital(player) >= distance, *start, "capitals are too close to each other");
        Expect(MapDataExtensions::DistanceToEdge(map, start->coordinates) >= 2, *start, "a capital is too close to the edge");
    }
    void InspectPlace(const TileData& tile)
    {
        using enum ImprovementData::Type;
        Expect(tile.climate != 0, tile, "it has no climate");
        // Two cities that are too close are reported twice, once from each side.
        if (tile.HasImprovement(City)) Expect(!HasOtherNear(tile, 2, City), tile, "cities are too close to each other");
        if (!tile.HasImprovement(Ruin)) return;
        Expect(!HasOtherNear(tile, 1, City), tile, "a ruin lies beside a city");
        Expect(!HasOtherNear(tile, 2, Ruin), tile, "ruins are too close to each other");
        Expect(!ArrayExtensions::Contains(ExploreLightHouseTask::GetCorners(match), tile.coordinates), tile,
               "a ruin lies in a corner");
    }
    void InspectGround(const TileData& tile)
    {
        // One land tile among the sides decides between the two kinds of water: shallow water
        // needs one, the ocean must have none.
        const auto sides = MapDataExtensions::GetArea(map, tile.coordinates, 1, false, false);
        const bool touchesLand = !std::ranges::all_of(sides, &TileData::IsWater);
        if (tile.terrain == TerrainData::Type::Water) Expect(touchesLand, tile, "shallow water touches no land");
        if (tile.terrain == TerrainData::Type::Ocean) Expect(!touchesLand, tile, "the ocean touches land");
        if (!tile.resource) return;
        const ResourceData* resource = match.GetGameLogicData().TryGetData(tile.resource->type);
        // A resource without data in the rules is a fault too. An empty list of requirements
        // allows any terrain.
        Expect(resource && (resource->resourceTerrainRequirements.empty() ||
                            tile.matchesAnyTerrain(resource->resourceTerrainRequirements)),
               tile, "its resource does not belong there");
    }
    /// Water freezes around the capital of the tribe that lives on ice, whatever was in it.
    bool IsFrozenStart(const TileData& tile) const
    {
        // Two steps in each direction make a square of 5 by 5 tiles around the start.
        return std::ranges::any_of(world.Players(), [&](const PlayerState* player) {
            return player->tribe == TribeData::Type::Vazorav && ChebyshevDistance(tile.coordinates, player->startTile) <= 2;
        });
    }

    const World& world;
    const GameState& match;
    const MapData& map;
    std::vector<std::string> faults;
};

} // namespace

std::vector<std::string> World::FindFaults() const { return Inspector(*this).Inspect(); }
