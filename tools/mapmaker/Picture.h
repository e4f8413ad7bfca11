#pragma once

#include "tools/mapmaker/Marks.h"

#include <string>

struct World;

/// A text at the current point of the canvas: its upper left corner, or its middle.
struct Label {
    std::string text;
    double size; // of its letters, in units of the canvas
    Colour colour = Colour::FromRgb(0x2A2440);
    bool isBold = false;
    bool isCentered = false;
};
void DrawText(cairo_t* canvas, const Label& label);
void SetColour(cairo_t* canvas, Colour colour, double opacity = 1);

/// Where is land, whose is it, what can be reached first? One world with its legend, or several side by side.
void DrawPicture(const std::vector<World>& worlds, const std::string& path);
