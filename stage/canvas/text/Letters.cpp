/*
 * Turns a laid-out paragraph into textured quads, cutting each letter with Cairo the first time it
 * is needed in a given font, scale, phase and edge. Letters::Write hands the paragraph to a
 * Writer, which asks FindCell for the place of each glyph on the page and the Brush for its paint,
 * and AddQuad then adds the corners. The page is shared by all paragraphs and is replaced by an
 * empty one when it has no more room. A cell therefore belongs to the page of the moment, and has
 * to be used before the next letter is looked up.
 */
#include "stage/canvas/text/Letters.h"

#include "stage/core/Frame.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Texture.h"

#include <pango/pangocairo.h>

#include <cmath>
#include <unordered_map>

namespace {

// The key in Page::Find keeps two bits for the phase, so more than 4 would run into the bit of the
// edge.
constexpr int PHASES = 4; // within a pixel, from the left to the right

/// One letter on the page, with an empty pixel around it.
struct Cell {
    int16_t x = 0, y = 0, width = 0, height = 0;
    int16_t left = 0, top = 0; // in pixels from where its base line starts, y downwards
};

// The cover has one byte for each pixel, row after row without padding. A width of 0 means that
// there is nothing to draw, as for a space.
struct Cut {
    int left = 0, top = 0, width = 0, height = 0;
    std::vector<uint8_t> cover;
};

/// A letter as it is cut.
struct Cutting {
    uint32_t font, glyph;
    float scale;
    int phase;
    bool isEdge; // a little larger, to lie behind the letter
};

/// The path of one letter in its size, which Cairo measures and fills.
class LetterPath {
public:
    // Takes the face and options of the Pango font, but multiplies its size by the scale: 18 units
    // at scale 2 are cut 36 pixels high. Phase 3 shifts the path by 0.75 of a pixel. If Pango has
    // no scaled font, IsThere() stays false and Draw must not be called.
    explicit LetterPath(const Cutting& letter) : glyph(letter.glyph), shift(static_cast<double>(letter.phase) / PHASES)
    {
        cairo_scaled_font_t* const own = pango_cairo_font_get_scaled_font(PANGO_CAIRO_FONT(Fonts::Get(letter.font)));
        if (!own) return;
        cairo_matrix_t size, plain;
        cairo_scaled_font_get_font_matrix(own, &size);
        cairo_matrix_scale(&size, static_cast<double>(letter.scale), static_cast<double>(letter.scale));
        cairo_matrix_init_identity(&plain);
        cairo_font_options_t* const options = cairo_font_options_create();
        cairo_scaled_font_get_font_options(own, options);
        font = cairo_scaled_font_create(cairo_scaled_font_get_font_face(own), &size, &plain, options);
        cairo_font_options_destroy(options);
        height = size.xx;
    }
    ~LetterPath()
    {
        if (font) cairo_scaled_font_destroy(font);
    }
    // A copy would release the same cairo font twice.
    LetterPath(const LetterPath&) = delete;

