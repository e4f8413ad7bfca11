#include "logic/data/GameLogicData.h"
#include "logic/data/RulesFolder.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/unit/ScoutMoveAction.h"

// By the rules that players get, so the whole program is about those.

namespace tutorial_test {

/// The first lessons are to harvest fruit, to hunt, and to follow an explorer to a village.
TEST(TutorialTest, HasWhatItTeaches)
{
    RulesFolder rules("assets/rules");
    QuennoriaDataManager::provider = &rules;
    GameSettings settings;
    settings.SetBaseGameMode(GameMode::Tutorial);
    settings.mapPreset = MapPreset::Lakes;
    settings.opponentCount = 1;
    PlayerState learner;
    learner.Id = 1;
    learner.tribe = TribeData::Type::Zizerazo;
    GameState match = GameStateUtils::CreateLocalGame(VersionManager::GAME_VERSION, settings, std::move(learner));

    const WorldCoordinates start = match.PlayerStates[0].startTile;
    const auto count = [&](ResourceData::Type type) {
        return std::ranges::count_if(MapDataExtensions::GetTileNeighbors(match.Map, start),
                                     [&](const TileData* tile) { return tile->HasResource(type); });
    };
    EXPECT_GE(count(ResourceData::Type::Fruit), 2);
    EXPECT_GE(count(ResourceData::Type::Game), 1);

    const WorldCoordinates village = MapDataExtensions::ClosestCity(match.Map, start, PlayerState::NO_PLAYER_ID);
    WorldCoordinates explorer = start;
    for (int32_t steps = 0; steps < 5 && explorer != village; ++steps) {
        ScoutMoveAction step(1, 1, 15, 0, explorer, {}, ScoutMoveAction::ScoutBehaviourType::GoToNearestVillage);
        step.Execute(match);
        explorer = step.To;
    }
    EXPECT_EQ(explorer, village);
}

} // namespace tutorial_test
