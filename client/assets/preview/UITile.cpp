/*
 * Fills the layers of one preview tile, each with an image or renderer of its own. A setter
 * touches only its own layer, so a tile that is used again needs HideAll first, or an old forest
 * would stay on a new field.
 */
#include "client/assets/preview/UITile.h"

#include "client/assets/pictures/MapImage.h"
#include "client/assets/pictures/UIDuplicatedSprites.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/kit/UISprites.h"

void UITile::HideAll()
{
    for (const Ref<Image>& image : {Mountain, Forest, Resource, Animal, Improvement}) image->object.SetActive(false);
    cityRenderer->object.SetActive(false);
    DestroyUnitRenderer();
}

void UITile::SetTerrainSprite(const Sprite* sprite, bool isWater)
{
    MapImage::Show(*Tile, sprite);
    // Set for land too, because a tile that was water before would otherwise keep its lowered
    // position.
    for (const Ref<Image>& image : {Resource, Improvement})
        image->object.Get<Box>()->SetPosition({0, isWater ? MapExtensions::WATER_LEVEL * MapImage::UNITS : 0});
}

void UITile::SetMountainSprite(const Sprite* sprite) { MapImage::Show(*Mountain, sprite); }

void UITile::SetForestSprite(const Sprite* sprite) { MapImage::Show(*Forest, sprite); }

void UITile::SetResourceSprite(const Sprite* sprite, bool isAnimal) { MapImage::Show(isAnimal ? *Animal : *Resource, sprite); }

void UITile::SetImprovementSprite(const Sprite* sprite) { MapImage::Show(*Improvement, sprite); }

void UITile::SetUnit(const TribeData& tribe, UnitData::Type type, SkinType skin)
{
    // Comes before the test for None, so that a tile without a unit also loses its former one.
    DestroyUnitRenderer();
    if (type == UnitData::Type::None) return;
    unitRenderer = UIUtils::GetUIUnitRenderer(type, tribe, skin);
    unitRenderer->object.SetParent(&UnitParent->object);
    unitRenderer->rectTransform().SetPosition({});
    // An origin of (0, 12) puts the parent at (0, -12).
    UnitParent->SetPosition(-UIDuplicatedSprites::On(unitRenderer->object).origin); // on its feet, however tall it is
}

void UITile::DestroyUnitRenderer()
{
    if (unitRenderer) unitRenderer->object.Destroy();
}
