/*
 * Lays a Markup out with Pango and copies the result into the lists of a Paragraph. The
 * constructor turns looks and objects into attributes, picks the width at which lines break, and
 * lets Setter walk through lines, runs and glyphs. Byte offsets into markup.plain tie Pango's
 * runs, the looks and the characters together, while glyphs, underlines and pictures refer to
 * characters by index. So the order in Setter::Set matters: the lines fill the lists,
 * SortCharacters renumbers the indices, and FindLinks then searches the sorted characters.
 */
#include "stage/canvas/text/Paragraph.h"

#include <pango/pango.h>
#include <unicode/ubrk.h>

#include <cmath>
#include <memory>
#include <numeric>

namespace {

template<auto F> struct Freer {
    template<class T> void operator()(T* owned) const { F(owned); }
};
using OwnedLayout = std::unique_ptr<PangoLayout, Freer<g_object_unref>>;

constexpr float ROUNDING = 0.01f; // widths that differ by less are the same

float ToUnits(int pango) { return static_cast<float>(pango) / PANGO_SCALE; }
int ToPango(float units) { return static_cast<int>(std::lround(units * PANGO_SCALE)); }
/// Where lines end. Rounded up, it would let one be longer than the box, which then cuts it.
int LineEnd(float width) { return static_cast<int>((width + ROUNDING) * PANGO_SCALE); }

float SizeOf(const Markup::Look& look, float own) { return look.size > 0 ? look.size : own * look.share; }

bool Speaks(const char* language) { return pango_language_matches(pango_context_get_language(Fonts::Context()), language); }

/// Calls it with the start and the end of each phrase of a Japanese text, which has no blanks.
void ForEachPhrase(const std::string& text, const auto& call)
{
    UErrorCode status = U_ZERO_ERROR;
    // Opened at the first call and kept for good. It holds a position of its own, so two calls
    // must not overlap. If it cannot be opened, no phrase is reported and Pango's own breaks
    // remain.
    static UBreakIterator* const phrases = ubrk_open(UBRK_LINE, "ja@lw=phrase", nullptr, 0, &status);
    if (!phrases) return;
    UText read = UTEXT_INITIALIZER;
    // Reads the UTF-8 in place, so that the places it reports are bytes, as the attributes need
    // them, and not UTF-16 units.
    utext_openUTF8(&read, text.data(), static_cast<int64_t>(text.size()), &status);
    ubrk_setUText(phrases, &read, &status);
    if (U_SUCCESS(status))
        for (int32_t from = 0, to; (to = ubrk_next(phrases)) != UBRK_DONE; from = to) call(from, to);
    utext_close(&read);
}

PangoAttrList* MakeAttributes(const Markup& markup, const Paragraph::Wishes& wishes)
{
    PangoAttrList* const list = pango_attr_list_new();
    const auto add = [list](PangoAttribute* attribute, size_t from, size_t to) {
        // From is the first byte and to the one behind the last. The list takes over the
        // attribute, so nobody else frees it.
        attribute->start_index = static_cast<guint>(from);
        attribute->end_index = static_cast<guint>(to);
        pango_attr_list_insert(list, attribute);
    };
    // Behind these Pango ends a line all the same. A letter has to end there, too, or BreakLongWords breaks the whole text anywhere.
    const auto keepTogether = [&](size_t from, size_t to) {
        constexpr std::u32string_view DIVIDERS = U"|\u05A0\u05BE\u0F0B\u1361\u17D8\u17DA\u2010\u2012\u2013\u2027";
        // Ends one attribute behind each divider and one at the end: "a|b" becomes bytes 0 to 2
        // and 2 to 3.
        for (size_t at = from; at < to;) {
            const char32_t letter = g_utf8_get_char(&markup.plain[at]);
            at += static_cast<size_t>(g_utf8_skip[static_cast<uint8_t>(markup.plain[at])]);
            if (at < to && DIVIDERS.find(letter) == DIVIDERS.npos) continue;
            add(pango_attr_allow_breaks_new(false), from, at);
            from = at;
        }
    };
    for (size_t i = 0; i < markup.looks.size(); ++i) {
        const Markup::Look& look = markup.looks[i];
        const size_t end = i + 1 < markup.looks.size() ? markup.looks[i + 1].start : markup.plain.size();
        const FontStyle stronger = wishes.style == FontStyle::Plain ? FontStyle::Bold : FontStyle::Heavy;
        if (look.isBold) add(pango_attr_weight_new(static_cast<PangoWeight>(Fonts::Weight(stronger))), look.start, end);
        if (const float size = SizeOf(look, wishes.fontSize); size != wishes.fontSize)
            add(pango_attr_size_new_absolute(ToPango(size)), look.start, end);
        if (look.staysTogether) keepTogether(look.start, end);
    }
    for (const Markup::Object& object : markup.objects) {
        float width = object.width;
        if (object.sprite) {
            const Vec2 frame = object.sprite->Size();
            // As high as the letters around it and as wide as its proportions ask: a frame of 32
            // by 16 at size 18 takes 36 units. Without a height it counts as a square.
            width = SizeOf(markup.LookAt(object.at), wishes.fontSize) * (frame.y > 0 ? frame.x / frame.y : 1);
        }
        const PangoRectangle room{0, 0, ToPango(width), 0};
        add(pango_attr_shape_new(&room, &room), object.at, object.at + 3);
    }
    // Pango would break these languages between any two letters. Those are as wide as they are high.
    const auto keepWhole = [&](size_t from, size_t to) {
        // An estimate made before anything is laid out: 12 letters at size 18 count as 216 units.
        // In a box of 200 with Overflow::Break they may still be broken anywhere; otherwise they
        // stay whole.
        const auto letters = static_cast<float>(g_utf8_strlen(&markup.plain[from], static_cast<gssize>(to - from)));
        const bool isTooLong = wishes.overflow == Overflow::Break && letters * wishes.fontSize > wishes.box.x;
        if (!isTooLong) keepTogether(from, to);
    };
    if (Speaks("ko"))
        for (size_t from = 0, to; from < markup.plain.size(); from = to + 1) {
            to = std::min(markup.plain.find_first_of(" \n", from), markup.plain.size());
            keepWhole(from, to);
        }
    if (Speaks("ja")) ForEachPhrase(markup.plain, keepWhole);
    return list;
}

/// Lays it out at this width, and tells whether no line is longer.
bool Fits(PangoLayout& layout, float width)
{
    // The width stays set after the call, and the callers build on that.
    pango_layout_set_width(&layout, LineEnd(width));
    PangoRectangle logical;
    pango_layout_get_extents(&layout, nullptr, &logical);
    return ToUnits(logical.width) <= width + ROUNDING;
}

/// Centred lines are about as long as one another, so that no single word is left for the last one.
void Balance(PangoLayout& layout, float width)
{
    const int lines = pango_layout_get_line_count(&layout);
    // Halves the range between a width taken as too narrow and one known to do, until they are 4
    // units apart. From 200 it starts between 100 and 200 and needs five steps. A width will do if
    // nothing sticks out and the number of lines stays the same, so the layout has to fit at the
    // full width beforehand.
    float from = width / 2, to = width;
    while (lines > 1 && to - from > 4) {
        const float middle = (from + to) / 2;
        (Fits(layout, middle) && pango_layout_get_line_count(&layout) == lines ? to : from) = middle;
    }
    // The last width tried may have been one that failed.
    pango_layout_set_width(&layout, LineEnd(to));
}

/// Words that are longer than a line are broken, and only those. But Pango ends the program where a line may end within a letter, as
/// before an accent, and nowhere else: a text with such a place is broken between any two letters.
void BreakLongWords(PangoLayout& layout)
{
    int count = 0;
    const PangoLogAttr* const places = pango_layout_get_log_attrs_readonly(&layout, &count);
    const auto isWithinLetter = [](const PangoLogAttr& place) { return place.is_line_break && !place.is_char_break; };
    // There is one place more than there are letters; the last is the end of the text and does not
    // count.
    const bool isSafe = std::none_of(places, places + count - 1, isWithinLetter);
    pango_layout_set_wrap(&layout, isSafe ? PANGO_WRAP_WORD_CHAR : PANGO_WRAP_CHAR);
}

/// Fills a paragraph line by line.
class Setter {
public:
    Setter(Paragraph& to, const Markup& markup, const Paragraph::Wishes& wishes, PangoLayout* layout)
        : to(to), markup(markup), wishes(wishes), layout(layout), lineHeight(metrics.Height() * wishes.fontSize)
    {}

