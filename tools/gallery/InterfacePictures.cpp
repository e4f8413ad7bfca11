/*
 * Draws six white shapes with cairo and returns them as pictures ready to pack. Cut makes the
 * pixels, lends a cairo context to a drawing function that works in canvas units, then lets cairo
 * go and notes the border in pixels. The drawing functions take their path from RoundedSquare or,
 * for the star, build it point by point.
 */
#include "tools/gallery/InterfacePictures.h"

#include <cairo.h>

#include <functional>
#include <numbers>

namespace {

constexpr int SCALE = 4; // pixels in a unit of the canvas, for sharp edges on every screen

/// White paper of a size in units of the canvas.
PictureToPack Cut(std::string name, int size, const std::function<void(cairo_t*)>& draw, float border = 0)
{
    // SCALE goes into both the pixels and perUnit, so it changes the sharpness but not the size:
    // 48 units become 192 pixels at 400 to a unit, which is 0.48.
    PictureToPack picture{.name = std::move(name), .pixels = Pixels(size * SCALE, size * SCALE), .perUnit = 100 * SCALE};
    cairo_surface_t* const surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.pixels.colors.data()), CAIRO_FORMAT_ARGB32,
                                            picture.pixels.width, picture.pixels.height, picture.pixels.width * 4);
    cairo_t* const cairo = cairo_create(surface);
    cairo_scale(cairo, SCALE, SCALE);
    cairo_set_source_rgb(cairo, 1, 1, 1);
    draw(cairo);
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    const float edge = border * SCALE;
    picture.border = {edge, edge, edge, edge};
    return picture;
}

void RoundedSquare(cairo_t* cairo, double size, double radius)
{
    // With y downwards the arcs run from the lower right corner to the lower left, upper left and
    // upper right. cairo_arc draws the straight side from the end of the arc before it.
    constexpr double QUARTER = std::numbers::pi / 2;
    for (int i = 0; i < 4; ++i)
        cairo_arc(cairo, i == 0 || i == 3 ? size - radius : radius, i < 2 ? size - radius : radius, radius, i * QUARTER,
                  (i + 1) * QUARTER);
    cairo_close_path(cairo);
}

} // namespace

std::vector<PictureToPack> MakeInterfacePictures()
{
    const auto sheet = [](double size, double radius) {
        return [=](cairo_t* cairo) {
            RoundedSquare(cairo, size, radius);
            cairo_fill(cairo);
        };
    };
    return {
        Cut("Panel", 48, sheet(48, 22), 22),
        Cut("Button", 34, sheet(34, 15), 15),
        Cut(
            "Frame", 34,
            [](cairo_t* cairo) {
                // A line of 2 reaches 1 beyond its path on both sides, so a square of 32 moved by
                // 1 fills the 34 without being cut.
                cairo_translate(cairo, 1, 1);
                RoundedSquare(cairo, 32, 15);
                cairo_set_line_width(cairo, 2);
                cairo_stroke(cairo);
            },
            16),
        Cut(
            "Outline", 12,
            [](cairo_t* cairo) {
                cairo_translate(cairo, 0.5, 0.5);
                RoundedSquare(cairo, 11, 4);
                cairo_set_line_width(cairo, 1);
                cairo_stroke(cairo);
            },
            5),
        Cut("Disc", 100, sheet(100, 50)),
        Cut("Star", 64,
            [](cairo_t* cairo) {
                for (int i = 0; i < 10; ++i) {
                    // The first point lies at -90 degrees, straight up at (32, 2); then tips at 30
                    // and notches at 13 take turns every 36 degrees.
                    const double angle = i * std::numbers::pi / 5 - std::numbers::pi / 2, radius = i % 2 ? 13 : 30;
                    cairo_line_to(cairo, 32 + radius * std::cos(angle), 32 + radius * std::sin(angle));
                }
                cairo_close_path(cairo);
                cairo_fill(cairo);
            }),
    };
}
