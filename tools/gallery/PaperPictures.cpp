/*
 * Paints the pictures for ground, nature and people as sheets of coloured paper laid on each
 * other. Each picture has its own Sheet: the constructor sets up pixels, pivot and axes, Glow and
 * Cut add layers from back to front, and Finish lets cairo go and hands the picture out. What is
 * cut later covers what was cut before, so the order of the calls is part of the drawing. Polygon
 * and Disc only describe a path, which Cut may replay several times with small shifts.
 */
#include "tools/gallery/PaperPictures.h"

#include "stage/core/Color.h"

#include <cairo.h>

#include <functional>
#include <numbers>

namespace {

constexpr float PER_UNIT = 256;

/// Draws sheets of paper into a picture; places are units from its pivot, y upwards.
class Sheet {
public:
    Sheet(const Rect& frame) : picture{.name = "", .pixels = Pixels(Count(frame.width), Count(frame.height)), .perUnit = PER_UNIT}
    {
        // The pivot is the place (0, 0) as a share of the frame: x = -0.16 with a width of 0.32
        // gives 0.5.
        picture.pivot = {-frame.x / frame.width, -frame.y / frame.height};
        // Cairo writes into the picture's own memory, so the pixels must not be resized or moved
        // before Finish.
        surface = cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.pixels.colors.data()),
                                                      CAIRO_FORMAT_ARGB32, picture.pixels.width, picture.pixels.height,
                                                      picture.pixels.width * 4);
        cairo = cairo_create(surface);
        cairo_scale(cairo, PER_UNIT, -PER_UNIT);
        // Together with the negative scale this puts the frame's upper left corner on pixel (0,
        // 0). In a frame from -0.06 with a height of 0.42, the ground line y = 0 lies 0.36 * 256 =
        // 92 pixels down.
        cairo_translate(cairo, -frame.x, -frame.y - frame.height);
    }
    PictureToPack Finish(std::string name)
    {
        // Cairo has to be done with the pixels before they are moved out. The sheet cannot be
        // drawn on afterwards, and Finish may be called only once.
        cairo_destroy(cairo);
        cairo_surface_destroy(surface);
        picture.name = std::move(name);
        return std::move(picture);
    }

    using Form = std::function<void(cairo_t*)>;
    /// One sheet: its edge is lit from the upper left, and it throws a shadow on what lies below. Without height it is a print.
    void Cut(Color color, const Form& form, float height = 0.012f)
    {
        const Color night{0.1f, 0.07f, 0.28f, 0.1f};
        if (height > 0) {
            // Three thin layers make a soft shadow to the lower right. With a height of 0.012 they
            // lie 0.012, 0.008 and 0.004 away, and where all three overlap they cover 1 - 0.9 *
            // 0.9 * 0.9 = 27 percent.
            for (int i = 3; i > 0; --i) Fill(night, form, {height * i / 3, -height * i / 3});
            // The light and the dark copy stick out by 0.003, less than a pixel, on opposite
            // sides; the sheet itself then covers all but these rims.
            Fill(Mix(color, WHITE, 0.45f), form, {-0.003f, 0.003f});
            Fill(Mix(color, night.WithAlpha(1), 0.35f), form, {0.003f, -0.003f});
        }
        Fill(color, form, {});
    }
    /// Fades from the colour in the middle to nothing.
    void Glow(Vec2 middle, Vec2 radius, Color color)
    {
        cairo_save(cairo);
        cairo_translate(cairo, middle.x, middle.y);
        // Pattern and circle are both made for a radius of 1 and stretched by this scale into an
        // ellipse, so the source has to be set before the restore.
        cairo_scale(cairo, radius.x, radius.y);
        cairo_pattern_t* const pattern = cairo_pattern_create_radial(0, 0, 0, 0, 0, 1);
        // The cover falls in steps that leave no visible rim. For a colour with alpha 0.6 it goes
        // 0.6, 0.45, 0.132 and 0.
        for (const auto& [place, cover] : {std::pair{0.0f, 1.0f}, {0.35f, 0.75f}, {0.7f, 0.22f}, {1.0f, 0.0f}})
            cairo_pattern_add_color_stop_rgba(pattern, place, color.r, color.g, color.b, color.a * cover);
        cairo_set_source(cairo, pattern);
        cairo_arc(cairo, 0, 0, 1, 0, 2 * std::numbers::pi);
        cairo_fill(cairo);
        cairo_pattern_destroy(pattern);
        cairo_restore(cairo);
    }