    void Set()
    {
        const int count = pango_layout_get_line_count(layout);
        const auto isGap = [](const Markup::Object& object) { return !object.sprite; };
        if (count > 1 && std::ranges::any_of(markup.objects, isGap)) lineHeight = std::max(lineHeight, wishes.gapHeight);
        for (int i = 0; i < count; ++i) to.size.x = std::max(to.size.x, WidthOf(*pango_layout_get_line_readonly(layout, i)));
        to.size.y = lineHeight * static_cast<float>(count);
        const float spare = wishes.box.y - to.size.y;
        // Heights run upwards from the upper edge at 0. With a box of 100, 60 of text and align.y
        // 0.5, spare is 40 and the text starts at -20. Several lines that do not fit start at the
        // upper edge, so that the first ones are seen; a single line may stick out on both sides.
        top = wishes.box.y > 0 && spare < 0 && count > 1 ? 0 : -spare * (1 - wishes.align.y);
        // A line is shown if at least three quarters of it fit. With lines of 20 from the top, a
        // box of 50 gives 2.75 and shows two, one of 55 gives 3 and shows three. One is shown in
        // any case.
        const int shown =
            wishes.box.y > 0 ? std::clamp(static_cast<int>((top + wishes.box.y) / lineHeight + 0.25f), 1, count) : count;
        for (int i = 0; i < shown; ++i) SetLine(*pango_layout_get_line_readonly(layout, i), i, i + 1 == shown && shown < count);
        SortCharacters();
        FindLinks();
    }

private:
    static float WidthOf(PangoLayoutLine& line)
    {
        PangoRectangle logical;
        pango_layout_line_get_extents(&line, nullptr, &logical);
        return ToUnits(logical.width);
    }