    bool IsThere() const { return font; }
    double Height() const { return height; }
    /// Begins the path on a surface, whose first pixel lies at that place of the letter.
    void Draw(cairo_surface_t* surface, int left, int top, const std::function<void(cairo_t*)>& use) const
    {
        cairo_t* const cairo = cairo_create(surface);
        cairo_set_scaled_font(cairo, font);
        cairo_set_antialias(cairo, CAIRO_ANTIALIAS_BEST);
        // With left −1 and top −11, the letter's origin lies at (1 + shift, 11) of the surface.
        const cairo_glyph_t one{glyph, shift - left, static_cast<double>(-top)};
        cairo_glyph_path(cairo, &one, 1);
        use(cairo);
        cairo_destroy(cairo);
    }

private:
    const uint32_t glyph;
    const double shift;
    double height = 0;
    cairo_scaled_font_t* font = nullptr;
};

/// Where its pixels will lie, with an empty one around them. Without a width there are none.
Cut MeasureLetter(const LetterPath& path, double edge)
{
    double left = 0, top = 0, right = 0, bottom = 0;
    // One pixel is enough, since the extents of a path do not depend on the size of the surface.
    cairo_surface_t* const small = cairo_image_surface_create(CAIRO_FORMAT_A8, 1, 1);
    path.Draw(small, 0, 0, [&](cairo_t* cairo) { cairo_path_extents(cairo, &left, &top, &right, &bottom); });
    cairo_surface_destroy(small);
    if (right <= left || bottom <= top) return {};
    Cut cut;
    // Rounded outwards, then one pixel more on each side, so that neighbours on the page do not
    // bleed into each other. Ink from 0.5 to 7.2 without an edge gives left −1 and width 8 + 1 + 1
    // = 10.
    cut.left = static_cast<int>(std::floor(left - edge)) - 1;
    cut.top = static_cast<int>(std::floor(top - edge)) - 1;
    cut.width = static_cast<int>(std::ceil(right + edge)) + 1 - cut.left;
    cut.height = static_cast<int>(std::ceil(bottom + edge)) + 1 - cut.top;
    return cut;
}

Cut CutLetter(const Cutting& letter)
{
    constexpr double EDGE = 0.07; // of the letters' size, on each side
    const LetterPath path(letter);
    if (!path.IsThere()) return {};
    // Letters of 36 pixels get an edge of 2.52, those of 10 pixels get 1 instead of 0.7.
    const double edge = letter.isEdge ? std::max(path.Height() * EDGE, 1.0) : 0;
    Cut cut = MeasureLetter(path, edge);
    if (cut.width == 0) return cut;

    cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_A8, cut.width, cut.height);
    path.Draw(surface, cut.left, cut.top, [&](cairo_t* cairo) {
        cairo_fill_preserve(cairo);
        // A stroke lies half inside the path, so twice the edge is needed to reach that far
        // outside. Round joins keep sharp corners within the space that MeasureLetter has left;
        // pointed ones could stick out.
        cairo_set_line_width(cairo, 2 * edge);
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        if (letter.isEdge) cairo_stroke(cairo);
    });
    cairo_surface_flush(surface);
    const uint8_t* const rows = cairo_image_surface_get_data(surface);
    for (int y = 0; rows && y < cut.height; ++y) {
        const uint8_t* const row = rows + static_cast<ptrdiff_t>(y) * cairo_image_surface_get_stride(surface);
        cut.cover.insert(cut.cover.end(), row, row + cut.width);
    }
    cairo_surface_destroy(surface);
    return cut;
}

// Fills a square texture from the top in rows, each as high as its highest letter. Nothing is
// taken out again; a full page is replaced as a whole by FindCell.
class Page {
public:
    explicit Page(int side) : texture(Texture::MakeCover(side, side))
    {
        const uint8_t full[9] = {255, 255, 255, 255, 255, 255, 255, 255, 255}; // for bars
        texture->ReplaceCover(0, 0, 3, 3, full);
    }

    /// Null when there is no more room.
    const Cell* Find(const Cutting& letter)
    {
        const auto known = std::find(scales.begin(), scales.end(), letter.scale);
        const auto scaleNumber = static_cast<uint64_t>(known - scales.begin());
        if (known == scales.end()) scales.push_back(letter.scale);
        // From the top: 16 bits of font, 24 of glyph, 21 for the number of the scale, one for the
        // edge, two for the phase. The scale goes in as its index in the list, because a float
        // would not fit.
        const uint64_t key = uint64_t(letter.font) << 48 | uint64_t(letter.glyph & 0xFFFFFF) << 24 | scaleNumber << 3 |
                             uint64_t(letter.isEdge) << 2 | uint64_t(letter.phase);
        // Letters without ink keep this empty cell, so that they are not measured again each time.
        const auto [found, isNew] = cells.try_emplace(key);
        if (!isNew) return &found->second;
        const Cut cut = CutLetter(letter);
        if (cut.width == 0) return &found->second;
        if (x + cut.width > texture->Width()) {
            x = 0;
            y += rowHeight;
            rowHeight = 0;
        }
        if (x + cut.width > texture->Width() || y + cut.height > texture->Height()) {
            // Otherwise the next search would take the letter for one without ink. The width is
            // tested again because a letter may be wider than a whole page.
            cells.erase(found);
            return nullptr;
        }
        const auto narrow = [](int number) { return static_cast<int16_t>(number); };
        found->second = {narrow(x), narrow(y), narrow(cut.width), narrow(cut.height), narrow(cut.left), narrow(cut.top)};
        texture->ReplaceCover(x, y, cut.width, cut.height, cut.cover);
        x += cut.width;
        rowHeight = std::max(rowHeight, cut.height);
        // The map may grow, but its elements stay where they are, so the pointer holds as long as
        // the page does.
        return &found->second;
    }

    const std::shared_ptr<Texture> texture;
    const double born = Frame::UnscaledTime();

private:
    std::unordered_map<uint64_t, Cell> cells;
    std::vector<float> scales;
    int x = 3, y = 0, rowHeight = 3;
};

constexpr int SMALLEST = 1024, LARGEST = 4096; // sides of a page
std::unique_ptr<Page> page;

