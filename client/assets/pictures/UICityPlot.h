#pragma once

#include "stage/canvas/Box.h"

/// A plot of a town in the interface, on which houses stand floor on floor.
class UICityPlot : public Kind<UICityPlot> {
public:
    /// On top of the others.
    void AddHouse(Object& house);
    /// From the ground up; null above the roof.
    Object* getHouse(int floor) const;
    int floors() const { return int(houses.size()); }
    void Clear();

private:
    std::vector<Ref<Object>> houses;
};