private:
    // Rounds up so that the frame always fits: 0.42 units are 107.52 pixels and become 108.
    static int Count(float units) { return static_cast<int>(std::ceil(units * PER_UNIT)); }
    void Fill(Color color, const Form& form, Vec2 shift)
    {
        cairo_save(cairo);
        cairo_translate(cairo, shift.x, shift.y);
        form(cairo);
        // Cairo keeps a path where it was drawn, even after a restore, so only the shift is undone
        // here. The form must leave its path unfilled, because the colour is set after it.
        cairo_restore(cairo);
        cairo_set_source_rgba(cairo, color.r, color.g, color.b, color.a);
        cairo_fill(cairo);
    }

    PictureToPack picture;
    cairo_surface_t* surface;
    cairo_t* cairo;
};

Sheet::Form Polygon(std::vector<Vec2> points)
{
    return [points = std::move(points)](cairo_t* cairo) {
        // The first cairo_line_to only sets the starting point, as the fill before has emptied the
        // path.
        for (const Vec2 p : points) cairo_line_to(cairo, p.x, p.y);
        cairo_close_path(cairo);
    };
}
Sheet::Form Disc(Vec2 middle, Vec2 radius)
{
    return [=](cairo_t* cairo) {
        cairo_save(cairo);
        cairo_translate(cairo, middle.x, middle.y);
        cairo_scale(cairo, radius.x, radius.y);
        // Keeps cairo_arc from drawing a line from an earlier point to the start of the circle.
        cairo_new_sub_path(cairo);
        cairo_arc(cairo, 0, 0, 1, 0, 2 * std::numbers::pi);
        cairo_restore(cairo);
    };
}

// Takes red, green and blue from the top down, with nothing above the 24 bits: 0x9C7F6B gives 156,
// 127 and 107 of 255. The result is opaque.
Color Hex(uint32_t rgb) { return {(rgb >> 16) / 255.0f, (rgb >> 8 & 255) / 255.0f, (rgb & 255) / 255.0f, 1}; }

PictureToPack MakeGround(const char* name, Color color, Color print)
{
    constexpr float W = TILE_WIDTH / 2, H = TILE_HEIGHT / 2, BOARD = 0.15f, OVER = 0.012f; // a little over the edge: no gaps
    Sheet sheet({-0.5f, -0.47f, 1, 0.79f});
    const Color board = Hex(0x9C7F6B);
    // The two sides of the board hang 0.15 below the lower edges of the diamond, the left one
    // lighter and the right one darker. The top comes last and laps over their upper edges by
    // OVER.
    sheet.Cut(Mix(board, WHITE, 0.25f), Polygon({{-W, 0}, {0, -H}, {0, -H - BOARD}, {-W, -BOARD}}), 0);
    sheet.Cut(Mix(board, Hex(0x211A4D), 0.2f), Polygon({{W, 0}, {0, -H}, {0, -H - BOARD}, {W, -BOARD}}), 0);
    sheet.Cut(color, Polygon({{-W - OVER, 0}, {0, H + OVER}, {W + OVER, 0}, {0, -H - OVER}}), 0);
    for (const Vec2 p : {Vec2{-0.21f, 0.04f}, {0.05f, 0.15f}, {0.2f, -0.03f}, {-0.03f, -0.13f}, {0.02f, 0.02f}})
        sheet.Cut(print, Disc(p, {0.028f, 0.012f}), 0);
    return sheet.Finish(name);
}

} // namespace

std::vector<PictureToPack> MakeGroundPictures()
{
    // The three grounds differ only in name and colours, so they share size and pivot and can
    // stand in for each other on a tile.
    std::vector<PictureToPack> pictures;
    pictures.push_back(MakeGround("Grass", Hex(0xB9C765), Hex(0x9DB254)));
    pictures.push_back(MakeGround("Sand", Hex(0xDE9467), Hex(0xC67B50)));
    pictures.push_back(MakeGround("Snow", Hex(0xE6F3FA), Hex(0xB9D9EC)));
    return pictures;
}

