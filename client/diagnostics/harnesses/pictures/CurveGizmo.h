#pragma once

#include "stage/core/Kind.h"

/// Stands beside a BezierCurve. The console's `gizmos` then shows the four objects between which that runs, and the way.
class CurveGizmo final : public Kind<CurveGizmo> {
public:
    void OnCreated() override;

private:
    void DrawGizmos();
};
