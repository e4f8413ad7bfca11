#pragma once

#include "client/assets/ObjectPool.h"
#include "client/assets/SpriteHandle.h"
#include "stage/canvas/text/Label.h"
#include "stage/draw/Picture.h"
#include "stage/motion/Tween.h"

struct UnitState;

/// The badge below a unit: its health, its kind on a bar in the colour of its owner, and what one has to know of it in a fight.
class UnitStatusDisplay : public Kind<UnitStatusDisplay>, public IPooledObject {
public:
    Ref<Picture> healthBg; // shows how well it is protected
    Ref<Label> healthLabel;
    SpriteRef defenceBonusBg0, defenceBonusBg1, defenceBonusBg2; // weakened, protected, behind walls
    Ref<Picture> typeBg, typeOutline, typeIcon, typeIconShadow, peaceIcon;
    Ref<Object> detectObject; // somebody hides beside the unit
    Ref<Picture> detectBg;
    FIELDS_OF(UnitStatusDisplay, healthBg, healthLabel, defenceBonusBg0, defenceBonusBg1, defenceBonusBg2, typeBg, typeOutline,
              typeIcon, typeIconShadow, peaceIcon, detectObject, detectBg)

    void Show(const UnitState& unit);
    void SetDot(bool show);
    void ReturnToPool() override;

    void OnCreated() override;

private:
    SpriteHandle typeSpriteHandle;
    Tween dotTween;
    Vec2 dotPlace;
};
