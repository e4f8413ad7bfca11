#pragma once

#include "stage/canvas/Box.h"
#include "stage/motion/Tween.h"

/// Lets its object slide into its place each time it is shown; with a Group beside it, it fades in, too. It can be used meanwhile.
class Entering final : public Kind<Entering> {
public:
    Vec2 from{0, -16};
    float delay = 0, seconds = 0.2f;
    FIELDS_OF(Entering, from, delay, seconds)

    void OnEnabled() override;
    void OnDisabled() override { motion.Finish(); }

private:
    void Show(float share);

    Tween motion;
};
