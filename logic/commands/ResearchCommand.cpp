/*
 * Lets a player research a technology that can be unlocked now and that the player can pay for.
 * Execute only fixes the price and leaves the change itself to ResearchAction.
 */
#include "logic/commands/ResearchCommand.h"

#include "logic/commands/CommandValidation.h"
#include "logic/data/DataExtensions.h"
#include "logic/model/GameState.h"
#include "logic/rules/player/ResearchAction.h"

CommandError ResearchCommand::Validate(const GameState& gameState) const
{
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!player) return VALIDATION_ERROR_MISSING_PLAYER;
    const GameLogicData& data = gameState.GetGameLogicData();
    const TechData* tech = data.TryGetData(Type);
    if (!tech) return VALIDATION_ERROR_MISSING_TECH_DATA;
    // The list depends on what the player has so far, so a technology that is not in it yet is
    // refused even if there is money for it.
    if (!DataExtensions::Contains(data.GetUnlockableTech(player), Type)) return VALIDATION_ERROR_TECH_NOT_UNLOCKABLE;
    if (!CommandValidation::CanAfford(*player, gameState, *tech)) return VALIDATION_ERROR_CANT_AFFORD;
    return {};
}

void ResearchCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    const GameLogicData& data = gameState.GetGameLogicData();
    const TechData* tech = data.TryGetData(Type);
    // The price comes from the same GetTechPrice that CanAfford asks, and is handed over so that
    // the action need not work it out.
    if (player && tech) PushAction<ResearchAction>(gameState, PlayerId, Type, data.GetTechPrice(tech, player, gameState));
}

std::string ResearchCommand::ToString() const { return Text("{0} (PlayerId: {1}, Type: {2})", Type); }
