/*
 * Turns shapes into straight lines and puts them on DebugOverlay, and passes texts on to DebugLog
 * and FPSCounter. Shapes breaks a form into calls of a draw function, of which there are two:
 * Timed stores each line in timedLines with its end time, while GIZMO draws at once in gizmoColor.
 * Tick joins both once a frame, raising OnDrawGizmos and then drawing and clearing out the stored
 * lines. Both ways end in DrawInWorld, which converts from the world to the overlay's cells.
 */
#include "client/diagnostics/overlay/DebugDraw.h"

#include "client/diagnostics/overlay/DebugLog.h"
#include "client/diagnostics/overlay/DebugOverlay.h"
#include "stage/core/Frame.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"

#include <numbers>

namespace {

struct TimedLine {
    Vec3 from, to;
    Color color;
    // Compared with Frame::Time(), so it is a moment and not a length of time.
    double until;
};
std::vector<TimedLine> timedLines;

// The depth is dropped, as the camera is asked for x and y alone. The point's share of the window
// is scaled to the overlay's cells, with y turned over because the overlay counts downwards. In a
// window of 800 by 600 under an overlay of 200 by 100 cells, the screen point (400, 150) is the
// share (0.5, 0.25) and lands on the cell (100, 75).
void DrawInWorld(Vec3 from, Vec3 to, Color color)
{
    const Camera* const camera = Camera::Main();
    if (!camera) return;
    const auto place = [camera](Vec3 at) {
        const Vec2 share = camera->ToScreen({at.x, at.y}) * Vec2{1 / Window::Size().x, 1 / Window::Size().y};
        return Vec2{share.x * static_cast<float>(DebugOverlay::Width()),
                    (1 - share.y) * static_cast<float>(DebugOverlay::Height())};
    };
    DebugOverlay::DrawLine(place(from).x, place(from).y, place(to).x, place(to).y, color);
}

constexpr Vec3 RIGHT{1, 0, 0}, UP{0, 1, 0}, FORWARD{0, 0, 1};
constexpr Vec3 AXES[] = {RIGHT, UP, FORWARD};

/// Each shape is told once, for both who draw lines.
template<class D> struct Shapes {
    D draw; // (from, to)

    void Ray(Vec3 from, Vec3 way) const { draw(from, from + way); }

    // Three lines that cross in the position, each reaching half the size to either side.
    void Point(Vec3 position, float size) const
    {
        for (const Vec3 axis : {UP, RIGHT, FORWARD}) Ray(position + axis * (size / 2), axis * -size);
    }

    // Four parallel edges for each of the three axes make the twelve. The corners run from -1 to
    // 1, so size is half an edge: a size of 1 gives edges of length 2.
    void Cube(Vec3 center, Vec3 size) const
    {
        for (int axis = 0; axis < 3; ++axis)
            for (const float a : {-1.0f, 1.0f})
                for (const float b : {-1.0f, 1.0f}) {
                    // The other two axes choose the edge. For axis 0 they are UP and FORWARD, and
                    // at() then runs along RIGHT from -1 to 1.
                    const Vec3 corner = AXES[(axis + 1) % 3] * a + AXES[(axis + 2) % 3] * b;
                    const auto at = [&](float along) {
                        const Vec3 place = corner + AXES[axis] * along;
                        return center + Vec3(place.x * size.x, place.y * size.y, place.z * size.z);
                    };
                    draw(at(-1), at(1));
                }
    }

    /// Through the ends of both, which stand upright to each other.
    void Ring(Vec3 center, Vec3 first, Vec3 second, int step) const
    {
        // The first round of the loop is at 0 degrees and draws a line without length. The step
        // has to divide 360, or the last point misses the first and the ring stays open; 10 and 4
        // both do.
        Vec3 last = center + first;
        for (int degrees = 0; degrees <= 360; degrees += step) {
            const float angle = static_cast<float>(degrees) * std::numbers::pi_v<float> / 180;
            const Vec3 next = center + first * std::cos(angle) + second * std::sin(angle);
            draw(std::exchange(last, next), next);
        }
    }

    void Sphere(Vec3 position, float radius) const
    {
        Ring(position, FORWARD * radius, UP * radius, 10);
        Ring(position, RIGHT * radius, FORWARD * radius, 10);
        Ring(position, RIGHT * radius, UP * radius, 10);
    }

    struct Frame3 {
        Vec3 ahead, across, side; // the first two as long as the radius, the last of length 1
        // The members are set in the order of their declaration, and across is made from ahead, so
        // ahead has to stay in front of it.
        Frame3(Vec3 direction, float length) : ahead(direction.Unit() * length), across(ahead.Upright())
        {
            side = Vec3::Cross(ahead, across).Unit();
        }
    };

    // Only the direction of up counts, since Frame3 brings it to the length of the radius.
    void Circle(Vec3 position, Vec3 up, float radius) const
    {
        const Frame3 frame(up, radius);
        Ring(position, frame.side * radius, frame.across, 4);
    }

    void Cylinder(Vec3 start, Vec3 end, float radius, bool hasMiddle) const
    {
        const Frame3 frame(end - start, radius);
        Circle(start, frame.ahead, radius);
        Circle(end, -frame.ahead, radius);
        if (hasMiddle) Circle((start + end) * 0.5f, frame.ahead, radius);
        for (const Vec3 edge : {frame.side * radius, frame.side * -radius, frame.across, -frame.across})
            draw(start + edge, end + edge);
    }

    void Arc(Vec3 center, Vec3 from, Vec3 to) const
    {
        // Each piece joins the shares i - 1 and i of the turn, so 25 pieces go from exactly 0 to
        // exactly 1 without a gap.
        constexpr int SEGMENTS = 25;
        for (int i = 1; i <= SEGMENTS; ++i)
            draw(center + Vec3::Turn(from, to, static_cast<float>(i) / SEGMENTS),
                 center + Vec3::Turn(from, to, static_cast<float>(i - 1) / SEGMENTS));
    }

    void Capsule(Vec3 start, Vec3 end, float radius, bool hasMiddle) const
    {
        const Frame3 frame(end - start, radius);
        const Vec3 middle = (start + end) * 0.5f;
        // The tips of the capsule are start and end, so the round caps are taken off the straight
        // part. With a length of 10 and a radius of 2 it reaches 5 - 2 = 3 from the middle, and
        // each cap adds 2 again. The maximum keeps it from turning negative when the ends are
        // closer than two radii.
        const Vec3 reach = (end - start).Unit() * std::max(0.0f, (end - start).Length() / 2 - radius);
        Cylinder(middle - reach, middle + reach, radius, hasMiddle);
        for (const Vec3 edge : {frame.side * radius, frame.side * -radius, frame.across, -frame.across}) {
            Arc(middle - reach, edge, -frame.ahead);
            Arc(middle + reach, edge, frame.ahead);
        }
    }

    void Cone(Vec3 position, Vec3 direction, float length, float angle, float baseWidth) const
    {
        const Frame3 frame(direction, length);
        const Vec3 sides[] = {frame.across, -frame.across, frame.side * length, frame.side * -length};
        // The sides stand at 90 degrees to ahead, so the angle becomes a share of that turn: 45
        // degrees is 0.5.
        const float share = angle / 90;
        const Vec3 edge = Vec3::Turn(frame.ahead, sides[0], share).Unit();
        const float steepness = Vec3::Dot(edge, direction.Unit());
        // An edge is longer than the axis by the cosine between them. For a length of 10 at 45
        // degrees, steepness is about 0.707, the edge about 14.14 and the radius of the base 10.
        // Near 90 degrees the division would run off without bound, so the edge gets no length.
        const float edgeLength = std::abs(steepness) > 1e-5f ? length / steepness : 0; // up to the plane of its base
        for (const Vec3 side : sides)
            Ray(position + side.Unit() * baseWidth, Vec3::Turn(frame.ahead, side, share).Unit() * edgeLength);
        const float radius = (frame.ahead - edge * edgeLength).Length();
        Circle(position + frame.ahead, direction, radius);
        Circle(position + frame.ahead * 0.5f, direction, radius / 2);
        if (baseWidth > 0) Circle(position, direction, baseWidth);
    }

    void Arrow(Vec3 position, Vec3 direction, float headLength) const
    {
        constexpr float ANGLE = 15;
        Ray(position, direction);
        // The cone's point is the arrow's tip, and it opens backwards, so the head lies within the
        // shaft's length.
        Cone(position + direction, -direction, headLength, ANGLE, 0);
    }
};

// The lambda copies the colour and the duration, because it outlives this call inside the returned
// Shapes.
auto Timed(Color color, float duration)
{
    const auto draw = [=](Vec3 from, Vec3 to) { DebugDraw::Line(from, to, color, duration); };
    return Shapes<decltype(draw)>{draw};
}

// It holds no colour: LineGizmo reads gizmoColor at each line, so a change takes effect from the
// next shape on.
constexpr Shapes<void (*)(Vec3, Vec3)> GIZMO{&DebugDraw::LineGizmo};

float HeadOf(Vec3 direction) { return direction.Length() / 4; }

} // namespace