Page& CurrentPage()
{
    if (!page) {
        // Runs once, so the handler is added a single time although pages are made anew. After a
        // stop the next letter starts with a small page again.
        [[maybe_unused]] static const bool isHeard = [] {
            Graphics::OnStop.Add(+[] { page.reset(); });
            return true;
        }();
        page = std::make_unique<Page>(SMALLEST);
    }
    return *page;
}

// Four tries are enough to reach the largest page even from an old small one: a page of 1024 that
// has lasted is followed by another 1024, which is young when it fails, then by 2048 and 4096.
// Replacing the page ends all cells handed out before.
const Cell& FindCell(const Cutting& letter)
{
    for (int tries = 0; tries < 4; ++tries) {
        if (const Cell* const cell = CurrentPage().Find(letter)) return *cell;
        constexpr double SOON = 10; // seconds: then the page is too small for what is seen at once
        const int side = page->texture->Width();
        page = std::make_unique<Page>(Frame::UnscaledTime() - page->born < SOON ? std::min(side * 2, LARGEST) : side);
    }
    static const Cell NOTHING; // for a letter that is larger than any page
    return NOTHING;
}

constexpr uint16_t QUAD[] = {0, 1, 2, 0, 2, 3};

// Reads the current page without testing it, so the page must exist and still be the one on which
// onPage was found.
void AddQuad(Triangles& triangles, const Rect& r, const Matrix& matrix, const Rect& onPage, const Paint& paint)
{
    const Texture& texture = *page->texture;
    const Vec2 share{1.0f / texture.Width(), 1.0f / texture.Height()};
    const std::span<Vertex> corners = triangles.Add(texture, 4, QUAD);
    for (int i = 0; i < 4; ++i) {
        const Vec2 corner{i == 1 || i == 2 ? 1.0f : 0.0f, i > 1 ? 1.0f : 0.0f};
        corners[i] = {matrix * (r.LowerLeft() + corner * r.Size()), {}, paint};
        // Rows on the page run downwards while the quad's y runs upwards, hence 1 − corner.y. For
        // a cell at y 40 with height 20, the lower corners get 60 / 1024 on a page of that side.
        corners[i].SetPlace(Vec2{onPage.x + corner.x * onPage.width, onPage.y + (1 - corner.y) * onPage.height} * share);
    }
}

/// Asks for the paint once for all letters that look the same.
class Brush {
public:
    Brush(const Markup& markup, const Letters::Ink& ink) : markup(markup), ink(ink) {}

    const Paint& PaintAt(size_t byte)
    {
        const Markup::Look& look = markup.LookAt(byte);
        // Looks are compared by address. The paint that is returned is the member itself, and
        // changes with the next look.
        if (&look != last) {
            last = &look;
            paint = ink.paintOf(Mixed(look, look.color));
        }
        return paint;
    }
    Paint EdgeAt(size_t byte) const
    {
        // The edge fades with its text: 0.8 of its own, 0.5 of the ink and a look of 1 give 0.4.
        return ink.paintOf(ink.edge.WithAlpha(ink.edge.a * ink.color.a * markup.LookAt(byte).alpha));
    }
    /// Pictures have their own colours, but fade with the text.
    Paint PaintOf(const Markup::Object& object) const { return ink.paintOf(Mixed(markup.LookAt(object.at), object.color)); }

private:
    Color Mixed(const Markup::Look& look, const std::optional<Color>& own) const
    {
        // A colour of its own replaces that of the ink but still takes its alpha, so that a faded
        // label fades its coloured words too.
        const Color color = own ? own->WithAlpha(own->a * ink.color.a) : ink.color;
        return color.WithAlpha(color.a * look.alpha);
    }

    const Markup& markup;
    const Letters::Ink& ink;
    const Markup::Look* last = nullptr;
    Paint paint;
};

/// Writes the parts of one paragraph.
class Writer {
public:
    Writer(Triangles& triangles, const Paragraph& paragraph, const Markup& markup, const Matrix& matrix, float scale,
           const Letters::Ink& ink)
        : triangles(triangles), paragraph(paragraph), matrix(matrix), scale(scale), brush(markup, ink)
    {
        const float tolerance = scale * 1e-3f;
        // Sharp means neither turned nor mirrored, and shown at the very scale for which the
        // letters are cut, within a thousandth.
        isSharp = matrix.x.y == 0 && matrix.y.x == 0 && std::abs(matrix.x.x - scale) < tolerance &&
                  std::abs(matrix.y.y - scale) < tolerance;
    }

