/*
 * Shows the BezierCurve on the same object as gizmos: a sphere for each of its points that is set,
 * then the way between them in blue. DrawGizmos is called through DebugDraw's signal and reads the
 * curve afresh, so changes to the curve appear at the next draw.
 */
#include "client/diagnostics/harnesses/pictures/CurveGizmo.h"

#include "client/diagnostics/overlay/DebugDraw.h"
#include "client/mapview/BezierCurve.h"

void CurveGizmo::OnCreated() { DebugDraw::OnDrawGizmos.Add(*this, &CurveGizmo::DrawGizmos); }

void CurveGizmo::DrawGizmos()
{
    const BezierCurve& curve = *object.Get<BezierCurve>();
    const std::pair<Object*, Color> marks[] = {{curve.startPoint.Get(), {0, 1, 0}},
                                               {curve.startHandle.Get(), {0, 0.5f, 0}},
                                               {curve.endHandle.Get(), {0.5f, 0, 0}},
                                               {curve.endPoint.Get(), {1, 0, 0}}};
    std::vector<Vec2> places;
    for (const auto& [mark, color] : marks) {
        if (!mark) continue;
        places.push_back(mark->WorldPosition());
        DebugDraw::gizmoColor = color;
        DebugDraw::SphereGizmo(places.back(), 0.2f);
    }
    BezierCurve::BezierPath path{curve.segmentCount};
    // A missing mark was skipped above, so the path may get fewer than four places.
    path.CreateCurve(places);
    DebugDraw::gizmoColor = {0, 0, 1};
    for (size_t i = 1; i < path.pathPoints.size(); ++i) DebugDraw::LineGizmo(path.pathPoints[i - 1], path.pathPoints[i]);
}