std::vector<PictureToPack> MakeNaturePictures()
{
    std::vector<PictureToPack> pictures;
    {
        Sheet sheet({-0.16f, -0.06f, 0.32f, 0.42f});
        sheet.Glow({0.02f, -0.005f}, {0.11f, 0.045f}, {0.1f, 0.07f, 0.28f, 0.6f});
        sheet.Cut(Hex(0x7A5238), Polygon({{-0.014f, 0}, {0.014f, 0}, {0.009f, 0.12f}, {-0.009f, 0.12f}}), 0.004f);
        for (int i = 0; i < 4; ++i) {
            // Each tier sits higher, is narrower and lies over the one below. The last has y =
            // 0.235 and w = 0.042, and its tip at 0.355 just stays under the frame's top at 0.36;
            // a taller tree needs a taller frame.
            const float y = 0.07f + i * 0.055f, w = 0.105f - i * 0.021f;
            sheet.Cut(Mix(Hex(0x3F8870), Hex(0x8CC79A), i / 3.0f), Polygon({{-w, y}, {0, y - 0.02f}, {w, y}, {0, y + 0.12f}}));
        }
        pictures.push_back(sheet.Finish("Tree"));
    }
    {
        Sheet sheet({-0.14f, -0.06f, 0.28f, 0.24f});
        sheet.Glow({0.015f, 0}, {0.12f, 0.05f}, {0.1f, 0.07f, 0.28f, 0.55f});
        for (const Vec2 p : {Vec2{-0.045f, 0.04f}, {0.045f, 0.045f}, {0, 0.075f}})
            sheet.Cut(Hex(0x5F9E4E), Disc(p, {0.052f, 0.044f}), 0.008f);
        // A loop of its own after the leaves, or a later leaf would cover some of these dots.
        for (const Vec2 p : {Vec2{-0.05f, 0.05f}, {0.04f, 0.035f}, {0.005f, 0.085f}, {-0.01f, 0.045f}, {0.065f, 0.06f}})
            sheet.Cut(Hex(0xFF8A3C), Disc(p, {0.011f, 0.011f}), 0.003f);
        pictures.push_back(sheet.Finish("Bush"));
    }
    {
        Sheet sheet({-0.32f, -0.14f, 0.64f, 0.62f});
        sheet.Glow({0.03f, -0.02f}, {0.27f, 0.11f}, {0.1f, 0.07f, 0.28f, 0.6f});
        for (int i = 0; i < 5; ++i) {
            // The layers shrink only in width: the lowest is 0.22 to each side, the fifth 0.06 at
            // y = 0.3. Its highest corner is at 0.43, below the frame's top at 0.48.
            const float y = i * 0.075f, w = 0.22f - i * 0.04f;
            sheet.Cut(Mix(Hex(0x8A6F96), Hex(0xFFF6F0), i / 4.0f),
                      Polygon({{-w, y - 0.02f},
                               {-w * 0.4f, y - 0.07f},
                               {w * 0.5f, y - 0.06f},
                               {w, y},
                               {w * 0.7f, y + 0.09f},
                               {w * 0.1f, y + 0.13f},
                               {-w * 0.7f, y + 0.08f}}),
                      0.014f);
        }
        pictures.push_back(sheet.Finish("Rock"));
    }
    {
        Sheet sheet({-0.2f, -0.12f, 0.4f, 0.52f});
        sheet.Glow({0.03f, 0}, {0.17f, 0.08f}, {0.1f, 0.07f, 0.28f, 0.6f});
        // The walls meet at x = 0 and are cut without height, so that no rim or shadow marks the
        // corner; only the two colours tell them apart.
        sheet.Cut(Hex(0xFFF0DA), Polygon({{-0.12f, 0}, {0, -0.072f}, {0, 0.12f}, {-0.12f, 0.192f}}), 0);
        sheet.Cut(Hex(0xD9BFB4), Polygon({{0.12f, 0}, {0, -0.072f}, {0, 0.12f}, {0.12f, 0.192f}}), 0);
        for (const Vec2 p : {Vec2{-0.085f, 0.06f}, {-0.04f, 0.035f}, {0.06f, 0.045f}})
            sheet.Cut(Hex(0xFFDF92), Disc(p, {0.013f, 0.022f}), 0);
        sheet.Cut(Hex(0xE8505B), Polygon({{-0.145f, 0.185f}, {0, 0.098f}, {0, 0.33f}}), 0.01f);
        // Comes after the left half and covers the shadow which that half throws across the ridge.
        // What falls below the eaves stays on the wall.
        sheet.Cut(Hex(0xB93A50), Polygon({{0.145f, 0.185f}, {0, 0.098f}, {0, 0.33f}}), 0);
        pictures.push_back(sheet.Finish("House"));
    }
    return pictures;
}

