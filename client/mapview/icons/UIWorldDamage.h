#pragma once

#include "client/mapview/icons/UIWorldIconBase.h"
#include "stage/canvas/Group.h"

/// Tells at the edge of the screen that somebody beyond it is hit, and fades. While its tile is in view it is not seen.
class UIWorldDamage : public Kind<UIWorldDamage, UIWorldIconBase> {
public:
    Ref<Group> cnvsGrp;
    Ref<Group> image; // the sign, which is kept inside the screen
    FIELDS_OF(UIWorldDamage, cnvsGrp, image)

    void SetUIPosition(Vec2 place) override;

protected:
    void InternalShow() override;
};
