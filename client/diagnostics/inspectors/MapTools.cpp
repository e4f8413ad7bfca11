/*
 * Offers console commands that inspect the current map or replace it in a mocked match. New maps
 * pass through GenerateMap, which changes only the match, and then ShowNewMap, which explores,
 * draws and refreshes the capital texts. The two long jobs, map_find and map_distances, are
 * coroutines that make one map per frame and share a single task and counter, so starting one ends
 * the other. Commands that make or clear maps stop that task first, as it would otherwise
 * overwrite their result.
 */
#include "client/diagnostics/inspectors/MapTools.h"

#include "base/Text.h"
#include "client/core/GameManager.h"
#include "client/diagnostics/console/DebugConsole.h"
#include "client/diagnostics/inspectors/InspectCapitalScoring.h"
#include "client/diagnostics/inspectors/InspectPathfinding.h"
#include "client/diagnostics/overlay/DebugDraw.h"
#include "client/mapview/MapRenderer.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "stage/core/Template.h"
#include "stage/core/Waits.h"

#include <charconv>
#include <limits>

namespace {

constexpr int32_t LOWEST = std::numeric_limits<int32_t>::min(), HIGHEST = std::numeric_limits<int32_t>::max();

// Gives the mocked match or throws. Some commands call it only for that check, before they change
// anything.
GameState& OwnMatch()
{
    if (!GameManager::mockedGameState)
        throw std::invalid_argument("This match is played. Start with --config cl_scene=TestMap for one that may be changed");
    return *GameManager::mockedGameState;
}

int32_t ReadNumber(const std::string& word, int32_t low, int32_t high, const char* usage)
{
    int32_t number = 0;
    // The whole word has to be a number within the limits: "12a", an empty word and a value too
    // large for 32 bits are all refused with the usage text.
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size() || number < low || number > high)
        throw std::invalid_argument(Format("It is used like this: {0}", usage));
    return number;
}

} // namespace

struct MapTools::Command {
    const char* name;
    void (MapTools::*run)(Words);
    const char* description;
};

const MapTools::Command MapTools::COMMANDS[] = {
    {"capitals", &MapTools::ShowCapitals, "how good each capital's place is, and why; once more, and it goes"},
    {"paths", &MapTools::ShowPaths, "[X Y [RADIUS]]: the tiles around that one, and how far it is to the next cloud"},
    {"map_generate", &MapTools::CmdMapGenerateGame, "makes another map"},
    {"map_seed", &MapTools::CmdMapSeedGame, "N: makes the map of that seed"},
    {"map_clear", &MapTools::CmdClearMap, "takes the map away, and ends a search"},
    {"map_refresh", &MapTools::CmdRefreshMap, "draws the map anew"},
    {"map_reveal", &MapTools::CmdRevealMap, "lifts the clouds, and those of all maps that are still to come"},
    {"map_find", &MapTools::CmdFindMap, "CONDITION: makes maps until one is so; alone, it names the conditions"},
    {"map_distances", &MapTools::CmdMapDistances, "makes a thousand maps, and counts how far the first two players are apart"},
};

void MapTools::OnCreated()
{
    for (const Command& command : COMMANDS)
        DebugConsole::AddCommand(
            command.name, [this, run = command.run](Words words) { (this->*run)(words); }, command.description);
    DebugDraw::OnDrawGizmos.Add(*this, &MapTools::DrawGizmos);
}

void MapTools::OnDestroyed()
{
    for (const Command& command : COMMANDS) DebugConsole::RemoveCommand(command.name);
    if (pathInspector) pathInspector->Destroy();
}

void MapTools::DrawGizmos()
{
    if (const MapRenderer* const map = MapRenderer::Current()) {
        const Rect bounds = map->GetWorldBounds();
        DebugDraw::gizmoColor = Color::Named("Red");
        DebugDraw::BoundsGizmo({bounds.Center(), bounds.Size() / 2});
    }
}

// ---- What is there

void MapTools::ShowCapitals(Words)
{
    if (!GameManager::GetGameState()) throw std::invalid_argument("There is no match");
    // A second call only clears the texts.
    if (InspectCapitalScoringDebug::IsShowing()) return InspectCapitalScoringDebug::Clear();
    InspectCapitalScoringDebug::EvaluateCapitals();
    DebugConsole::Write("Inequality: {0}", MapGenerator::GetInequality(*GameManager::GetGameState()));
}

