#pragma once

#include "base/Event.h"
#include "client/diagnostics/overlay/Vec3.h"
#include "stage/core/Color.h"

class DebugLog;
class FPSCounter;
class Object;

/// Shapes of lines in the world, and short lines of text over the screen, for developers who look for something:
///
///     DebugDraw::Arrow(unit, target - unit, RED, 2);     // for two seconds
///     DebugDraw::Log("speed " + text, "speed");          // until it is replaced
///
/// A shape without a duration is seen in this frame only. The console's `gizmos` shows what the things on the stage have to say of
/// themselves: they draw it in OnDrawGizmos, with the operations that end in Gizmo, in gizmoColor.
class DebugDraw {
public:
    struct Box {
        Vec3 center, extents;
    };

    static void Line(Vec3 from, Vec3 to, Color color = WHITE, float duration = 0);

    static void Point(Vec3 position, Color color = WHITE, float size = 1, float duration = 0);
    /// The size is how far it reaches from its centre.
    static void Cube(Vec3 center, Vec3 size, Color color = WHITE, float duration = 0);
    static void Bounds(const Box& bounds, Color color = WHITE, float duration = 0);
    static void Sphere(Vec3 position, float radius = 1, Color color = WHITE, float duration = 0);
    static void Circle(Vec3 position, Vec3 up, float radius = 1, Color color = WHITE, float duration = 0);
    static void Cylinder(Vec3 start, Vec3 end, float radius = 1, Color color = WHITE, float duration = 0);
    static void Capsule(Vec3 start, Vec3 end, float radius = 1, Color color = WHITE, float duration = 0);
    static void Arrow(Vec3 position, Vec3 direction, float headLength, Color color = WHITE, float duration = 0);
    static void Arrow(Vec3 position, Vec3 direction, Color color = WHITE, float duration = 0);
    /// The angle is in degrees.
    static void Cone(Vec3 position, Vec3 direction, float length, float angle, Color color = WHITE, float duration = 0);
    static void Cone(Vec3 position, Vec3 direction, float length, Color color = WHITE, float duration = 0);
    static void Cone(Vec3 position, Vec3 direction);

    static inline Color gizmoColor = WHITE;
    static inline bool showsGizmos = false;
    static inline Event<> OnDrawGizmos;

    static void LineGizmo(Vec3 from, Vec3 to);
    static void PointGizmo(Vec3 position, float size = 1);
    static void BoundsGizmo(const Box& bounds);
    static void SphereGizmo(Vec3 position, float radius = 1);
    static void CircleGizmo(Vec3 position, Vec3 up, float radius = 1);
    static void CylinderGizmo(Vec3 start, Vec3 end, float radius = 1);
    static void CapsuleGizmo(Vec3 start, Vec3 end, float radius = 1);
    static void ArrowGizmo(Vec3 position, Vec3 direction, std::optional<float> headLength = {});
    static void ConeGizmo(Vec3 position, Vec3 direction, std::optional<float> length = {}, float angle = 45, float baseWidth = 0);

    // ---- Texts

    static constexpr float DEFAULT_LOG_TIME = 10; // seconds
    static inline bool enableTextLog = true;

    static void Log(std::string content, bool rightAligned = false)
    {
        Log(std::move(content), DEFAULT_LOG_TIME, "", rightAligned);
    }
    /// Stays until another text has the same key; an empty one takes it away.
    static void Log(std::string content, std::string key, bool rightAligned = false)
    {
        Log(std::move(content), -1, std::move(key), rightAligned);
    }
    static void Log(std::string content, const char* key, bool rightAligned = false)
    {
        Log(std::move(content), std::string(key), rightAligned);
    }
    static void Log(std::string content, float timeToLive, bool rightAligned = false)
    {
        Log(std::move(content), timeToLive, "", rightAligned);
    }
    static void Log(std::string content, float timeToLive, std::string key, bool rightAligned = false);
    /// Frames in a second, in the upper right corner.
    static void FPS(bool enabled, bool showLowest = false, bool showAverage = false);

    /// They live on an object of the scene, which is made when it is first needed.
    static Object& DebugObject();
    static DebugLog& TextLog();
    static FPSCounter& FPSLog();

    /// Once a frame, by the overlay: draws the lines that are due.
    static void Tick();
};
