/*
 * Keeps triangles in its own units and adds them, with matrix and paint, whenever a list is built.
 */
#include "stage/draw/Shape.h"

void Shape::SetTriangles(Triangles triangles)
{
    // Compared before the move, while own still holds the old triangles.
    const bool isAlike = triangles.IsAlike(own);
    own = std::move(triangles);
    isAlike ? Changed() : Remade();
}

void Shape::Join(std::span<const Part> parts)
{
    Triangles triangles;
    for (const Part& part : parts) part.visible->Build(triangles, part.matrix);
    SetTriangles(std::move(triangles));
}

void Shape::Build(Triangles& triangles, const Matrix& matrix) const { triangles.Add(own, matrix, GetPaint()); }

Paint Shape::GetPaint() const
{
    const Color over = overlay.WithAlpha(overlayStrength);
    return alphaIsColor ? Paint::OfMap(tint, over) : Paint(tint, over);
}
