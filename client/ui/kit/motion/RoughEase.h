#pragma once

#include "stage/motion/Ease.h"

#include <optional>

/// A jagged way from 0 to 1, for what trembles.
///
///     MoveTo(tile, place, 0.5f, RoughEase::Create({.strength = 1.5f, .points = 100}));
class RoughEase {
public:
    /// Towards which end it calms down.
    enum class Taper { None, Out, In, Both };

    struct Wishes {
        float strength = 1;
        int points = 20;
        bool restrictMinAndMax = false;     // it stays between 0 and 1
        std::optional<Ease> templateEase{}; // around which it trembles; else a straight line
        Taper taper = Taper::None;
        bool randomize = true; // no: an even zigzag
    };

    /// One with a name is kept for the whole run, and is the answer whenever that name is given again.
    static Ease Create(const Wishes& wishes, const std::string& name = {});
    static bool HaveCachedEase(const std::string& name) { return ByName(name).has_value(); }
    static std::optional<Ease> ByName(const std::string& name);
};
