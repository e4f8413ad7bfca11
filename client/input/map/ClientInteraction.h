#pragma once

#include "base/Enumeration.h"
#include "base/Token.h"
#include "client/core/seams/IMapControl.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Kind.h"

class DamageIndicator;
class TileMark;
struct QuennoriaTouch;

/// Turns what hands do on the map into a selection, and into moves and attacks of the selected unit. A tile or a unit is
/// selected, never both; anybody ends that by raising InputEvents::OnSelectionCleared.
///
/// Mouse, fingers and the pad's cursor tap a tile; the arrows move a mark, and Space taps the marked tile. It stands in the scene
/// of the level, and hears of hands last, when buttons and camera have had their turn.
class ClientInteraction : public Kind<ClientInteraction>, public IMapControl {
public:
    /// What the keys move: the mark on the map, or the choice in the action bar.
    NESTED_ENUMERATION(ButtonInputMode, int32_t, None = 0, Map = 1, Menu = 2);

    static constexpr float AXIS_MOVEMENT_REPEAT_DELAY = 0.3f;

    /// Null while no level is shown.
    static ClientInteraction* Current();

    // ---- The selection (Selection.cpp)

    Tile* SelectedTile() const;
    Unit* SelectedUnit() const;
    void SelectUnit(Unit* unit) override;
    void ClearSelection() override;
    bool TryUpdateSelection(Unit& unit) override;
    bool TryDeselectUnit(Unit& unit) override;
    void UpdateAfterMapRefresh() override;

    // ---- The pointer

    /// Null beside the map.
    static Tile* TileAtScreenPosition(Vec2 position);

    // ---- The keys

    Tile* MarkedTile() const;
    void SetMarkedTile(Tile* tile, bool revealShouldAccountForHUD) override;
    ButtonInputMode GetCurrentButtonInputMode() const;
};