std::vector<PictureToPack> MakePeoplePictures()
{
    std::vector<PictureToPack> pictures;
    // One frame means one size and one pivot, so Shadow, Coat and Doll fit when laid on the same
    // place.
    const Rect frame = {-0.2f, -0.05f, 0.4f, 0.56f}; // the same for all parts of a doll
    const Sheet::Form coat = Polygon({{-0.1f, 0.045f}, {0.1f, 0.045f}, {0.055f, 0.21f}, {-0.055f, 0.21f}});
    {
        Sheet sheet(frame);
        sheet.Glow({0, 0}, {0.14f, 0.05f}, {0.1f, 0.07f, 0.28f, 0.7f});
        pictures.push_back(sheet.Finish("Shadow"));
    }
    {
        Sheet sheet(frame);
        // Plain white and a picture of its own, so it can be coloured apart from the rest of the
        // doll.
        sheet.Cut(WHITE, coat, 0);
        pictures.push_back(sheet.Finish("Coat"));
    }
    {
        Sheet sheet(frame);
        for (const float x : {-0.045f, 0.045f}) sheet.Cut(Hex(0x4A3142), Disc({x, 0.025f}, {0.034f, 0.024f}), 0.003f);
        // Belongs to the layer above the coat: it spans 0.042 to 0.062 and so hides the hem at
        // 0.045.
        sheet.Cut(Hex(0xFFF3DC), Polygon({{-0.105f, 0.042f}, {0.105f, 0.042f}, {0.099f, 0.062f}, {-0.099f, 0.062f}}), 0.003f);
        sheet.Cut(Hex(0xB58A5E), Polygon({{0.105f, 0.06f}, {0.12f, 0.06f}, {0.15f, 0.42f}, {0.135f, 0.42f}}), 0.004f);
        sheet.Cut(Hex(0xBFD3E0), Polygon({{0.12f, 0.41f}, {0.17f, 0.41f}, {0.15f, 0.5f}}), 0.004f);
        // Cut after the pole, so that the hand lies over it and seems to hold it.
        sheet.Cut(Hex(0xFFF3DC), Disc({0.115f, 0.155f}, {0.024f, 0.024f}), 0.003f);
        sheet.Cut(Hex(0xFFF3DC), Disc({-0.095f, 0.15f}, {0.024f, 0.024f}), 0.003f);
        // Reaches down to 0.203 and so overlaps the top of the coat at 0.21, leaving no gap at the
        // neck.
        sheet.Cut(Hex(0xF0B58C), Disc({0, 0.285f}, {0.092f, 0.082f}), 0.008f);
        // The eyes are centred on x = 0.02 rather than 0, which turns the face a little to the
        // right.
        for (const float x : {-0.012f, 0.052f}) sheet.Cut(Hex(0x2B2438), Disc({x, 0.285f}, {0.009f, 0.012f}), 0);
        for (const float x : {-0.035f, 0.072f}) sheet.Cut(Hex(0xE98C7A), Disc({x, 0.262f}, {0.013f, 0.009f}), 0);
        // Last and with the full height, so its shadow falls on the face.
        sheet.Cut(Hex(0x3F568C), Polygon({{-0.13f, 0.325f}, {0.13f, 0.325f}, {0.05f, 0.37f}, {0.012f, 0.48f}, {-0.05f, 0.37f}}));
        pictures.push_back(sheet.Finish("Doll"));
    }
    {
        Sheet sheet({-0.1f, -0.1f, 0.2f, 0.2f});
        // The radius of 0.09 ends inside the frame's 0.1, so the glow has faded out before the
        // edge of the picture.
        sheet.Glow({0, 0}, {0.09f, 0.09f}, WHITE);
        pictures.push_back(sheet.Finish("Flame"));
    }
    {
        Sheet sheet({-0.1f, -0.1f, 0.2f, 0.2f});
        for (const Vec2 p : {Vec2{-0.03f, -0.01f}, {0.03f, -0.015f}, {0.005f, 0.025f}})
            sheet.Cut(WHITE, Disc(p, {0.045f, 0.04f}), 0.004f);
        pictures.push_back(sheet.Finish("Smoke"));
    }
    {
        Sheet sheet({-0.3f, -0.3f, 0.6f, 0.6f});
        sheet.Glow({0, 0}, {0.2f, 0.2f}, Hex(0xFFF1B8));
        // Two thin glows cross over the round one and make the rays; at 0.29 they too end just
        // inside the frame's 0.3.
        sheet.Glow({0, 0}, {0.29f, 0.03f}, WHITE);
        sheet.Glow({0, 0}, {0.03f, 0.29f}, WHITE);
        pictures.push_back(sheet.Finish("Shine"));
    }
    return pictures;
}
