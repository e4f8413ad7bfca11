/*
 * Runs the actions that build on, flood, freeze and clear the land, on maps of a few tiles, and
 * checks the tiles and the actions that follow. Executing an action directly leaves its follow-ups
 * waiting on the stack, where ActionNames lists them. Pushing it and calling RunActions works off
 * the whole stack and gives what ran, in order. Which of the two a test uses decides whether it
 * sees the tile before or after the follow-ups.
 */
#include "logic/model/bytes/StateDigest.h"
#include "logic/rules/tile/BreakIceAreaAction.h"
#include "logic/rules/tile/BuildAction.h"
#include "logic/rules/tile/ClimateChangeAction.h"
#include "logic/rules/tile/CreateResourceAction.h"
#include "logic/rules/tile/DecomposeAction.h"
#include "logic/rules/tile/DestroyImprovementAction.h"
#include "logic/rules/tile/DestroyResourceAction.h"
#include "logic/rules/tile/FloodTileAction.h"
#include "logic/rules/tile/FreezeAreaAction.h"
#include "logic/rules/tile/ImprovementLevelDownAction.h"
#include "logic/rules/tile/ImprovementLevelUpAction.h"
#include "logic/rules/tile/RuleAreaAction.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/FloodingTribe.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/TestMatch.h"

#include <gmock/gmock.h>

