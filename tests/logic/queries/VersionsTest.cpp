/*
 * Pins the version at which each rule changed, so that matches begun under old rules keep giving
 * the old answers. A table names, for each rule, a map, a step that prepares the match and a
 * question, with the answers expected before and after the change. One loop builds the match
 * twice, in the last version with the old rule and in the first with the new one. A new case needs
 * only a row, and a function if no existing one prepares or asks the right thing.
 */
#include "logic/paths/PathFinder.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "tests/support/TestMatch.h"

// Where the answers of old matches differ from those of new ones. Player 1 asks; whatever is needed lies on the first tile and the
// one to the east of it.

namespace versions_test {

// A match with short names for what the cases use. The references are bound once the base has
// built the map and the players, and they point into this very object, so a copy would still refer
// to the first match.
class VersionMatch : public TestMatch {
public:
    using TestMatch::TestMatch;
    TileData& here = Tile(0, 0);
    // On a map of one tile this is the same tile as the one above, so that reading it doesn't go
    // past the edge.
    TileData& there = Tile(std::min(1, Map.width - 1), 0);
    PlayerState& player = Player(1);
    const GameLogicData& data = GetGameLogicData();

    bool CanBuild(const TileData& tile, const ImprovementData* improvement) const
    {
        return data.CanBuild(*this, tile, &player, improvement);
    }
    // Reads the unit on the first tile, so the map of a case that asks about steps has to place
    // one there.
    PathFinderSettings Mover() const { return PathFinderSettings::CreateForUnit(*here.unit, *this); }
};

// ---- What has happened before

void Nothing(VersionMatch&) {}
// Sets the relation on player 1's side only; player 2 keeps his own view.
void MakePeace(VersionMatch& m) { m.player.relations[uint8_t(2)].State = DiplomacyRelationState::Peace; }
void BreakPeace(VersionMatch& m) { m.player.relations[uint8_t(2)].State = DiplomacyRelationState::BrokenPeace; }
void HideOneHere(VersionMatch& m) { m.here.unit->AddEffect(UnitEffect::Invisible); }
// Needs a unit on the second tile, just as the function above needs one on the first.
void HideOneThere(VersionMatch& m) { m.there.unit->AddEffect(UnitEffect::Invisible); }
void Move(VersionMatch& m) { m.here.unit->moved = true; }
void Forget(VersionMatch& m) { m.here.SetExplored(1, false); }
void Flood(VersionMatch& m) { m.here.AddEffect(TileData::EffectType::Flooded); }
void Rob(VersionMatch& m) { m.there.improvement->AddEffect(ImprovementEffect::robbed); }
// The value is stored directly, so the case can tell whether an answer is read from here: 700 in
// version 59, 0 in version 60.
void Offend(VersionMatch& m) { m.player.aggressions[uint8_t(2)] = 700; }
void LearnSailing(VersionMatch& m) { m.player.availableTech.push_back(TechData::Type::Fishing); }
void MakePeaceAndLearnSailing(VersionMatch& m) { MakePeace(m), LearnSailing(m); }

// ---- What is asked

int32_t HasPeaceTreaty(VersionMatch& m) { return m.there.unit->HasActivePeaceTreaty(m, m.player); }
int32_t IsFreezable(VersionMatch& m) { return m.there.IsFreezable(m, m.player, false); }
int32_t HasBreakableIce(VersionMatch& m) { return m.there.HasBreakableIce(m, 1); }
int32_t CanDestroy(VersionMatch& m) { return m.here.CanDestroy(m, m.player); }
int32_t IsBridgeAnchor(VersionMatch& m) { return TileData::isValidBridgeAnchor(&m.here, &m.player, m); }
int32_t CanFill(VersionMatch& m) { return m.CanBuild(m.here, m.data.TryGetData(ImprovementData::Type::LandFill)); }
int32_t CanBuildAPlainRoad(VersionMatch& m)
{
    // A copy, because the game's data must keep the abilities of the real road. With Freelance
    // left in, the case wouldn't show the plain rule for free land.
    ImprovementData road = *m.data.TryGetData(ImprovementData::Type::Road);
    road.improvementAbilities.clear(); // no Freelance
    return m.CanBuild(m.there, &road);
}
int32_t CanBreakIce(VersionMatch& m) { return UnitDataExtensions::CanBreakIce(*m.here.unit, m); }
// For the Cloak beside a robbed city this falls from 1 to 0 at version 83: the city stops being a
// target.
int32_t CountTargets(VersionMatch& m) { return int32_t(UnitDataExtensions::GetAttackOptions(*m.here.unit, m, 1).size()); }
int32_t GetAggression(VersionMatch& m) { return PlayerExtensions::GetAggression(m.player, 2, m); }
int32_t CalculateWork(VersionMatch& m) { return TileDataExtensions::CalculateWork(m.there, m); }
// In its case a port of player 2 lies west of the market and one of player 1 east of it. The
// answer turns from yes to no at 102, though player 1's own port is still there.
int32_t IsDoubled(VersionMatch& m) { return TileDataExtensions::IsImprovementDoubled(m, m.there); }
int32_t CanEmbark(VersionMatch& m) { return TileDataExtensions::HasEmbarkImprovement(m.here, m); }
int32_t CanStep(VersionMatch& m) { return PathFinder::IsTileAccessible(m.there, m.here, m.Mover()); }
// The cost of going from the first tile to the second, not the other way round; the unit's own
// settings decide it.
int32_t GetStepCost(VersionMatch& m) { return m.there.GetMovementCost(m.Map, m.here, m.Mover()); }
// Counts the tiles that the update reports. In its case these are both ports and the friend's
// water between them, so 3 once the route is allowed.
int32_t CountRoutes(VersionMatch& m)
{
    std::vector<TileData*> routes;
    MapDataExtensions::UpdateRoutes(m, routes);
    return static_cast<int32_t>(routes.size());
}

// One rule that changed. The map is a single row, and preparing must only touch units or
// improvements that this row really places.
struct VersionCase {
    const char* what;
    int32_t from; // the first version that gives the second answer
    const char* map;
    void (*prepare)(VersionMatch&);
    int32_t (*ask)(VersionMatch&);
    int32_t before, after;
};

TEST(Versions, KeepTheirAnswers)
{
    // The rows give the version, map, step, question and both answers. A change may go either way:
    // some things become allowed, others forbidden, and costs rise or fall.
    for (const VersionCase& c :
         {VersionCase{"broken peace protects", 100, "f1 f2+warrior", BreakPeace, HasPeaceTreaty, false, true},
          VersionCase{"water freezes under a ship", 80, "f1 w+transportship2", Nothing, IsFreezable, false, true},
          VersionCase{"ice breaks under a swimmer", 99, "f1 i+amphibian2", Nothing, HasBreakableIce, false, true},
          VersionCase{"ice breaks under the unseen", 106, "f1 i+warrior2", HideOneThere, HasBreakableIce, false, true},
          VersionCase{"the unseen don't guard a mill", 84, "f1/sawmill+warrior2", HideOneHere, CanDestroy, false, true},
          VersionCase{"friends don't guard a mill", 106, "f1/sawmill+warrior2", MakePeace, CanDestroy, false, true},
          VersionCase{"bridges to unknown land", 104, "f1", Forget, IsBridgeAnchor, false, true},
          VersionCase{"roads on free land", 99, "f1 f", Nothing, CanBuildAPlainRoad, true, false},
          VersionCase{"filling under a fish", 106, "f1+jelly", Flood, CanFill, true, false},
          VersionCase{"breaking ice after a move", 99, "f1+warrior i", Move, CanBreakIce, false, true},
          VersionCase{"breaking ice with FreezeArea", 99, "f1+nivalu i", Nothing, CanBreakIce, false, true},
          VersionCase{"breaking ice with AutoFreeze", 99, "f1+icefortress i", Nothing, CanBreakIce, true, false},
          VersionCase{"robbing a city twice", 83, "f1+cloak f2/city", Rob, CountTargets, 1, 0},
          VersionCase{"opinions decide", 60, "f1 f2", Offend, GetAggression, 700, 0},
          VersionCase{"a robbed city pays", 94, "f1 f1/city", Rob, CalculateWork, 2, 0},
          VersionCase{"only the first port doubles", 102, "w2/port f1/market w1/port", Nothing, IsDoubled, true, false},
          VersionCase{"more than ports to embark from", 95, "w1/jetty", Nothing, CanEmbark, false, true},
          VersionCase{"trade through a friend's land", 60, "w1/port w2 w1/port", MakePeaceAndLearnSailing, CountRoutes, 0, 3},
          VersionCase{"a friend's port", 99, "f1+warrior w2/port", MakePeaceAndLearnSailing, CanStep, false, true},
          VersionCase{"past enemies unseen", 83, "f1+warrior f2+warrior", HideOneHere, CanStep, true, false},
          VersionCase{"past enemies with Hide", 83, "f1+cloak f2+warrior", Nothing, CanStep, false, true},
          VersionCase{"from the water into a port", 84, "w1+warrior w1/port", Nothing, GetStepCost, 10, 1000},
          VersionCase{"into a port on land", 95, "f1+warrior f1/port", Nothing, GetStepCost, 1000, 10},
          VersionCase{"a port without a ship", 105, "f1+warrior w1/port", Nothing, GetStepCost, 1000, 10},
          VersionCase{"a swimmer on land", 105, "w1+amphibian f1", Nothing, GetStepCost, 20, 30},
          VersionCase{"a swimmer on a road", 99, "w1/bridge+amphibian w1/bridge", Nothing, GetStepCost, 5, 10}}) {
        // Only the two versions next to the change are tried: 100 in the first row means 99 with
        // the old answer and 100 with the new one. A limit that is off by one fails in one of
        // them.
        for (const auto& [version, answer] : {std::pair(c.from - 1, c.before), {c.from, c.after}}) {
            // Built anew for each version, since the step changes the match and would otherwise be
            // applied twice.
            VersionMatch match({c.map}, version);
            c.prepare(match);
            EXPECT_EQ(c.ask(match), answer) << c.what << " in " << version;
        }
    }
}

} // namespace versions_test
