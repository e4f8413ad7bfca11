/*
 * Draws sheets of cut paper with cairo, in map units that the canvas matrix turns into pixels.
 * Laying a sheet means a blurred shadow first, then the flat colour, then the light, fibres and
 * cut edges, clipped to the shape. A tinted sheet is split between two papers: its white form goes
 * to the tint paper, while this one keeps a hole with only the light in it. Shadows and fibres are
 * placed in raw pixels, so they set the matrix aside for a moment.
 */
#include "tools/artist/pictures/Paper.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr int GRAIN = 512; // pixels after which the fibres repeat

/// Soft mottling and short scratches, lighter and darker than the sheet.
std::vector<uint32_t> MakeFibres()
{
    std::vector<float> value(GRAIN * GRAIN, 0);
    Chance chance(7);
    // Two layers of random values, one on a grid of 11 pixels and one on a grid of 3, blended
    // linearly between the grid points.
    for (int cell : {11, 3}) {
        // One point more than the cells, because g[1] and g[wide + 1] read the next one: for cell
        // 11 the last x, 511, lies in column 46 and reads 47, so 48 are needed.
        int wide = GRAIN / cell + 2;
        std::vector<float> grid(size_t(wide * wide));
        for (float& x : grid) x = float(chance.In(-1, 1));
        for (int y = 0; y < GRAIN; y++)
            for (int x = 0; x < GRAIN; x++) {
                float fx = float(x % cell) / float(cell), fy = float(y % cell) / float(cell);
                const float* g = &grid[size_t(y / cell * wide + x / cell)];
                float a = g[0] * (1 - fx) + g[1] * fx, b = g[wide] * (1 - fx) + g[wide + 1] * fx;
                value[size_t(y * GRAIN + x)] += (a * (1 - fy) + b * fy) * (cell == 3 ? 0.6f : 0.5f);
            }
    }
    for (int i = 0; i < 1500; i++) {
        double x = chance.In(0, GRAIN), y = chance.In(0, GRAIN), a = chance.In(0, M_PI), length = chance.In(6, 22),
               k = chance.In(-1, 1);
        for (double t = 0; t < length; t += 0.7) {
            // Adding GRAIN before the remainder keeps the index positive when a scratch runs off
            // the left or top, so it comes back in on the other side.
            int px = int(x + std::cos(a) * t + GRAIN) % GRAIN, py = int(y + std::sin(a) * t + GRAIN) % GRAIN;
            value[size_t(py * GRAIN + px)] += float(k * 0.9);
            a += chance.In(-0.1, 0.1);
        }
    }
    std::vector<uint32_t> pixels;
    for (float v : value) {
        // At most 1.5 * 26 = 39 of 255, so the fibres stay faint even where scratches cross.
        uint32_t a = uint32_t(std::abs(std::clamp(v, -1.5f, 1.5f)) * 26);
        pixels.push_back(v > 0 ? a * 0x01010101u : a << 24 | a / 4); // white or night blue, premultiplied
    }
    return pixels;
}

/// Three box filters are nearly a Gaussian.
void Blur(uint8_t* data, int width, int height, int stride, int radius)
{
    std::vector<uint8_t> blurred(size_t(std::max(width, height)));
    // Slides a window of 2 * radius + 1 pixels along a row or column, adding the pixel that enters
    // and subtracting the one that leaves, so the cost does not grow with the radius. Pixels
    // beyond the ends count as 0. With radius 2 a lone 255 becomes 51 on five pixels. The result
    // goes to a buffer first, because the old values are still needed for subtracting.
    auto pass = [&](uint8_t* p, int n, int step) {
        int sum = 0, count = 2 * radius + 1;
        for (int i = -radius; i < n + radius; i++) {
            if (i + radius < n && i + radius >= 0) sum += p[(i + radius) * step];
            if (i - radius - 1 >= 0 && i - radius - 1 < n) sum -= p[(i - radius - 1) * step];
            if (i >= 0 && i < n) blurred[size_t(i)] = uint8_t(sum / count);
        }
        for (int i = 0; i < n; i++) p[i * step] = blurred[size_t(i)];
    };
    for (int k = 0; k < 3; k++) {
        for (int y = 0; y < height; y++) pass(data + y * stride, width, 1);
        for (int x = 0; x < width; x++) pass(data + x, height, stride);
    }
}

} // namespace

