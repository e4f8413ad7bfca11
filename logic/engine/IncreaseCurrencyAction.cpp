/*
 * Execute throws NotBuilt; ToString passes Source, Amount and Delay, in that order, for {2} to
 * {4}.
 */
#include "logic/engine/IncreaseCurrencyAction.h"

#include "logic/NotBuilt.h"

void IncreaseCurrencyAction::Execute(GameState&) { throw NotBuilt("IncreaseCurrencyAction::Execute"); }

std::string IncreaseCurrencyAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Source: {2}, Amount: {3}, Delay: {4})", Source, Amount, Delay);
}
