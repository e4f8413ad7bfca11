/*
 * Follows one finger and judges by time and by its farthest distance whether it is a tap or a long
 * press. Create sets the start and UpdateWithData adds each new state; the judgements read the
 * clock when asked, so their answer can change while the finger rests.
 */
#include "client/input/QuennoriaTouch.h"

#include "base/Clock.h"
#include "base/Format.h"
#include "client/ui/screens/ScalingUtils.h"
#include "stage/core/Frame.h"

QuennoriaTouch QuennoriaTouch::Create(int fingerId, Vec2 position)
{
    QuennoriaTouch touch;
    touch.fingerId = fingerId;
    touch.position = touch.startPosition = position;
    touch.startTime = Clock::Seconds();
    touch.startFrame = Frame::Number();
    return touch;
}

void QuennoriaTouch::UpdateWithData(Touch::Phase newPhase, Vec2 newPosition, Vec2 delta)
{
    phase = newPhase;
    position = newPosition;
    deltaPosition = delta;
    const Vec2 way = position - startPosition;
    // The farthest distance is kept, so coming back to the start does not make a tap again.
    maxSquareDistance = std::max(maxSquareDistance, way.x * way.x + way.y * way.y);
}

bool QuennoriaTouch::HasWandered() const
{
    const float near = ScalingUtils::ScaledMinTapThreshold();
    return maxSquareDistance > near * near;
}

bool QuennoriaTouch::IsValidTap() const
{
    if (isGesture) return false;
    constexpr float FARTHEST_TAP_TIME = 0.06f;
    const float near = ScalingUtils::ScaledMinTapThreshold(), far = ScalingUtils::ScaledMaxTapThreshold();
    if (maxSquareDistance > far * far) return false;
    // With near 10 and far 30, a way of 20 gives (400 - 100) / (900 - 100) = 0.375, which leaves
    // about 0.27 seconds.
    const float wandered = std::max(0.0f, (maxSquareDistance - near * near) / (far * far - near * near));
    return Frame::Number() - startFrame <= 1 || Clock::Seconds() - startTime <= Mix(TAP_TIME, FARTHEST_TAP_TIME, wandered);
}

bool QuennoriaTouch::IsValidLongPress(float tapTime) const
{
    const float still = ScalingUtils::ScaledDragThreshold();
    return !isGesture && !IsValidTap() && maxSquareDistance <= still * still && Clock::Seconds() - startTime >= tapTime;
}

std::string QuennoriaTouch::ToString() const
{
    const auto text = [](Vec2 v) { return Format("({0}, {1})", v.x, v.y); };
    return Format(
        "{0}, id {1}, phase {2}, position {3}, startposition {4}, deltaposition {5}, starttime {6}, maxsquaredistance {7}",
        "QuennoriaTouch", fingerId, phase, text(position), text(startPosition), text(deltaPosition), startTime,
        maxSquareDistance);
}
