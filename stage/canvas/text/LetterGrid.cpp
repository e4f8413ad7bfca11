/*
 * Draws each character from 32 to 255 with Pango into its own cell of one cairo surface, then
 * copies that surface into a cover texture. One layout is used again for every character, and the
 * font is measured once before the loop, so that all cells share the same stretch and base line.
 * With 16 columns the 224 characters take 223 / 16 + 1 = 14 rows.
 */
#include "stage/canvas/text/LetterGrid.h"

#include "stage/canvas/text/Fonts.h"
#include "stage/draw/Texture.h"

#include <pango/pangocairo.h>

namespace {

constexpr int FIRST = 32, LAST = 255;

void SetCharacter(PangoLayout* layout, int character)
{
    const bool isControl = character >= 127 && character < 160;
    char text[6];
    // The bytes get no closing zero, so the length has to go along with them.
    const int length = g_unichar_to_utf8(isControl ? '?' : static_cast<gunichar>(character), text);
    pango_layout_set_text(layout, text, length);
}

/// In pixels of the cairo surface.
struct Size {
    double advance, ascent, height;
};

/// Of the highest and the deepest of them.
Size Measure(PangoLayout* layout)
{
    // Three letters of equal width, hence the division by 3. The ascent reaches from the top of
    // the ink down to the base line.
    pango_layout_set_text(layout, "Åg|", -1);
    PangoRectangle ink, logical;
    pango_layout_get_extents(layout, &ink, &logical);
    const double scale = PANGO_SCALE;
    return {logical.width / scale / 3, (pango_layout_get_baseline(layout) - ink.y) / scale, ink.height / scale};
}

} // namespace

std::shared_ptr<Texture> MakeLetterGrid(int columns, int cellWidth, int cellHeight)
{
    const int rows = (LAST - FIRST) / columns + 1, width = columns * cellWidth, height = rows * cellHeight;
    PangoLayout* const layout = pango_layout_new(Fonts::Context());
    PangoFontDescription* const font = pango_font_description_from_string("Noto Sans Mono CJK JP");
    pango_font_description_set_absolute_size(font, cellHeight * PANGO_SCALE);
    pango_layout_set_font_description(layout, font);
    pango_font_description_free(font);

    const Size size = Measure(layout);
    const double across = cellWidth / size.advance, down = cellHeight / size.height;
    cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_A8, width, height);
    cairo_t* const cairo = cairo_create(surface);
    for (int character = FIRST; character <= LAST; ++character) {
        const int place = character - FIRST;
        SetCharacter(layout, character);
        cairo_save(cairo);
        cairo_translate(cairo, place % columns * cellWidth, static_cast<double>(place / columns) * cellHeight);
        cairo_rectangle(cairo, 0, 0, cellWidth, cellHeight);
        cairo_clip(cairo);
        cairo_scale(cairo, across, down);
        // Pango places a layout by its top, so the layout's own base line is taken off: every
        // letter then stands size.ascent below the top of its cell, even if its layout is higher
        // than others.
        cairo_move_to(cairo, 0, size.ascent - static_cast<double>(pango_layout_get_baseline(layout)) / PANGO_SCALE);
        pango_cairo_show_layout(cairo, layout);
        cairo_restore(cairo);
    }
    cairo_surface_flush(surface);
    const std::shared_ptr<Texture> page = Texture::MakeCover(width, height);
    const int stride = cairo_image_surface_get_stride(surface);
    // Row by row, because cairo may pad its rows: the stride can be larger than the width.
    for (int y = 0; y < height; ++y)
        page->ReplaceCover(0, y, width, 1, {cairo_image_surface_get_data(surface) + y * stride, static_cast<size_t>(width)});
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    g_object_unref(layout);
    return page;
}
