#pragma once

#include "stage/core/Kind.h"

/// Draws one of every shape that DebugDraw has, with its text log and its counter.
class ShapesTest final : public Kind<ShapesTest> {
public:
    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override;

private:
    void DrawGizmos();

    bool areTimed = true; // else they are gizmos
};
