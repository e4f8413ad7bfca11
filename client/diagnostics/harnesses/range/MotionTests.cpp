/*
 * Two trials of motion. The first computes six waypoints from two ends, shows them as boxes and
 * moves a target along the path through them; Update, RunAnimation and DrawGizmos all rest on
 * GetWaypoints, so what is seen and what is run agree on the points. The second fades an image
 * with a rough ease. Both begin their motion at the press of a button.
 */
#include "client/diagnostics/harnesses/range/MotionTests.h"

#include "base/Log.h"
#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/diagnostics/overlay/DebugDraw.h"
#include "client/ui/kit/motion/TweenUtils.h"
#include "stage/draw/Camera.h"

#include <numbers>

std::array<Vec2, 6> CubicBezierTest::GetWaypoints(Vec2 start, Vec2 end, float handleAngleOffset, float centerOffset)
{
    constexpr float USUAL_CENTER_OFFSET = 0.15f;
    const float degrees = AngleInRad(start, end) * 180 / std::numbers::pi_v<float>;
    // The turn fades as the way gets steeper: full at 0 degrees, half at 45, none at 90. Beyond
    // that it changes sign, so a way to the left at 180 degrees gets the mirrored turn. A
    // centerOffset of 0.3 doubles it.
    const float offset = (1 - std::abs(degrees) / 90) * handleAngleOffset * (centerOffset / USUAL_CENTER_OFFSET);
    // The middle is raised in proportion to the distance: from (0, 0) to (10, 0) with 0.15 it lies
    // at (5, 1.5).
    const Vec2 center = (start + end) / 2 + Vec2{0, centerOffset * (end - start).Length()};
    const auto handle = [](Vec2 from, Vec2 to, float turn) {
        // A handle lies a third of the way towards the other point. The two handles of a piece get
        // opposite turns because they look in opposite directions, which bends both to the same
        // side.
        const float angle = AngleInRad(from, to) + turn;
        return Vec2{std::cos(angle), std::sin(angle)} * (0.33333f * (to - from).Length());
    };
    return {center, start + handle(start, center, offset), center + handle(center, start, -offset),
            end,    center + handle(center, end, offset),  end + handle(end, center, -offset)};
}

void CubicBezierTest::OnCreated()
{
    PanelButton::Add(object, "Run along the path", [this] { RunAnimation(); });
    DebugDraw::OnDrawGizmos.Add(*this, &CubicBezierTest::DrawGizmos);
}

std::array<Vec2, 6> CubicBezierTest::Waypoints() const
{
    return GetWaypoints(start->object.WorldPosition(), end->object.WorldPosition(), handleAngleOffset, centerOffset);
}

void CubicBezierTest::Update()
{
    const std::array<Vec2, 6> points = Waypoints();
    // Stores the new points and compares the old ones in one step. Nothing is moved while the ends
    // and offsets stay the same, so a running target is not thrown back to the start in every
    // frame.
    if (std::exchange(shown, points) == points) return;
    center->SetWorldPosition(points[0]);
    startCenterHandle->SetWorldPosition(points[1]);
    centerStartHandle->SetWorldPosition(points[2]);
    centerEndHandle->SetWorldPosition(points[4]);
    endCenterHandle->SetWorldPosition(points[5]);
    target->SetWorldPosition(start->object.WorldPosition());
}

void CubicBezierTest::RunAnimation()
{
    constexpr float LOOK_AHEAD = 0.01f; // of the whole way
    const std::array<Vec2, 6> points = Waypoints();
    const std::vector<Vec2> way(points.begin(), points.end());
    Path path = pathType == PathType::CubicBezier ? Path::Bezier(way) : Path::Through(way);
    // The six points do not contain the start itself, so the path must be given it.
    path.StartAt(start->object.WorldPosition());
    // A second press would otherwise leave two tweens moving the same box.
    running.Stop();
    running = Animate(
        *target, 0.0f, 1.0f, animTime,
        [&box = *target, path = std::move(path)](float share) {
            // Stops at 0.99, so that the point looked ahead to never lies beyond the end. At the
            // end the angle is therefore that from 0.99 to 1.
            const float near = std::min(share, 1 - LOOK_AHEAD);
            box.object.SetAngle((path.At(near + LOOK_AHEAD) - path.At(near)).Angle());
            box.SetWorldPosition(path.At(share));
        },
        pathEase);
}

void CubicBezierTest::DrawGizmos()
{
    const Camera* const camera = Camera::Main();
    if (!camera || !IsOn()) return;
    Path path = Path::Bezier({shown.begin(), shown.end()});
    path.StartAt(start->object.WorldPosition());
    constexpr int PIECES = 32;
    DebugDraw::gizmoColor = {0, 0, 1};
    // The 32 pieces need 33 points, from 0 / 32 to 32 / 32, so the line reaches both ends.
    const auto at = [&](int piece) { return camera->ToWorld(path.At(static_cast<float>(piece) / PIECES)); };
    for (int i = 0; i < PIECES; ++i) DebugDraw::LineGizmo(at(i), at(i + 1));
}

// ---- A bad lamp

void RoughTweenTest::OnCreated()
{
    PanelButton::Add(object, "Rough tween", [this] { OnTestTween(); });
}

void RoughTweenTest::SetValue(float value)
{
    m_value = value;
    Log::Verbose("m_value: {0}", value);
}

void RoughTweenTest::OnTestTween()
{
    // Undoes what an earlier fade left behind, so that each press begins from the same full size,
    // value and tint.
    target->object.SetScale(1);
    SetValue(0);
    target->SetTint(WHITE);
    FadeTo(*target, 0, 1, TweenUtils::GetRoughEase().value_or(Ease::Linear));
}