void MapTools::ShowPaths(Words words)
{
    constexpr const char* USAGE = "paths X Y [RADIUS], with a radius from 1 to 8; paths alone takes them away";
    // Leaves none, two or three words; a lone X is refused.
    if (words.size() == 1 || words.size() > 3) throw std::invalid_argument(Format("It is used like this: {0}", USAGE));
    if (words.empty()) {
        if (pathInspector) pathInspector->Destroy();
        pathInspector = nullptr;
        return;
    }
    const GameState* const state = GameManager::GetGameState();
    if (!state) throw std::invalid_argument("There is no match");
    // Coordinates and radius are all checked before the inspector is made or moved, so a mistyped
    // command leaves it as it was.
    const WorldCoordinates tile{ReadNumber(words[0], 0, state->Map.width - 1, USAGE),
                                ReadNumber(words[1], 0, state->Map.height - 1, USAGE)};
    const int32_t radius = words.size() == 3 ? ReadNumber(words[2], 1, 8, USAGE) : 2;
    // One inspector is kept and moved on later calls. It notices the new radius and place in its
    // own Update, so the texts follow some frames later.
    if (!pathInspector) pathInspector = Template::Get("tools/InspectPathfinding").Make();
    pathInspector->Get<InspectPathfinding>()->radius = radius;
    pathInspector->SetPosition(MapExtensions::ToPosition(tile));
    DebugConsole::Write("Around {0}", tile);
}

// ---- New maps

bool MapTools::GenerateMap(GameState& state, std::optional<int32_t> seed)
{
    const MapGeneratorSettings settings = state.Settings.GetMapGeneratorSettings();
    // Starts from an empty map of the same size, so nothing of the old one remains.
    state.Map = MapData(state.Map.width, state.Map.height);
    // Without a seed the result is always true, and an exception from the generator reaches the
    // caller; only the seeded way catches it.
    if (!seed) {
        MapGenerator().Generate(state, settings);
        return true;
    }
    // Set before generating, so the match carries this seed even when the map fails.
    state.Seed = *seed;
    try {
        MapGenerator().GenerateWithSeed(*seed, state, settings);
        return true;
    } catch (const std::exception& error) {
        // Some seeds cannot be finished, which a search has to expect. The map stays as far as it
        // got.
        Log::Verbose("Seed {0}: {1}", *seed, error);
        return false;
    }
}

void MapTools::ShowNewMap()
{
    GameState& state = OwnMatch();
    PlayerState* const player = GameManager::LocalPlayer();
    // Exploring comes before drawing, so that the drawing shows the result. Without a local player
    // or a start tile no tile is explored.
    if (TileData* const start = player ? MapDataExtensions::GetTile(state.Map, player->startTile) : nullptr)
        ActionUtils::ExploreFromTile(state, *player, *start, 2, false);
    if (player && isRevealed)
        for (TileData& tile : state.Map.tiles) tile.SetExplored(player->Id, true);
    if (MapRenderer* const map = MapRenderer::Current()) {
        map->Clear();
        map->RenderMap();
    }
    InspectCapitalScoringDebug::Refresh();
}

// Puts two 16-bit draws together to reach negative seeds as well: halves of 1 and 2 give 65538,
// and an upper half from 32768 on gives a negative number. The highest value is replaced by the
// lowest.
int32_t MapTools::NextSeed()
{
    const auto half = [this] { return static_cast<uint32_t>(seeds.Next(1 << 16)); };
    const auto seed = static_cast<int32_t>(half() << 16 | half());
    return seed == HIGHEST ? LOWEST : seed;
}

void MapTools::CmdMapGenerateGame(Words)
{
    search.Stop();
    GenerateMap(OwnMatch(), {});
    ShowNewMap();
    DebugConsole::Write("New map, inequality: {0}", MapGenerator::GetInequality(OwnMatch()));
}

void MapTools::CmdMapSeedGame(Words words)
{
    // A wrong number of words is passed on as an empty one, which ReadNumber refuses with the same
    // usage text. This happens before the search is stopped, so a typing error does not end it.
    const int32_t seed = ReadNumber(words.size() == 1 ? words[0] : "", LOWEST, HIGHEST, "map_seed N, which is a whole number");
    search.Stop();
    const bool isFinished = GenerateMap(OwnMatch(), seed);
    // An unfinished map is drawn too, so one can see how far it got.
    ShowNewMap();
    DebugConsole::Write(isFinished ? "Map of the seed {0}" : "The seed {0} has no map that can be finished", seed);
}

