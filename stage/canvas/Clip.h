#pragma once

#include "stage/canvas/Canvas.h"

/// Shows of everything below its object only what lies within its box. Clips within each other cut each other.
class Clip : public Kind<Clip> {
public:
    void OnEnabled() override { Canvas::ChangeTree(object); }
    void OnDisabled() override { Canvas::ChangeTree(object); }

private:
    friend Canvas;
    const Clip* above = nullptr;
};
