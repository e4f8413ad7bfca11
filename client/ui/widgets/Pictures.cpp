/*
 * Puts a sprite in the middle of its parent's box, either fitted to it or enlarged as a face. Both
 * ways start from the same reset to native size, so nothing is carried over from the sprite shown
 * before.
 */
#include "client/ui/widgets/Pictures.h"

#include "client/assets/SpriteData.h"
#include "client/ui/kit/geometry/RectExtensions.h"
#include "stage/canvas/Image.h"

namespace {

// Returns null when there is no sprite, which tells the callers to skip the sizing. The scale goes
// back to 1, so a mirrored image loses its direction here.
Box* ShowInNativeSize(Image& image, const Sprite* sprite)
{
    image.SetSprite(sprite);
    image.object.SetActive(sprite);
    if (!sprite) return nullptr;
    Box& box = *image.object.Get<Box>();
    image.object.SetScale(1);
    box.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    box.SetPivot(sprite->pivot);
    box.SetPosition({});
    image.SetNativeSize();
    return &box;
}

} // namespace

void Pictures::ShowFitted(Image& image, const Sprite* sprite)
{
    if (Box* const box = ShowInNativeSize(image, sprite)) UIUtils::FitImageContentInParent(*box);
}

void Pictures::ShowFace(Image& image, const Sprite* head, float multiplier)
{
    constexpr float BELOW_MIDDLE = 2;
    Box* const box = ShowInNativeSize(image, head);
    if (!box) return;
    box->SetSize(box->size * multiplier);
    // The shift grows with the head: a multiplier of 1.5 moves it down by 3.
    box->SetPosition({0, -BELOW_MIDDLE * multiplier});
}

bool Pictures::IsFace(const Sprite& sprite) { return sprite.name.starts_with(SpriteData::UNIT_HEADS); }
