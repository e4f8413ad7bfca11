/*
 * Throws together matches from seeded dice and holds the game's logic against itself. One test
 * runs searches through PathFinder and PlainSearch and wants the same places in the same order;
 * the other asks a match many questions, asks them again, asks a copy, and then looks for traces
 * the asking left in the state. Both draw from MakeRandomMatch, which takes its throws from one
 * Dice in a fixed order, so a failing seed can be replayed. Adding, dropping or moving a throw
 * changes what follows it for every seed.
 */
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/ResourceDataUtils.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "tests/logic/paths/PlainSearch.h"
#include "tests/support/FullMatch.h"
#include "tests/support/Places.h"

// Matches in which anything may stand anywhere.

namespace random_match_test {

// A seed and a count of throws are the whole state: each throw hashes the next count, so equal
// seeds give equal sequences. It is handed on by reference, since a copy would repeat the throws
// the original still has before it.
class Dice {
public:
    explicit Dice(int32_t seed) : hash(seed) {}
    // Results must lie from 0 to sides - 1, because Pick uses them as an index and OneIn waits for
    // the 0.
    int32_t operator()(int32_t sides) { return hash.Range(0, sides, ++throws); }
    bool OneIn(int32_t sides) { return (*this)(sides) == 0; }
    // Entries are equally likely, so naming one twice doubles its chance: {Water, Water, Ocean}
    // gives water two times in three.
    template<class T> T Pick(std::initializer_list<T> list) { return list.begin()[(*this)(static_cast<int32_t>(list.size()))]; }

private:
    XXHash hash;
    int32_t throws = 0;
};

// Width and height alike, which makes 121 tiles. Both coordinates of a random place are thrown
// below it, so searches start and end on the map.
constexpr int32_t SIZE = 11;

// Nothing is made to fit: owners need no city nearby, and units may stand on land they could not
// enter. The searches have to agree there as well.
TestMatch MakeRandomMatch(Dice& dice)
{
    // The version is the first throw, so that rules which differ between versions are compared
    // too; each of the twelve entries has the same chance.
    TestMatch match(Fields(SIZE), dice.Pick({55, 69, 82, 83, 84, 94, 95, 98, 99, 104, 105, VersionManager::GAME_VERSION}));
    const GameLogicData& data = match.GetGameLogicData();
    constexpr uint8_t PLAYERS = 3;
    for (uint8_t id = 1; id <= PLAYERS; ++id) match.AddPlayer(id);
    for (uint8_t id = 1; id <= PLAYERS; ++id) {
        PlayerState& player = match.Player(id);
        for (const TechData::Type tech :
             {TechData::Type::Fishing, TechData::Type::Fishing, TechData::Type::Roads, TechData::Type::Vazoravm})
            if (dice.OneIn(2)) player.availableTech.push_back(tech);
        // Each direction is thrown by itself, so 1 may be at peace with 2 while 2 is not with 1. A
        // player's relation to itself is set to 0 without a throw.
        for (uint8_t other = 1; other <= PLAYERS; ++other)
            player.relations[other].State = static_cast<DiplomacyRelationState>(other == id ? 0 : dice(4));
    }
    using enum TerrainData::Type;
    using Building = ImprovementData::Type;
    // Thrown once for the whole map: 0 leaves it without water, and 9 turns about nine tiles in
    // ten into water.
    const int32_t wetness = dice(10);
    for (TileData& tile : match.Map.tiles) {
        const bool isWater = dice(10) < wetness;
        // Of seven land entries three are field and two are ice. Ice counts as land here and can
        // therefore get roads, floods and cities.
        tile.terrain = isWater ? dice.Pick({Water, Water, Ocean}) : dice.Pick({Field, Field, Field, Forest, Mountain, Ice, Ice});
        // Half the tiles are left unowned at once and a quarter of the rest throw a 0, so five in
        // eight belong to nobody.
        tile.owner = static_cast<uint8_t>(dice.OneIn(2) ? dice(PLAYERS + 1) : 0);
        tile.hasRoad = !isWater && dice.OneIn(4);
        // Independent of the road above, so a route may also lie on water or where no road is.
        tile.hasRoute = dice.OneIn(8);
        if (!isWater && dice.OneIn(8)) tile.AddEffect(TileData::EffectType::Flooded);
        if (dice.OneIn(5))
            tile.improvement.emplace().type = isWater
                                                  ? dice.Pick({Building::Port, Building::Port, Building::Jetty, Building::Bridge})
                                                  : dice.Pick({Building::City, Building::Fungi, Building::Outpost});
        // Hides the tile from one of the three players only, so that searches for different
        // players differ on the same map.
        if (dice.OneIn(15)) tile.SetExplored(static_cast<uint8_t>(1 + dice(PLAYERS)), false);
        // The rest of the loop is about units. One tile in twelve gets one, about ten on a map,
        // and the others use up no further throws.
        if (!dice.OneIn(12)) continue;
        // Picked by its place in the rules' own table, so each kind is as likely as any other, and
        // a change of that table changes the matches.
        const UnitData& kind = data.AllUnitData().Entry(dice(static_cast<int32_t>(data.AllUnitData().Size()))).second;
        const auto owner = dice.OneIn(8) ? PlayerState::NATURE_PLAYER_ID : static_cast<uint8_t>(1 + dice(PLAYERS));
        UnitState& unit = match.AddUnit(owner, kind.type(), tile.coordinates.x, tile.coordinates.y);
        if (dice.OneIn(5)) unit.AddEffect(UnitEffect::Invisible);
        // A number from 1 to 9 that need not be the id of a unit in this match.
        if (dice.OneIn(10)) unit.follower = 1 + dice(9);
    }
    return match;
}

/// Letters are the land, with what stands there; 1 is the way that was found, 2 the one that should have been, 3 both.
std::string Draw(const GameState& state, const Places& found, const Places& expected)
{
    std::string picture =
        Format("\nversion {0}, found {1} places instead of {2}\n", state.Version, found.size(), expected.size());
    // Counts down from height - 1 to 0, because y grows northwards and the first line printed is
    // the top one. The line break is added after each row.
    for (int32_t y = state.Map.height; y-- > 0; picture += '\n')
        for (int32_t x = 0; x < state.Map.width; ++x) {
            // Tiles lie row by row: with a width of 11, the place (2, 1) is entry 2 + 1 * 11 = 13.
            const TileData& tile = state.Map.tiles[x + y * state.Map.width];
            // Order is lost here: two lists with the same places in different order are unequal to
            // the test, yet show nothing but 3.
            const int32_t way =
                ArrayExtensions::Contains(found, tile.coordinates) + 2 * ArrayExtensions::Contains(expected, tile.coordinates);
            // The number of the terrain is the index, so the letters must keep the order of
            // TerrainData::Type and grow with it.
            picture += "?wofmti"[static_cast<size_t>(tile.terrain)];
            // An improvement hides a road on the same tile.
            picture += tile.improvement ? EnumText(tile.improvement->type)[0] : tile.hasRoad ? '=' : '.';
            // Only the last digit fits, so owner 255 is drawn as 5.
            picture += tile.unit ? static_cast<char>('0' + tile.unit->owner % 10) : '.';
            picture += way ? static_cast<char>('0' + way) : ' ';
            picture += ' ';
        }
    return picture;
}

/// The quick search must go exactly where the plain one goes.
TEST(RandomMatch, IsSearchedAsPlainly)
{
    // A lower bound: it is looked at between matches, so the last match is still searched to its
    // end.
    constexpr int32_t SEARCHES = 10000;
    int32_t searches = 0, paths = 0;
    // Returns whether the lists were equal, so that the caller can stop at the first difference
    // instead of printing thousands of maps.
    const auto compare = [&](const GameState& state, const Places& found, const Places& expected, const auto& what) {
        ++searches;
        // A path holds both its ends, so more than two places mean a way with at least one tile in
        // between.
        paths += found.size() > 2;
        // The message is put together only on failure, so the drawing costs nothing while the
        // searches agree.
        EXPECT_EQ(found, expected) << what << Draw(state, found, expected);
        return found == expected;
    };
    // The loop ends for certain, because even a match without units adds the three searches at the
    // bottom.
    for (int32_t seed = 1; searches < SEARCHES; ++seed) {
        Dice dice(seed);
        const TestMatch match = MakeRandomMatch(dice);
        const auto place = [&] { return WorldCoordinates(dice(SIZE), dice(SIZE)); };
        for (const TileData& tile : match.Map.tiles) {
            if (!tile.unit) continue;
            const UnitState& unit = *tile.unit;
            const int32_t movement = 1 + dice(5);
            if (!compare(match, PathFinder::GetMoveOptions(match, unit.coordinates, movement, unit),
                         PlainSearch::GetMoveOptions(match, unit.coordinates, movement, unit), unit.ToString()))
                return;
            // The plain search gets these settings, while the quick one gets the unit and has to
            // arrive at the same settings by itself.
            const PathFinderSettings settings = PathFinderSettings::CreateForUnit(unit, match);
            for (int32_t i = 0; i < 4; ++i) {
                const WorldCoordinates to = place();
                // One search in three may spend 1000, so long ways are tried as well as those that
                // run out after 1 to 6.
                const int32_t cost = dice.OneIn(3) ? 1000 : 1 + dice(6);
                if (!compare(match, PathFinder::GetPath(match, unit.coordinates, to, cost, unit),
                             PlainSearch::GetPath(match.Map, unit.coordinates, to, cost, settings), unit.ToString()))
                    return;
            }
        }
        const PlayerState& player = match.PlayerStates[1 + dice(3)]; // behind nature
        const auto terrain = match.GetGameLogicData().GetUnlockedMovements(&player);
        // Routers, scouts and the default have rules of their own that no unit's settings would
        // reach, so they are searched between two random places.
        for (const PathFinderSettings& settings :
             {PathFinderSettings::CreateDefault(player, terrain, match.Version, match),
              PathFinderSettings::CreateRouterSettings(player, terrain, match.Version, match),
              PathFinderSettings::CreateForScout(player, terrain, match)}) {
            const WorldCoordinates from = place(), to = place();
            if (!compare(match, PathFinder::GetPath(match.Map, from, to, 6, settings),
                         PlainSearch::GetPath(match.Map, from, to, 6, settings), "without a unit"))
                return;
        }
    }
    // Two empty lists are equal too. Without this bound of 2500 the test could pass on matches
    // where hardly anyone can move.
    EXPECT_GT(paths, SEARCHES / 4) << "most searches find nothing";
}

/// The answers to whatever can be asked, each behind its question.
std::vector<std::string> AskEverything(const GameState& state)
{
    const GameLogicData& data = state.GetGameLogicData();
    std::vector<std::string> answers;
    // Answers are kept as text, so that lists from different matches can be compared and a failure
    // names its question. What the text does not show is not compared.
    const auto note = [&](const char* question, const auto& subject, const auto& answer) {
        answers.push_back(Format("{0} {1}: {2}", question, subject, answer));
    };
    // One line for each entry, in the order given, so a changed order counts as a different
    // answer. An empty list leaves no line.
    const auto noteAll = [&](const char* question, const auto& subject, const auto& list) {
        for (const auto& entry : list) note(question, subject, entry);
    };
    for (const PlayerState& player : state.PlayerStates) {
        const uint8_t id = player.Id;
        note("alive", id, PlayerExtensions::IsAlive(player, state));
        note("active", id, PlayerExtensions::AnyUnitCanPerformAction(player, state));
        note("income", id, ResourceDataUtils::CalculateIncomeFor(state, id));
        note("score", id, PlayerExtensions::GetScore(player, state).TotalScoreIncludingBonus());
        note("rating", id, PlayerExtensions::GetRating(player, state, true).averageRating);
        note("allies", id, PlayerDiplomacyExtensions::GetAllyCount(player, state));
        noteAll("guest", id, PlayerDiplomacyExtensions::GetEmbassiesInCapitalOf(player, state));
        std::vector<const TileData*> connected;
        MapDataExtensions::FindConnectedCities(state, id, connected);
        // Coordinates are noted and not the pointer, which would differ between a match and its
        // copy.
        for (const TileData* city : connected) note("connected", id, city->coordinates);
        for (const PlayerState& other : state.PlayerStates) {
            note("aggression", id, PlayerExtensions::GetAggression(player, other.Id, state));
            note("war", id, PlayerDiplomacyExtensions::HasWarWith(player, other, state));
        }
        for (const auto& [type, tech] : data.AllTechData()) note("price", id, data.GetTechPrice(&tech, &player, state));
        for (const TileData& tile : state.Map.tiles) {
            note("freezable", tile.coordinates, tile.IsFreezable(state, player, false));
            note("ice", tile.coordinates, tile.HasBreakableIce(state, id));
            note("destroy", tile.coordinates, tile.CanDestroy(state, player));
            note("reach", tile.coordinates, tile.CanBeReachedByPlayer(state, player, state.Map));
            // Only whether there is one is noted, again because addresses differ in a copy.
            note("unit", tile.coordinates, tile.GetUnit(state, id) != nullptr);
            note("resource", tile.coordinates, tile.GetResource(state, id) != nullptr);
            note("potential", tile.coordinates, MapDataExtensions::GetCityPotential(state, tile, player));
            for (const auto& [type, improvement] : data.AllImprovementData())
                note("build", tile.coordinates, data.CanBuild(state, tile, &player, &improvement));
        }
    }
    for (const TileData& tile : state.Map.tiles) {
        note("work", tile.coordinates, TileDataExtensions::CalculateWork(tile, state));
        note("growth", tile.coordinates, tile.CanCityBeUpgraded(state));
        if (!tile.unit) continue;
        const UnitState& unit = *tile.unit;
        note("defence", unit, UnitDataExtensions::GetDefence(unit, state));
        note("health", unit, UnitDataExtensions::GetMaxHealth(unit, state));
        note("action", unit, UnitDataExtensions::CanPerformAnyAction(unit, state));
        noteAll("target", unit, UnitDataExtensions::GetAttackOptions(unit, state, 2));
        noteAll("move", unit, UnitDataExtensions::GetMovementOptions(unit, state, 3));
    }
    const PlayerState* winner = nullptr;
    note("decided", state.CurrentTurn, state.TryGetWinner(winner));
    note("leader", state.CurrentTurn, winner->Id);
    return answers;
}

/// What questions may leave behind: records that say nothing.
void ForgetNothings(GameState& state)
{
    for (PlayerState& player : state.PlayerStates) {
        // Looking up a relation can create a default record where there was none. Rebuilding both
        // tables from the records that say something makes a match that was asked equal to one
        // that was not.
        decltype(player.relations) relations;
        decltype(player.aggressions) aggressions;
        for (const auto& [id, relation] : player.relations)
            if (!HaveEqualFields(relation, DiplomacyRelation())) relations[id] = relation;
        for (const auto& [id, aggression] : player.aggressions)
            if (aggression != 0) aggressions[id] = aggression;
        player.relations = relations, player.aggressions = aggressions;
    }
}

TEST(RandomMatch, AnswersTheSameAgain)
{
    // The match comes by value, so the questions touch only this copy. The state to compare with
    // must be taken before the first question, or the traces would be in both.
    const auto check = [](GameState match) {
        GameState before = match.Copy();
        const std::vector<std::string> answers = AskEverything(match);
        // The second round meets whatever the first one cached or recorded, and must not be swayed
        // by it.
        EXPECT_EQ(AskEverything(match), answers);
        // A copy has to bring along everything the answers depend on.
        EXPECT_EQ(AskEverything(match.Copy()), answers);
        // Both sides are cleared, since the match may have held empty records before anyone asked.
        ForgetNothings(match), ForgetNothings(before);
        for (const Difference& difference : FindDifferences(before, match)) ADD_FAILURE() << difference.ToString();
    };
    check(MakeFullMatch());
    // The search test begins with the same seeds and so with the same matches.
    for (int32_t seed = 1; seed <= 12; ++seed) {
        Dice dice(seed);
        // Were it copied only inside the check, that copy would lack things the original still
        // has, and the two would answer differently.
        check(MakeRandomMatch(dice).Copy()); // without what its version could not have
    }
}

} // namespace random_match_test
