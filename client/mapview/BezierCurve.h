#pragma once

#include "stage/core/Kind.h"
#include "stage/core/Ref.h"
#include "stage/draw/Line.h"

#include <span>

/// A line on the ground that bends from one object to another, drawn towards two more.
class BezierCurve : public Kind<BezierCurve> {
public:
    /// Points along cubic pieces, of which each begins where the one before ends.
    struct BezierPath {
        int pointCount = 50; // at least two for each piece
        std::vector<Vec2> pathPoints = {};

        static Vec2 BezierPathCalculation(Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3, float t);
        void CreateCurve(std::span<const Vec2> controlPoints);
    };

    Ref<Object> startPoint, startHandle, endHandle, endPoint;
    int segmentCount = 100;
    bool updateCurve = false; // in every frame
    FIELDS_OF(BezierCurve, startPoint, startHandle, endHandle, endPoint, segmentCount, updateCurve)

    static Line& GenerateLineWithPath(std::span<const Vec2> controlPoints, Object& parent, int segmentCount);
    void DrawCurve();

    void OnStarted() override { DrawCurve(); }
    void Update() override;

private:
    Ref<Line> line;
};
