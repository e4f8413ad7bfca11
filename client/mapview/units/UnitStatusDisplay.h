#pragma once

#include "client/assets/ObjectPool.h"
#include "client/assets/SpriteHandle.h"
#include "stage/canvas/text/Label.h"
#include "stage/draw/Picture.h"
#include "stage/motion/Tween.h"

struct UnitState;

/// The badge of a unit, on both sides of its feet, where nobody's face is: on the left its kind in the colour of its owner, on the right
/// its health and what one has to know of it in a fight.
class UnitStatusDisplay : public Kind<UnitStatusDisplay>, public IPooledObject {
public:
    Ref<Object> left, right;            // its halves
    Ref<Picture> healthPlate, healthBg; // the shield takes the plate's place, and shows how well it is protected
    Ref<Label> healthLabel;
    SpriteRef defenceBonusBg0, defenceBonusBg1, defenceBonusBg2; // weakened, protected, behind walls
    Ref<Picture> typeRim, typeBg, typeOutline, typeIcon, typeIconShadow, peaceIcon;
    Ref<Object> detectObject; // somebody hides beside the unit
    Ref<Picture> detectBg;
    FIELDS_OF(UnitStatusDisplay, left, right, healthPlate, healthBg, healthLabel, defenceBonusBg0, defenceBonusBg1,
              defenceBonusBg2, typeRim, typeBg, typeOutline, typeIcon, typeIconShadow, peaceIcon, detectObject, detectBg)

    void Show(const UnitState& unit);
    void SetDot(bool show);
    /// Whichever half would lie on the plate of a town goes below it.
    void GiveWay(bool isTownAtLeft, bool isTownAtRight);
    void ReturnToPool() override;

    void OnCreated() override;

private:
    SpriteHandle typeSpriteHandle;
    Tween dotTween;
    Vec2 dotPlace;
};
