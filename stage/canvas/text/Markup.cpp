/*
 * Turns a tagged text into plain UTF-8 and lists of looks, links and objects, keyed by byte
 * offsets into that plain text. The constructor mends the input and hands it to Reader, which cuts
 * it at '<' and lets Take decide whether a Tag is one it knows. Opening and closing tags change
 * Reader's counters and stacks; Write turns that state into a Look when text is appended. As plain
 * grows at its end, the lists come out ascending, and the binary searches in LookAt and ObjectAt
 * rely on that.
 */
#include "stage/canvas/text/Markup.h"

#include "base/Text.h"
#include "stage/draw/Atlas.h"

#include <algorithm>
#include <charconv>
#include <glib.h>

namespace {

constexpr std::string_view OBJECT = "\uFFFC";

/// Without those that show nothing, but at which a line would end in the middle of a word.
std::string Showable(std::string_view text)
{
    static constexpr std::string_view DROPPED[] = {"\v", "\f", "\u0085", "\u00AD", "\u200B"};
    std::string shown;
    while (!text.empty()) {
        const auto found = std::ranges::find_if(DROPPED, [&](std::string_view one) { return text.starts_with(one); });
        const bool stays = found == std::end(DROPPED);
        if (stays) shown += text.front();
        text.remove_prefix(stays ? 1 : found->size());
    }
    return shown;
}

/// A number with whatever unit behind it.
std::optional<float> ReadNumber(std::string_view text, std::string_view* unit = nullptr)
{
    float number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The negated comparison turns down NaN as well, along with infinity and anything of 10000 or
    // more either way.
    if (error != std::errc() || !(std::abs(number) < 10000)) return std::nullopt;
    if (unit) *unit = text.substr(static_cast<size_t>(end - text.data()));
    return number;
}

std::optional<Color> ReadColor(std::string_view text)
{
    static const std::pair<std::string_view, std::string_view> NAMED[] = {{"red", "#FF3300"},   {"yellow", "#FFCC00"},
                                                                          {"green", "#00CC33"}, {"blue", "#0099FF"},
                                                                          {"white", "#FFFFFF"}, {"black", "#000000"}};
    for (const auto& [name, color] : NAMED)
        if (text == name) return Color::Parse(color);
    return Color::Parse(text);
}

std::string_view Unquote(std::string_view text)
{
    return text.size() > 1 && text.front() == '"' && text.back() == '"' ? text.substr(1, text.size() - 2) : text;
}

/// What lies within the brackets: name=value, then more of them.
struct Tag {
    std::string_view name, value;
    std::vector<std::pair<std::string_view, std::string_view>> more;

    // Splits at blanks outside quotes: sprite="star" index=0 gives the name sprite, the value
    // star, and index with 0 in more. The views point into the text passed in, which has to
    // outlive the Tag.
    explicit Tag(std::string_view text)
    {
        for (bool isFirst = true; !text.empty(); isFirst = false) {
            size_t end = 0;
            for (bool isQuoted = false; end < text.size() && (isQuoted || text[end] != ' '); ++end)
                if (text[end] == '"') isQuoted = !isQuoted;
            const std::string_view word = text.substr(0, end);
            // Without '=' this has to be the word's size: npos + 1 would wrap to 0 and make the
            // whole word its own value.
            const size_t equals = std::min(word.find('='), word.size());
            const std::string_view after = Unquote(word.substr(std::min(equals + 1, word.size())));
            if (isFirst)
                name = word.substr(0, equals), value = after;
            else if (!word.empty())
                more.emplace_back(word.substr(0, equals), after);
            text.remove_prefix(std::min(end + 1, text.size()));
        }
    }
};

class Reader {
public:
    explicit Reader(Markup& markup) : markup(markup) {}

    void Read(std::string_view text)
    {
        while (!text.empty()) {
            const size_t start = std::min(text.find('<'), text.size());
            Write(text.substr(0, start));
            text.remove_prefix(start);
            if (text.empty()) break;
            // A further '<' or a line break before the '>' means that no tag begins here. Then
            // just this '<' becomes text and reading resumes right behind it, so that a tag
            // further on is still found.
            const size_t end = text.find_first_of("<>\n", 1);
            if (end != text.npos && text[end] == '>' && Take(Tag(text.substr(1, end - 1))))
                text.remove_prefix(end + 1);
            else {
                Write("<");
                text.remove_prefix(1);
            }
        }
        // A link left open would otherwise keep the end of 0 that OpenLink gave it.
        CloseLink();
    }

private:
    void Write(std::string_view written)
    {
        const std::string text = Showable(written); // only now, or what is no tag could become one
        // No look without text, so the starts in looks strictly ascend, and the first is 0.
        if (text.empty()) return;
        Markup::Look look;
        look.start = markup.plain.size();
        look.isBold = bold > 0;
        look.isUnderlined = underlined > 0 || isInLink;
        look.staysTogether = together > 0;
        // The innermost size alone counts: 80% within a size of 18 is 80% of the text's own size,
        // not of 18.
        if (!sizes.empty()) look.size = sizes.back().first, look.share = sizes.back().second;
        if (!colors.empty()) look.color = colors.back();
        look.alpha = alpha;
        if (!markup.looks.empty()) {
            // A look that differs from the last one in its start alone is not added; npos marks
            // that case.
            Markup::Look same = markup.looks.back();
            same.start = look.start;
            if (same == look) look.start = text.npos;
        }
        if (look.start != text.npos) markup.looks.push_back(look);
        markup.plain += text;
    }
    void WriteObject(Markup::Object object)
    {
        Write(OBJECT);
        // The first of the three bytes of U+FFFC, which Write has just appended.
        object.at = markup.plain.size() - OBJECT.size();
        markup.objects.push_back(std::move(object));
    }
    void CloseLink()
    {
        if (!isInLink) return;
        isInLink = false;
        markup.links.back().end = markup.plain.size();
    }

