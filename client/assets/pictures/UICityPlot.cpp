/*
 * Stacks houses on a plot. The order of the list is that of the floors, so its length gives the
 * height for the next house.
 */
#include "client/assets/pictures/UICityPlot.h"

#include "client/assets/pictures/MapImage.h"
#include "client/mapview/cities/CityRenderer.h"

void UICityPlot::AddHouse(Object& house)
{
    house.SetParent(&object);
    // The new house is not counted yet: the third one lies two floors up.
    house.Get<Box>()->SetPosition({0, CityRenderer::FLOOR_HEIGHT * MapImage::UNITS * float(floors())});
    houses.emplace_back(house);
    object.SetActive(true);
}

Object* UICityPlot::getHouse(int floor) const { return floor >= 0 && floor < floors() ? houses[size_t(floor)].Get() : nullptr; }

void UICityPlot::Clear()
{
    for (const Ref<Object>& house : std::exchange(houses, {}))
        if (house) house->Destroy();
}
