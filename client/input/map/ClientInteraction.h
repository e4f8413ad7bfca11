#pragma once

#include "base/Token.h"
#include "client/core/seams/IMapControl.h"
#include "client/ui/screens/UINavigationManager.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Kind.h"

class DamageIndicator;
class Group;
class InteractionBar;
class TileMark;
struct IMatchView;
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
    using NavigationType = UINavigationManager::NavigationType;

    static constexpr float AXIS_MOVEMENT_REPEAT_DELAY = 0.3f;

    Ref<TileMark> tileMark;
    Ref<DamageIndicator> damageIndicator, retaliationDamageIndicator;
    Ref<Group> bubbles;      // they give way to those two, which would lie behind them
    float hoverDelay = 0.5f; // so long the pointer rests on an enemy before it shows what a fight would cost
    FIELDS_OF(ClientInteraction, tileMark, damageIndicator, retaliationDamageIndicator, bubbles, hoverDelay)

    /// Null while no level is shown.
    static ClientInteraction* Current() { return dynamic_cast<ClientInteraction*>(&Plugged()); }

    /// Null without a HUD.
    static InteractionBar* GetInteractionBar();
    /// Whoever comes next at a shared device is not shown where the last player was.
    void LetGo();

    // ---- What is selected, and what a tap makes of it (Selection.cpp)

    static bool HasSelection() { return Current() && (Current()->selectedTile || Current()->selectedUnit); }
    Tile* SelectedTile() const { return selectedTile.Get(); }
    Unit* SelectedUnit() const { return selectedUnit.Get(); }
    void SelectUnit(Unit* unit) override;
    void Reselect(Unit& unit) override;
    void ClearSelection() override;
    bool TryUpdateSelection(Unit& unit) override;
    bool TryDeselectUnit(Unit& unit) override;
    void UpdateAfterMapRefresh() override;

    // ---- The pointer (Taps.cpp)

    /// What the eye sees there: the middle of a ring, people (the selected one last), the rest of a ring, towns, and the ground.
    /// A tile that is selected already counts as ground, so the next tap gets what it hides. Null beside the map.
    static Tile* TileAtScreenPosition(Vec2 position);
    /// Whose damage is shown; or null.
    Unit* HoveredUnit() const { return hoveredUnit.Get(); }

    // ---- The keys (Keys.cpp)

    Tile* MarkedTile() const override { return markedTile.Get(); }
    Tile* TileToMark() const override;
    bool HasKeys() const override { return currentNavigationType == NavigationType::Buttons; }
    void SetMarkedTile(Tile* tile, bool revealShouldAccountForHUD) override;
    void ChangeUINavigationType(NavigationType type);
    ButtonInputMode GetCurrentButtonInputMode() const { return buttonInputMode; }
    void ChangeButtonInputMode(ButtonInputMode mode);
    /// Menu where there are buttons, unless the selected unit has something to do on the map.
    ButtonInputMode GetSuitableButtonInputMode() const;
    /// How many things could be built on the marked tile, now or with more knowledge.
    int GetImprovementTotal() const;

    void OnEnabled() override;
    void OnDisabled() override;
    void Update() override;

private:
    static IMapControl& Plugged();
    static IMatchView& Match();
    static bool IsLocalTurn();
    static void Reveal(const Tile* tile, bool shouldAccountForHUD);
    void RevealSelected(const Tile& tile) const;

    void SelectTile(Tile& tile);
    bool TryOrder(const Tile& target);
    void ValidateMove(const Unit& unit, const Tile& target);
    void SendMove(uint32_t unitId, WorldCoordinates target, bool isConfirmed);
    void DeselectUnit();
    void DeselectTile();
    void OnSelectionCleared();
    void OnSelectNextUnit(uint8_t playerId);
    void OnTurnStarted();

    void UpdatePointer();
    void NoteMissedTaps(bool isHeard);
    void UpdateTouch(const QuennoriaTouch& touch);
    void UpdateHover(Tile* tile);
    void StartHoverUnit(Unit& unit);
    void StopHoverUnit();
    void ShowBubbles(bool show);
    void OnPress(Tile* tile);
    void CountPress(Tile& tile);

    static void UpdateShortcuts();
    void UpdateNavigation();
    void FollowCamera();
    void UpdateKeySelection();
    void UpdateKeyMovement();

    Ref<Tile> markedTile, currentTile; // where the keys are, and where the pointer is
    Ref<Tile> selectedTile;
    Ref<Unit> selectedUnit, hoveredUnit;
    Ref<Unit> reachedFor; // one of the player's own, while the map hears no tap
    Ref<Tile> missedTile; // by a tap that got what has come to lie over it; null beside the map
    std::optional<double> missTime;
    WorldCoordinates selectedUnitCoordinates = WorldCoordinates::NULL_COORDINATES;
    Ref<Tile> lastTileClick;
    int32_t consecutiveClicks = 0;
    int64_t lastClickedFrame = 0;
    size_t lastSelectedUnitIndex = 0;
    uint32_t selectionCount = 0;
    Vec2 previousMousePosition;
    std::optional<double> lastAxisMovementTime; // none: the next arrow moves the mark at once
    NavigationType currentNavigationType = NavigationType::Mouse;
    ButtonInputMode buttonInputMode = ButtonInputMode::Map;
    Token plug;
};
