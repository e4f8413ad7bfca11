/*
 * Execute throws NotBuilt; ToString puts Amount before Source, the reverse of
 * IncreaseCurrencyAction, so keep arguments and labels in step.
 */
#include "logic/engine/IncreaseScoreAction.h"

#include "logic/NotBuilt.h"

void IncreaseScoreAction::Execute(GameState&) { throw NotBuilt("IncreaseScoreAction::Execute"); }

std::string IncreaseScoreAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Amount: {2}, Source: {3}, Delay: {4})", Amount, Source, Delay);
}