    void SetLine(PangoLayoutLine& line, int number, bool hidesMore)
    {
        const bool isTooLong = wishes.box.x > 0 && WidthOf(line) > wishes.box.x + ROUNDING;
        const bool trailsOff = hidesMore || isTooLong;
        to.isCut |= trailsOff;
        const OwnedLayout dots(trailsOff ? MakeDots() : nullptr);
        PangoLayoutLine* const dotsLine = dots ? pango_layout_get_line_readonly(dots.get(), 0) : nullptr;
        const float dotsWidth = dots ? WidthOf(*dotsLine) : 0;
        // What is left beside the line and its dots. In a box of 100, with dots of 10, a line of
        // 70 leaves 20 and is aligned together with them. One of 95 leaves -5, so it starts at the
        // left edge and loses the letters that reach beyond 90.
        const float spare = wishes.box.x - WidthOf(line) - dotsWidth;
        const bool isShortened = trailsOff && wishes.box.x > 0 && spare < 0;
        const float end = isShortened ? wishes.box.x - dotsWidth + ROUNDING : INFINITY;
        const float base = top - lineHeight * static_cast<float>(number) - metrics.ascent * wishes.fontSize;
        float x = isShortened ? 0 : spare * wishes.align.x;
        for (const GSList* run = line.runs; run; run = run->next)
            if (!SetRun(*static_cast<PangoGlyphItem*>(run->data), number, x, base, end)) break;
        if (dots) SetDots(*dotsLine, number, base);
    }

    PangoLayout* MakeDots() const
    {
        PangoLayout* const dots = pango_layout_new(Fonts::Context());
        pango_layout_set_font_description(dots, pango_layout_get_font_description(layout));
        pango_layout_set_text(dots, "…", -1);
        return dots;
    }

    /// They follow the last character, and look like it.
    void SetDots(const PangoLayoutLine& dots, int line, float base)
    {
        if (to.characters.empty()) return;
        const Character& last = to.characters.back();
        const auto& run = *static_cast<const PangoGlyphItem*>(dots.runs->data);
        // If not even the first letter of this line found room, the last character belongs to a
        // line above, and the dots stand where the line would have been aligned.
        const Vec2 place{last.line == line ? last.upperRight.x : wishes.box.x * wishes.align.x, base};
        to.glyphs.push_back({Fonts::NumberOf(run.item->analysis.font), run.glyphs->glyphs[0].glyph, place,
                             static_cast<uint32_t>(to.characters.size() - 1)});
    }

