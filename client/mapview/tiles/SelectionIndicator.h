#pragma once

#include "client/mapview/cities/CityAreaSelection.h"
#include "stage/draw/Picture.h"

class Building;
class Tile;
class Unit;

/// Marks what is selected on the map: blue when there is something to do with it.
class SelectionIndicator : public Kind<SelectionIndicator> {
public:
    Ref<Picture> tileSelectionSprite; // a frame around a tile
    Ref<Picture> unitSelectionSprite; // a ring below a unit
    Ref<CityAreaSelection> cityAreaSelection;
    FIELDS_OF(SelectionIndicator, tileSelectionSprite, unitSelectionSprite, cityAreaSelection)

    void OnCreated() override;

private:
    void OnTileSelected(Tile* tile);
    void OnBuildingSelected(Building* building);
    void OnUnitSelected(Unit* unit);
    void Hide();
    void Mark(const Tile& tile, Picture& shown, Picture& hidden, bool canAct);
};