// The canvas is created from the surface, so the surface must stay declared before it in the
// class. SetOrigin has to be called before drawing in units; until then one unit is one pixel.
Paper::Paper(int width, int height, double unit)
    : unit(unit), surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)), canvas(cairo_create(surface))
{
    // The pixels are shared by all threads, the surface over them is not: cairo counts its users without a lock.
    static std::vector<uint32_t> pixels = MakeFibres();
    fibres = cairo_image_surface_create_for_data(reinterpret_cast<uint8_t*>(pixels.data()), CAIRO_FORMAT_ARGB32, GRAIN, GRAIN,
                                                 GRAIN * 4);
}

Paper::~Paper()
{
    cairo_destroy(canvas);
    cairo_surface_destroy(surface);
    cairo_surface_destroy(fibres);
}

void Paper::SetOrigin(double x, double y)
{
    originX = x;
    originY = y;
    // Starts from the identity, so a second call replaces the origin instead of adding to it.
    cairo_identity_matrix(canvas);
    cairo_translate(canvas, x, y);
    cairo_scale(canvas, unit, unit);
}

void Paper::Trace(const Shape& shape)
{
    // Neither clears the old path nor closes the new one; the callers do that, and Edge relies on
    // it to add a second outline to its rectangle.
    for (size_t i = 0; i < shape.size(); i++) (i ? cairo_line_to : cairo_move_to)(canvas, shape[i].x, shape[i].y);
}

void Paper::Fill(const Shape& shape, Colour colour)
{
    cairo_new_path(canvas);
    Trace(shape);
    cairo_close_path(canvas);
    Ink(colour);
    cairo_fill(canvas);
}

void Paper::CutOut(const Shape& shape)
{
    // DEST_OUT takes away as much as the source covers, so opaque white erases completely. The
    // operator must go back to OVER, or the drawing that follows would erase as well.
    cairo_set_operator(canvas, CAIRO_OPERATOR_DEST_OUT);
    Fill(shape, WHITE);
    cairo_set_operator(canvas, CAIRO_OPERATOR_OVER);
}

void Paper::FillRound(const Shape& shape, Colour lit, Colour middle, Colour dark)
{
    Extent frame = Around(shape);
    // Runs from the left to the right end of the shape, whatever its height; before 0.10 and after
    // 0.72 the outer colours simply continue.
    cairo_pattern_t* slope = cairo_pattern_create_linear(frame.left, 0, frame.right, 0);
    cairo_pattern_add_color_stop_rgb(slope, 0.10, lit.r, lit.g, lit.b);
    cairo_pattern_add_color_stop_rgb(slope, 0.50, middle.r, middle.g, middle.b);
    cairo_pattern_add_color_stop_rgb(slope, 0.72, dark.r, dark.g, dark.b);
    cairo_new_path(canvas);
    Trace(shape);
    cairo_close_path(canvas);
    cairo_set_source(canvas, slope);
    cairo_fill(canvas);
    cairo_pattern_destroy(slope);
}

void Paper::Line(const Shape& line, double width, Colour colour, bool closed)
{
    cairo_new_path(canvas);
    Trace(line);
    if (closed) cairo_close_path(canvas);
    cairo_set_line_width(canvas, width);
    cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    Ink(colour);
    cairo_stroke(canvas);
}

void Paper::Within(const Shape& shape, const std::function<void()>& draw)
{
    // Restoring is the only way to widen a clip again. It also undoes any colour or matrix that
    // the callback leaves set.
    cairo_save(canvas);
    cairo_new_path(canvas);
    Trace(shape);
    cairo_close_path(canvas);
    cairo_clip(canvas);
    draw();
    cairo_restore(canvas);
}

