#pragma once

#include "stage/draw/Visible.h"

/// Shows triangles of its own, which may show several sprites at once:
///
///     Triangles triangles;
///     triangles.Add(*roof, Matrix(), Paint(red));
///     triangles.Add(*house, Matrix(), Paint());
///     shape.SetTriangles(std::move(triangles));
class Shape : public Kind<Shape, Visible> {
public:
    bool alphaIsColor = false; // its tint is one of the map's: alpha tells how much colour is left
    FIELDS_OF_DERIVED(Shape, Visible, alphaIsColor)

    void SetTriangles(Triangles triangles);

    /// What others show, as they look now, each put where its matrix says. They themselves stay visible.
    struct Part {
        const Visible* visible;
        Matrix matrix;
    };
    void Join(std::span<const Part> parts);

    void Build(Triangles& triangles, const Matrix& matrix) const override;
    Rect Extent() const override { return own.Bounds(); }

protected:
    Paint GetPaint() const override;

private:
    Triangles own;
};
