/*
 * Shows a building either as one Image or as copies of its several pictures. SetBuilding chooses
 * between them; both ways go through SetSprite, which first removes what was shown. Copies are
 * made only after it has been called with null.
 */
#include "client/assets/pictures/UIBuildingRenderer.h"

#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/pictures/UISpriteDuplicator.h"
#include "client/mapview/cities/City.h"
#include "client/ui/kit/UISprites.h"
#include "stage/canvas/Image.h"

UIBuildingRenderer& UIBuildingRenderer::GetInstance() { return Object::Make("BuildingRenderer").Add<UIBuildingRenderer>(); }

Box& UIBuildingRenderer::rectTransform() const { return UIDuplicatedSprites::On(object).rectTransform(); }

void UIBuildingRenderer::SetBuilding(Building& building)
{
    // Only a town with an owner is copied from its cityRenderer; one without is treated like any
    // other building.
    const City* const town = building.Owner() ? dynamic_cast<const City*>(&building) : nullptr;
    const Sprite* const single = town ? nullptr : building.GetSprite();
    SetSprite(single);
    // A building that has no single sprite goes on to be copied from its object.
    if (single) return;
    UISpriteDuplicator::RenderSprites(
        {.container = UIDuplicatedSprites::On(object), .source = town ? town->cityRenderer->object : building.object});
}

void UIBuildingRenderer::SetBuildingData(const ImprovementData& improvement, SkinType skin, TribeData::Type climate)
{
    SetSprite(UIUtils::GetImprovementSprite(improvement.type(), climate, skin, SpriteAtlasManager::Get()));
}

const Sprite* UIBuildingRenderer::sprite() const
{
    const Image* const image = object.Get<Image>();
    return image ? image->sprite.Get() : nullptr;
}

void UIBuildingRenderer::SetSprite(const Sprite* to)
{
    UIDuplicatedSprites::On(object).Clear();
    if (Image* const old = object.Get<Image>()) old->Destroy();
    if (!to) return;
    Image& image = object.Add<Image>();
    image.SetCatchesPointer(false);
    image.SetSprite(to);
    image.SetNativeSize();
}
