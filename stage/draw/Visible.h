#pragma once

#include "stage/core/Color.h"
#include "stage/core/Kind.h"
#include "stage/draw/Layer.h"
#include "stage/draw/Triangles.h"

/// What everything has in common that cameras see: its colours and its place in the order.
///
/// Drawn first is the layer at the back; within a layer the lowest order; where both are equal, the oldest. A DrawGroup keeps
/// what belongs together together.
///
/// The fields are read freely and set by templates; once it is on the stage, change them with the operations below. A class that
/// overrides a hook which this one uses calls it, too.
class Visible : public Component {
public:
    ~Visible() override;

    Color tint = WHITE;        // the colours are multiplied by it
    Color overlay = BLACK;     // and then mixed with this one
    float overlayStrength = 0; // so much
    Layer layer;
    int order = 0;
    FIELDS_OF(Visible, tint, overlay, overlayStrength, layer, order)

    void SetTint(Color tint);
    void SetAlpha(float alpha) { SetTint(tint.WithAlpha(alpha)); }
    void SetOverlay(Color overlay, float strength);
    void SetLayer(Layer layer);
    void SetOrder(int order);

    /// Around all of it, in the world.
    Rect Bounds() const;

    /// Adds what is seen of it; the matrix leads from its object's places to those of the triangles.
    virtual void Build(Triangles& triangles, const Matrix& matrix) const = 0;
    /// Around all of it, in its object's places.
    virtual Rect Extent() const = 0;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved() override;

protected:
    /// It looks different or lies elsewhere, but consists of as many corners and triangles on the same page as before.
    void Changed();
    /// It consists of something else.
    void Remade();
    virtual Paint GetPaint() const;

private:
    friend class Scenery;

    bool isListed = false; // in its layer, at this place
    uint32_t place = 0;
};
