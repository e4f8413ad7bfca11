#pragma once

#include "base/Enumeration.h"

#include <string>

typedef struct _PangoContext PangoContext;
typedef struct _PangoFont PangoFont;
typedef struct _PangoFontDescription PangoFontDescription;

/// How strong letters are: for long texts, for most others, for headings and numbers.
ENUMERATION(FontStyle, uint8_t, Plain, Bold, Heavy);

/// The letters that come with the program, named in assets/fonts.conf.
class Fonts {
public:
    /// Lays texts out in units, whatever the size of a pixel.
    static PangoContext* Context();
    /// For letters that several languages write in ways of their own, as Japanese and Chinese do: "ja", "zh-cn".
    static void SetLanguage(const std::string& code);

    static const PangoFontDescription* Description(FontStyle style);
    static int Weight(FontStyle style);

    /// Of one line, in units, when the letters have the size 1.
    struct Metrics {
        float ascent, descent;
        float Height() const { return ascent + descent; }
    };
    static const Metrics& MetricsOf(FontStyle style);

    /// Fonts by number, for those who keep many. They stay for the whole run.
    static uint32_t NumberOf(PangoFont* font);
    static PangoFont* Get(uint32_t number);
};