void Paper::Shadow(const Shape& shape, double lift, double strength)
{
    if (lift <= 0 || strength <= 0 || !shadows) return;
    auto [left, top, right, bottom] = Around(shape);
    // Each of the three blur passes spreads the form by one radius, so the padding is three radii
    // and a little more. A lift of 0.014 at 272 pixels per unit gives 2.09, so radius 2 and
    // padding 8.
    int radius = std::max(1, int(std::lround(lift * unit * 0.55))), pad = 3 * radius + 2;
    int width = int((right - left) * unit) + 2 * pad + 2, height = int((bottom - top) * unit) + 2 * pad + 2;
    cairo_surface_t* mask = cairo_image_surface_create(CAIRO_FORMAT_A8, width, height);
    cairo_t* m = cairo_create(mask);
    cairo_translate(m, pad - left * unit, pad - top * unit);
    cairo_scale(m, unit, unit);
    // Without a current point the first cairo_line_to acts as a move.
    for (Point p : shape) cairo_line_to(m, p.x, p.y);
    cairo_fill(m);
    cairo_destroy(m);
    // Cairo wants a flush before its pixels are touched directly and mark_dirty afterwards.
    cairo_surface_flush(mask);
    Blur(cairo_image_surface_get_data(mask), width, height, cairo_image_surface_get_stride(mask), radius);
    cairo_surface_mark_dirty(mask);
    cairo_save(canvas);
    cairo_identity_matrix(canvas);
    Ink({0.10, 0.07, 0.28, strength});
    // The mask is already in pixels, so the origin and scale are applied by hand here. The shadow
    // moves right by 0.55 and down by 0.9 of the lift.
    cairo_mask_surface(canvas, mask, originX + (left + lift * 0.55) * unit - pad, originY + (top + lift * 0.9) * unit - pad);
    cairo_restore(canvas);
    cairo_surface_destroy(mask);
}

void Paper::Glow(Point at, double radius, Colour colour)
{
    if (!shadows) return;
    cairo_pattern_t* light = cairo_pattern_create_radial(at.x, at.y, 0, at.x, at.y, radius);
    for (auto [share, strength] : {std::pair{0.0, 1.0}, {0.5, 0.6}, {1.0, 0.0}})
        cairo_pattern_add_color_stop_rgba(light, share, colour.r, colour.g, colour.b, colour.a * strength);
    cairo_set_source(canvas, light);
    cairo_arc(canvas, at.x, at.y, radius, 0, 2 * M_PI);
    cairo_fill(canvas);
    cairo_pattern_destroy(light);
}

void Paper::Fibres(double strength)
{
    cairo_save(canvas);
    // One texel stays one pixel at any scale, and the pattern starts at the corner of the paper,
    // not of the shape. Without a clip this covers the whole canvas.
    cairo_identity_matrix(canvas);
    cairo_set_source_surface(canvas, fibres, 0, 0);
    cairo_pattern_set_extend(cairo_get_source(canvas), CAIRO_EXTEND_REPEAT);
    cairo_paint_with_alpha(canvas, strength);
    cairo_restore(canvas);
}

void Paper::Lay(const Shape& shape, Colour colour, const Cut& cut)
{
    Shadow(shape, cut.lift, cut.shade);
    Fill(shape, colour);
    Light(shape, cut, colour.a);
}

void Paper::LayTinted(const Shape& shape, const Cut& cut, std::optional<Colour> own)
{
    // Without a tint paper this is an ordinary sheet.
    if (!tint) return Lay(shape, own.value_or(owner), cut);
    Shadow(shape, cut.lift, cut.shade);
    // Under the sheets that already lie here the coloured form reaches a little further, or the background would shine through the seam.
    cairo_push_group(tint->canvas);
    tint->Line(shape, 1.6 / unit, WHITE, true);
    cairo_save(tint->canvas);
    cairo_identity_matrix(tint->canvas);
    cairo_set_operator(tint->canvas, CAIRO_OPERATOR_DEST_IN);
    cairo_set_source_surface(tint->canvas, surface, 0, 0);
    cairo_paint(tint->canvas);
    cairo_restore(tint->canvas);
    cairo_pop_group_to_source(tint->canvas);
    cairo_paint(tint->canvas);
    tint->Fill(shape, WHITE);

    CutOut(shape);
    Light(shape, cut, 1);
}

