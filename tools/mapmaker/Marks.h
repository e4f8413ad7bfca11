#pragma once

#include "logic/data/ImprovementData.h"
#include "logic/data/ResourceData.h"

typedef struct _cairo cairo_t;

struct Colour {
    double red, green, blue;

    static constexpr Colour FromRgb(int32_t rgb)
    {
        return {(rgb >> 16 & 255) / 255.0, (rgb >> 8 & 255) / 255.0, (rgb & 255) / 255.0};
    }
    constexpr Colour MixedWith(Colour other, double part) const
    {
        return {red + (other.red - red) * part, green + (other.green - green) * part, blue + (other.blue - blue) * part};
    }
    constexpr double Brightness() const { return 0.299 * red + 0.587 * green + 0.114 * blue; }
};

/// A sign on the map. It is drawn around (0, 0), a tile being 1 wide. Each has a form of its own, so that nobody needs its colour.
struct Mark {
    std::string_view name;
    void (*draw)(cairo_t* canvas);
};

extern const std::vector<std::pair<ResourceData::Type, Mark>> RESOURCE_MARKS;
extern const std::vector<std::pair<ImprovementData::Type, Mark>> IMPROVEMENT_MARKS;

void DrawTrees(cairo_t* canvas);
void DrawPeak(cairo_t* canvas);
void DrawWaves(cairo_t* canvas);
void DrawCapital(cairo_t* canvas, Colour colour, int32_t number);
