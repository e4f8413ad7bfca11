#pragma once

#include "tools/artist/pictures/Sheet.h"

/// Which pictures make a unit, from the back to the front. The object templates of the game put them together in the same way.
struct UnitPart {
    const char* name;
    Point at{};
    double scale = 1;
};
struct UnitFigure {
    const char* name;
    std::vector<UnitPart> parts;
    std::string tribe = {}; // the only one that has it
};
const std::vector<UnitFigure>& UnitFigures();

/// The most particular picture of that name for a tribe or a skin, as the game looks it up; empty when there is none.
std::string StyledName(const Atelier& atelier, const std::string& name, const Look& look);

void PutUnit(Table& table, const std::string& unit, const Look& look, Point at, double scale, std::optional<Colour> outline = {});
/// Everybody who can be on the map, for some tribes and skins; for a tribe with people of its own only these.
void DrawMuster(const Atelier& atelier, const std::vector<std::string>& looks, const std::string& file);
