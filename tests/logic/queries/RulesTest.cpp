/*
 * Checks the rules on matches small enough to work out by hand: what a tribe has unlocked, what
 * may be built, trained or torn down, and what players earn, score and owe each other. Most tests
 * write the map as text, change a few fields and ask again, so neighbouring checks often differ in
 * a single condition. Rows run from north to south, which puts the first cell of the last row at
 * (0, 0). A cell names terrain and owner, then what stands there after a slash and the unit after
 * a plus.
 */
#include "logic/commands/CommandValidation.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/ProbabilityTable.h"
#include "logic/queries/ResourceDataUtils.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "tests/support/TestMatch.h"

// What players have unlocked, may build and earn.

namespace rules_test {

using testing::ElementsAre;

// Takes the types out of the definitions in their order, so that lists of units, improvements and
// technologies can all be compared with ElementsAre.
template<class T> std::vector<typename T::Type> TypesOf(const std::vector<const T*>& list)
{
    std::vector<typename T::Type> types;
    for (const T* definition : list) types.push_back(definition->type());
    return types;
}

TEST(Unlocked, FollowsTheTribe)
{
    TestMatch match({"f1 f2"});
    const GameLogicData& data = match.GetGameLogicData();
    PlayerState &human = match.Player(1), &alien = match.Player(2);
    alien.tribe = TribeData::Type::Vazorav;
    // Both know the same technologies, so whatever differs below comes from the tribe alone.
    alien.availableTech = human.availableTech = {TechData::Type::Basic, TechData::Type::Archery, TechData::Type::Mathematics};
    EXPECT_THAT(TypesOf(data.GetUnlockedUnits(&alien, match)), ElementsAre(UnitData::Type::Warrior, UnitData::Type::IceArcher));
    EXPECT_THAT(TypesOf(data.GetUnlockedImprovements(&alien)),
                ElementsAre(ImprovementData::Type::LumberHut, ImprovementData::Type::Sawmill, ImprovementData::Type::IceTemple));
    // The tribe's own technology takes the place of the common one: IceFishing is offered, and
    // Fishing is refused below.
    EXPECT_THAT(TypesOf(data.GetUnlockableTech(&alien)),
                ElementsAre(TechData::Type::Riding, TechData::Type::Hunting, TechData::Type::IceFishing));
    EXPECT_TRUE(data.IsUnlocked(ImprovementData::Type::IceTemple, &alien));
    EXPECT_FALSE(data.IsUnlocked(ImprovementData::Type::IceTemple, &human));
    EXPECT_TRUE(data.IsUnlockable(TechData::Type::IceFishing, &alien));
    EXPECT_FALSE(data.IsUnlockable(TechData::Type::Fishing, &alien));
    EXPECT_EQ(data.GetUnlockedDefenceBonus(&human, TerrainData::Type::Forest), 2);
    // 1 is the value without any bonus.
    EXPECT_EQ(data.GetUnlockedDefenceBonus(&human, TerrainData::Type::Field), 1);

    EXPECT_FALSE(data.IsUnlocked(ImprovementData::Type::Monument1, &human));
    // The technologies stay as they were; only the task makes the monument available.
    human.tasks.push_back(std::make_unique<NetworkTask>(true));
    EXPECT_TRUE(data.IsUnlocked(ImprovementData::Type::Monument1, &human));

    // A player left at its defaults is an error here and does not give an empty list.
    const PlayerState nobody;
    EXPECT_THROW(data.GetUnlockableTech(&nobody), std::runtime_error);
}

TEST(Unlocked, IsRememberedAlsoWhenTheRulesLackATechnology)
{
    TestMatch match({"f1"});
    PlayerState& player = match.Player(1);
    // Two technologies are known but only one is listed, because the rules of this match have no
    // Shock.
    player.availableTech = {TechData::Type::Basic, TechData::Type::Shock};
    const auto& list = match.GetGameLogicData().GetUnlockedTech(&player);
    // The same address on the next call shows that the list was remembered and not built again.
    // Whether it is still good therefore cannot be told by comparing its length, 1, with the 2
    // known technologies.
    const TechData* const* entries = list.data();
    EXPECT_EQ(list.size(), 1u);
    EXPECT_EQ(match.GetGameLogicData().GetUnlockedTech(&player).data(), entries);
    // A newly learned technology must make the remembered list give way.
    player.availableTech.push_back(TechData::Type::Riding);
    EXPECT_EQ(match.GetGameLogicData().GetUnlockedTech(&player).size(), 2u);
}

TEST(Unlocked, CostsMoreWithEveryCity)
{
    TestMatch match({"f1"});
    PlayerState& player = match.Player(1);
    TechData tech;
    // The price is cost * cities + 4, so 2 * 2 + 4 = 8, but a cost of 0 stays free. With Literacy
    // it falls by about a third and is rounded up: 8 becomes 6, and 5 becomes 4.
    for (const auto& [cost, cities, price, learned] : {std::array{1, 1, 5, 4}, {1, 0, 4, 3}, {2, 2, 8, 6}, {0, 3, 0, 0}}) {
        // The technologies are set anew for each row, or the discount learned in the row before
        // would already lower the first price.
        tech.cost = cost, player.cities = cities, player.availableTech = {TechData::Type::Basic};
        EXPECT_EQ(match.GetGameLogicData().GetTechPrice(&tech, &player, match), price);
        player.availableTech.push_back(TechData::Type::Mathematics); // Literacy
        EXPECT_EQ(match.GetGameLogicData().GetTechPrice(&tech, &player, match), learned);
    }
}

TEST(Building, NeedsLandNeighboursAndRoom)
{
    using enum ImprovementData::Type;
    struct Case {
        ImprovementData::Type type;
        std::vector<std::string> map; // on the tile in the south-west
        bool isAllowed;
        // Runs after the map is built and before the question; by default it changes nothing.
        std::function<void(TestMatch&)> prepare = [](TestMatch&) {};
    };
    const auto flood = [](TestMatch& match) { match.Tile(0, 0).AddEffect(TileData::EffectType::Flooded); };
    // Gives back a change to be made later, so the technology is captured by value: the argument
    // is gone by the time it runs.
    const auto knows = [](TechData::Type tech) {
        return [=](TestMatch& match) { match.Player(1).availableTech.push_back(tech); };
    };
    const auto peace = [](TestMatch& match) { match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace; };
    // Many cases come in pairs. A hut at the sawmill counts only if it is the player's own, as t1
    // against t shows. An outpost asks for the player's unit rather than the player's land, and
    // accepts a foreign unit only in peace. Roads may cross land without an owner but not that of
    // player 2. Canals need dry land, while LandFill needs a flood.
    for (const Case& c : {Case{LumberHut, {"t1"}, true},
                          Case{LumberHut, {"f1"}, false},
                          Case{LumberHut, {"t f1"}, false},
                          Case{LumberHut, {"t1/fungi"}, false},
                          Case{City, {"f1"}, false},
                          Case{Road, {"f f1"}, true},
                          Case{Road, {"f2 f1"}, false},
                          Case{Road, {"f1/sawmill"}, true},
                          Case{Road, {"f1/city"}, false},
                          Case{Sawmill, {"f1/city f1/lumberhut"}, false},
                          Case{Sawmill, {"f1 t1/lumberhut f1/city"}, true},
                          Case{Sawmill, {"f1 t/lumberhut f1/city"}, false},
                          Case{Sawmill, {"f1 f1/sawmill f1/city", "t1/lumberhut t1 t1"}, false},
                          Case{HarvestFruit, {"f1/fruit"}, true},
                          Case{HarvestFruit, {"f1"}, false},
                          Case{Outpost, {"f f1"}, false},
                          Case{Outpost, {"f+warrior1"}, true},
                          Case{Outpost, {"f2+warrior1"}, true},
                          Case{Outpost, {"f1+warrior2"}, false},
                          Case{Outpost, {"f1+warrior2"}, true, peace},
                          Case{Canal, {"f1"}, true},
                          Case{Canal, {"f1"}, false, flood},
                          Case{LandFill, {"f1"}, false},
                          Case{LandFill, {"t1"}, true, flood},
                          Case{Sawmill, {"w1 t1/lumberhut"}, false},
                          Case{Sawmill, {"w1 t1/lumberhut"}, true, knows(TechData::Type::WaterMagic)},
                          Case{Temple, {"w1"}, false, knows(TechData::Type::WaterMagic)},
                          Case{Temple, {"t1"}, true, knows(TechData::Type::ForestMagic)},
                          Case{Bridge, {"w1 f"}, false}}) {
        TestMatch match(c.map);
        c.prepare(match);
        const GameLogicData& data = match.GetGameLogicData();
        EXPECT_EQ(data.CanBuild(match, match.Tile(0, 0), &match.Player(1), data.TryGetData(c.type)), c.isAllowed)
            << EnumText(c.type) << " on " << c.map[0];
    }
    // The water in the middle has land on all four sides, so a bridge could run either way.
    TestMatch strait({"f1 f f", "f w1 f", "w f w"});
    // Asks anew on each call, so it sees the terrain changed in between.
    const auto canBridge = [&] {
        const GameLogicData& data = strait.GetGameLogicData();
        return data.CanBuild(strait, strait.Tile(1, 1), &strait.Player(1), data.TryGetData(Bridge));
    };
    EXPECT_TRUE(canBridge());
    // North comes first when both directions are possible.
    EXPECT_EQ(strait.Tile(1, 1).GetPossibleBridgeDirection(strait, strait.Player(1)), GridDirection::N);
    // Takes away the southern bank, which leaves only west to east.
    strait.Tile(1, 0).terrain = TerrainData::Type::Water;
    EXPECT_EQ(strait.Tile(1, 1).GetPossibleBridgeDirection(strait, strait.Player(1)), GridDirection::E);
    EXPECT_EQ(strait.Tile(1, 1).GetNonAllowedBridgeDirection(strait, strait.Player(1)), GridDirection::N);
    // Without the western bank no two opposite sides are land any more.
    strait.Tile(0, 1).terrain = TerrainData::Type::Water;
    EXPECT_FALSE(canBridge());
}

TEST(Building, GrowsByItsNeighbours)
{
    TestMatch match({"t1/lumberhut t1/lumberhut t/lumberhut", "t1 f1 f1/city"});
    // The two own huts next to the mill now have levels 3 and 1; the third one belongs to nobody.
    match.Tile(0, 1).improvement->level = 3;
    const GameLogicData& data = match.GetGameLogicData();
    // A copy, so that the rewards set here do not reach the rules other queries read.
    ImprovementData mill = *data.TryGetData(ImprovementData::Type::Sawmill);
    mill.growthRewards = {{.population = 2}};
    mill.rewards = {{.population = 1}};
    const TileData& tile = match.Tile(1, 0);
    // 3 + 1 from the levels of the own huts, and nothing from the one without an owner.
    EXPECT_EQ(ActionUtils::GetAdjacencyBonusAt(match, tile, mill), 4);
    // The growth reward counts once for each point of the bonus: 4 * 2, and the plain reward of 1
    // on top.
    EXPECT_EQ(ActionUtils::GetPopulationAt(match, tile, mill), 9);
    // With this ability the same neighbours are worth only 1.
    mill.improvementAbilities.push_back(ImprovementAbility::Type::Picky);
    EXPECT_EQ(ActionUtils::GetAdjacencyBonusAt(match, tile, mill), 1);
}

TEST(Building, LetsACityGrow)
{
    TestMatch match({"f1/fruit f1/fruit f1", "f1 f1/city f1"});
    TileData& city = match.Tile(1, 0);
    match.Player(1).availableTech.push_back(TechData::Type::Hunting);
    EXPECT_TRUE(city.CanCityBeUpgraded(match)) << "two fruits for two people";
    // One fruit is no longer enough. The answer has to follow the map at once and must not be
    // remembered for the turn.
    match.Tile(0, 1).resource = {};
    EXPECT_FALSE(city.CanCityBeUpgraded(match)) << "within the same turn";
    // The city still names owner 1, whom the match no longer has; the answer must be no, and not a
    // failure.
    match.Player(1).Id = 3;
    EXPECT_FALSE(city.CanCityBeUpgraded(match));
}

TEST(Building, IsTornDownByItsOwner)
{
    struct Case {
        const char* tile;
        uint8_t player;
        bool isAllowed;
    };
    // A unit of someone else on the tile stops the tearing down, even for player 255, who may
    // otherwise remove the sawmill of player 1. The owner's own warrior does no harm on land but
    // keeps a bridge standing.
    for (const Case& c :
         {Case{"f1/sawmill", 1, true}, Case{"f1/sawmill+warrior", 1, true}, Case{"f1/sawmill+warrior2", 1, false},
          Case{"f1/sawmill", 2, false}, Case{"f1/sawmill", 255, true}, Case{"f1/sawmill+warrior", 255, false},
          Case{"f1/city", 1, false}, Case{"f1", 1, false}, Case{"w1/bridge", 1, true}, Case{"w1/bridge+warrior", 1, false}}) {
        // The second tile brings player 2 into every match, since some cases ask on that player's
        // behalf.
        TestMatch match({std::string(c.tile) + " f2"});
        // Turned into an int because a uint8_t would be printed as a character.
        EXPECT_EQ(match.Tile(0, 0).CanDestroy(match, match.Player(c.player)), c.isAllowed) << c.tile << " by " << int(c.player);
    }
}

TEST(Commands, AreCheckedForMoneyRoomAndTemples)
{
    TestMatch match({"f1/city+warrior f1 f f1/temple", "f1+warrior f1+warrior2 f w"});
    PlayerState& player = match.Player(1);
    const GameLogicData& data = match.GetGameLogicData();
    const UnitData &warrior = data.GetUnitData(UnitData::Type::Warrior), &jelly = data.GetUnitData(UnitData::Type::Jelly);
    // Enough for a warrior and one short of the 3 asked for below.
    player.currency = 2;
    EXPECT_TRUE(CommandValidation::CanAfford(player, warrior));
    EXPECT_FALSE(CommandValidation::CanAfford(player, 3));
    EXPECT_TRUE(CommandValidation::CanTrainUnit(player, match, warrior.type()));
    EXPECT_FALSE(CommandValidation::CanTrainUnit(player, match, UnitData::Type::Rider));
    EXPECT_FALSE(CommandValidation::CanCitySupportUnit(match, {1, 1})) << "two units, level 1";
    // Taking away the warrior at (0, 0) leaves one unit and so makes room for another.
    match.Tile(0, 0).unit = {};
    EXPECT_TRUE(CommandValidation::CanCitySupportUnit(match, {1, 1}));
    // The tile belongs to nobody, so there is no city to support the unit.
    EXPECT_FALSE(CommandValidation::CanCitySupportUnit(match, {2, 1}));
    // (2, 1) touches the water at (3, 0), while (0, 1) has only land around it.
    EXPECT_TRUE(CommandValidation::HasUnitTerrain(match, {2, 1}, jelly));
    EXPECT_FALSE(CommandValidation::HasUnitTerrain(match, {0, 1}, jelly));
    // The temple at (3, 1) is two steps from (1, 0), so a range of 2 reaches it and 1 does not.
    // Range 0 still covers the temple's own tile.
    EXPECT_TRUE(CommandValidation::HasTempleWithinRange(match, {1, 0}, 2));
    EXPECT_TRUE(CommandValidation::HasTempleWithinRange(match, {3, 1}, 0));
    EXPECT_FALSE(CommandValidation::HasTempleWithinRange(match, {1, 0}, 1));
    EXPECT_TRUE(CommandValidation::ContainsOpponentCityOrUnit(match.Tile(1, 0), 1, 2));
    // The warrior on the tile belongs to player 2, so asking about player 3 finds nothing.
    EXPECT_FALSE(CommandValidation::ContainsOpponentCityOrUnit(match.Tile(1, 0), 1, 3));
}

TEST(Chance, PicksByWeight)
{
    ProbabilityTable table;
    // An empty table has nothing to pick and answers -1.
    EXPECT_EQ(table.GetValueForRandomValue(0), -1);
    // The weights add up to 0 here, and the table must still be usable for those added next.
    table.Normalize();
    // Weights 1, 1 and 2 make a total of 4, which puts the upper limits at 0.25, 0.5 and 1.
    for (const auto& [value, weight] : {std::pair(7, 1.0f), {8, 1.0f}, {9, 2.0f}}) table.Add(value, weight);
    table.Normalize();
    // A limit belongs to the value below it, so 0.25 still picks 7 and 1.0 still picks 9. Beyond
    // the last limit there is nothing.
    for (const auto& [random, value] : {std::pair(0.0f, 7), {0.25f, 7}, {0.5f, 8}, {1.0f, 9}, {1.5f, -1}})
        EXPECT_EQ(table.GetValueForRandomValue(random), value) << random;
}

TEST(Income, ComesFromCitiesBuildingsAndEmbassies)
{
    TestMatch match({"f1/city+rider2 f2/city f1/city w2/port", "f1 f1/market f1/windmill f2"});
    const auto work = [&](int32_t x, int32_t y) { return TileDataExtensions::CalculateWork(match.Tile(x, y), match); };
    EXPECT_EQ(work(0, 1), 0) << "occupied";
    // With the foreign rider gone the city works again.
    match.Tile(0, 1).unit = {};
    match.Player(1).handicap = 2;
    match.Tile(0, 1).improvement->level = 3;
    // Makes sure that the city measured here is the one the player started from.
    EXPECT_EQ(match.Player(1).startTile, WorldCoordinates(0, 1));
    EXPECT_EQ(work(0, 1), 5);
    // Negative experience is taken from the income: 5 - 2 = 3. It stays in force for the lines
    // below.
    match.Tile(0, 1).improvement->xp = -2;
    EXPECT_EQ(work(0, 1), 3);
    // The embassy of player 2 brings the host 1 more, and peace another 1: 3, then 4, then 5.
    match.Player(1).relations[uint8_t(2)].EmbassyLevel = 1;
    EXPECT_EQ(work(0, 1), 4);
    EXPECT_EQ(TileDataExtensions::CalculateWork(match.Tile(0, 1), match, match.Player(2), 3), 1) << "the guest";
    match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace;
    EXPECT_EQ(work(0, 1), 5);

    TileData &market = match.Tile(1, 0), &windmill = match.Tile(2, 0);
    market.improvement->level = 3;
    EXPECT_EQ(work(1, 0), 3);
    // From level 1 on the yield doubles with each level, and level 0 counts like level 1.
    for (const auto& [level, stars] : {std::pair(0, 1), {1, 1}, {2, 2}, {3, 4}, {4, 8}})
        EXPECT_EQ(TileDataExtensions::CalculateWork(windmill, match, level), stars) << level;
    EXPECT_EQ(TileDataExtensions::CalculateRawProduction(market, match), 3);
    // The first city with 5, the second with 1, the market with 3 and the windmill with 1.
    EXPECT_EQ(ResourceDataUtils::CalculateIncomeFor(match, 1), 5 + 1 + 3 + 1);
    EXPECT_EQ(ResourceDataUtils::CalculateIncomeFor(match, 2), 2 + 2);
}

TEST(Diplomacy, RemembersAttacksForATurn)
{
    TestMatch match({"f1/city f2/city f3/city"});
    PlayerState &attacker = match.Player(2), &victim = match.Player(3);
    match.CurrentTurn = 10;
    PlayerDiplomacyExtensions::ModifyDiplomacyRelationsFromAttack(attacker, 3, match);
    // An attack is written down on both sides in different fields: the attacker keeps it as the
    // last one, the victim as the previous one. The -100 left with the attacker stands for no such
    // attack.
    EXPECT_EQ(attacker.relations[uint8_t(3)].LastAttackTurn, 10);
    EXPECT_EQ(attacker.relations[uint8_t(3)].PreviousAttackTurn, -100);
    EXPECT_EQ(victim.relations[uint8_t(2)].PreviousAttackTurn, 10);
    EXPECT_EQ(match.ActionStack.size(), 2u);

    // Only the clock is moved and no relation is changed, so the war must end by itself through
    // the turn and the player index.
    const auto isWar = [&](uint32_t turn, uint8_t playerIndex) {
        match.CurrentTurn = turn, match.CurrentPlayerIndex = playerIndex;
        return PlayerDiplomacyExtensions::HasWarWith(victim, attacker, match);
    };
    EXPECT_TRUE(isWar(10, 2));
    EXPECT_TRUE(isWar(11, 1)) << "the attacker's turn has come, but is not over";
    EXPECT_FALSE(isWar(11, 2));
}

TEST(Diplomacy, NobodyIsForgottenAtOnce)
{
    TestMatch match({"f1"});
    PlayerState& player = match.Player(1);
    // Id 0 stands for nobody. The relation handed out for it can be written to, but it is fresh on
    // the next call and leaves no record.
    PlayerDiplomacyExtensions::GetRelation(player, 0).State = DiplomacyRelationState::Peace;
    EXPECT_EQ(PlayerDiplomacyExtensions::GetRelation(player, 0).State, DiplomacyRelationState::Neutral);
    EXPECT_FALSE(PlayerDiplomacyExtensions::HasPeaceWith(player, 0));
    EXPECT_EQ(player.relations.Size(), 0u);
    // Merely asking about an unknown player adds a neutral record, so even a question changes the
    // relations.
    EXPECT_FALSE(PlayerDiplomacyExtensions::HasPeaceWith(player, 7));
    EXPECT_EQ(player.relations.Size(), 1u);
}

TEST(Scores, AddUp)
{
    TestMatch match({"f1/city+warrior f1/temple f2/city"});
    PlayerState& player = match.Player(1);
    match.Tile(1, 0).improvement->level = 2;
    match.Tile(1, 0).improvement->baseScore = 100;
    match.Tile(0, 0).improvement->xp = 3;
    player.availableTech.push_back(TechData::Type::Roads);
    match.Settings.difficulty = BotDifficulty::Normal;
    const ScoreDetails score = PlayerExtensions::GetScore(player, match);
    // Experience counts 5 a point here, so 3 points add 15 to the 100.
    EXPECT_EQ(score.cityScore, 2 * 50 + 3 * 5);
    // The base score of the temple, and 50 for each of its two levels.
    EXPECT_EQ(score.cultureScore, 100 + 2 * 50);
    EXPECT_EQ(score.techScore, 200);
    EXPECT_EQ(score.territoryScore, 10 + 2 * 20 + 3 * 5);
    // The sum of 115, 200, 200 and 65. The bonus is kept apart and is a fifth of it, 116.
    EXPECT_EQ(score.totalScore, 580);
    EXPECT_EQ(score.difficultyBonus, 116);
    EXPECT_THAT(score.techInfoParams, ElementsAre(2, 7));
}

TEST(Scores, RateAVictory)
{
    TestMatch match({"f1"});
    PlayerState& player = match.Player(1);
    match.Settings.opponentCount = 3;
    match.Settings.difficulty = BotDifficulty::Crazy;
    match.CurrentTurn = 60;
    player.kills = 3, player.casualities = 1, player.wipeOuts = 1;
    const PlayerRating rating = PlayerExtensions::GetRating(player, match, true);
    EXPECT_EQ(rating.battleScore, 80);
    // One of three opponents wiped out, rounded to a whole percent.
    EXPECT_EQ(rating.wipeScore, 33);
    EXPECT_EQ(rating.timeScore, 50);
    EXPECT_EQ(rating.difficultyScore, 100);
    // The mean of the four scores: 263 / 4 = 65.75, rounded up.
    EXPECT_EQ(rating.averageRating, 66);
    // With no opponents there is nothing to divide by, and the score is full.
    match.Settings.opponentCount = 0;
    EXPECT_EQ(PlayerExtensions::GetRating(player, match, false).wipeScore, 100);

    // The version decides which scale is used: three opponents on Normal give 0.65 at 103 and 0.5
    // at 104. The multiplier can be negative, in which case the bonus takes points away.
    for (const auto& [difficulty, opponents, version, bonus] : {std::tuple(BotDifficulty::Normal, 3, 104, 0.5f),
                                                                {BotDifficulty::Crazy, 1, 104, 0.8f},
                                                                {BotDifficulty::Frozen, 1, 104, -0.2f},
                                                                {BotDifficulty::Normal, 3, 103, 0.65f},
                                                                {BotDifficulty::Easy, 2, 103, 0.28f}}) {
        GameSettings settings;
        settings.difficulty = difficulty, settings.opponentCount = opponents;
        EXPECT_FLOAT_EQ(settings.DifficultyBonusMultiplier(version), bonus);
    }
}

} // namespace rules_test
