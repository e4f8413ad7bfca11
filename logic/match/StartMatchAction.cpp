#include "logic/match/StartMatchAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/rules/tile/ImprovementLevelUpAction.h"

namespace {

/// Enough for two harvests and a warrior, whatever these cost one day: with less a newcomer is stuck in the first turn.
int32_t GetTutorialStars(const GameLogicData& data)
{
    constexpr int32_t USUAL = 6;
    const ImprovementData* harvest = data.TryGetData(ImprovementData::Type::HarvestFruit);
    const UnitData* warrior = data.TryGetData(UnitData::Type::Warrior);
    return harvest && warrior ? std::max(USUAL, 2 * harvest->cost + warrior->cost) : USUAL;
}

void LearnStartingTech(GameState& gameState, PlayerState& player, const TribeData& tribe)
{
    for (const TechData* tech : tribe.startingTech)
        if (tech) ActionUtils::LearnTech(gameState, player, tech->type(), 0, false);
}

/// Of NAVAL_1 alone: the lighthouses grow, and nothing else comes of them.
void FindLighthousesV99(GameState& gameState)
{
    for (const TileData& tile : gameState.Map.tiles) {
        if (!ExploreLightHouseTask::EvaluateTile(tile, gameState)) continue;
        for (const uint8_t explorer : tile.explorers) {
            const PlayerState* player = gameState.TryGetPlayer(explorer);
            if (!player) continue;
            ActionUtils::EnableTask(gameState, *player, TaskData::Type::ExploreLighthouses);
            PushAction<ImprovementLevelUpAction>(gameState, player->Id, tile.coordinates);
            gameState.CheckTask(*player, TaskData::Type::ExploreLighthouses);
        }
    }
}

} // namespace

void StartMatchAction::Execute(GameState& gameState)
{
    for (PlayerState& player : gameState.PlayerStates) {
        if (const TribeData* tribe = gameState.GetGameLogicData().TryGetData(player.tribe)) {
            if (tribe->startingTech.empty()) continue; // such a tribe gets nothing else either
            LearnStartingTech(gameState, player, *tribe);
        }
        if (gameState.Settings.rulesGameMode == GameMode::Tutorial)
            PushAction<IncreaseCurrencyAction>(gameState, player.Id, player.startTile,
                                               GetTutorialStars(gameState.GetGameLogicData()),
                                               IncreaseCurrencyAction::DEFAULT_DELAY_MILLISECONDS);
        // Since then a lighthouse in sight at the start counts.
        if (gameState.Version < VersionManager::NAVAL_2) continue;
        const WorldCoordinates lighthouse = ExploreLightHouseTask::TryGetFirstDiscoveredLighthouseTile(player.Id, gameState);
        if (lighthouse != WorldCoordinates::NULL_COORDINATES) ActionUtils::OnRevealLighthouseTile(gameState, player, lighthouse);
    }
    gameState.CurrentState = GameState::State::Started;
    // The first version with lighthouses had its own way.
    if (gameState.Version == VersionManager::NAVAL_1) FindLighthousesV99(gameState);
}
