/*
 * Lets a unit take a city or village. Validate makes sure of the tile, the city, the unit and its
 * owner before it asks whether the unit can capture. Execute exhausts the unit and changes the
 * aggression between the players at once, while the capture and its consequences are pushed as
 * actions, the last of which runs first.
 */
#include "logic/commands/CaptureCommand.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/city/CaptureCityAction.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/unit/RevealAction.h"

CommandError CaptureCommand::Validate(const GameState& gameState) const
{
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile) return VALIDATION_ERROR_MISSING_TILE;
    if (!tile->HasImprovement(ImprovementData::Type::City)) return VALIDATION_ERROR_MISSING_CITY;
    const UnitState* unit = gameState.TryGetUnit(UnitId);
    if (!unit) return VALIDATION_ERROR_UNIT_MISSING;
    if (unit->owner != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    if (!UnitDataExtensions::CanCapture(*unit, gameState, *tile, false, true)) return VALIDATION_ERROR_CANT_CAPTURE;
    return {};
}

/// The robbed one takes it badly, and so does everybody who sees it and likes the robbed one.
static void AngerPlayers(GameState& gameState, PlayerState& player, const TileData& city)
{
    using namespace PlayerExtensions;
    const int32_t level = city.improvement->level;
    if (PlayerState* oldOwner = gameState.TryGetPlayer(city.owner)) {
        RemoveNonagression(*oldOwner, player.Id);
        // Losing a city of level 3 adds 3 * 1000 + 5000 = 8000.
        ModifyAggression(*oldOwner, player.Id, level * 1000 + 5000);
    }
    const int32_t ownAggression = GetAggression(player, city.owner, gameState);
    // The captor's own aggression towards the old owner sets the amount: at 400 each witness gets
    // (1000 - 400) / 2 = 300, at 1000 nothing, and above that the witness is calmed.
    for (PlayerState& witness : gameState.PlayerStates)
        if (city.GetExplored(witness.Id)) ModifyAggression(witness, player.Id, (1000 - ownAggression) / 2);
    // A captor who was angry enough cools down: a city of level 2 gives -666 - 1665 = -2331.
    if (ownAggression > 1000) ModifyAggression(player, city.owner, -333 * level - 1665);
}

void CaptureCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!tile || !tile->improvement || !player) return;
    UnitState* unit = gameState.TryGetUnit(UnitId);
    // A missing unit does not stop the capture; it only leaves nobody to exhaust or reveal.
    if (unit) unit->MakeExhauseted(gameState);

    const uint8_t oldOwner = tile->owner; // 0 for a village
    if (oldOwner != 0) AngerPlayers(gameState, *player, *tile);
    // Pushed first to run last: the capture comes first, then the routes, then the connections, so
    // that both work on the city after it was taken.
    PushAction<UpdateCityConnectionsAction>(gameState, PlayerId, std::vector<uint8_t>{PlayerId, oldOwner});
    PushAction<UpdateRoutesAction>(gameState, PlayerId);
    PushAction<CaptureCityAction>(gameState, PlayerId, Coordinates, oldOwner);
    // Runs before the capture, as it is pushed last.
    if (unit && unit->HasEffect(UnitEffect::Invisible)) PushAction<RevealAction>(gameState, PlayerId, Coordinates, false);
}

std::string CaptureCommand::ToString() const
{
    return Text("{0} (PlayerId: {1}, UnitId: {2}, Coordinates: {3})", UnitId, Coordinates);
}
