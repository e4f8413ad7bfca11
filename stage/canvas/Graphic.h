#pragma once

#include "stage/canvas/Box.h"
#include "stage/core/Color.h"
#include "stage/draw/Triangles.h"

class Canvas;
class Clip;

/// What everything has in common that is seen on a Canvas or catches the pointer there: Image, Label, and whoever inherits it
/// and overrides Build. An object shows one of them.
class Graphic : public Component {
public:
    Color tint = WHITE;         // the colours are multiplied by it
    Color overlay = CLEAR;      // and then mixed with this one, as strongly as its alpha says
    float grey = 0;             // how much of their colour they lose in between
    bool catchesPointer = true; // it can be hit, and what lies behind it there cannot
    FIELDS_OF(Graphic, tint, overlay, grey, catchesPointer)

    void SetTint(Color tint);
    void SetAlpha(float alpha) { SetTint(tint.WithAlpha(alpha)); }
    void SetOverlay(Color overlay);
    void SetGrey(float grey);
    void SetCatchesPointer(bool catches) { catchesPointer = catches; }

    /// How many others of its canvas are drawn before it; −1 when it is not drawn.
    int Depth() const;
    /// It lies outside of what the clips above it show.
    bool IsClipped() const;
    /// It catches the pointer, and its groups let it.
    bool CanBeHit() const { return catchesPointer && isReachable; }
    /// Whether the pointer hits it there, if nothing lies in front.
    virtual bool Hits(Vec2 screen) const;
    /// Adds what is seen of it, in pixels of the screen.
    virtual void Build(Triangles&) const {}
    /// It may look different without having changed itself.
    virtual bool DependsOnOtherBoxes() const { return false; }
    /// Around all that it draws, in its object's places.
    virtual Rect Extent() const { return Local(); }

    /// Its box; without size when it has none.
    Rect Local() const;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved() override { Changed(); }
    void OnResized() override { Changed(); }

protected:
    /// It looks different.
    virtual void Changed();
    Paint GetPaint() const { return GetPaint(tint); }
    /// In a colour of its own, faded by its groups.
    Paint GetPaint(Color color) const { return {color.WithAlpha(color.a * groupAlpha), overlay, grey}; }
    /// Pixels per unit of the canvas that is being drawn.
    float canvasScale = 1;

private:
    friend Canvas;

    bool isDrawn = false;   // the canvas shows it as it is now
    bool isWritten = false; // between these places of the canvas' triangles
    Triangles::Place from{}, to{};
    bool isReachable = true; // for the pointer; its groups let it
    int depth = -1;
    float groupAlpha = 1;
    const Clip* clip = nullptr;
};
