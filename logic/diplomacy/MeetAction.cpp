/*
 * Records the first meeting of two players on the side of the one who met, and pays that player by
 * the score of the other. Validity rests on the other not being known yet, and execution then
 * makes it known, so a second meeting waiting on the stack is dropped.
 */
#include "logic/diplomacy/MeetAction.h"

#include "logic/ai/OpinionManager.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"

#include <cmath>

bool MeetAction::IsValid(const GameState& gameState) const
{
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    return player && !PlayerExtensions::KnowsPlayer(*player, OtherPlayerId);
}

int32_t MeetAction::GetReward(const GameState& gameState) const
{
    const uint32_t score = gameState.GetPlayer(OtherPlayerId).score;
    // Each started thousand counts as one, up to 5. A score of 2500 gives 3: that pays 2 * 3 + 1 =
    // 7 from DIPLOMACY_VERSION_5 on, and 3 * 3 = 9 before it with the default multiplier. A score
    // of 0 pays 1 or 0.
    const auto greatness = static_cast<int32_t>(std::ceil(std::min(static_cast<float>(score) / 1000.f, 5.f)));
    return gameState.Version >= VersionManager::DIPLOMACY_VERSION_5 ? 2 * greatness + 1
                                                                    : std::min(greatness, 4) * RewardMultiplier;
}

void MeetAction::Execute(GameState& gameState)
{
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    PlayerState* other = gameState.TryGetPlayer(OtherPlayerId);
    if (!player || !other) return;
    ActionUtils::TryRevealCapital(gameState, *player, *other);
    // Nothing here looks for duplicates; IsValid keeps them out.
    player->knownPlayers.push_back(OtherPlayerId);
    PlayerDiplomacyExtensions::GetRelation(*player, OtherPlayerId).FirstMeet = static_cast<int32_t>(gameState.CurrentTurn);
    player->opinions->UpdateOpinions(gameState, *player);
    if (gameState.Settings.rulesGameMode != GameMode::Domination) {
        PlayerExtensions::ModifyAggression(*player, OtherPlayerId, -1000);
        PlayerExtensions::ModifyAggression(*other, PlayerId, -1000);
    }
    PushAction<IncreaseCurrencyAction>(gameState, PlayerId, Coordinates, GetReward(gameState),
                                       IncreaseCurrencyAction::DEFAULT_DELAY_MILLISECONDS);
}

std::string MeetAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, OtherPlayerId: {2}, Coordinates: {3})", OtherPlayerId, Coordinates);
}
