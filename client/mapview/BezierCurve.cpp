/*
 * Samples cubic Bezier pieces into points and gives them to a line, either once for the control
 * points of a caller or for the four objects of the component, in each frame while updateCurve is
 * set.
 */
#include "client/mapview/BezierCurve.h"

namespace {

Line& CreateLine(Object& parent)
{
    constexpr float WIDTH = 0.04f;
    Line& line = Object::Make("line", &parent).Add<Line>();
    line.SetLayer(Layer("Terrain"));
    line.SetWidth(WIDTH, WIDTH);
    return line;
}

void SetPathOnLine(Line& line, std::span<const Vec2> controlPoints, int pointCount)
{
    BezierCurve::BezierPath path{pointCount};
    path.CreateCurve(controlPoints);
    line.SetPoints(std::move(path.pathPoints));
}

} // namespace

Vec2 BezierCurve::BezierPath::BezierPathCalculation(Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3, float t)
{
    const float u = 1 - t;
    return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
}

void BezierCurve::BezierPath::CreateCurve(std::span<const Vec2> controlPoints)
{
    // Neighbouring pieces share a point, so 4 control points make one piece and 7 make two.
    for (size_t i = 0; i + 3 < controlPoints.size(); i += 3) {
        const Vec2* const p = &controlPoints[i];
        if (i == 0) pathPoints.push_back(p[0]);
        const int count = pointCount / int(controlPoints.size() / 3);
        // The last j is count - 1, so that t reaches 1: 100 points over two pieces give each 50,
        // from 0/49 to 49/49.
        for (int j = 0; j < count; ++j)
            pathPoints.push_back(BezierPathCalculation(p[0], p[1], p[2], p[3], float(j) / float(count - 1)));
    }
}

Line& BezierCurve::GenerateLineWithPath(std::span<const Vec2> controlPoints, Object& parent, int segmentCount)
{
    Line& made = CreateLine(parent);
    SetPathOnLine(made, controlPoints, segmentCount);
    return made;
}

void BezierCurve::DrawCurve()
{
    if (!line) line = CreateLine(object);
    const Vec2 controlPoints[]{startPoint->position, startHandle->position, endHandle->position, endPoint->position};
    SetPathOnLine(*line, controlPoints, segmentCount);
}

void BezierCurve::Update()
{
    if (updateCurve) DrawCurve();
}
