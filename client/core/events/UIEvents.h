#pragma once

#include "base/Event.h"

#include <cstdint>

struct WorldCoordinates;
enum class Screens : int32_t; // UIConstants'

/// What opens and closes on the screen.
struct UIEvents {
    static inline Event<Screens> OnScreenOpen;
    static inline Event<Screens> OnScreenClose;
    static inline Event<> OnLoadingScreenHidden;
    static inline Event<> OnPopupStackChanged;
    static inline Event<bool> OnInteractionBarOpen;
    static inline Event<WorldCoordinates, bool> OnQuickActionsOpen; // the ring around that tile
    static inline Event<> OnForceRefreshHud;
};
