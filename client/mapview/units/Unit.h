#pragma once

#include "base/Completion.h"
#include "client/mapview/WorldObject.h"
#include "client/mapview/skins/SkinVisualsReference.h"
#include "client/mapview/units/SweatDrops.h"
#include "client/mapview/units/UnitStatusDisplay.h"
#include "logic/model/map/UnitState.h"
#include "stage/motion/Tween.h"

class SegmentConnector;
class UnitLogic;

/// One unit on the map, in the look and colour of its owner. Its UnitLogic knows where it can go and whom it can hit.
class Unit : public Kind<Unit, WorldObject> {
public:
    struct LayerData; // LayerData.h

    Ref<Object> headPositionMarker;
    Ref<Object> spriteContainer; // holds the pictures; hiding it hides the unit
    Ref<SegmentConnector> connector;
    Ref<Object> bubble; // in which some can float
    bool rocks = false; // with each step, as a figure on a stick does; unless it flies or creeps
    FIELDS_OF_DERIVED(Unit, WorldObject, headPositionMarker | Optional(), spriteContainer, connector | Optional(),
                      bubble | Optional(), rocks)

    /// Below the units of the level. The caller gives it state, tile, name and place.
    static Unit& CreateUnit(const UnitData& data, TribeData::Type tribe, SkinType skin);
    void SetState(Held<UnitState> state) { unitState = std::move(state); }
    const UnitState* State() const { return unitState.TryGet(); }

    /// Null, and an error, when the match has no such player.
    PlayerState* Owner() const override;
    WorldCoordinates GetHomeTile() const;
    int Depth() const override { return 0; }
    void SetDepth(int) override {}
    /// Null without one.
    Object* GetBubble() const { return bubble.Get(); }
    /// In the world; of those who have no head, near the top of their pictures.
    Vec2 HeadPosition() const;
    /// Of its pictures, in its own places.
    Vec2 GetSpriteCenter() const;
    bool IsInvisibleForLocalPlayer() const;
    /// It belongs to the player and can still do something this turn.
    bool IsInteractableByPlayer(uint8_t playerId) const;
    std::string ToString() const;

    void UpdateObject() override;
    void UpdateObject(const SkinVisualsTransientData& skinData) override;
    void UpdateStatusDisplay();
    /// Its badge keeps clear of the plates of those behind it.
    void MakeRoomForTowns() const;
    void UpdateHeadScale(bool large);
    void SetVisible(bool visible) override;
    bool GetVisible() const override;
    bool IsSeenAt(Vec2 place) const override;
    void SetAlpha(float alpha);
    void SetOutlineColor(Color color);
    void ShowBubble(bool show);
    void DestroyView() override;

    // ---- What it can do (UnitLogic)

    bool CanAttack(WorldCoordinates target) const;
    bool CanAttackAnything() const;
    bool CanMoveTo(WorldCoordinates target) const;
    bool CanMoveAnywhere() const;

    // ---- While it is selected, the map shows where it can go and who would die

    void OnSelected() override;
    void OnDeselected() override;
    /// After something around it has changed.
    void UpdateSelection();
    void AddOverlay(Tile& tile);
    void AddOverlay(Unit& enemy);
    /// It sweats, for somebody could kill it.
    void ShowDeathIndicator();
    void HideDeathIndicator();

    // ---- Motion (UnitAnimations.cpp, UnitAttacks.cpp). A path begins with its destination and ends where the unit stands. Completions come by
    // the clock, some while the unit still moves; whatever begins then finishes the running motion first.

    void Move(std::span<const WorldCoordinates> path, bool shouldAnimate, const Completion& onComplete);
    void AnimatePathMove(std::span<const WorldCoordinates> path, const Completion& onComplete);
    void Attack(WorldCoordinates target, bool moveToTarget, const Completion& onComplete);
    void AnimateMeleeAttackMovement(const Tile& target, bool moveToTarget, const Completion& onComplete);
    bool IsWalking() const { return moveTween.IsRunning(); }
    /// It walks or lunges, and finds its place by itself.
    bool IsUnderWay() const { return IsWalking() || attackMoveTween.IsRunning() || attackReturnTween.IsRunning(); }
    /// The footsteps of a move to there.
    void PlayMoveSFX(WorldCoordinates to) const;
    /// Dips and springs back, unless it is doing so already.
    void Sway();
    /// The other parts of a long unit sway one after the other: towards its head, or towards its tail.
    void SwayLinked(bool up);
    void FlipUnit(WorldCoordinates from, WorldCoordinates to);
    bool Flipped() const { return object.scale.x < 0; }
    /// The match remembers it, too.
    void SetFlipped(bool flipped);

    void OnDestroyed() override;

private:
    bool IsTownAt(WorldCoordinates step) const;
    void UpdateConnector();
    void UpdateOverlays();
    void ClearOverlays();
    void ShowStatusDisplayDot(bool show);
    bool ShouldShowStatusDot() const;
    void ActivateNeighbourDetectors() const;
    void MoveInternal(std::span<const WorldCoordinates> path, bool shouldAnimate, const Completion& onComplete);
    /// False when that was the end of this view.
    bool FinishMotion();
    void ShowStep(WorldCoordinates from, WorldCoordinates to, float share);
    void EndWalk();
    void ShowWeapon(Tile& target, float flightTime);

    Ref<UnitStatusDisplay> statusDisplay;
    Ref<SweatDrops> sweatDrops;
    Held<UnitState> unitState;
    Ref<SkinVisualsReference> skinVisuals;
    Ref<UnitLogic> unitLogic;
    std::vector<Ref<Tile>> overlayTiles;
    std::vector<Ref<Unit>> overlayUnits;
    Vec2 picturesAtRest; // the place of spriteContainer
    Tween swayTween, moveTween, attackMoveTween, attackReturnTween;
};

namespace UnitExtensions {
/// The view of a unit, or null.
Unit* GetInstance(const UnitState& unit);
} // namespace UnitExtensions