/// Everything on a sheet that is not its colour.
void Paper::Light(const Shape& shape, const Cut& cut, double strength)
{
    auto [left, top, right, bottom] = Around(shape);
    cairo_save(canvas);
    cairo_new_path(canvas);
    Trace(shape);
    cairo_close_path(canvas);
    cairo_clip(canvas);
    if (cut.glow > 0) {
        // The tiny addition keeps the two ends apart even for a shape without any extent.
        cairo_pattern_t* slope = cairo_pattern_create_linear(left, top, left + (right - left) * 0.6 + 1e-6, bottom);
        cairo_pattern_add_color_stop_rgba(slope, 0, 1, 0.98, 0.90, cut.glow * strength);
        // Two stops at the middle, both transparent, let each hue fade out by itself instead of
        // mixing warm and violet.
        cairo_pattern_add_color_stop_rgba(slope, 0.5, 1, 0.98, 0.90, 0);
        cairo_pattern_add_color_stop_rgba(slope, 0.5, 0.13, 0.10, 0.30, 0);
        cairo_pattern_add_color_stop_rgba(slope, 1, 0.13, 0.10, 0.30, cut.glow * strength);
        cairo_set_source(canvas, slope);
        cairo_paint(canvas);
        cairo_pattern_destroy(slope);
    }
    // The print comes before crease, fibres and rim, so these run across it as across the sheet.
    if (cut.print) cut.print();
    if (cut.fold < 1e8) {
        cairo_rectangle(canvas, cut.fold, top - 1, 100, bottom - top + 2);
        Ink({0.10, 0.07, 0.30, 0.17});
        cairo_fill(canvas);
    }
    if (cut.grain > 0) Fibres(0.46 * cut.grain);
    if (cut.rim != 0) {
        // A positive rim shines at the top left and darkens at the bottom right; a negative one
        // swaps the two, which makes the shape look like a hole.
        Edge(shape, cut.rim, {1, 1, 0.94, 0.42 * strength});
        Edge(shape, -cut.rim, {0.10, 0.06, 0.28, 0.24 * strength});
    }
    cairo_restore(canvas);
}

/// What the shape, moved by the width, leaves open.
void Paper::Edge(const Shape& shape, double width, Colour colour)
{
    cairo_new_path(canvas);
    // With the even-odd rule the large rectangle minus the moved shape is everything outside that
    // shape. The clip set in Light leaves just the sliver along one side: moved right and down, it
    // lies at the top left.
    cairo_rectangle(canvas, -100, -100, 200, 200);
    Trace(Moved(shape, width * 0.6, width));
    cairo_close_path(canvas);
    cairo_set_fill_rule(canvas, CAIRO_FILL_RULE_EVEN_ODD);
    Ink(colour);
    cairo_fill(canvas);
    cairo_set_fill_rule(canvas, CAIRO_FILL_RULE_WINDING);
}

void Paper::Mount(Colour sheet, double margin, const std::function<void()>& draw)
{
    // The callback runs twice, first for its outline alone and then for the visible picture, so it
    // must draw the same both times. Shadows and glows are off the first time, or the sheet would
    // be cut around them too.
    const bool hadShadows = std::exchange(shadows, false);
    cairo_push_group(canvas);
    draw();
    cairo_pattern_t* form = cairo_pop_group(canvas);
    shadows = hadShadows;
    Ink(sheet);
    // Stamps the form in 16 directions, 22.5 degrees apart, which together make the widened sheet.
    for (int i = 0; i < 16; i++) {
        cairo_save(canvas);
        cairo_translate(canvas, margin * std::cos(i * M_PI / 8), margin * std::sin(i * M_PI / 8));
        cairo_mask(canvas, form);
        cairo_restore(canvas);
    }
    cairo_pattern_destroy(form);
    draw();
}
