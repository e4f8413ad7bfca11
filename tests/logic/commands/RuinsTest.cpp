/*
 * Asks which reward a ruin holds for player 1 on maps of a single terrain with one city in the
 * last row. The tests change what the player knows or has explored, or what stands near the place,
 * and then ask again for the same tile, so that a different answer stems from that change. The
 * command is not executed here, and just its static choice of reward is read. The abilities of a
 * tribe are the one thing changed outside the match, and they have to be put back.
 */
#include "logic/commands/ExamineRuinsCommand.h"
#include "tests/support/TestMatch.h"

namespace ruins_test {

/// The reward of a ruin on that tile of a map of one kind of land.
RuinsReward Reward(TestMatch& match, WorldCoordinates place)
{
    return ExamineRuinsCommand::GetRuinsReward(match, 1, match.Tile(place.x, place.y));
}

// Gives nine rows of nine tiles. The first word of the last row is cut off and replaced, so that
// the city of player 1 stands at (0, 8) whatever the terrain is.
TestMatch Land(std::string_view terrain)
{
    std::string row;
    for (int32_t x = 0; x < 9; ++x) row += Format("{0} ", terrain);
    std::vector<std::string> rows(9, row);
    rows[8] = "f1/city " + row.substr(row.find(' ') + 1);
    return TestMatch(rows);
}

TEST(Ruins, HoldWhatTheirPlaceSays)
{
    using enum RuinsReward;
    TestMatch match = Land("f");
    match.Player(1).availableTech = {TechData::Type::Basic,   TechData::Type::Riding,  TechData::Type::Roads,
                                     TechData::Type::Hunting, TechData::Type::Archery, TechData::Type::Mathematics,
                                     TechData::Type::Fishing};
    EXPECT_EQ(Reward(match, {3, 4}), Swordsman); // of treasure, people and a fighter
    // Same player and same knowledge as for (3, 4): the place alone makes the difference.
    EXPECT_EQ(Reward(match, {7, 7}), PopulationGrowth);
    match.Player(1).availableTech = {TechData::Type::Basic};
    EXPECT_EQ(Reward(match, {3, 4}), FreeTech); // there is also something to learn
    EXPECT_EQ(Reward(match, {7, 7}), Resources);
    // One hidden tile far from neither place is enough to change both answers.
    match.Tile(5, 6).SetExplored(1, false);
    EXPECT_EQ(Reward(match, {3, 4}), Explorer); // and something to discover
    EXPECT_EQ(Reward(match, {7, 7}), FreeTech);
}

TEST(Ruins, GiveShipsOnlyToThoseWhoSail)
{
    using enum RuinsReward;
    // The reward depends on the place, so the whole map is searched: a single tile without a ship
    // would prove nothing.
    const auto findsShip = [](std::vector<TechData::Type> tech) {
        TestMatch match = Land("o");
        match.Player(1).availableTech = std::move(tech);
        bool found = false;
        for (const TileData& tile : match.Map.tiles) found |= Reward(match, tile.coordinates) == Battleship;
        return found;
    };
    EXPECT_FALSE(findsShip({TechData::Type::Basic}));
    EXPECT_TRUE(findsShip({TechData::Type::Basic, TechData::Type::Fishing}));
}

TEST(Ruins, LetLostCitiesRiseForThoseWhoLiveInTheSea)
{
    TestMatch match = Land("o");
    const WorldCoordinates place(4, 4);
    EXPECT_NE(Reward(match, place), RuinsReward::City);
    // No tribe of the small world does, so one learns it for a moment.
    auto& abilities = const_cast<TribeData&>(match.GetGameLogicData().GetTribeData(TribeData::Type::Ovaro)).tribeAbilities;
    // This list belongs to the rules that other matches read too. The maps built below therefore
    // see the ability as well, and it must be removed at the end.
    abilities.push_back(TribeAbility::Type::Flooded);
    EXPECT_EQ(Reward(match, place), RuinsReward::City);
    EXPECT_NE(Reward(match, {0, 4}), RuinsReward::City) << "at the edge";
    // True if (4, 4) still holds the city after one change at (x, 4) of a fresh map.
    const auto isLostWith = [&](const std::function<void(TileData&)>& change, int32_t x) {
        TestMatch changed = Land("o");
        change(changed.Tile(x, 4));
        return Reward(changed, place) == RuinsReward::City;
    };
    const auto standsA = [](ImprovementData::Type type) {
        return [type](TileData& tile) { tile.improvement.emplace().type = type; };
    };
    EXPECT_TRUE(isLostWith(standsA(ImprovementData::Type::Ruin), 4)) << "itself";
    // A ruin two tiles away prevents the city, and so does a city at x = 2. At x = 1, three tiles
    // away, a city no longer matters.
    EXPECT_FALSE(isLostWith(standsA(ImprovementData::Type::Ruin), 6));
    EXPECT_FALSE(isLostWith(standsA(ImprovementData::Type::City), 2));
    EXPECT_TRUE(isLostWith(standsA(ImprovementData::Type::City), 1));
    // The place itself must belong to nobody and must not be shallow water.
    EXPECT_FALSE(isLostWith([](TileData& tile) { tile.owner = 1; }, 4));
    EXPECT_FALSE(isLostWith([](TileData& tile) { tile.terrain = TerrainData::Type::Water; }, 4));
    abilities.pop_back();
}

} // namespace ruins_test
