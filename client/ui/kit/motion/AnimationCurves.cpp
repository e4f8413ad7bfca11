/*
 * Reads the shared curves at the first call and keeps them for the run.
 */
#include "client/ui/kit/motion/AnimationCurves.h"

#include "stage/core/Template.h"

const AnimationCurves& AnimationCurves::Get()
{
    static const AnimationCurves curves = ReadData<AnimationCurves>("AnimationCurves");
    return curves;
}
