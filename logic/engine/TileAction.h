#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// An action that is about one tile and nothing else:
///
///     class HideAction : public Action<ActionType::Hide, TileAction> {
///     public:
///         using Action::Action;
///         void Execute(GameState& gameState) override;
///     };
class TileAction : public ActionBase {
public:
    WorldCoordinates Coordinates;

    TileAction() = default;
    TileAction(uint8_t playerId, WorldCoordinates coordinates) : ActionBase(playerId), Coordinates(coordinates) {}

    FIELDS_OF_DERIVED(TileAction, ActionBase, Coordinates)
};
