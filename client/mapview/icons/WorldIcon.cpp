/*
 * Picks and sizes the picture of a gain. A resource type leads to an identifier, that to a sprite,
 * and the sprite to UpdateSize, which gives the container its side and fits the picture into it.
 * The valued kind adds the amount as text.
 */
#include "client/mapview/icons/WorldIcon.h"

#include "base/Format.h"
#include "client/assets/UIIconData.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/icons/WorldScore.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "client/ui/text/LocalizationUtils.h"

void WorldIcon::SetResourceType(WalletType type)
{
    Kind::SetResourceType(type);
    const bool arePeople = type == WalletType::Population;
    image->SetTint(arePeople ? peopleTint : WHITE);
    if (type == WalletType::Score) return SetIconIdentifier("");
    // Both sizes are set before the sprite, since SetSprite otherwise takes maxSize from the
    // picture.
    maxSize = 50;
    minSize = 16;
    SetIconIdentifier(arePeople ? "People" : "Resource");
}

void WorldIcon::SetIconIdentifier(std::string id)
{
    iconId = std::move(id);
    SetSprite(UIIconData::Get().GetSprite(iconId));
}

void WorldIcon::SetSprite(const Sprite* sprite)
{
    image->SetSprite(sprite);
    if (sprite) image->SetNativeSize();
    if (sprite && (maxSize <= 0 || minSize <= 0)) maxSize = std::max(image->Local().width, image->Local().height);
    UpdateSize();
}

// With sizes 16 and 50, a normalized zoom of 0 gives 50, 0.5 gives 33 and 1 gives 16.
float WorldIcon::Size() const { return Mix(minSize, maxSize, std::clamp(1 - CameraController::NormalizedZoom(), 0.0f, 1.0f)); }

void WorldIcon::UpdateSize()
{
    UpdateContainerSize();
    // Only after the container has its new side, as the picture is fitted into it.
    if (image->sprite) UIUtils::FitImageContentInParent(*image->object.Get<Box>());
}

void WorldIcon::UpdateContainerSize()
{
    const float side = maxSize > 0 && minSize > 0 ? Size() : 100;
    imageContainer->SetSize({side, side});
}

void WorldIcon::ResetItem()
{
    Kind::ResetItem();
    iconId.clear();
    // Cleared before SetSprite, whose UpdateSize then brings the container back to 100.
    maxSize = minSize = -1;
    SetSprite(nullptr);
    imageContainer->object.SetScale(1);
}

void WorldValuedIcon::SetAmount(float to)
{
    Kind::SetAmount(to);
    label->SetText(Format(WorldScore::POINTS, LocalizationUtils::FormatNumber(to)));
    // The box follows the text, so it is measured after the text is set.
    label->object.Get<Box>()->SetSize(label->WantedSize());
}
