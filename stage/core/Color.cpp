/*
 * Reads colours from digits or from the names in the palette file, and writes them back as digits.
 * Parse decides by the first sign: with # it does not touch the palette, otherwise it looks the
 * name up and applies the cover behind a slash.
 */
#include "stage/core/Color.h"

#include "base/Format.h"
#include "stage/core/Notation.h"
#include "stage/system/Files.h"

#include <charconv>
#include <cmath>

static std::optional<Color> ParseDigits(std::string_view text)
{
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    float parts[4] = {1, 1, 1, 1};
    for (size_t i = 0; i * 2 + 1 < text.size(); ++i) {
        uint8_t part = 0;
        const char* const start = text.data() + 1 + i * 2;
        // Both signs must be hexadecimal digits: at 4G the reading stops at G and the whole text
        // is refused.
        if (std::from_chars(start, start + 2, part, 16).ptr != start + 2) return std::nullopt;
        parts[i] = part / 255.0f;
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}

/// Read once, as soon as there is such a file.
static const SmallMap<std::string, Color>& Palette()
{
    static SmallMap<std::string, Color> palette;
    if (palette.Size() > 0) return palette;
    const std::filesystem::path file = AssetFolder() / "data/Colors.stage";
    if (!std::filesystem::exists(file)) return palette;
    for (const Notation::Line& line : Notation::Read(ReadFile(file), file.string()))
        for (const auto& [name, value] : line.fields) {
            const std::optional<Color> color = ParseDigits(value.text);
            if (!color) throw NotationError(file.string(), value.line, "expected a colour like #FF3300, not " + value.ToString());
            palette[name] = *color;
        }
    return palette;
}

std::optional<Color> Color::Parse(std::string_view text)
{
    if (text.starts_with('#')) return ParseDigits(text);
    const size_t slash = text.find('/');
    unsigned percent = 100;
    if (slash != text.npos) {
        const auto [end, error] = std::from_chars(text.data() + slash + 1, text.data() + text.size(), percent);
        // A slash with nothing behind it is refused too, and so are 70x and 101.
        if (error != std::errc() || end != text.data() + text.size() || percent > 100) return std::nullopt;
    }
    // Without a slash, npos makes substr take the whole text. The percentage works on the colour's
    // own cover: 0.5 with /70 becomes 0.35.
    for (const auto& [name, color] : Palette())
        if (name == text.substr(0, slash)) return color.WithAlpha(color.a * static_cast<float>(percent) / 100);
    return std::nullopt;
}

Color Color::Named(std::string_view name)
{
    if (const std::optional<Color> color = Parse(name)) return *color;
    throw std::invalid_argument("There is no colour " + std::string(name));
}

std::vector<std::string_view> Color::Names()
{
    std::vector<std::string_view> names;
    for (const auto& [name, color] : Palette()) names.push_back(name);
    return names;
}

std::string Color::ToString() const
{
    // 0.5 becomes 127.5, is rounded to 128 and written as 80. The clamp keeps values outside 0 to
    // 1 at two digits.
    const auto part = [](float value) { return Format("{0:X2}", std::lround(std::clamp(value, 0.0f, 1.0f) * 255)); };
    return '#' + part(r) + part(g) + part(b) + (a < 1 ? part(a) : "");
}
