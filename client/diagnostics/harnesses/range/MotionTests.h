#pragma once

#include "stage/canvas/Image.h"
#include "stage/motion/Tween.h"

#include <array>

/// Moves something along an arc of two Bézier pieces, whose six points can be seen.
class CubicBezierTest final : public Kind<CubicBezierTest> {
public:
    NESTED_ENUMERATION(PathType, int32_t, CatmullRom = 1, CubicBezier = 2); // the first one goes through the handles, too

    Ref<Box> start, startCenterHandle, centerStartHandle, center, centerEndHandle, endCenterHandle, end, target;
    float handleAngleOffset = 0; // how far the handles are turned while the way is flat, in radians
    float animTime = 1, centerOffset = 0.15f;
    PathType pathType = PathType::CatmullRom;
    Easing pathEase = Easing::Linear;
    FIELDS_OF(CubicBezierTest, start, startCenterHandle, centerStartHandle, center, centerEndHandle, endCenterHandle, end, target,
              handleAngleOffset, animTime, centerOffset, pathType, pathEase)

    /// Of each piece its end, then the handle at its start and the one at its end.
    static std::array<Vec2, 6> GetWaypoints(Vec2 start, Vec2 end, float handleAngleOffset, float centerOffset);
    static float AngleInRad(Vec2 from, Vec2 to) { return std::atan2(to.y - from.y, to.x - from.x); }
    static float AngleInDeg(Vec2 from, Vec2 to) { return (to - from).Angle(); }
    void RunAnimation();

    void OnCreated() override;
    void Update() override;

private:
    std::array<Vec2, 6> Waypoints() const;
    void DrawGizmos();

    std::array<Vec2, 6> shown{};
    Tween running;
};

/// Lets a picture go like a bad lamp.
class RoughTweenTest final : public Kind<RoughTweenTest> {
public:
    Ref<Image> target;
    FIELDS_OF(RoughTweenTest, target)

    float Value() const { return m_value; }
    void SetValue(float value);
    void OnTestTween();

    void OnCreated() override;

private:
    float m_value = 0;
};