    void WriteEdges()
    {
        for (const Paragraph::Glyph& glyph : paragraph.glyphs) Write(glyph, true, brush.EdgeAt(ByteOf(glyph.character)));
    }
    void WriteLetters()
    {
        for (const Paragraph::Glyph& glyph : paragraph.glyphs) Write(glyph, false, brush.PaintAt(ByteOf(glyph.character)));
    }
    void WriteUnderlines()
    {
        // The middle of the full 3 × 3 block, without any size: every corner reads the same point,
        // and its neighbours are full as well.
        constexpr Rect FULL{1.5f, 1.5f, 0, 0};
        for (const Paragraph::Underline& line : paragraph.underlines) {
            // Makes the page if no glyph has done so yet, since AddQuad needs one.
            CurrentPage();
            Rect bar = line.bar;
            if (isSharp) { // as thick everywhere
                // Whole pixels, at least one, turned back into units. The next line moves the
                // lower edge onto a pixel too: from 20.3 down by 0.3 / scale.
                bar.height = std::max(1.0f, std::round(bar.height * scale)) / scale;
                bar.y += (std::round((matrix * bar.LowerLeft()).y) - (matrix * bar.LowerLeft()).y) / scale;
            }
            AddQuad(triangles, bar, matrix, FULL, brush.PaintAt(ByteOf(line.character)));
        }
    }
    void WritePictures()
    {
        for (const Paragraph::Picture& picture : paragraph.pictures) {
            const Sprite& sprite = *picture.object->sprite;
            const Vec2 size = sprite.Size();
            if (size.x <= 0 || size.y <= 0) continue;
            const Rect& frame = picture.frame;
            // Maps the sprite, whose origin is its pivot, onto the frame. A sprite 40 wide in a
            // frame of 20 is halved, and with a pivot of 0.5 its origin comes to the middle.
            const Matrix fit{
                {frame.width / size.x, 0}, {0, frame.height / size.y}, frame.LowerLeft() + frame.Size() * sprite.pivot};
            triangles.Add(sprite, matrix * fit, brush.PaintOf(*picture.object));
        }
    }

private:
    size_t ByteOf(uint32_t character) const
    {
        return character < paragraph.characters.size() ? paragraph.characters[character].byte : 0;
    }
    void Write(const Paragraph::Glyph& glyph, bool isEdge, const Paint& paint)
    {
        Vec2 start = matrix * glyph.place;
        int phase = 0;
        if (isSharp) {
            // Rounds to the nearest quarter of a pixel: 10.6 becomes 42 quarters, so pixel 10 and
            // phase 2, while 10.9 becomes 44, so pixel 11 and phase 0. Rounding down keeps the
            // phase from 0 to 3 left of zero as well.
            const float quarters = std::floor(start.x * PHASES + 0.5f);
            start = {std::floor(quarters / PHASES), std::round(start.y)};
            phase = static_cast<int>(quarters - start.x * PHASES);
        }
        const Cell& cell = FindCell({glyph.font, glyph.glyph, scale, phase, isEdge});
        if (cell.width == 0) return;
        const Rect onPage = {static_cast<float>(cell.x), static_cast<float>(cell.y), static_cast<float>(cell.width),
                             static_cast<float>(cell.height)};
        // The cell's top counts downwards from the base line, the frame upwards: top −11 and
        // height 14 put the lower edge at −3 and the upper at 11.
        const Rect frame = {static_cast<float>(cell.left), static_cast<float>(-cell.top - cell.height), onPage.width,
                            onPage.height};
        // The frame is in pixels of the cut letter, so a matrix made for units is divided by the
        // scale: 0.01 for a unit at scale 2 is 0.005 for a pixel.
        const Matrix pixels = isSharp ? Matrix{{1, 0}, {0, 1}, start} : Matrix{matrix.x / scale, matrix.y / scale, start};
        AddQuad(triangles, frame, pixels, onPage, paint);
    }

    Triangles& triangles;
    const Paragraph& paragraph;
    const Matrix& matrix;
    const float scale;
    Brush brush;
    bool isSharp; // the letters lie on whole pixels
};

} // namespace

void Letters::Write(Triangles& triangles, const Paragraph& paragraph, const Markup& markup, const Matrix& matrix, float scale,
                    const Ink& ink)
{
    // The writer keeps references to the matrix, the markup and the ink, so it must not outlive
    // this call.
    Writer writer(triangles, paragraph, markup, matrix, scale, ink);
    if (ink.edge.a > 0) writer.WriteEdges(); // all of it lies behind all letters
    writer.WriteLetters();
    writer.WriteUnderlines();
    writer.WritePictures();
}
