#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A spy enters a city of another player and is seen no more.
class InfiltrateAction : public Action<ActionType::Infiltrate> {
public:
    WorldCoordinates Target;

    // Not in the bytes.
    WorldCoordinates Origin;

    InfiltrateAction() = default;
    InfiltrateAction(uint8_t playerId, WorldCoordinates origin, WorldCoordinates target)
        : Action(playerId), Target(target), Origin(origin)
    {}

    FIELDS_OF_DERIVED(InfiltrateAction, ActionBase, Target)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
    void Serialize(ByteWriter& writer, int32_t version) const override;
    void Deserialize(ByteReader& reader, int32_t version) override;
};
