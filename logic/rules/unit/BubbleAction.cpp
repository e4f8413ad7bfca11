/*
 * Sets or clears the Bubble effect on one unit; an unknown id changes nothing.
 */
#include "logic/rules/unit/BubbleAction.h"

#include "logic/model/GameState.h"

void BubbleAction::Execute(GameState& gameState)
{
    UnitState* unit = gameState.TryGetUnit(UnitId);
    if (!unit) return;
    if (AddBubble)
        unit->AddEffect(UnitEffect::Bubble);
    else
        unit->RemoveEffect(UnitEffect::Bubble);
}