namespace land_test {

using testing::Contains;
using testing::ElementsAre;
using testing::StartsWith;

constexpr WorldCoordinates HERE(0, 0);

/// What lies and stands on a tile: "Field Fruit Farm".
std::string Describe(const TileData& tile)
{
    // The order is terrain, resource, improvement, and a missing one leaves no gap, so a temple on
    // bare land is "Field Temple".
    std::string text = EnumText(tile.terrain);
    if (tile.resource) text += " " + EnumText(tile.resource->type);
    if (tile.improvement) text += " " + EnumText(tile.improvement->type);
    return text;
}

TEST(Land, IsBuiltOn)
{
    struct Case {
        ImprovementData::Type type;
        const char* corner;
        const char* follows; // what runs afterwards, the first from the right
        const char* becomes;
    };
    using enum ImprovementData::Type;
    const Case cases[] = {
        {Road, "f1", "UpdateCityConnections1 BuildRoad1", "Field"},
        {Temple, "f1", "IncreasePopulation1 IncreaseScore1", "Field Temple"},
        {HarvestFruit, "f1/fruit", "ImprovementLevelUp1 IncreasePopulation1 DestroyResource1", "Field Fruit"}, // it goes at once
        {Canal, "f1/fruit", "ImprovementLevelUp1 FloodTile1", "Field Fruit"},
        {ClearForest, "t1", "CreateResource1 IncreaseCurrency1", "Field"},
        {EnchantAnimal, "t1/game", "Train1 DestroyResource1", "Forest Game"},
        {Port, "w1", "ImprovementLevelUp1 IncreasePopulation1 UpdateCityConnections1 UpdateRoutes1", "Water Port"},
        {Bridge, "w1", "UpdateCityConnections1 UpdateRoutes1", "Water Bridge"},
        {LandFill, "f1", "UpdateCityConnections1 UpdateRoutes1", "Field"},
        {Temple, "f", "", "Field Temple"}, // outside of every city, and nobody's
        {Sawmill, "f1", "", "Field Sawmill"},
    };
    for (const auto& [type, corner, follows, becomes] : cases) {
        // The tile in question is at (0,0), with a clathrus beside it and the city behind. The
        // neighbour is why fruit, canal and port end in an ImprovementLevelUp, while the sawmill
        // finds nothing beside it to count.
        TestMatch match({std::string(corner) + " f1/clathrus f1/city"});
        match.Player(1).currency = 50;
        // Only the action itself runs. The canal is therefore still a field with fruit afterwards:
        // the flood waits on the stack, and so does the removal of harvested fruit.
        BuildAction(1, type, HERE, true).Execute(match);
        EXPECT_EQ(ActionNames(match), follows) << EnumText(type);
        EXPECT_EQ(Describe(match.Tile(0, 0)), becomes);
        // The price is taken at once and does not wait for the follow-ups.
        EXPECT_EQ(match.Player(1).currency, 50 - match.GetGameLogicData().GetImprovementData(type).cost);
    }
}

TEST(Land, RemembersWhoBuiltWhenAndWhichWay)
{
    for (const bool isHorizontal : {false, true}) {
        TestMatch match(isHorizontal ? std::vector<std::string>{"f1 w1 f1"}
                                     : std::vector<std::string>{"w1 f1", "f1 w1", "w1 f1"});
        // In the upright map the water on (1,1) has land above and below. There is land to its
        // left as well, but the map ends on its right, so a single side does not make the bridge
        // horizontal.
        const WorldCoordinates place = isHorizontal ? WorldCoordinates(1, 0) : WorldCoordinates(1, 1);
        match.CurrentTurn = 9;
        BuildAction(1, ImprovementData::Type::Bridge, place, false).Execute(match);
        const ImprovementState& bridge = *match.Tile(place.x, place.y).improvement;
        EXPECT_EQ(bridge.GetIsBridgeHorizontal(), isHorizontal);
        EXPECT_EQ(bridge.founder, 1);
        EXPECT_EQ(bridge.founded, 9);
    }
    TestMatch match({"f1"});
    match.Player(1).currency = 20;
    BuildAction(1, ImprovementData::Type::Monument1, HERE, true).Execute(match);
    EXPECT_THAT(match.Player(1).builtUniqueImprovements, ElementsAre(ImprovementData::Type::Monument1));
    EXPECT_EQ(match.Tile(0, 0).improvement->baseScore, 300);
}

TEST(Land, LosesWithAPortAllThatItGave)
{
    TestMatch match({"f1/city f1/clathrus w1/port"});
    // The one level that the clathrus has from the port, which it must lose again when the port
    // goes.
    match.Tile(1, 0).improvement->level = 1;
    match.Tile(2, 0).hasRoad = true;
    PushAction<DestroyImprovementAction>(match, 1, WorldCoordinates(2, 0));
    // The city loses people twice, once for the port itself and once for the level that the
    // clathrus loses with it. The change of score was pushed first and so runs last.
    EXPECT_THAT(RunActions(match),
                ElementsAre("DestroyImprovementAction (PlayerId: 1, Coordinates: (2,0))",
                            "DecreasePopulationAction (PlayerId: 1, Target: (0,0), Delay: 200)",
                            "UpdateRoutesAction (PlayerId: 1)", "UpdateCityConnectionsAction (PlayerId: 1, OtherPlayers: List)",
                            "ImprovementLevelDownAction (PlayerId: 1, Coordinates: (1,0))",
                            "DecreasePopulationAction (PlayerId: 1, Target: (0,0), Delay: 200)",
                            "DecreaseScoreAction (PlayerId: 1, Amount: 0)"));
    EXPECT_FALSE(match.Tile(2, 0).hasRoad);
}

TEST(Land, GetsBackWhatABuildingStoodOn)
{
    TestMatch match({"f1/city f1/clathrus"});
    // With two levels, three decreases wait for the city, one more than the level.
    match.Tile(1, 0).improvement->level = 2;
    DestroyImprovementAction(1, {1, 0}).Execute(match);
    EXPECT_EQ(ActionNames(match), "DecreaseScore1 DecreasePopulation1 DecreasePopulation1 DecreasePopulation1");

    // The tile is empty after the first destruction, so a new improvement is put there and only
    // its type is set. Its resource comes back even though the tile is a field. The stack still
    // holds the earlier actions, and so only the tile is looked at.
    match.Tile(1, 0).improvement.emplace().type = ImprovementData::Type::Fishing;
    DestroyImprovementAction(1, {1, 0}).Execute(match);
    EXPECT_EQ(Describe(match.Tile(1, 0)), "Field Fish");
}

TEST(Buildings, GrowAsFarAsTheirNeighboursReach)
{
    TestMatch match({"f/fruit f/clathrus f/fruit", "f1/city f1 f"});
    for (int i = 0; i < 2; ++i) PushAction<ImprovementLevelUpAction>(match, 1, WorldCoordinates(1, 1));
    // The first step finds that another is missing, and so what was pushed before comes too late. No city is fed by it.
    EXPECT_THAT(RunActions(match), ElementsAre("ImprovementLevelUpAction (PlayerId: 1, Coordinates: (1,1))",
                                               "ImprovementLevelUpAction (PlayerId: 1, Coordinates: (1,1))",
                                               "IncreaseScoreAction (PlayerId: 1, Amount: 2, Source: (1,1), Delay: 0)",
                                               "IncreaseScoreAction (PlayerId: 1, Amount: 2, Source: (1,1), Delay: 0)",
                                               "[ImprovementLevelUpAction (PlayerId: 1, Coordinates: (1,1))]"));
    // Two fruits lie beside it, so 2 is as far as it grows. The action in brackets came when this
    // was reached and was not carried out.
    EXPECT_EQ(match.Tile(1, 1).improvement->level, 2);
}

TEST(Buildings, NeverFallBelowNothing)
{
    TestMatch match({"f1/city f1/clathrus"});
    ImprovementState& building = *match.Tile(1, 0).improvement;
    ImprovementLevelDownAction(1, {1, 0}, 1).Execute(match);
    EXPECT_EQ(ActionNames(match), "");
    building.level = 2;
    // Five are asked for and only two are there, so the level stops at 0 and does not wrap around.
    ImprovementLevelDownAction(1, {1, 0}, 5).Execute(match);
    EXPECT_EQ(building.level, 0);
    EXPECT_EQ(ActionNames(match), "DecreasePopulation1");
}

TEST(Resources, ComeAndGo)
{
    TestMatch match({"f/fruit f1/clathrus"});
    // Gives how many actions ran, so 1 means that the creation had no follow-ups.
    const auto create = [&](int32_t x) {
        PushAction<CreateResourceAction>(match, 1, ResourceData::Type::Game, WorldCoordinates(x, 0),
                                         CreateResourceAction::CreateReason::None);
        return RunActions(match).size();
    };
    EXPECT_EQ(create(0), 1u);
    // There is no tile at 9 on this map of two. The action still runs and ends without any effect
    // that others would have to follow.
    EXPECT_EQ(create(9), 1u);
    EXPECT_EQ(Describe(match.Tile(0, 0)), "Field Game");

    // What counts it is asked before it goes, and answers afterwards.
    match.Tile(0, 0).owner = 1;
    match.Tile(0, 0).resource.emplace(ResourceData::Type::Fruit);
    LogRecorder log;
    // The second removal finds the fruit gone and only writes to the log. The level that the
    // neighbour would have gained is refused for the same reason: by then there is no fruit to
    // count.
    for (int i = 0; i < 2; ++i) PushAction<DestroyResourceAction>(match, 1, HERE);
    EXPECT_THAT(RunActions(match),
                ElementsAre("DestroyResourceAction (PlayerId: 1)", "[ImprovementLevelUpAction (PlayerId: 1, Coordinates: (1,0))]",
                            "DestroyResourceAction (PlayerId: 1)"));
    EXPECT_THAT(log.lines, Contains("Verbose: Uh-oh, trying to remove resource that was already removed"));

    // Done twice, it still leaves a single effect on the building.
    for (int i = 0; i < 2; ++i) DecomposeAction(1, {1, 0}).Execute(match);
    EXPECT_EQ(match.Tile(1, 0).improvement->effects.size(), 1u);
}

TEST(Climate, ChangesWithItsTribe)
{
    TestMatch match({"f m w1"});
    const FloodingTribe change(match);
    match.Player(1).skinType = SkinType::Swamp;
    // The last one pushed runs first, so the order is 2, 1, 0, 0. The second for tile 0 finds the
    // change already made and is refused, which is the one in brackets. All three tiles take the
    // skin, but only the field becomes wetland.
    for (const int32_t x : {0, 0, 1, 2}) PushAction<ClimateChangeAction>(match, 1, WorldCoordinates(x, 0), 3);
    EXPECT_THAT(RunActions(match), Contains("[ClimateChangeAction (PlayerId: 1, Coordinates: (0,0))]").Times(1));
    for (int32_t x = 0; x < 3; ++x) {
        EXPECT_EQ(match.Tile(x, 0).skin, SkinType::Swamp);
        EXPECT_EQ(match.Tile(x, 0).IsWetland(), x == 0);
    }
    EXPECT_TRUE(match.Tile(0, 0).HasEffect(TileData::EffectType::Swamped));
    // Land that is already wet can't be flooded again. It has to be drained before the flood below
    // can do anything.
    EXPECT_FALSE(FloodTileAction(1, HERE).IsValid(match));
    match.Tile(0, 0).Drain();
    FloodTileAction(1, HERE).Execute(match);
    EXPECT_EQ(ActionNames(match), "UpdateCityConnections1 UpdateRoutes1");
}

TEST(Ice, FormsFromTheMiddle)
{
    TestMatch match({"w  f+warrior2 f", //
                     "w1 w          f"});
    match.Player(1).tribe = TribeData::Type::Vazorav;
    const auto freeze = [&](bool units, bool onlyOwned) {
        FreezeAreaAction action(1, HERE, 1, units, onlyOwned);
        action.Execute(match);
        std::string order = Format("{0} frozen:", action.frozenTiles);
        // Taking the actions from the top gives the order in which they would run, and none of
        // them does. The stack is empty and the map unchanged for the next call, so the three
        // calls can be compared.
        for (; !match.ActionStack.empty(); match.ActionStack.pop_back()) {
            const ActionBase& next = *match.ActionStack.back();
            // Actions that are not about a tile are listed by name alone, as FreezeUnit is.
            const auto* const ofTile = dynamic_cast<const TileAction*>(&next);
            order += " " + ShortName(next) + (ofTile ? ofTile->Coordinates.ToString() : "");
        }
        return order;
    };
    // The centre is in the corner of the map, so a distance of 1 covers only four tiles. The
    // centre comes first.
    EXPECT_EQ(freeze(false, false),
              "4 frozen: FreezeTile(0,0) FreezeTile(0,1) FreezeTile(1,0) FreezeTile(1,1) UpdateRoutes UpdateCityConnections");
    EXPECT_EQ(freeze(true, false), "4 frozen: FreezeTile(0,0) FreezeTile(0,1) FreezeTile(1,0) FreezeUnit FreezeTile(1,1) "
                                   "UpdateRoutes UpdateCityConnections");
    // The number counts tiles on which something freezes: (0,0), which is owned, and (1,1), where
    // only the unit does. With all tiles allowed, (1,1) was counted already and the unit added
    // nothing.
    EXPECT_EQ(freeze(true, true), "2 frozen: FreezeTile(0,0) FreezeUnit UpdateRoutes UpdateCityConnections")
        << "the unit freezes wherever it stands";

    // This time the follow-ups run too, and the land really freezes.
    PushAction<FreezeAreaAction>(match, 1, HERE, 1, false, false);
    ActionManagerUtils::PerformAllQueuedActions(match);
    EXPECT_EQ(match.Tile(0, 0).terrain, TerrainData::Type::Ice);
    // Land within the distance takes the climate that comes with the ice, while (2,0), two tiles
    // away, keeps its own.
    EXPECT_EQ(match.Tile(1, 1).climate, 15);
    EXPECT_EQ(match.Tile(2, 0).climate, 0);

    // Deepened while it is frozen, so that breaking the ice gives ocean here and water on (0,0).
    match.Tile(0, 1).altitude = -2;
    PushAction<BreakIceAreaAction>(match, 1, HERE, 1);
    EXPECT_EQ(RunActions(match).size(), 6u);
    EXPECT_EQ(match.Tile(0, 0).terrain, TerrainData::Type::Water);
    EXPECT_EQ(match.Tile(0, 1).terrain, TerrainData::Type::Ocean);
}

} // namespace land_test
