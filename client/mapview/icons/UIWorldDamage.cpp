/*
 * Pins a damage sign to the screen's edge; cnvsGrp hides it while its place is in view, and image
 * fades it, so neither alpha overwrites the other.
 */
#include "client/mapview/icons/UIWorldDamage.h"

#include "stage/motion/Sequence.h"

static Vec2 KeepBetween(Vec2 place, Vec2 low, Vec2 high)
{
    return {std::max(low.x, std::min(place.x, high.x)), std::max(low.y, std::min(place.y, high.y))};
}

void UIWorldDamage::InternalShow()
{
    Kind::InternalShow();
    // The last showing ended with alpha 0.
    image->SetAlpha(1);
    image->object.SetScale(0);
    Sequence(*this).Append(ScaleTo(image->object, 1, 0.2f, Ease::OutBack)).Insert(0.5, FadeTo(*image, 0, 1)).Then([this] {
        Hide();
    });
}

void UIWorldDamage::SetUIPosition(Vec2 place)
{
    const Vec2 pinned = KeepBetween(place, {}, CanvasSize());
    Kind::SetUIPosition(pinned);
    cnvsGrp->SetAlpha(pinned != place ? 1 : 0);
    Box& sign = *image->object.Get<Box>();
    // On a canvas 800 wide, place 900 is pinned to 800; a sign 100 wide is held at 750, thus at
    // -50 from there.
    sign.SetPosition(KeepBetween(pinned, sign.size / 2, CanvasSize() - sign.size / 2) - pinned);
}
