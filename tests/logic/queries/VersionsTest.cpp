#include "logic/engine/PathFinder.h"
#include "logic/engine/PlayerExtensions.h"
#include "logic/engine/TileDataExtensions.h"
#include "logic/engine/UnitDataExtensions.h"
#include "tests/support/TestMatch.h"

// Where the answers of old matches differ from those of new ones.

namespace {

struct VersionCase {
    const char* question;
    int32_t from; // this version answers after, the one below it before
    std::vector<std::string> map;
    std::function<int32_t(TestMatch&)> ask;
    int32_t before, after;
};

class Versions : public testing::TestWithParam<VersionCase> {};

TEST_P(Versions, KeepTheirAnswers)
{
    const VersionCase& c = GetParam();
    TestMatch old(c.map, c.from - 1), current(c.map, c.from);
    EXPECT_EQ(c.ask(old), c.before);
    EXPECT_EQ(c.ask(current), c.after);
}

std::string NameOf(const testing::TestParamInfo<VersionCase>& info)
{
    return Format("{0}_{1}", info.param.question, info.param.from);
}

void SetRelation(TestMatch& match, uint8_t player, uint8_t other, DiplomacyRelationState state)
{
    match.Player(player).relations[other].State = state;
}
void MakePeace(TestMatch& match) { SetRelation(match, 1, 2, DiplomacyRelationState::Peace); }
void BreakPeace(TestMatch& match) { SetRelation(match, 1, 2, DiplomacyRelationState::BrokenPeace); }
void Hide(TestMatch& match, int32_t x) { match.Tile(x, 0).unit->AddEffect(UnitEffect::Invisible); }

/// One step to the east.
int32_t CanStep(TestMatch& match)
{
    return PathFinder::IsTileAccessible(match.Tile(1, 0), match.Tile(0, 0),
                                        PathFinderSettings::CreateForUnit(*match.Tile(0, 0).unit, match));
}
int32_t CostOfStep(TestMatch& match)
{
    return match.Tile(1, 0).GetMovementCost(match.Map, match.Tile(0, 0),
                                            PathFinderSettings::CreateForUnit(*match.Tile(0, 0).unit, match));
}

using enum ImprovementData::Type;

const VersionCase CASES[]{
    {"HasActivePeaceTreaty",
     100,
     {"f1 f2+warrior"},
     [](TestMatch& match) {
         BreakPeace(match);
         return match.Tile(1, 0).unit->HasActivePeaceTreaty(match, match.Player(1));
     },
     false,
     true},
    {"IsFreezable",
     80,
     {"f1 w+transportship2"},
     [](TestMatch& match) { return match.Tile(1, 0).IsFreezable(match, match.Player(1), false); },
     false,
     true},
    {"HasBreakableIce",
     99,
     {"f1 i+amphibian2"},
     [](TestMatch& match) { return match.Tile(1, 0).HasBreakableIce(match, 1); },
     false,
     true},
    {"HasBreakableIce",
     106,
     {"f1 i+warrior2"},
     [](TestMatch& match) {
         Hide(match, 1);
         return match.Tile(1, 0).HasBreakableIce(match, 1);
     },
     false,
     true},
    {"CanDestroy",
     84,
     {"f1/sawmill+warrior2"},
     [](TestMatch& match) {
         Hide(match, 0);
         return match.Tile(0, 0).CanDestroy(match, match.Player(1));
     },
     false,
     true},
    {"CanDestroy",
     106,
     {"f1/sawmill+warrior2"},
     [](TestMatch& match) {
         MakePeace(match);
         return match.Tile(0, 0).CanDestroy(match, match.Player(1));
     },
     false,
     true},
    {"isValidBridgeAnchor",
     104,
     {"f1"},
     [](TestMatch& match) {
         match.Tile(0, 0).SetExplored(1, false);
         return TileData::isValidBridgeAnchor(&match.Tile(0, 0), &match.Player(1), match);
     },
     false,
     true},
    {"CanBuildARoad",
     99,
     {"f1 f"},
     [](TestMatch& match) { // a road needs no Freelance before
         GameLogicData rules;
         ImprovementData& road = rules.improvements[Road];
         road.idx = static_cast<int32_t>(Road);
         return rules.CanBuild(match, match.Tile(1, 0), &match.Player(1), &road);
     },
     true,
     false},
    {"CanBuildLandFill",
     106,
     {"f1+jelly"},
     [](TestMatch& match) {
         match.Tile(0, 0).AddEffect(TileData::EffectType::Flooded);
         const GameLogicData& data = match.GetGameLogicData();
         return data.CanBuild(match, match.Tile(0, 0), &match.Player(1), data.TryGetData(LandFill));
     },
     true,
     false},
    {"CanBreakIceAfterAMove",
     99,
     {"f1+warrior i"},
     [](TestMatch& match) {
         match.Tile(0, 0).unit->moved = true;
         return UnitDataExtensions::CanBreakIce(*match.Tile(0, 0).unit, match);
     },
     false,
     true},
    {"CanBreakIceWithFreezeArea",
     99,
     {"f1+nivalu i"},
     [](TestMatch& match) { return UnitDataExtensions::CanBreakIce(*match.Tile(0, 0).unit, match); },
     false,
     true},
    {"CanBreakIceWithAutoFreeze",
     99,
     {"f1+icefortress i"},
     [](TestMatch& match) { return UnitDataExtensions::CanBreakIce(*match.Tile(0, 0).unit, match); },
     true,
     false},
    {"InfiltrationTargets",
     83,
     {"f1+cloak f2/city"},
     [](TestMatch& match) {
         match.Tile(1, 0).improvement->AddEffect(ImprovementEffect::robbed);
         return int32_t(UnitDataExtensions::GetAttackOptions(*match.Tile(0, 0).unit, match, 1).size());
     },
     1,
     0},
    {"GetAggression",
     60,
     {"f1 f2"},
     [](TestMatch& match) {
         match.Player(1).aggressions[uint8_t(2)] = 700;
         return PlayerExtensions::GetAggression(match.Player(1), 2, match);
     },
     700,
     0},
    {"CalculateWork",
     94,
     {"f1/city"},
     [](TestMatch& match) {
         match.Tile(0, 0).improvement->AddEffect(ImprovementEffect::robbed);
         return TileDataExtensions::CalculateWork(match.Tile(0, 0), match);
     },
     2,
     0},
    {"IsImprovementDoubled",
     102,
     {"w2/port f1/market w1/port"},
     [](TestMatch& match) { return TileDataExtensions::IsImprovementDoubled(match, match.Tile(1, 0)); },
     true,
     false},
    {"HasEmbarkImprovement",
     95,
     {"w1/jetty"},
     [](TestMatch& match) { return TileDataExtensions::HasEmbarkImprovement(match.Tile(0, 0), match); },
     false,
     true},
    {"TradeRoutes",
     60,
     {"w1/port w2 w1/port"},
     [](TestMatch& match) {
         MakePeace(match);
         match.Player(1).availableTech.push_back(TechData::Type::Fishing);
         std::vector<TileData*> routes;
         MapDataExtensions::UpdateRoutes(match, routes);
         return int32_t(routes.size());
     },
     0,
     3},
    {"EnterAPort",
     99,
     {"f1+warrior w2/port"},
     [](TestMatch& match) {
         MakePeace(match);
         match.Player(1).availableTech.push_back(TechData::Type::Fishing);
         return CanStep(match);
     },
     false,
     true},
    {"PassAnEnemyInvisibly",
     83,
     {"f1+warrior f2+warrior"},
     [](TestMatch& match) {
         Hide(match, 0);
         return CanStep(match);
     },
     true,
     false},
    {"PassAnEnemyWithHide", 83, {"f1+cloak f2+warrior"}, CanStep, false, true},
    {"CostOfAPort", 84, {"w1+warrior w1/port"}, CostOfStep, 10, 1000},
    {"CostOfAPort", 95, {"f1+warrior f1/port"}, CostOfStep, 1000, 10},
    {"CostOfAPort", 105, {"f1+warrior w1/port"}, CostOfStep, 1000, 10}, // nobody can board without the technology
    {"CostForASwimmer", 105, {"w1+amphibian f1"}, CostOfStep, 20, 30},
    {"CostForASwimmerOnARoad", 99, {"w1/bridge+amphibian w1/bridge"}, CostOfStep, 5, 10},
};

INSTANTIATE_TEST_SUITE_P(Questions, Versions, testing::ValuesIn(CASES), NameOf);

} // namespace