    /// False when the line has reached its end.
    bool SetRun(PangoGlyphItem& run, int line, float& x, float base, float end)
    {
        const PangoItem& item = *run.item;
        const auto start = static_cast<size_t>(item.offset);
        const uint32_t font = Fonts::NumberOf(item.analysis.font);
        const size_t first = to.characters.size();
        std::vector<int> widths(static_cast<size_t>(item.num_chars));
        // One width for each letter, in reading order; letters that share a glyph divide its width
        // among them.
        pango_glyph_item_get_logical_widths(&run, markup.plain.c_str(), widths.data());

        // Some languages run from the right to the left.
        const bool isFromRight = item.analysis.level % 2;
        // From the right, the first letter ends where the run does: widths of 10 and 8 from x = 0
        // lie at 8 to 18 and at 0 to 8.
        float place = isFromRight ? x + ToUnits(std::accumulate(widths.begin(), widths.end(), 0)) : x;
        size_t byte = start;
        bool isCut = false;
        for (const int width : widths) {
            const float next = place + (isFromRight ? -ToUnits(width) : ToUnits(width));
            // The loop goes on after a letter that is cut, because in a run from the right the
            // later ones lie further left and may still fit.
            if (std::max(place, next) > end)
                isCut = true;
            else
                AddCharacter(byte, line, std::min(place, next), std::max(place, next), base);
            place = next;
            byte += static_cast<size_t>(g_utf8_skip[static_cast<uint8_t>(markup.plain[byte])]);
        }
        // Taken after the letters are added, as adding may move them in memory. Within one run
        // they ascend by byte, which the search below needs even before SortCharacters.
        const auto begin = to.characters.begin() + static_cast<ptrdiff_t>(first);
        for (int i = 0; i < run.glyphs->num_glyphs; ++i) {
            const PangoGlyphInfo& glyph = run.glyphs->glyphs[i];
            // Pango counts heights downwards, a Paragraph upwards.
            const Vec2 origin{x + ToUnits(glyph.geometry.x_offset), base - ToUnits(glyph.geometry.y_offset)};
            // Moves on for glyphs that are skipped below, too, since the next run starts at x.
            x += ToUnits(glyph.geometry.width);
            const size_t at = start + static_cast<size_t>(run.glyphs->log_clusters[i]);
            const auto character = std::lower_bound(begin, to.characters.end(), at, &StandsBefore);
            // Without a character of its own, the glyph belongs to a letter that was cut or to an
            // empty space.
            if (glyph.glyph == PANGO_GLYPH_EMPTY || character == to.characters.end() || character->byte != at) continue;
            const uint32_t shown = glyph.glyph & PANGO_GLYPH_UNKNOWN_FLAG ? 0 : glyph.glyph; // 0 is an empty frame in every font
            to.glyphs.push_back({font, shown, origin, static_cast<uint32_t>(character - to.characters.begin())});
        }
        return !isCut;
    }
    static bool StandsBefore(const Character& character, size_t byte) { return character.byte < byte; }

    void AddCharacter(size_t byte, int line, float left, float right, float base)
    {
        const Markup::Object* const object = markup.ObjectAt(byte);
        if (object && !object->sprite) return;
        const Markup::Look& look = markup.LookAt(byte);
        const float size = SizeOf(look, wishes.fontSize);
        const float ascender = base + metrics.ascent * size, descender = base - metrics.descent * size;
        const auto index = static_cast<uint32_t>(to.characters.size());
        to.characters.push_back({line, ascender, descender, {left, descender}, {right, ascender}, byte});
        if (object) {
            constexpr float BELOW = 0.15f; // the base line, as most letters that reach below it
            // Points into the markup, which therefore has to outlive the paragraph's pictures.
            to.pictures.push_back({object, {left, base - size * BELOW, right - left, size}, index});
        }
        if (!look.isUnderlined) return;
        const Rect bar{left, base - size * 0.14f, right - left, size * 0.06f};
        if (!to.underlines.empty()) {
            // The last bar grows if this letter stands at the same height, touches its right end
            // and has the very same look; addresses will do, as LookAt returns elements of
            // markup.looks. Letters set from right to left do not touch that end and get bars of
            // their own.
            Paragraph::Underline& last = to.underlines.back();
            const bool goesOn = last.bar.y == bar.y && std::abs(last.bar.x + last.bar.width - left) < ROUNDING &&
                                &markup.LookAt(to.characters[last.character].byte) == &look;
            if (goesOn) {
                last.bar.width = right - last.bar.x;
                return;
            }
        }
        to.underlines.push_back({bar, index});
    }

