/*
 * Sets up one Pango context that is shared by all callers and lives as long as the program, and
 * answers questions about fonts from it. The context, the descriptions and the metrics are each
 * made on first use and then kept. NumberOf and Get exchange fonts for small numbers and back
 * through two tables that grow together.
 */
#include "stage/canvas/text/Fonts.h"

#include "base/Journal.h"
#include "stage/system/Files.h"

#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>

#include <array>
#include <unordered_map>

namespace {

// Styles are cast to an index into this, so its order must follow the values of FontStyle;
// descriptions and metrics take their length from it.
constexpr std::array STYLES = {PANGO_WEIGHT_NORMAL, PANGO_WEIGHT_BOLD, PANGO_WEIGHT_ULTRABOLD};

PangoContext* MakeContext()
{
    // A configuration of its own, so the fonts on offer are those that fonts.conf names and not
    // what the system's default setup would add.
    FcConfig* const config = FcConfigCreate();
    const std::string file = (AssetFolder() / "fonts.conf").string();
    if (!FcConfigParseAndLoad(config, reinterpret_cast<const FcChar8*>(file.c_str()), true) || !FcConfigBuildFonts(config))
        Journal::Error("Cannot read the list of fonts: {0}", file);
    // The set belongs to the configuration and must not be freed here.
    const FcFontSet* const found = FcConfigGetFonts(config, FcSetSystem);
    if (!found || found->nfont == 0) Journal::Error("None of the fonts of {0} is installed", file);

    // The FreeType kind is asked for by name because the cast below needs a map built on
    // Fontconfig.
    PangoFontMap* const map = pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT);
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(map), config);
    FcConfigDestroy(config); // the map holds it
    PangoContext* const context = pango_font_map_create_context(map);
    // The context holds its own reference to the map, so the map lives on.
    g_object_unref(map);
    cairo_font_options_t* const options = cairo_font_options_create();
    // Without hinted metrics, and with unrounded glyph positions below, advances are not forced to
    // whole pixels, so widths grow evenly with the font size.
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_SLIGHT);
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    pango_cairo_context_set_font_options(context, options);
    cairo_font_options_destroy(options);
    pango_context_set_round_glyph_positions(context, false);
    pango_context_set_language(context, pango_language_from_string("en"));
    return context;
}

std::vector<PangoFont*> fonts;
std::unordered_map<PangoFont*, uint32_t> numbers;

} // namespace

PangoContext* Fonts::Context()
{
    static PangoContext* const context = MakeContext();
    return context;
}

void Fonts::SetLanguage(const std::string& code)
{
    pango_context_set_language(Context(), pango_language_from_string(code.c_str()));
}

int Fonts::Weight(FontStyle style) { return STYLES[static_cast<size_t>(style)]; }

const PangoFontDescription* Fonts::Description(FontStyle style)
{
    static const std::array<PangoFontDescription*, STYLES.size()> descriptions = [] {
        std::array<PangoFontDescription*, STYLES.size()> made;
        for (size_t i = 0; i < made.size(); ++i) {
            made[i] = pango_font_description_from_string("Cantarell");
            pango_font_description_set_weight(made[i], STYLES[i]);
        }
        return made;
    }();
    return descriptions[static_cast<size_t>(style)];
}

const Fonts::Metrics& Fonts::MetricsOf(FontStyle style)
{
    static const std::array<Metrics, STYLES.size()> all = [] {
        constexpr int LARGE = 100; // nothing is rounded away
        std::array<Metrics, STYLES.size()> made;
        for (size_t i = 0; i < made.size(); ++i) {
            // Works on a copy, because the shared description has to stay without a size.
            PangoFontDescription* const description = pango_font_description_copy(Description(static_cast<FontStyle>(i)));
            pango_font_description_set_absolute_size(description, LARGE * PANGO_SCALE);
            PangoFont* const font = pango_context_load_font(Context(), description);
            PangoFontMetrics* const metrics = pango_font_get_metrics(font, nullptr);
            // Pango counts in units of 1 / PANGO_SCALE, so this yields parts of the font size: an
            // ascent of 96 pixels at size 100 is kept as 0.96.
            made[i] = {static_cast<float>(pango_font_metrics_get_ascent(metrics)) / (LARGE * PANGO_SCALE),
                       static_cast<float>(pango_font_metrics_get_descent(metrics)) / (LARGE * PANGO_SCALE)};
            pango_font_metrics_unref(metrics);
            g_object_unref(font);
            pango_font_description_free(description);
        }
        return made;
    }();
    return all[static_cast<size_t>(style)];
}

uint32_t Fonts::NumberOf(PangoFont* font)
{
    // The number is the index the font is about to get: 0 for the first, 1 for the next. A font
    // seen before keeps its number.
    const auto [entry, isNew] = numbers.try_emplace(font, static_cast<uint32_t>(fonts.size()));
    // The reference is kept for good, so the address used as a key cannot pass to another font
    // while its number is in use.
    if (isNew) fonts.push_back(static_cast<PangoFont*>(g_object_ref(font)));
    return entry->second;
}

// Takes only numbers that NumberOf has given out, as the index is not checked. The table keeps its
// reference; the caller gets none of its own.
PangoFont* Fonts::Get(uint32_t number) { return fonts[number]; }