    template<int Reader::*COUNT> bool Open(const Tag&) { return ++(this->*COUNT) > 0; }
    template<int Reader::*COUNT> bool Close(const Tag&)
    {
        // Nested tags are counted, so after two openings and one closing the text is still bold. A
        // closing tag too many must not go below zero, or the next opening one would have no
        // effect.
        this->*COUNT = std::max(this->*COUNT - 1, 0);
        return true;
    }
    template<auto LIST> bool Drop(const Tag&)
    {
        if (!(this->*LIST).empty()) (this->*LIST).pop_back();
        return true;
    }
    bool OpenSize(const Tag& tag)
    {
        std::string_view unit;
        const std::optional<float> number = ReadNumber(tag.value, &unit);
        if (!number || *number < 0) return false;
        // "80%" becomes (0, 0.8) and "18" becomes (18, 1). A size of 0 means that the share
        // counts.
        unit == "%" ? sizes.emplace_back(0.0f, *number / 100) : sizes.emplace_back(*number, 1.0f);
        return true;
    }
    bool OpenColor(const Tag& tag)
    {
        const std::optional<Color> color = ReadColor(tag.value);
        if (color) colors.push_back(*color);
        return color.has_value();
    }
    bool SetAlpha(const Tag& tag)
    {
        // "#80" is read as "#00000080", and only the alpha of that is kept. No tag closes it: it
        // holds until the next alpha.
        const std::optional<Color> color =
            tag.value.size() == 3 ? ReadColor("#000000" + std::string(tag.value.substr(1))) : std::nullopt;
        if (color) alpha = color->a;
        return color.has_value();
    }
    bool AddSpace(const Tag& tag)
    {
        const std::optional<float> width = ReadNumber(tag.value);
        if (width) WriteObject({.at = 0, .width = *width, .sprite = {}});
        return width.has_value();
    }
    bool AddSprite(const Tag& tag)
    {
        Markup::Object object{.at = 0, .sprite = SpriteRef(Atlas::FindAnywhere(tag.value))};
        // Checked before anything is written, so that the tag of an unknown sprite can stay as
        // text.
        if (!object.sprite) return false;
        for (const auto& [name, value] : tag.more)
            if (name == "color") object.color = ReadColor(value).value_or(WHITE);
        WriteObject(std::move(object));
        return true;
    }
    bool OpenLink(const Tag& tag)
    {
        // Links do not nest: a new one ends the one before.
        CloseLink();
        isInLink = true;
        markup.links.push_back({std::string(tag.value), markup.plain.size(), 0});
        return true;
    }
    bool EndLink(const Tag&)
    {
        CloseLink();
        return true;
    }

    /// False when there is no such tag, or its value makes no sense.
    bool Take(const Tag& tag)
    {
        // A handler that returns false must have changed nothing, because Read then writes the tag
        // out as text.
        static const std::pair<std::string_view, bool (Reader::*)(const Tag&)> KNOWN[] = {
            {"b", &Reader::Open<&Reader::bold>},
            {"/b", &Reader::Close<&Reader::bold>},
            {"u", &Reader::Open<&Reader::underlined>},
            {"/u", &Reader::Close<&Reader::underlined>},
            {"nobr", &Reader::Open<&Reader::together>},
            {"/nobr", &Reader::Close<&Reader::together>},
            {"size", &Reader::OpenSize},
            {"/size", &Reader::Drop<&Reader::sizes>},
            {"color", &Reader::OpenColor},
            {"/color", &Reader::Drop<&Reader::colors>},
            {"link", &Reader::OpenLink},
            {"/link", &Reader::EndLink},
            {"alpha", &Reader::SetAlpha},
            {"space", &Reader::AddSpace},
            {"sprite", &Reader::AddSprite}};
        for (const auto& [name, take] : KNOWN)
            if (tag.name == name) return (this->*take)(tag);
        return false;
    }

    Markup& markup;
    int bold = 0, underlined = 0, together = 0;
    std::vector<std::pair<float, float>> sizes; // in units, or as a share
    std::vector<Color> colors;
    float alpha = 1;
    bool isInLink = false;
};

} // namespace

Markup::Markup(std::string_view text, bool tags)
{
    // The view comes to point into this string, so it has to live until the reading is done.
    std::string mended; // other people's names may hold anything
    if (!IsUtf8(text) || text.find('\0') != text.npos) {
        char* const valid = g_utf8_make_valid(text.data(), static_cast<gssize>(text.size()));
        text = mended = valid;
        g_free(valid);
    }
    if (tags && text.find('<') != text.npos)
        Reader(*this).Read(text);
    else
        plain = Showable(text);
    if (looks.empty()) looks.emplace_back();
}

const Markup::Look& Markup::LookAt(size_t byte) const
{
    // Finds the first look that starts behind the byte and steps back one. With starts 0, 5 and 9,
    // byte 5 finds 9 and returns the look at 5. There has to be a look at 0, which the constructor
    // sees to.
    const auto after =
        std::upper_bound(looks.begin(), looks.end(), byte, [](size_t place, const Look& look) { return place < look.start; });
    return *std::prev(after);
}

const Markup::Object* Markup::ObjectAt(size_t byte) const
{
    // An object is found by its first byte; the other two give null.
    const auto found = std::lower_bound(objects.begin(), objects.end(), byte,
                                        [](const Object& object, size_t place) { return object.at < place; });
    return found != objects.end() && found->at == byte ? &*found : nullptr;
}
