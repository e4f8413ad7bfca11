#pragma once

#include "tools/artist/pictures/Shapes.h"

#include <cairo/cairo.h>

#include <functional>
#include <optional>

/// Cut paper: every picture is made of sheets that lie on each other. A sheet is a closed shape in one colour; the light comes from
/// the top left, so its cut edge shines there and darkens at the bottom right, where its soft shadow falls.
struct Colour {
    double r = 0, g = 0, b = 0, a = 1;
};
inline Colour Hex(uint32_t v, double a = 1) { return {(v >> 16 & 255) / 255.0, (v >> 8 & 255) / 255.0, (v & 255) / 255.0, a}; }
inline Colour Mix(Colour p, Colour q, double t)
{
    return {p.r + (q.r - p.r) * t, p.g + (q.g - p.g) * t, p.b + (q.b - p.b) * t, p.a + (q.a - p.a) * t};
}
inline Colour Lit(Colour c, double t) { return Mix(c, {1, 0.98, 0.90, c.a}, t); }    // towards the warm light
inline Colour Dim(Colour c, double t) { return Mix(c, {0.13, 0.10, 0.30, c.a}, t); } // towards the violet shade
inline Colour Alpha(Colour c, double a) { return {c.r, c.g, c.b, a}; }
inline double Brightness(Colour c) { return 0.3 * c.r + 0.6 * c.g + 0.1 * c.b; }
inline const Colour WHITE{1, 1, 1, 1};

/// How a sheet lies there. Lengths are units of the spot on which it is laid; the rim is always measured on the map.
struct Cut {
    double lift = 0.010;              // height above what lies below: length of the shadow
    double rim = 0.0045;              // width of the shining and the dark cut edge; below 0 it is a hole and not a sheet
    double glow = 0.10;               // how much lighter the top left is than the bottom right
    double grain = 1;                 // strength of the fibres
    double fold = 1e9;                // x of a vertical crease: what is right of it lies in the shade
    double shade = 0.34;              // strength of the shadow
    std::function<void()> print = {}; // drawn on the sheet, cut off at its edge
};

/// The table on which the sheets are laid. Lengths are units of the map; origin is the picture's pivot.
class Paper {
public:
    Paper(int width, int height, double unit);
    ~Paper();
    Paper(const Paper&) = delete;

    /// Where the pivot lies, in pixels.
    void SetOrigin(double x, double y);

    void Lay(const Shape& shape, Colour colour, const Cut& cut = {});
    /// Lays a sheet that the game colours. One drawing gives two pictures: a white form on `tint`, and over it this one, which keeps a
    /// hole there with nothing but light, shade and print. So every colour gets the same light. Where the game has no colour for the
    /// picture there is no `tint`, and the sheet has its own or the owner's.
    void LayTinted(const Shape& shape, const Cut& cut = {}, std::optional<Colour> own = {});

    void Fill(const Shape& shape, Colour colour);
    /// As the side of something round: lit on the left, dark on the right.
    void FillRound(const Shape& shape, Colour lit, Colour middle, Colour dark);
    /// Leaves nothing there, also of what lies below.
    void CutOut(const Shape& shape);
    void Line(const Shape& line, double width, Colour colour, bool closed = false);
    /// The soft shadow that a shape throws: its form, blurred, moved away from the light.
    void Shadow(const Shape& shape, double lift, double strength);
    /// Light that a lamp throws around itself. It belongs to the form as little as a shadow.
    void Glow(Point at, double radius, Colour colour);
    void Fibres(double strength);
    /// What is drawn there ends at the shape's edge.
    void Within(const Shape& shape, const std::function<void()>& draw);
    /// What is drawn there is pasted on one sheet, which is cut out around it with a margin.
    void Mount(Colour sheet, double margin, const std::function<void()>& draw);
    void Ink(Colour colour) { cairo_set_source_rgba(canvas, colour.r, colour.g, colour.b, colour.a); }

    const double unit;   // pixels
    bool shadows = true; // off for outlines: a shadow does not belong to the form
    Paper* tint = nullptr;
    Colour owner = WHITE; // colours what would be tinted where there is no tint
    cairo_surface_t* surface;
    cairo_t* canvas;

private:
    void Trace(const Shape& shape);
    void Light(const Shape& shape, const Cut& cut, double strength);
    void Edge(const Shape& shape, double width, Colour colour);

    double originX = 0, originY = 0;
    cairo_surface_t* fibres;
};

/// A place on the paper with its own scale. Motifs are drawn on a spot, in its coordinates.
struct Spot {
    Paper& paper;
    Point at{};
    double scale = 1;

    Shape On(Shape shape) const
    {
        for (Point& p : shape) p = at + p * scale;
        return shape;
    }
    Spot To(Point d, double k = 1) const { return {paper, at + d * scale, scale * k}; }

    void Lay(const Shape& shape, Colour colour, const Cut& cut = {}) const { paper.Lay(On(shape), colour, On(cut)); }
    void LayTinted(const Shape& shape, const Cut& cut = {}, std::optional<Colour> own = {}) const
    {
        paper.LayTinted(On(shape), On(cut), own);
    }
    void Fill(const Shape& shape, Colour colour) const { paper.Fill(On(shape), colour); }
    void CutOut(const Shape& shape) const { paper.CutOut(On(shape)); }
    void FillRound(const Shape& shape, Colour lit, Colour middle, Colour dark) const
    {
        paper.FillRound(On(shape), lit, middle, dark);
    }
    void Line(const Shape& line, double width, Colour colour) const { paper.Line(On(line), width * scale, colour); }
    void Loop(const Shape& line, double width, Colour colour) const { paper.Line(On(line), width * scale, colour, true); }
    void Within(const Shape& shape, const std::function<void()>& draw) const { paper.Within(On(shape), draw); }
    void Shadow(const Shape& shape, double lift, double strength) const { paper.Shadow(On(shape), lift * scale, strength); }
    void Glow(Point p, double radius, Colour colour) const { paper.Glow(at + p * scale, radius * scale, colour); }
    /// The shadow where something stands.
    void Foot(double radius, double strength = 0.32) const { Shadow(Ellipse(0, 0, radius, radius * 0.5), 0.016, strength); }

private:
    Cut On(Cut cut) const
    {
        if (cut.fold < 1e8) cut.fold = at.x + cut.fold * scale;
        cut.lift *= scale; // the rim is as wide as paper is thick, whatever the size
        return cut;
    }
};
