#pragma once

#include "base/Event.h"

struct Languages; // Localization's: one language

struct LocalizationEvents {
    static inline Event<const Languages&> OnLanguageChanged;
    static inline Event<> OnLocalizationUpdated; // texts have to be written anew
};
