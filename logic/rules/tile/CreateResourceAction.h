/*
 * Carries the type of a resource, its place and the reason it appears. The reason changes nothing
 * in what Execute does to the tile.
 */
#pragma once

#include "logic/data/ResourceData.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A resource appears on a tile.
class CreateResourceAction : public Action<ActionType::CreateResource> {
public:
    NESTED_ENUMERATION(CreateReason, int32_t, None = 0, Attract = 1);

    ResourceData::Type Type = ResourceData::Type::None;
    WorldCoordinates Coordinates;
    CreateReason Reason = CreateReason::None;

    CreateResourceAction() = default;
    CreateResourceAction(uint8_t playerId, ResourceData::Type type, WorldCoordinates coordinates, CreateReason reason)
        : Action(playerId), Type(type), Coordinates(coordinates), Reason(reason)
    {}

    // Type and Reason go into the bytes with 16 bits each, although CreateReason is 32 bits wide.
    // New values have to fit in the smaller size.
    FIELDS_OF_DERIVED(CreateResourceAction, ActionBase, Type | As<uint16_t>(), Coordinates, Reason | As<uint16_t>())

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
