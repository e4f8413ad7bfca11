#include "logic/ai/AIState.h"

#include "logic/model/players/PlayerState.h"

std::string AI::UnitStats::ToString() const { return MilitaryStats{defence, attack, movement, range}.ToString(); }

void AIState::Clear() { *this = {}; }

AIState& AIState::Of(const PlayerState& player)
{
    if (!player.aiState) player.aiState = std::make_unique<AIState>();
    return *player.aiState;
}
