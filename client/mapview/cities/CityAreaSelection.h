#pragma once

#include "stage/core/Kind.h"
#include "stage/core/Template.h"
#include "stage/draw/Line.h"

class City;

/// A line around the land of a city: blue for one's own, red for others'.
class CityAreaSelection : public Kind<CityAreaSelection> {
public:
    const Template* linePrefab = nullptr;
    Vec2 tileSize{0.966f, 0.585f};
    FIELDS_OF(CityAreaSelection, linePrefab, tileSize)

    /// In place of what was shown before. A village without owner has none.
    void Show(const City& city);
    void Hide();
    size_t CountLines() const { return currentLines.size(); }

private:
    void AddLine(Vec2 from, Vec2 to, Color color);

    std::vector<Line*> currentLines, cachedLines;
};
