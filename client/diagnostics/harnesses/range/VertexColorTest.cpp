/*
 * Draws a stretched sprite and marks four of its corners. The companion's button moves its
 * testVertex on, Update notices the change and hands it to SetTestVertex, which reports the
 * graphic as changed.
 */
#include "client/diagnostics/harnesses/range/VertexColorTest.h"

#include "client/diagnostics/harnesses/PanelButton.h"

void VertexColorTest::SetTestVertex(int32_t first)
{
    testVertex = first;
    Changed();
}

void VertexColorTest::Build(Triangles& triangles) const
{
    constexpr float UNITS = 100, LIFT = 10; // of the canvas
    if (!sprite || !sprite->page) return;
    const Matrix& world = object.World();
    const std::span<Vertex> corners = triangles.AddStretched(*sprite, Local(), sprite->perUnit / UNITS, world, GetPaint());
    for (size_t i = 0; i < corners.size(); ++i) {
        if (static_cast<int32_t>(i) < testVertex || static_cast<int32_t>(i) >= testVertex + 4) continue;
        corners[i].paint = GetPaint({1, 0, 0});
        corners[i].position = corners[i].position + world.Turn({0, LIFT});
    }
}

void VertexColorCompanion::OnCreated()
{
    constexpr int32_t CORNERS = 16;
    // Goes 0, 4, 8, 12 and back to 0.
    PanelButton::Add(object, "Next corners", [this] { testVertex = (testVertex + 4) % CORNERS; });
}

void VertexColorCompanion::Update()
{
    // As lastVert begins at -1, the first Update already passes on a testVertex of 0.
    if (std::exchange(lastVert, testVertex) != testVertex) object.Get<VertexColorTest>()->SetTestVertex(testVertex);
}
