/*
 * Stacks borrowed houses on a plot, the count of those already there giving each new one its
 * height and drawing order.
 */
#include "client/mapview/cities/CityPlot.h"

#include "client/mapview/cities/CityRenderer.h"

void CityPlot::AddHouse(QuennoriaSpriteRenderer& house)
{
    static const Layer TERRAIN("Terrain");
    house.SetLayer(TERRAIN);
    // The first house gets sortingOrder itself, the third sortingOrder + 2.
    house.SetOrder(sortingOrder + int(houses.size()));
    house.object.SetParent(&object);
    house.object.SetPosition({0, CityRenderer::FLOOR_HEIGHT * float(houses.size())});
    houses.push_back(&house);
}

void CityPlot::Clear()
{
    for (QuennoriaSpriteRenderer* const house : houses) house->ReturnToPool();
    houses.clear();
}
