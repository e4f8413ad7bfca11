/*
 * Gives players stars, score, technologies and the tasks that come with them. LearnTech records a
 * technology, takes its price, books its score through an action or directly through AddScore, and
 * passes unlocked tasks to EnableTask. Pushed actions take effect later, and the last one pushed
 * runs first.
 */
#include "logic/data/GameLogicData.h"
#include "logic/match/GameOverAction.h"
#include "logic/model/GameState.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/EnableTaskAction.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

namespace ActionUtils {

void AddScore(GameState& gameState, PlayerState& player, int32_t score)
{
    player.score += static_cast<uint32_t>(score);
    const int32_t limit = gameState.Settings.rules.ScoreLimit;
    // A limit below 1 means there is none. Testing that first keeps a negative limit from becoming
    // a huge number in the unsigned comparison.
    if (limit < 1 || player.score < static_cast<uint32_t>(limit) || gameState.CurrentState != GameState::State::Started) return;
    GameOverAction::PushIfDecided(gameState, player.Id);
}

void PayOut(GameState& gameState, uint8_t playerId, WorldCoordinates source, int32_t stars)
{
    using Increase = IncreaseCurrencyAction;
    // Three stars become three actions of one star with delays of 40, 40 and 190, the last pushed
    // being the slow one. Zero or less pushes nothing.
    for (int32_t left = stars; left > 0; --left) {
        const int32_t pause = left == 1 ? Increase::ADDITIONAL_DELAY_MILLISECONDS : 0; // this one runs first
        PushAction<Increase>(gameState, playerId, source, Increase::DEFAULT_DELAY_MILLISECONDS + pause);
    }
}

void ResetPacifistTask(const PlayerState& player)
{
    if (TaskBase* pacifist = GameState::TryGetTask(player, TaskData::Type::Pacifist)) pacifist->Reset();
}

void RemoveScore(PlayerState& player, int32_t score) { player.score -= static_cast<uint32_t>(score); }

void LearnTech(GameState& gameState, PlayerState& player, TechData::Type type, int32_t cost, bool shouldUseActions)
{
    // A technology the player already has ends the call here, before price and score are booked a
    // second time.
    if (!ArrayExtensions::AddOnce(player.availableTech, type)) return;
    player.SetCurrency(player.Currency() - cost);
    const auto score = static_cast<int32_t>(ScoreSheet::GetTechScore(gameState, type));
    if (shouldUseActions)
        PushAction<IncreaseScoreAction>(gameState, player.Id, score, player.startTile, 0);
    else
        AddScore(gameState, player, score);

    if (const TechData* tech = gameState.GetGameLogicData().TryGetData(type)) {
        for (const TaskData* task : tech->taskUnlocks)
            if (task) EnableTask(gameState, player, task->type());
        if (ArrayExtensions::Contains(tech->abilityUnlocks, PlayerAbility::Type::CapitalVision))
            TryRevealAllCapitals(gameState, player);
    }
    gameState.CheckTask(player, TaskData::Type::Genius);
}

void EnableTask(GameState& gameState, const PlayerState& player, TaskData::Type type)
{
    // Two pushes can happen before either action runs, so EnableTaskAction looks for the task
    // again.
    if (!GameState::TryGetTask(player, type)) PushAction<EnableTaskAction>(gameState, player.Id, type);
}

} // namespace ActionUtils
