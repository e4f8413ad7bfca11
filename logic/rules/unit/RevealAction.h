#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The hidden unit on a tile becomes visible to all.
class RevealAction : public Action<ActionType::Reveal> {
public:
    WorldCoordinates Coordinates;                                 // of the hidden unit
    WorldCoordinates Origin = WorldCoordinates::NULL_COORDINATES; // of the unit that found it
    bool showRevealPopup = false;

    RevealAction() = default;
    RevealAction(uint8_t playerId, WorldCoordinates coordinates, bool showRevealPopup)
        : Action(playerId), Coordinates(coordinates), showRevealPopup(showRevealPopup)
    {}
    RevealAction(uint8_t playerId, WorldCoordinates coordinates, WorldCoordinates origin, bool showRevealPopup)
        : Action(playerId), Coordinates(coordinates), Origin(origin), showRevealPopup(showRevealPopup)
    {}

    FIELDS_OF_DERIVED(RevealAction, ActionBase, Coordinates, Origin | Since{VersionManager::REFACTOR_VERSION},
                      showRevealPopup | Since{VersionManager::SUMMER24_BUG_CLEANUP})

    void Execute(GameState& gameState) override;
};
