/*
 * Creates the tutorial from two different seeds and expects the same match, down to its digest. It
 * then checks the fixed start: seed 0, two players, no currency and no units on the map.
 */
#include "base/SubtractiveRandom.h"
#include "logic/data/RulesFolder.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/bytes/StateDigest.h"

#include <gtest/gtest.h>

/// The first steps are the same for everybody.
TEST(Tutorial, IsOneMatch)
{
    RulesFolder rules("assets/rules");
    QuennoriaDataManager::provider = &rules;
    const auto create = [](int32_t seed) {
        GameSettings settings;
        settings.SetBaseGameMode(GameMode::Tutorial);
        // Three opponents are asked for on purpose of the check below: the tutorial has two
        // players all the same.
        settings.opponentCount = 3;
        PlayerState person;
        person.Id = 1;
        person.tribe = TribeData::Type::Ovaro;
        SubtractiveRandom random(seed);
        return GameStateUtils::CreateLocalGame(VersionManager::GAME_VERSION, settings, std::move(person), &random);
    };
    const GameState match = create(1);
    EXPECT_EQ(StateDigest(match), StateDigest(create(2)));
    EXPECT_EQ(match.Seed, 0);
    // Stops the test here if the count is wrong, before the second player is read.
    ASSERT_EQ(match.PlayerCount(), 2);
    EXPECT_EQ(match.PlayerStates[1].tribe, TribeData::Type::Zaraz);
    for (const PlayerState& player : match.PlayerStates) EXPECT_EQ(player.currency, 0);
    for (const TileData& tile : match.Map.tiles) EXPECT_FALSE(tile.unit);
}
