#pragma once

#include "client/mapview/QuennoriaSpriteRenderer.h"

/// A plot of a town, on which houses stand floor on floor.
class CityPlot : public Kind<CityPlot> {
public:
    int sortingOrder = 0; // of the lowest house

    void AddHouse(QuennoriaSpriteRenderer& house);
    const std::vector<QuennoriaSpriteRenderer*>& Houses() const { return houses; }
    /// The houses go back to their pool.
    void Clear();

private:
    std::vector<QuennoriaSpriteRenderer*> houses;
};
