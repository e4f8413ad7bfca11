#pragma once

#include "stage/core/Frame.h"
#include "stage/core/Kind.h"

/// Turns its object for as long as it is shown.
class Spinning final : public Kind<Spinning> {
public:
    float degreesPerSecond = -300;
    FIELDS_OF(Spinning, degreesPerSecond)

    void Update() override { object.SetAngle(std::fmod(object.angle + degreesPerSecond * Frame::UnscaledStep(), 360.0f)); }
};