// ---- For a while

void DebugDraw::Line(Vec3 from, Vec3 to, Color color, float duration)
{
    // Tick is run by the overlay, so without one the list would grow with nobody to empty it. A
    // duration of 0 ends at the present moment, which still leaves one drawing in Tick.
    if (DebugOverlay::Instance()) timedLines.push_back({from, to, color, Frame::Time() + static_cast<double>(duration)});
}

void DebugDraw::Tick()
{
    // This comes before the early return, as gizmos go straight to the overlay and don't depend on
    // stored lines.
    if (showsGizmos) OnDrawGizmos.Raise();
    if (timedLines.empty()) return;
    // Drawing comes before erasing; the other way round, lines with a duration of 0 would be gone
    // before they were seen.
    for (const TimedLine& line : timedLines) DrawInWorld(line.from, line.to, line.color);
    std::erase_if(timedLines, [](const TimedLine& line) { return line.until <= Frame::Time(); });
}

void DebugDraw::Point(Vec3 position, Color color, float size, float duration) { Timed(color, duration).Point(position, size); }
void DebugDraw::Cube(Vec3 center, Vec3 size, Color color, float duration) { Timed(color, duration).Cube(center, size); }
// Extents and the size of Cube are both measured from the centre, so they are passed on without
// halving.
void DebugDraw::Bounds(const Box& bounds, Color color, float duration) { Cube(bounds.center, bounds.extents, color, duration); }
void DebugDraw::Sphere(Vec3 position, float radius, Color color, float duration)
{
    Timed(color, duration).Sphere(position, radius);
}

