/*
 * Decides whether a player may open an embassy with another and pushes the actions for it.
 * Validate only reads the state; the payment and the embassy itself are left to
 * EstablishEmbassyAction.
 */
#include "logic/diplomacy/EstablishEmbassyCommand.h"

#include "logic/commands/CommandValidation.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/EstablishEmbassyAction.h"
#include "logic/diplomacy/MeetAction.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

CommandError EstablishEmbassyCommand::Validate(const GameState& gameState) const
{
    using namespace PlayerDiplomacyExtensions;
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    const PlayerState* opponent = gameState.TryGetPlayer(OpponentId);
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    // The tile has to show something of the opponent, a city or a unit; it need not be the
    // capital.
    if (!player || !opponent || !tile || !CommandValidation::ContainsOpponentCityOrUnit(*tile, PlayerId, OpponentId))
        return VALIDATION_ERROR_INVALID_DIPLOMACY_TARGET;
    const GameLogicData& data = gameState.GetGameLogicData();
    // The order decides which error is told: whoever lacks both the money and the ability hears
    // about the money.
    if (!CommandValidation::CanAfford(*player, data.GetDiplomacyData().embassyCost)) return VALIDATION_ERROR_CANT_AFFORD;
    if (!data.IsUnlocked(PlayerAbility::Type::Embassy, player)) return VALIDATION_ERROR_NOT_UNLOCKED;
    // War stands in the way only before DIPLOMACY_VERSION_2; from then on it is not asked about.
    const bool isHostile = gameState.Version < VersionManager::DIPLOMACY_VERSION_2 && HasWarWith(*opponent, *player, gameState);
    // There is one embassy per host, and a host who has lost their own capital cannot take one in.
    if (isHostile || HasEmbassyWith(*player, *opponent) || !PlayerExtensions::OwnsTheirCapital(*opponent, gameState))
        return VALIDATION_ERROR_INVALID_DIPLOMACY_STATE;
    return {};
}

void EstablishEmbassyCommand::Execute(GameState& gameState) const
{
    PushAction<EstablishEmbassyAction>(gameState, PlayerId, OpponentId);
    // Needed for the place of the meeting, the host's startTile. The host is the one who meets, so
    // OpponentId goes first.
    const PlayerState* opponent = gameState.TryGetPlayer(OpponentId);
    // Since then the host meets whoever moves in.
    if (opponent && gameState.Version >= VersionManager::SUMMER24_BUG_CLEANUP)
        PushAction<MeetAction>(gameState, OpponentId, PlayerId, opponent->startTile);
}
