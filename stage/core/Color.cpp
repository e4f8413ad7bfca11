#include "stage/core/Color.h"

#include "base/Format.h"

#include <charconv>
#include <cmath>

std::optional<Color> Color::Parse(std::string_view text)
{
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    float parts[4] = {1, 1, 1, 1};
    for (size_t i = 0; i * 2 + 1 < text.size(); ++i) {
        uint8_t part = 0;
        const char* const start = text.data() + 1 + i * 2;
        if (std::from_chars(start, start + 2, part, 16).ptr != start + 2) return std::nullopt;
        parts[i] = part / 255.0f;
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}

std::string Color::ToString() const
{
    const auto part = [](float value) { return Format("{0:X2}", std::lround(std::clamp(value, 0.0f, 1.0f) * 255)); };
    return '#' + part(r) + part(g) + part(b) + (a < 1 ? part(a) : "");
}