void MapTools::CmdClearMap(Words)
{
    OwnMatch();
    // Has to be asked before Stop. The counter belongs to this object and not to the coroutine, so
    // it can still be reported afterwards.
    const bool wasSearching = !search.IsDone();
    search.Stop();
    MapRenderer::Current()->Clear();
    DebugConsole::Write(wasSearching ? "The search has ended after {0} maps" : "The map is cleared", generationCount);
}

void MapTools::CmdRefreshMap(Words)
{
    MapRenderer& map = *MapRenderer::Current();
    if (!GameManager::GetGameState()) throw std::invalid_argument("There is no match");
    // Needs no mocked match, since it only draws. A map that is not drawn at the moment is
    // rendered from the start.
    map.IsRendered() ? map.Refresh(false) : map.RenderMap();
    DebugConsole::Write("The map is drawn anew");
}

void MapTools::CmdRevealMap(Words)
{
    OwnMatch();
    // Shared by all instances and never set back, so it also holds for maps in later scenes.
    isRevealed = true;
    ShowNewMap();
    DebugConsole::Write("All clouds are lifted");
}

void MapTools::CmdFindMap(Words words)
{
    OwnMatch();
    std::string names;
    // Gathers the names on the way, so if nothing fits the error can list them all. Case does not
    // matter in the comparison.
    for (const MapCondition& condition : MapCondition::All()) {
        names += Format(" {0}", condition.name);
        if (words.size() != 1 || !EqualIgnoringAsciiCase(words[0], condition.name)) continue;
        search.Stop();
        search = FindMapWithPrerequisite(condition);
        return DebugConsole::Write("Looking for {0}; map_clear ends it", condition.name);
    }
    throw std::invalid_argument("It is used like this: map_find CONDITION. There are" + names);
}

// Has no limit on its attempts: it ends with a hit, or when another command stops it.
Task<> MapTools::FindMapWithPrerequisite(const MapCondition& condition)
{
    bool isFound = false;
    for (generationCount = 0; !isFound;) {
        // Waiting before each map gives the game a frame in between, in which map_clear can be
        // typed.
        co_await NextFrame();
        // The match is fetched anew each time, as it may have changed since the last frame.
        const bool isFinished = GenerateMap(OwnMatch(), NextSeed());
        ++generationCount;
        // Unfinished maps are counted but not tested.
        isFound = isFinished && condition.holds(OwnMatch());
    }
    // Only the map that fits is drawn; until then the screen keeps the old one. The seed logged
    // below can be given to map_seed to make it again.
    ShowNewMap();
    Log::Info("<color=yellow>New Map Generated</color>");
    Log::Info("<color=yellow>Found Generation Condition: {0}</color>", condition.name);
    Log::Info("<color=yellow>Seed: {0}</color>", OwnMatch().Seed);
    Log::Info("<color=yellow>Generations made: {0}</color>", generationCount);
}

void MapTools::CmdMapDistances(Words)
{
    OwnMatch();
    search.Stop();
    search = CalculateDistanceProbability();
    DebugConsole::Write("Making maps; map_clear ends it");
}

Task<> MapTools::CalculateDistanceProbability()
{
    constexpr int64_t MAPS = 1000;
    // One counter for each distance from 0 to the width less 1, which is the furthest two tiles of
    // a square map can be apart.
    std::vector<int32_t> counts(OwnMatch().Map.width);
    for (generationCount = 0; generationCount < MAPS; ++generationCount) {
        co_await NextFrame();
        GameState& state = OwnMatch();
        // An unfinished map uses up one of the thousand tries without being counted, so the
        // results can add up to less than that.
        if (!GenerateMap(state, NextSeed())) continue;
        const WorldCoordinates first = state.GetPlayer(1).startTile, second = state.GetPlayer(2).startTile;
        // The larger of the two coordinate differences counts: starts at 3, 4 and 10, 6 are 7
        // apart.
        ++counts.at(static_cast<size_t>(MapDataExtensions::ChebyshevDistance(first, second)));
    }
    // Draws the last map made, since the match now holds that one.
    ShowNewMap();
    std::string result = "Result: \n";
    for (size_t distance = 0; distance < counts.size(); ++distance) result += Format("{0}: {1}\n", distance, counts[distance]);
    Log::Verbose("{0}", result);
    DebugConsole::Write("{0}", result);
}
