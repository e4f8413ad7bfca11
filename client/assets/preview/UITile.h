#pragma once

#include "client/assets/pictures/UICityRenderer.h"
#include "client/assets/pictures/UIUnitRenderer.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/canvas/Image.h"

/// One tile of a UIWorldPreview. Everything stands around the middle of its box, as on a tile of the map.
class UITile : public Kind<UITile> {
public:
    Ref<Image> Tile, Mountain, Forest, Resource, Animal, Improvement;
    Ref<Box> UnitParent;
    Ref<UICityRenderer> cityRenderer;
    FIELDS_OF(UITile, Tile, Mountain, Forest, Resource, Animal, Improvement, UnitParent, cityRenderer)

    WorldCoordinates Position{0, 0};

    /// All but the ground.
    void HideAll();
    /// What lies on water lies lower.
    void SetTerrainSprite(const Sprite* sprite, bool isWater);
    // Nothing happens without a sprite.
    void SetMountainSprite(const Sprite* sprite);
    void SetForestSprite(const Sprite* sprite);
    void SetResourceSprite(const Sprite* sprite, bool isAnimal);
    void SetImprovementSprite(const Sprite* sprite);

    void SetUnit(const TribeData& tribe, UnitData::Type type, SkinType skin);
    void DestroyUnitRenderer();

private:
    Ref<UIUnitRenderer> unitRenderer;
};
