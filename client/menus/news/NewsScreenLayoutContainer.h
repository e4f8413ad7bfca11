#pragma once

#include "stage/canvas/Box.h"
#include "stage/canvas/layout/Layout.h"

#include <vector>

/// Lays cards into as many columns as find room, each into the one that is shortest so far. The columns share its width.
class NewsScreenLayoutContainer final : public Kind<NewsScreenLayoutContainer, Arranger> {
public:
    float minCardWidth = 280;
    float spacing = 10;
    int maxNumberOfColumns = -1; // below 1 there is no such end
    FIELDS_OF(NewsScreenLayoutContainer, minCardWidth, spacing, maxNumberOfColumns)

    DesiredSize Measure(int axis) const override;
    void Place(int axis) override;

private:
    struct Slot {
        Box* card;
        int column;
        float top, height;
    };

    int CountColumns() const;
    float CardWidth() const;
    std::vector<Slot> Distribute() const;
};
