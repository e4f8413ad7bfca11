#pragma once

#include "client/mapview/SkinVisualsReference.h"
#include "client/mapview/UnitStatusDisplay.h"
#include "client/mapview/WorldObject.h"
#include "logic/model/UnitState.h"

/// One unit on the map, in the look and colour of its owner.
class Unit : public Kind<Unit, WorldObject> {
public:
    Ref<Object> headPositionMarker;
    Ref<Object> spriteContainer; // holds the pictures; hiding it hides the unit
    FIELDS_OF_DERIVED(Unit, WorldObject, headPositionMarker | Optional(), spriteContainer)

    /// Below the units of the level. The caller gives it state, tile, name and place.
    static Unit& CreateUnit(const UnitData& data, TribeData::Type tribe, SkinType skin);
    void SetState(Held<UnitState> state) { unitState = std::move(state); }
    const UnitState* State() const { return unitState.TryGet(); }

    /// Null, and an error, when the match has no such player.
    PlayerState* Owner() const override;
    int Depth() const override { return 0; }
    void SetDepth(int) override {}
    void UpdateObject() override;
    void UpdateObject(const SkinVisualsTransientData& skinData) override;
    void SetVisible(bool visible) override;
    bool GetVisible() const override;
    void SetOutlineColor(Color color);
    void DestroyView() override;
    bool IsInvisibleForLocalPlayer() const;
    /// It belongs to the player and can still do something this turn.
    bool IsInteractableByPlayer(uint8_t playerId) const;

    void UpdateStatusDisplay();

    void OnDestroyed() override;

private:
    Ref<UnitStatusDisplay> statusDisplay;
    Held<UnitState> unitState;
    Ref<SkinVisualsReference> skinVisuals;
};

namespace UnitExtensions {
/// The view of a unit, or null.
Unit* GetInstance(const UnitState& unit);
} // namespace UnitExtensions
