#pragma once

#include "stage/motion/Ease.h"

/// The curves that several rooms share: assets/data/AnimationCurves.stage.
struct AnimationCurves {
    Curve moveUnitAnimationCurve;            // a unit's step from tile to tile
    Curve unitAttackAndMoveAnimationCurve;   // a lunge that ends where the enemy stood
    Curve unitAttackAndReturnAnimationCurve; // a lunge there and back
    Curve stickSensitivityCurve;             // how fast the stick moves the pointer, by how far it is pushed
    FIELDS_OF(AnimationCurves, moveUnitAnimationCurve, unitAttackAndMoveAnimationCurve, unitAttackAndReturnAnimationCurve,
              stickSensitivityCurve)

    static const AnimationCurves& Get();
};
