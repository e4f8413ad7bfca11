/*
 * Lays out a table of sample shapes in a grid and draws them in one of two ways: from Update as
 * coloured shapes, or from DrawGizmos through DebugDraw's signal. A button switches between the
 * two by turning areTimed and DebugDraw's own flag in opposite directions. The text log and the
 * frame counter are tried alongside. Those settings belong to DebugDraw and not to this object, so
 * OnDestroyed puts them back.
 */
#include "client/diagnostics/harnesses/pictures/ShapesTest.h"

#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/diagnostics/overlay/DebugDraw.h"
#include "client/diagnostics/overlay/DebugLog.h"
#include "stage/core/Frame.h"

namespace {

constexpr Vec3 TILTED{0.3f, 1, 0.5f}; // one sees more of a shape than a line
constexpr float SIZE = 0.7f;

// One shape in both ways. The gizmo function takes no colour, because DrawGizmos sets
// DebugDraw::gizmoColor once before it goes through the table. The lambdas capture nothing, which
// lets them be plain function pointers.
struct SampleShape {
    const char* name;
    void (*draw)(Vec3 at, Color color);
    void (*drawGizmo)(Vec3 at);
};

const SampleShape SHAPES[] = {
    {"Point", [](Vec3 at, Color color) { DebugDraw::Point(at, color, SIZE); }, [](Vec3 at) { DebugDraw::PointGizmo(at, SIZE); }},
    {"Bounds",
     [](Vec3 at, Color color) {
         DebugDraw::Bounds({at, {0.6f, 0.4f, 0}}, color);
     },
     [](Vec3 at) {
         DebugDraw::BoundsGizmo({at, {0.6f, 0.4f, 0}});
     }},
    {"Sphere", [](Vec3 at, Color color) { DebugDraw::Sphere(at, SIZE, color); },
     [](Vec3 at) { DebugDraw::SphereGizmo(at, SIZE); }},
    {"Circle", [](Vec3 at, Color color) { DebugDraw::Circle(at, TILTED, SIZE, color); },
     [](Vec3 at) { DebugDraw::CircleGizmo(at, TILTED, SIZE); }},
    {"Cylinder", [](Vec3 at, Color color) { DebugDraw::Cylinder(at - TILTED * 0.5f, at + TILTED * 0.5f, 0.4f, color); },
     [](Vec3 at) { DebugDraw::CylinderGizmo(at - TILTED * 0.5f, at + TILTED * 0.5f, 0.4f); }},
    {"Capsule", [](Vec3 at, Color color) { DebugDraw::Capsule(at - TILTED * 0.7f, at + TILTED * 0.7f, 0.4f, color); },
     [](Vec3 at) { DebugDraw::CapsuleGizmo(at - TILTED * 0.7f, at + TILTED * 0.7f, 0.4f); }},
    {"Arrow", [](Vec3 at, Color color) { DebugDraw::Arrow(at - TILTED * 0.5f, TILTED, color); },
     [](Vec3 at) { DebugDraw::ArrowGizmo(at - TILTED * 0.5f, TILTED); }},
    {"Cone", [](Vec3 at, Color color) { DebugDraw::Cone(at - TILTED * 0.5f, TILTED, 1, 30, color); },
     [](Vec3 at) { DebugDraw::ConeGizmo(at - TILTED * 0.5f, TILTED, 1, 30); }},
};

// Four in a row, two units apart, from the upper left. Shape 5 is in column 1 of row 1, so it
// stands at x = 2 - 7 = -5 and y = 3.2 - 2 = 1.2.
Vec3 PlaceOf(size_t shape) { return {static_cast<float>(shape % 4) * 2 - 7, 3.2f - static_cast<float>(shape / 4) * 2, 0}; }

} // namespace

void ShapesTest::DrawGizmos()
{
    DebugDraw::gizmoColor = Color::Named("Orange");
    for (size_t i = 0; i < std::size(SHAPES); ++i) SHAPES[i].drawGizmo(PlaceOf(i));
}

void ShapesTest::OnCreated()
{
    DebugDraw::OnDrawGizmos.Add(*this, &ShapesTest::DrawGizmos);
    PanelButton::Add(object, "Shapes or gizmos", [this] {
        // The first press makes areTimed false, which stops the drawing in Update and turns the
        // gizmos on.
        areTimed = !areTimed;
        DebugDraw::showsGizmos = !areTimed;
    });
    PanelButton::Add(object, "Write a line",
                     [] { DebugDraw::Log(Format("A line for ten seconds, of frame {0}", Frame::Number())); });
    DebugDraw::FPS(true, true, true);
    DebugDraw::Log("A line on the right", "right", true);
}

void ShapesTest::Update()
{
    // The key lets this line take the place of the one from the frame before; without it the log
    // would grow in every frame.
    DebugDraw::Log(Format("A line that is replaced: frame {0}", Frame::Number()), "frame");
    if (!areTimed) return;
    for (size_t i = 0; i < std::size(SHAPES); ++i) SHAPES[i].draw(PlaceOf(i), Color::Named("Glow"));
}

void ShapesTest::OnDestroyed()
{
    // These outlive the object, so gizmos, counter and lines would otherwise stay on the screen
    // after the test is gone.
    DebugDraw::showsGizmos = false;
    DebugDraw::FPS(false);
    DebugDraw::TextLog().Clear();
}
