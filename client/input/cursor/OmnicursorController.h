#pragma once

#include "base/Enumeration.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Object.h"

#include <optional>
#include <vector>

class Box;
class Tile;
struct ISelectableContainer;
namespace SnapSearch {
struct Found;
}

/// Inherited by components that want to hear when the pad's cursor settles on their object.
struct IOmnicursorAffixCallback {
    virtual void OnOmnicursorAffixToObject() = 0;
};

/// The cursor of a pad. While the stick moves it, it looks ahead for a control or a tile and affixes itself to that; when the
/// stick is let go, it glides there. On the map the cross steps from tile to tile. To everybody else it is a mouse.
///
/// There is one, QuennoriaInput::Omnicursor(). Whoever opens something puts it on the control that most people want:
///
///     QuennoriaInput::Omnicursor().AffixToUIElement(ok->object.Get<Box>());
class OmnicursorController {
public:
    NESTED_ENUMERATION(AffixMode, int32_t, ScreenCanvas = 0, Tile = 2);
    struct AffixState {
        Ref<Object> Transform; // empty: nothing
        AffixMode Mode = AffixMode::ScreenCanvas;
    };

    static constexpr float stickThreshold = 5; // the squared speed from which it moves

    bool EnableTileSnapping = true; // not in replays

    OmnicursorController();
    ~OmnicursorController();

    bool IsPrimaryButtonDown() const, IsPrimaryButtonUp() const, IsPrimaryButtonHeld() const;
    /// Where it is seen, and where it points: at the middle of what it is affixed to.
    Vec2 Position() const { return position; }
    Vec2 SimulatedMousePosition() const { return simulatedMousePosition; }
    const AffixState& CurrentAffix() const { return currentAffix; }

    void AffixToUIElement(Box* element);
    void AffixToTile(const Tile& tile);
    /// The pad has been taken up. On the map it begins where the mouse or the mark of keys was left, and elsewhere on what Accept
    /// would press.
    void TakeUp(Vec2 mouse);
    /// It lets go of everything.
    void OverrideToPosition(Vec2 position);
    /// Back to the tile that it was on last; false when there is none, or something lies over the map.
    bool RestoreTileAffix();
    /// On which it rests; or null.
    Tile* AffixedTile() const;
    bool IsCursorAffixedToChildOf(const Object& parent) const;
    /// Something lies over the map that keeps hands off it.
    static bool IsOverlayActive();

    /// Once in a frame, before the interface hears of the pointer.
    void UpdateControllerOverridePosition();

private:
    /// As long as these stay the same, a search that found nothing finds nothing.
    struct Surroundings {
        Vec2 place;
        Rect view;
        size_t graphics = 0;
        bool operator==(const Surroundings&) const = default;
    };

    /// What lies in front; a popup comes again and again.
    struct Front {
        const ISelectableContainer* container = nullptr;
        uint32_t showing = 0;
        bool operator==(const Front&) const = default;
    };

    static Front CurrentFront();
    void FollowFront();
    bool IsInFront() const;
    Vec2 ReadDirection();
    bool StepToNeighbour(Vec2 cross);
    void Move(Vec2 direction);
    void BeginMoving(float speed);
    void SnapInDirection(Vec2 direction);
    Box* FindNextRow(Vec2 direction) const;
    void Rest();
    void AnnounceAffix();
    void FollowAffix();
    void SnapByDistance();
    void AffixTo(const SnapSearch::Found& found);
    Box* AffixedControl() const;
    bool SnapsToTiles() const;
    bool IsClicking() const { return IsPrimaryButtonHeld() || IsPrimaryButtonUp(); }
    static void InvokeAffixCallback(Box& element);
    void OnQuickActionsOpen(WorldCoordinates, bool open) { quickActionsOpen = open; }

    Vec2 position, simulatedMousePosition;
    Vec2 smoothedDirection;
    float smoothedSpeed = 0;
    float controllerSpeedup = 1; // grows to 2 while it moves
    bool wasControllerMoving = false;
    Vec2 idleSnapStartPosition;
    double idleSnapStartTime = 0;
    std::vector<Ref<Object>> excluded; // what lay under it when it began to move
    bool quickActionsOpen = false;
    Ref<Object> lastTileAffix;
    AffixState currentAffix;
    std::optional<Surroundings> searchedInVain;
    Front front;
    AffixState affixOnMap; // while something else lies in front
};