void DebugDraw::Circle(Vec3 position, Vec3 up, float radius, Color color, float duration)
{
    // A direction of almost no length gives no plane for the circle, so it lies flat around UP
    // instead.
    Timed(color, duration).Circle(position, up.Length() < 1e-5f ? UP : up, radius);
}

void DebugDraw::Cylinder(Vec3 start, Vec3 end, float radius, Color color, float duration)
{
    Timed(color, duration).Cylinder(start, end, radius, false);
}

void DebugDraw::Capsule(Vec3 start, Vec3 end, float radius, Color color, float duration)
{
    Timed(color, duration).Capsule(start, end, radius, false);
}

void DebugDraw::Arrow(Vec3 position, Vec3 direction, float headLength, Color color, float duration)
{
    Timed(color, duration).Arrow(position, direction, headLength);
}

void DebugDraw::Arrow(Vec3 position, Vec3 direction, Color color, float duration)
{
    Arrow(position, direction, HeadOf(direction), color, duration);
}

void DebugDraw::Cone(Vec3 position, Vec3 direction, float length, float angle, Color color, float duration)
{
    Timed(color, duration).Cone(position, direction, length, angle, 0);
}

void DebugDraw::Cone(Vec3 position, Vec3 direction, float length, Color color, float duration)
{
    Cone(position, direction, length, 45, color, duration);
}

void DebugDraw::Cone(Vec3 position, Vec3 direction) { Cone(position, direction, direction.Length()); }

// ---- What things have to say of themselves

void DebugDraw::LineGizmo(Vec3 from, Vec3 to) { DrawInWorld(from, to, gizmoColor); }
void DebugDraw::PointGizmo(Vec3 position, float size) { GIZMO.Point(position, size); }
void DebugDraw::BoundsGizmo(const Box& bounds) { GIZMO.Cube(bounds.center, bounds.extents); }
void DebugDraw::SphereGizmo(Vec3 position, float radius) { GIZMO.Sphere(position, radius); }
void DebugDraw::CircleGizmo(Vec3 position, Vec3 up, float radius) { GIZMO.Circle(position, up, radius); }
void DebugDraw::CylinderGizmo(Vec3 start, Vec3 end, float radius) { GIZMO.Cylinder(start, end, radius, true); }
void DebugDraw::CapsuleGizmo(Vec3 start, Vec3 end, float radius) { GIZMO.Capsule(start, end, radius, true); }

void DebugDraw::ArrowGizmo(Vec3 position, Vec3 direction, std::optional<float> headLength)
{
    GIZMO.Arrow(position, direction, headLength.value_or(HeadOf(direction)));
}

void DebugDraw::ConeGizmo(Vec3 position, Vec3 direction, std::optional<float> length, float angle, float baseWidth)
{
    GIZMO.Cone(position, direction, length.value_or(direction.Length()), angle, baseWidth);
}

// ---- Texts

Object& DebugDraw::DebugObject()
{
    // The Ref is tested at each call, so an object is made again once the old one is no longer
    // held.
    static Ref<Object> object;
    if (!object) object = Object::Make("DebugDraw.Log");
    return *object;
}

DebugLog& DebugDraw::TextLog()
{
    // Looking before adding keeps a single log on the object, with the texts that are already in
    // it.
    DebugLog* const log = DebugObject().Get<DebugLog>();
    return log ? *log : DebugObject().Add<DebugLog>();
}

FPSCounter& DebugDraw::FPSLog()
{
    FPSCounter* const counter = DebugObject().Get<FPSCounter>();
    return counter ? *counter : DebugObject().Add<FPSCounter>();
}

void DebugDraw::Log(std::string content, float timeToLive, std::string key, bool rightAligned)
{
    // The switch is asked first, so no object or log is made on behalf of a text that isn't shown.
    if (enableTextLog) TextLog().SetItem(std::move(content), timeToLive, std::move(key), rightAligned);
}

void DebugDraw::FPS(bool enabled, bool showLowest, bool showAverage)
{
    if (enableTextLog) FPSLog().ShowFPS(enabled, showLowest, showAverage);
}