    /// Runs in two directions come as one sees them; the characters stand as one reads them.
    void SortCharacters()
    {
        const auto isBefore = [](const Character& a, const Character& b) { return a.byte < b.byte; };
        if (std::is_sorted(to.characters.begin(), to.characters.end(), isBefore)) return;
        // Order leads from new places to old ones, places from old to new: an order of 2, 0, 1
        // gives places 1, 2, 0. The lists that hold indices need the latter.
        std::vector<uint32_t> order(to.characters.size()), places(order.size());
        std::iota(order.begin(), order.end(), 0);
        std::sort(order.begin(), order.end(),
                  [&](uint32_t a, uint32_t b) { return isBefore(to.characters[a], to.characters[b]); });
        std::vector<Character> sorted;
        for (const uint32_t old : order) {
            places[old] = static_cast<uint32_t>(sorted.size());
            sorted.push_back(to.characters[old]);
        }
        to.characters = std::move(sorted);
        for (Paragraph::Glyph& glyph : to.glyphs) glyph.character = places[glyph.character];
        for (Paragraph::Underline& line : to.underlines) line.character = places[line.character];
        for (Paragraph::Picture& picture : to.pictures) picture.character = places[picture.character];
    }

    void FindLinks()
    {
        const auto indexOf = [this](size_t byte) {
            // The first character at or behind the byte. Empty spaces and cut letters have none,
            // so a link may get fewer characters than its text has, or a length of 0.
            const auto found = std::lower_bound(to.characters.begin(), to.characters.end(), byte, &StandsBefore);
            return static_cast<size_t>(found - to.characters.begin());
        };
        for (const Markup::Link& link : markup.links) {
            const size_t first = indexOf(link.start), last = indexOf(link.end);
            std::string text;
            // Taken from the plain text, so it also holds what was cut. An object's three bytes
            // are passed over, two here and one by the loop.
            for (size_t i = link.start; i < link.end; ++i)
                if (markup.ObjectAt(i))
                    i += 2;
                else
                    text += markup.plain[i];
            to.links.push_back({link.id, std::move(text), first, last - first});
        }
    }

    Paragraph& to;
    const Markup& markup;
    const Paragraph::Wishes& wishes;
    PangoLayout* const layout;
    // Has to stand between wishes and lineHeight: members are set up in this order, and each of
    // the three needs the one before.
    const Fonts::Metrics& metrics = Fonts::MetricsOf(wishes.style);
    float lineHeight; // that of the own letters, so that no other language moves the lines
    float top = 0;
};

} // namespace

Paragraph::Paragraph(const Markup& markup, const Wishes& wishes)
{
    if (markup.plain.empty() || !(wishes.fontSize > 0)) return;
    const OwnedLayout layout(pango_layout_new(Fonts::Context()));
    // Shares its strings with the original, which stays untouched when the size is set. The layout
    // makes its own copy, so this one can go at once.
    PangoFontDescription* const font = pango_font_description_copy_static(Fonts::Description(wishes.style));
    pango_font_description_set_absolute_size(font, ToPango(wishes.fontSize));
    pango_layout_set_font_description(layout.get(), font);
    pango_font_description_free(font);
    // The base direction then does not depend on which letters the text holds.
    pango_layout_set_auto_dir(layout.get(), false);
    PangoAttrList* const attributes = MakeAttributes(markup, wishes);
    pango_layout_set_attributes(layout.get(), attributes);
    pango_attr_list_unref(attributes);
    pango_layout_set_text(layout.get(), markup.plain.data(), static_cast<int>(markup.plain.size()));
    if (wishes.wrap && wishes.box.x > 0) {
        // Fits also sets the width that breaks the lines; without this branch they end at line
        // breaks in the text alone. Balance is kept for centred text that fits, since its search
        // starts from a width that does.
        if (!Fits(*layout, wishes.box.x)) {
            if (wishes.overflow == Overflow::Break) BreakLongWords(*layout);
        } else if (wishes.align.x == 0.5f)
            Balance(*layout, wishes.box.x);
    }
    Setter(*this, markup, wishes, layout.get()).Set();
}
