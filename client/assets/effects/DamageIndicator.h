#pragma once

#include "stage/canvas/text/Label.h"
#include "stage/draw/Picture.h"
#include "stage/motion/Tween.h"

class Unit;

/// A tag above a head that tells what an attack would do there: a number, or a skull. Its template is map/effects/DamageIndicator.
class DamageIndicator : public Kind<DamageIndicator> {
public:
    Ref<Object> container;
    Ref<Picture> icon;
    Ref<Label> label;
    FIELDS_OF(DamageIndicator, container, icon, label)

    /// Damage and health in tenths, as the match counts them; it springs up after so many seconds.
    void Show(const Unit& unit, int32_t damage, int32_t health, float delay);
    void Hide();

private:
    Tween translationTween, scaleTween, sound;
};
