#pragma once

#include "base/Event.h"

#include <cstdint>

class Box;
class Building;
class Tile;
class Unit;
enum class Buttons : int32_t;   // InputManager's
enum class InputType : int32_t; // InputManager's

/// What the player points at and presses: selection on the map, logical buttons, the cursor of a gamepad.
struct InputEvents {
    static inline Event<Tile*> OnTileSelected; // null when it is no longer selected
    static inline Event<Building*> OnBuildingSelected;
    static inline Event<Unit*> OnUnitSelected; // also when its selection is drawn anew
    static inline Event<> OnSelectionCleared;
    static inline Event<uint8_t> OnSelectNextUnit; // a player asks for the next unit that can do something

    static inline Event<Tile*> OnTileMarked;
    static inline Event<> OnTileMarkCleared;

    static inline Event<InputType> OnEnabledInputChanged; // all kinds that are enabled now
    static inline Event<Buttons> OnButtonDown;
    static inline Event<Buttons> OnButtonUp;

    static inline Event<> OnOmnicursorStartMoving;
    static inline Event<Tile*> OnOmnicursorSnapToTile;
    static inline Event<Box*> OnOmnicursorSnapToUIElement;
};
