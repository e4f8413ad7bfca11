/*
 * Checks which keys zoom in and out for a table of keyboard layouts. Each row holds the keys of
 * the two signs, which go into ZoomKeys::Of, and what the two keys right of zero must then do;
 * Count looks for them in both resulting arrays.
 */
#include "client/mapview/ZoomKeys.h"

#include <gtest/gtest.h>

#include <algorithm>

static int Count(const std::array<Key, 4>& keys, Key key) { return static_cast<int>(std::ranges::count(keys, key)); }

/// With the keys that KeyWith gives in each of these layouts.
TEST(ZoomKeysTest, TheSignsAndTheKeysRightOfZeroZoomInEveryLayout)
{
    constexpr Key LEFT_BRACKET{47}, RIGHT_BRACKET{48}, BACKSLASH{49}, QUOTE{52}, GRAVE{53}, SLASH{56};
    const struct {
        const char* layout;
        // The pair follows a sign that lies on it: the Swedish plus is on Key::Minus, so that key
        // zooms in and Key::Plus zooms out.
        Key plus, minus, in, out; // the last two of those right of 0
    } rows[] = {
        {"US, Russian, Greek, Hebrew, Arabic, Japanese", Key::None, Key::Minus, Key::Plus, Key::Minus},
        {"French, Thai", Key::None, Key::None, Key::Plus, Key::Minus},
        {"Swiss, Czech, Hungarian", Key::None, SLASH, Key::Plus, Key::Minus},
        {"German, Italian, Spanish", RIGHT_BRACKET, SLASH, Key::Plus, Key::Minus},
        {"Portuguese", LEFT_BRACKET, SLASH, Key::Plus, Key::Minus},
        {"Croatian", Key::Plus, SLASH, Key::Plus, Key::Minus},
        {"Swedish, Danish, Norwegian", Key::Minus, SLASH, Key::Minus, Key::Plus},
        {"Turkish Q, Belgian", Key::None, Key::Plus, Key::Minus, Key::Plus},
        {"Turkish F", GRAVE, Key::Plus, Key::Minus, Key::Plus},
        {"Icelandic", BACKSLASH, Key::Plus, Key::Minus, Key::Plus},
        {"Dvorak", Key::None, QUOTE, Key::Plus, Key::Minus},
        {"Dvorak for the left hand", Key::None, Key::A, Key::Plus, Key::Minus},
    };
    for (const auto& [layout, plus, minus, in, out] : rows) {
        SCOPED_TRACE(layout);
        const ZoomKeys keys = ZoomKeys::Of(plus, minus);
        // Without a key for plus this looks for Key::None itself, so the four places are then
        // None, the key right of zero, KeypadPlus and PageUp.
        for (const Key key : {plus, in, Key::KeypadPlus, Key::PageUp}) EXPECT_GT(Count(keys.in, key), 0) << EnumText(key);
        for (const Key key : {out, Key::KeypadMinus, Key::PageDown}) EXPECT_GT(Count(keys.out, key), 0) << EnumText(key);
        EXPECT_EQ(Count(keys.out, minus) > 0, minus != Key::A) << "that one moves the map";
        // Key::None may be in both arrays, but a real key must not zoom both ways.
        for (const Key key : keys.in) EXPECT_TRUE(key == Key::None || Count(keys.out, key) == 0) << EnumText(key);
    }
}
