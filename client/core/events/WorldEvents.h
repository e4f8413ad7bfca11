#pragma once

#include "base/Event.h"

struct WorldEvents {
    static inline Event<bool> OnSunriseVisibility; // whether the sunrise behind the menus is shown
};
