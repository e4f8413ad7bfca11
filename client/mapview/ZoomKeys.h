#pragma once

#include "stage/input/Key.h"

#include <array>

/// The keys that bring the map closer, and those that take it away.
struct ZoomKeys {
    std::array<Key, 4> in, out;

    /// In a layout that has + and − on these keys. The two keys right of 0 zoom whatever is written on them, always one in and one
    /// out: by their places, or the other way round where a sign stands on the other's place, as + does in Swedish and − in Turkish.
    static constexpr ZoomKeys Of(Key plus, Key minus)
    {
        const bool areSwapped = plus == Key::Minus || minus == Key::Plus;
        return {{Free(plus), areSwapped ? Key::Minus : Key::Plus, Key::KeypadPlus, Key::PageUp},
                {Free(minus), areSwapped ? Key::Plus : Key::Minus, Key::KeypadMinus, Key::PageDown}};
    }

private:
    /// A few layouts have a sign among the letters, which move the map.
    static constexpr Key Free(Key key) { return key > Key::Z ? key : Key::None; }
};
