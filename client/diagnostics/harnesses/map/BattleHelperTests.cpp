/*
 * Sets up a fight on a copy of the open match, lets BattleHelpers work it out, and compares the
 * outcome with the expected one. RunTest clears two tiles, has CreateUnit put a unit with its
 * ground and techs on each, and then asks for the results. The panel's buttons run either the
 * whole list or the quick test.
 */
#include "client/diagnostics/harnesses/map/BattleHelperTests.h"

#include "client/core/GameManager.h"
#include "client/diagnostics/harnesses/PanelButton.h"
#include "logic/data/GameLogicData.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

std::string BattleHelperTests::UnitSetup::ToString() const
{
    return Format("{0}Unit {1}, hp {2}", isVeteran ? "Veteran " : "", type, hp);
}

std::string BattleHelperTests::BattleHelperTest::ToString() const
{
    return Format("attacker: {0},\ndefender: {1}\nexpected:{2}", attackingUnitSetup, defendingUnitSetup,
                  shouldCompareAndFail ? expectedResults.ToString() : "none");
}

void BattleHelperTests::OnCreated()
{
    PanelButton::Add(object, "All battles", [this] { RunList(); });
    PanelButton::Add(object, "Quick battle", [this] { RunQuick(); });
}

size_t BattleHelperTests::RunList() const
{
    // Counts rather than stops, so every test runs and logs its own outcome even after a failure.
    const auto passed = static_cast<size_t>(std::ranges::count_if(tests, &RunTest));
    if (passed < tests.size())
        Log::Error("Failed {0} of {1} tests", tests.size() - passed, tests.size());
    else
        Log::Verbose("Passed all {0} tests", tests.size());
    return passed;
}

bool BattleHelperTests::RunTest(const BattleHelperTest& test)
{
    if (!GameManager::GetGameState()) {
        Log::Error("Cannot run tests because no gamestate exists");
        return false;
    }
    GameState state = GameManager::GetGameState()->Copy();
    // The match needs at least two players and two tiles, or at() throws. The first player always
    // attacks, from the first tile.
    PlayerState &attacking = state.PlayerStates.at(0), &defending = state.PlayerStates.at(1);
    TileData &from = state.Map.tiles.at(0), &to = state.Map.tiles.at(1);
    // Both players know both tiles, and whatever the match had built there is gone, so that a city
    // left from it cannot affect the defence.
    for (TileData* const tile : {&from, &to}) {
        tile->SetExplored(attacking.Id, true);
        tile->SetExplored(defending.Id, true);
        tile->improvement = nullptr;
    }
    const UnitState* const attacker = CreateUnit(state, test.attackingUnitSetup, from, attacking);
    const UnitState* const defender = CreateUnit(state, test.defendingUnitSetup, to, defending);
    // CreateUnit has already logged the reason.
    if (!attacker || !defender) return false;
    const BattleResults results = BattleHelpers::GetBattleResults(state, *attacker, *defender, true);
    // Without a comparison a test passes as soon as both units could be made.
    if (!test.shouldCompareAndFail)
        Log::Verbose("Ran test {0}\nResult:{1}", test, results);
    else if (HaveEqualFields(results, test.expectedResults))
        Log::Verbose("Passed test {0}", test);
    else {
        Log::Error("Failed test {0}\nActual:{1}", test, results);
        return false;
    }
    return true;
}

UnitState* BattleHelperTests::CreateUnit(GameState& state, const UnitSetup& setup, TileData& tile, PlayerState& player)
{
    using enum DefenceBonusType;
    using Terrain = TerrainData::Type;
    // Under using enum, a bare Water or Forest is a bonus; those behind Terrain are kinds of
    // ground. The contradiction is checked before anything in the state is changed.
    const DefenceBonusType bonus = setup.defenceBonusType;
    if (setup.requireWaterTerrain && bonus != None && bonus != Water) {
        Log::Error("Incorrect input, can't have water in combination with defence bonus {0}", bonus);
        return nullptr;
    }
    const auto lay = [&tile](Terrain terrain, int32_t altitude) {
        tile.terrain = terrain;
        tile.altitude = static_cast<decltype(tile.altitude)>(altitude);
    };
    const auto teach = [&](TechData::Type tech) { ActionUtils::LearnTech(state, player, tech, 0, false); };
    // The type must be one that the match's game data knows, since the result of TryGetData is
    // dereferenced.
    UnitState& unit = *ActionUtils::TrainUnit(state, player, tile, *state.GetGameLogicData().TryGetData(setup.type));
    if (setup.isVeteran) ++unit.promotionLevel;
    // Comes after the promotion, so that GetMaxHealth sees the unit as it will fight. An hp of 100
    // means ten points, 0 the maximum.
    unit.health = static_cast<decltype(unit.health)>(setup.hp != 0 ? setup.hp : UnitDataExtensions::GetMaxHealth(unit, state));
    // The ground for None and City; the other bonuses replace it below. So requireWaterTerrain
    // with None gives water without teaching Aquatism, which the Water bonus does teach.
    setup.requireWaterTerrain ? lay(Terrain::Water, -1) : lay(Terrain::Field, 1);
    switch (bonus) {
    case None:
        break;
    case Water:
        lay(Terrain::Water, -1), teach(TechData::Type::Aquatism);
        break;
    case Forest:
        lay(Terrain::Forest, 1), teach(TechData::Type::Archery);
        break;
    case Mountain:
        lay(Terrain::Mountain, 2), teach(TechData::Type::Meditation);
        break;
    case City:
        // Must come before the name is set: RunTest has removed the improvement, and this puts one
        // there. The city then goes to the unit's own player.
        MapGenerator::SetTileAsCity(tile);
        tile.improvement->name = "Test";
        tile.owner = player.Id;
        break;
    }
    return &unit;
}
