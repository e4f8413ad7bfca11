/*
 * Checks the rules that match records keep by themselves: tiles, shorelines, units, cities,
 * players and pending decisions. Many tests draw a small TestMatch as rows of text, one word for a
 * tile, with the top row at the highest y. They then change a record directly and read the effect
 * back through its queries. Where misuse should be logged and not thrown, a LogRecorder must exist
 * before the call whose lines are compared.
 */
#include "logic/model/map/ImprovementDataExtensions.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/TestMatch.h"

namespace records_test {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

TEST(TileData, IsWhatItsGroundAndEffectsMakeIt)
{
    // The digits below follow the order of these words. The fifth tile, i, counts as land and not
    // as water, yet like m it cannot be flooded.
    TestMatch match({"f w o m i t"});
    std::string land, water, floodable;
    for (TileData& tile : match.Map.tiles) {
        land += tile.IsLand() ? '1' : '0';
        water += tile.IsWater() ? '1' : '0';
        floodable += tile.isFloodable() ? '1' : '0';
    }
    EXPECT_EQ(land, "100111");
    EXPECT_EQ(water, "011000");
    EXPECT_EQ(floodable, "100001");

    TileData& field = match.Tile(0, 0);
    // The leading nullptr checks that empty entries are skipped. A flooded field must then match
    // Wetland although its own terrain was something else.
    const std::vector<const TerrainData*> wetland{nullptr, match.GetGameLogicData().TryGetData(TerrainData::Type::Wetland)};
    EXPECT_FALSE(field.matchesAnyTerrain(wetland));
    field.Flood(match.Player(255));
    EXPECT_TRUE(field.matchesAnyTerrain(wetland));
    EXPECT_FALSE(field.isFloodable());
    EXPECT_FALSE(field.IsFrozen());
    // The climate alone makes the tile frozen here; no effect is added.
    field.climate = 15;
    EXPECT_TRUE(field.IsFrozen());
}

TEST(TileData, SwampsStayWhereTheyAreAtHome)
{
    TestMatch match({"f1 f1"});
    match.Player(1).skinType = SkinType::Swamp;
    match.Tile(1, 0).skin = SkinType::Swamp;
    using enum TileData::EffectType;
    for (TileData& tile : match.Map.tiles) {
        tile.Flood(match.Player(1));
        EXPECT_TRUE(tile.HasEffect(Flooded) && tile.HasEffect(Swamped));
        // Draining takes Flooded from both tiles. Swamped goes with it only on (1, 0), whose own
        // skin is Swamp, and stays behind on (0, 0).
        tile.Drain();
        EXPECT_FALSE(tile.HasEffect(Flooded));
    }
    EXPECT_TRUE(match.Tile(0, 0).HasEffect(Swamped));
    EXPECT_FALSE(match.Tile(1, 0).HasEffect(Swamped));
}

TEST(TileData, KnowsWhoHasSeenIt)
{
    TileData tile;
    // Nature sees a tile even when its explorers list is empty.
    EXPECT_TRUE(tile.GetExplored(PlayerState::NATURE_PLAYER_ID));
    // The repeated 3 must not be stored twice, and the list keeps the order of first sight. One
    // removal is therefore enough to hide the tile again.
    for (const uint8_t player : {3, 1, 3}) tile.SetExplored(player, true);
    EXPECT_THAT(tile.explorers, ElementsAre(3, 1));
    tile.SetExplored(3, false);
    EXPECT_FALSE(tile.GetExplored(3));
}

TEST(TileData, CitiesAreRoadsAndMayBeConnected)
{
    TestMatch match({"f1/city f1/city f f2/city"});
    LogRecorder log(Logger::LoggingLevel::Warning);
    EXPECT_TRUE(match.Tile(0, 0).HasRoad());
    EXPECT_FALSE(match.Tile(2, 0).HasRoad());
    EXPECT_TRUE(match.Tile(0, 0).IsConnected()); // the capital
    EXPECT_FALSE(match.Tile(1, 0).IsConnected());
    // A city other than the capital counts as connected once this field holds its owner's id.
    match.Tile(1, 0).improvement->connectedToCapitalOfPlayer = 1;
    EXPECT_TRUE(match.Tile(1, 0).IsConnected());
    EXPECT_TRUE(match.Tile(3, 0).HasOpponentCity(1));
    // Asking cities has to stay silent. The next query is on a tile without a city, which answers
    // false and logs one warning.
    EXPECT_TRUE(log.lines.empty());
    EXPECT_FALSE(match.Tile(2, 0).IsConnected());
    EXPECT_THAT(log.lines, ElementsAre("Warning: Is connected is only intended to be used on city tiles"));
}

TEST(MapData, ShoresLieBetweenShallowWaterAndLand)
{
    // The middle tile (1, 1) is deep water, and the tile at (0, 1) lies between the land at (0, 2)
    // and (0, 0).
    TestMatch match({"f w i", "w o w", "f w w"});
    match.Tile(0, 0).skin = SkinType::Swamp;
    MapDataExtensions::GenerateShoreLines(match.Map);
    // Spells the visible edges in the order N, S, E, W, each followed by its sprite suffix, and
    // checks on the way that any agrees with them.
    const auto shores = [&](int32_t x, int32_t y) {
        const TileData::Shorelines& all = match.Tile(x, y).shorelines;
        std::string text;
        for (const auto& [name, edge] : {std::pair{'N', all.N}, {'S', all.S}, {'E', all.E}, {'W', all.W}})
            if (edge.visible) (text += name) += edge.spriteExt();
        EXPECT_EQ(all.any, !text.empty());
        return text;
    };
    // The north edge borders the plain field and has no suffix, while the south edge borders the
    // swamp at (0, 0) and takes its suffix from there.
    EXPECT_EQ(shores(0, 1), "NS_swamp");
    EXPECT_EQ(shores(1, 2), "EW");
    EXPECT_EQ(shores(1, 1), ""); // deep water
    // Shallow water whose direct neighbours are all water gets no edge.
    EXPECT_EQ(shores(2, 0), "");
    EXPECT_EQ(shores(0, 0), "");
}

TEST(UnitState, IsBornFacingTheMiddle)
{
    TestMatch match({"f1/city+warrior f f f", "f f f f", "f f f f", "f f f f"});
    // On this 4 by 4 map the middle lies between the tiles: from (0, 3) it is to the south-east,
    // from (2, 2) to the south-west.
    EXPECT_EQ(match.Tile(0, 3).unit->direction, GridDirection::SE);
    EXPECT_EQ(match.AddUnit(1, UnitData::Type::Warrior, 2, 2).direction, GridDirection::SW);
    EXPECT_EQ(match.Tile(2, 2).unit->health, match.GetGameLogicData().GetUnitData(UnitData::Type::Warrior).health);
    // Ids are counted up from 1, and the warrior drawn in the map already has the first.
    EXPECT_EQ(match.Tile(2, 2).unit->id, 2u);
}

TEST(UnitState, MovesThenAttacksIfItCan)
{
    TestMatch match({"f1+warrior f1+giant"});
    UnitState &warrior = *match.Tile(0, 0).unit, &giant = *match.Tile(1, 0).unit;
    warrior.moved = giant.moved = true;
    EXPECT_TRUE(warrior.CanAttack()); // it has dash
    EXPECT_FALSE(giant.CanAttack());
    EXPECT_FALSE(warrior.CanMove());
    // Added twice but removed once below: an effect is either there or not, it does not pile up.
    warrior.AddEffect(UnitEffect::Frozen);
    warrior.AddEffect(UnitEffect::Frozen);
    EXPECT_FALSE(warrior.CanAttack());
    warrior.RemoveEffect(UnitEffect::Frozen);
    EXPECT_TRUE(warrior.CanAttack());
    // Dash allows an attack after a move, not a second attack.
    warrior.attacked = true;
    EXPECT_FALSE(warrior.CanAttack());
}

TEST(UnitState, TiresWithAllThatFollow)
{
    TestMatch match({"f1+warrior f1+warrior f1+warrior f1+warrior"});
    const auto unit = [&](int32_t x) -> UnitState& { return *match.Tile(x, 0).unit; };
    // Units 0, 1 and 2 form a chain by their follower ids, and unit 3 stands apart as the control.
    unit(0).follower = unit(1).id;
    unit(1).follower = unit(2).id;
    for (int32_t x = 0; x < 4; ++x) unit(x).AddEffect(UnitEffect::Boosted);
    unit(0).MakeExhauseted(match);
    for (int32_t x = 0; x < 4; ++x) {
        // Tiring runs down the whole chain, so x < 3 has moved and attacked. Only the head loses
        // Boosted, hence x > 0 below.
        EXPECT_EQ(unit(x).moved && unit(x).attacked, x < 3);
        EXPECT_EQ(unit(x).HasEffect(UnitEffect::Boosted), x > 0);
    }
    EXPECT_EQ(unit(0).FollowerDirection(match), GridDirection::E);
    // Unit 0 has no leader set, and SW is the answer in that case.
    EXPECT_EQ(unit(0).LeaderDirection(match), GridDirection::SW);

    // Unit 2 now points back to unit 1, so a walk along the followers never meets an end by
    // itself. The call below passes by returning at all.
    unit(2).follower = unit(1).id; // a ring
    unit(0).DisableFollowers(match);
}

TEST(UnitState, OfAnUnknownKindCanDoNothing)
{
    GameState match = TestMatch({"f1+warrior"}).Copy();
    // Set after the first copy and before the recorder, so the single error expected comes from
    // the second copy.
    match.Map.tiles[0].unit->type = static_cast<UnitData::Type>(999);
    LogRecorder log(Logger::LoggingLevel::Warning);
    const GameState read = match.Copy();
    EXPECT_THAT(log.lines,
                ElementsAre(Format("Error: Could not find unitData for 999 in version {0}", VersionManager::GAME_VERSION)));
    // An unknown type yields usable unit data with zeros in place of a null, so callers can go on
    // reading it.
    EXPECT_EQ(read.Map.tiles[0].unit->GetUnitData().movement, 0);
    EXPECT_EQ(read.Map.tiles[0].unit->GetFullCost(read), 0);
}

TEST(Improvements, CitiesGrow)
{
    ImprovementState city;
    city.type = ImprovementData::Type::City;
    city.level = 1;
    city.AddPopulation(1);
    EXPECT_FALSE(ImprovementDataExtensions::ShouldLevelUp(city));
    // The population is now 3. Levelling up leaves 1 as xp towards the next level, while
    // population keeps the full 3.
    city.AddPopulation(2);
    EXPECT_TRUE(ImprovementDataExtensions::ShouldLevelUp(city));
    ImprovementExtensions::LevelUp(city);
    EXPECT_EQ(city.level, 2);
    EXPECT_EQ(city.xp, 1);
    EXPECT_EQ(city.population, 3);
    EXPECT_EQ(city.upgrade, 65535);
    // Losses are not clamped at zero: 3 - 4 gives -1.
    city.AddPopulation(-4);
    EXPECT_EQ(city.population, -1);

    using enum CityReward;
    // Indexed by level - 1. From level 4 on the same pair is offered, as the repeated last entry
    // shows for level 5.
    const std::pair<CityReward, CityReward> rewards[]{
        {Workshop, Explorer}, {CityWall, Resources}, {PopulationGrowth, BorderGrowth}, {Park, SuperUnit}, {Park, SuperUnit}};
    for (int32_t level = 1; level <= 5; ++level) {
        const auto offered = ImprovementDataExtensions::GetCityRewardsForLevel(level);
        EXPECT_EQ(std::pair(offered[0], offered[1]), rewards[level - 1]);
    }
    EXPECT_THROW(ImprovementDataExtensions::GetCityRewardsForLevel(0), std::out_of_range);
}

TEST(Improvements, OnlyBridgesHaveADirection)
{
    ImprovementState improvement;
    LogRecorder log(Logger::LoggingLevel::Warning);
    improvement.type = ImprovementData::Type::Bridge;
    improvement.SetIsBridgeHorizontal(true);
    EXPECT_TRUE(improvement.GetIsBridgeHorizontal());
    EXPECT_TRUE(log.lines.empty());
    improvement.type = ImprovementData::Type::Farm;
    // On anything but a bridge the setter and the getter log one line each, which makes the 2
    // below. The refused call leaves level at 1, and the getter answers false.
    improvement.SetIsBridgeHorizontal(false);
    EXPECT_FALSE(improvement.GetIsBridgeHorizontal());
    EXPECT_EQ(improvement.level, 1);
    EXPECT_EQ(log.lines.size(), 2u);
}

TEST(PlayerState, IsNeverInDebt)
{
    PlayerState player;
    player.Id = 3;
    LogRecorder log;
    // A negative amount is logged and replaced by 0; nothing is thrown.
    player.SetCurrency(-5);
    EXPECT_EQ(player.Currency(), 0);
    EXPECT_THAT(log.lines, ElementsAre("Error: Tried to set a negative currency for ID #3, (None)!"));
}

TEST(PlayerState, ComputersAreAsStupidAsTheirHandicapIsLow)
{
    PlayerState player;
    // The pairs fit 2 minus the handicap, never below 0: 4 gives 0, 0 gives 2 and -1 gives 3.
    // Without AutoPlay the result is 0 whatever the handicap.
    for (const auto& [handicap, stupidity] : {std::pair{4, 0}, {2, 0}, {0, 2}, {-1, 3}}) {
        player.handicap = handicap;
        player.AutoPlay = false;
        EXPECT_EQ(player.GetStupidity(), 0);
        player.AutoPlay = true;
        EXPECT_EQ(player.GetStupidity(), stupidity);
    }
}

TEST(GameState, RemembersWhoOwesADecision)
{
    GameState match;
    for (const int32_t x : {1, 2, 3}) match.AddPendingCommandTrigger({1, 0, CommandTriggerType::CityLevelUp, {x, 0}});
    match.AddPendingCommandTrigger({2, 1, CommandTriggerType::PeaceRequest, {}});
    // The newest trigger of the asked player comes first, so x is 3 here and 2 after one pop.
    // Player 2's later trigger does not get in the way.
    EXPECT_EQ(match.TryGetPendingCommandTrigger(1)->coordinates.x, 3);
    EXPECT_EQ(match.TryGetPendingCommandTrigger(3), nullptr);
    match.PopPendingCommandTrigger(1, CommandTriggerType::CityLevelUp);
    EXPECT_EQ(match.TryGetPendingCommandTrigger(1)->coordinates.x, 2);
    try {
        // Player 1 still has triggers, but none of this type, so the pop has to throw and must not
        // take another one.
        match.PopPendingCommandTrigger(1, CommandTriggerType::PeaceRequest);
        FAIL();
    } catch (const DerevuvoException& error) {
        EXPECT_STREQ(error.what(), "Failed to pop command trigger for player 1 with type PeaceRequest");
    }
    // Four were added and one popped; the failed pop removed nothing.
    EXPECT_EQ(match.PopAllPendingCommandTriggers().size(), 3u);
    EXPECT_TRUE(match.pendingCommandTriggers.empty());
}

TEST(GameState, FindsPlayersAndUnits)
{
    TestMatch match({"f1/city+warrior f2+rider w1+transportship"});
    UnitState& ship = *match.Tile(2, 0).unit;
    // A passenger is not on a tile of its own, and TryGetUnit does not look inside its carrier.
    ship.passengerUnit.emplace().id = 9;
    EXPECT_EQ(match.TryGetUnit(2)->owner, 2);
    EXPECT_EQ(match.TryGetUnit(9), nullptr);
    EXPECT_EQ(match.TryGetUnit(77), nullptr);
    // The count leaves out player 255, who nevertheless has a place in the list, at index 2.
    EXPECT_EQ(match.PlayerCount(), 2);
    EXPECT_EQ(match.CurrentPlayer(), 1);
    EXPECT_EQ(match.IndexOfPlayerId(255), 2);
    EXPECT_EQ(match.IndexOfPlayerId(7), -1);
    // Answers with the id of the player whose capital stands there, or 0 for any other tile.
    EXPECT_EQ(match.TileIsCapitalOfPlayer({0, 0}), 1);
    EXPECT_EQ(match.TileIsCapitalOfPlayer({1, 0}), 0);
    // The match starts without a human, until AutoPlay is switched off for player 2.
    EXPECT_EQ(match.GetFirstHumanPlayer(), nullptr);
    match.Player(2).AutoPlay = false;
    EXPECT_EQ(match.GetFirstHumanPlayer()->Id, 2);
    EXPECT_EQ(GameState().CurrentPlayer(), 0);
    EXPECT_NE(GameState().Seed, GameState().Seed);
}

} // namespace records_test
