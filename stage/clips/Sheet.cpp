/*
 * Draws a polygon as a fan of triangles around a middle point, first its shadow and then the paper
 * over it.
 */
#include "stage/clips/Sheet.h"

#include "stage/draw/Graphics.h"

void Sheet::Build(Triangles& triangles) const
{
    const Rect box = Local();
    const size_t count = corners.size();
    std::vector<uint16_t> fan;
    // Vertex 0 is the middle and corner i is vertex i + 1. The remainder closes the ring: with 4
    // corners the last triangle is 0, 4, 1.
    for (size_t i = 0; i < count; ++i)
        fan.insert(fan.end(), {0, static_cast<uint16_t>(i + 1), static_cast<uint16_t>((i + 1) % count + 1)});
    const auto cut = [&](Vec2 moved, const Paint& paint) {
        const std::span<Vertex> vertices = triangles.Add(Graphics::White(), count + 1, fan);
        for (size_t i = 0; i <= count; ++i) {
            const Vec2 share = i ? corners[i - 1] : middle;
            vertices[i] = {object.World() * (box.LowerLeft() + box.Size() * share) + moved * canvasScale, {}, paint};
            vertices[i].SetPlace({0.5f, 0.5f});
        }
    };
    constexpr Color SHADOW{0.1f, 0.07f, 0.28f, 0.3f}; // night, never black
    if (height > 0) cut({height, -height}, GetPaint(SHADOW.WithAlpha(SHADOW.a * tint.a)));
    cut({}, GetPaint());
}

Rect Sheet::Extent() const
{
    const Rect box = Local();
    Rect around = box;
    for (const Vec2 corner : corners) around = around.Joined({box.x + box.width * corner.x, box.y + box.height * corner.y, 0, 0});
    // With all corners inside, a box of 100 x 50 and a height of 6 give 106 x 56.
    return Rect::Between(around.LowerLeft() - Vec2{0, height}, around.UpperRight() + Vec2{height, 0});
}
