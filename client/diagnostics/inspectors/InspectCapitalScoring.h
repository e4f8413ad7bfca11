#pragma once

#include "stage/canvas/text/Label.h"

struct GameState;
struct TileData;

/// A text that stands on the map.
class InspectCapitalScoring final : public Kind<InspectCapitalScoring> {
public:
    Ref<Label> label;
    FIELDS_OF(InspectCapitalScoring, label)
};

/// Writes on each capital how the map generator rates it, and why; and in front of the map how fair that is. The texts stay until
/// Clear, or until their scene goes.
class InspectCapitalScoringDebug {
public:
    static void EvaluateCapitals();
    static void Refresh()
    {
        if (IsShowing()) EvaluateCapitals();
    }
    static bool IsShowing();
    static void Clear() { RemoveAllChildren(); }
    static void RemoveAllChildren();

    struct Rating {
        float value;
        std::string explanation;
    };
    static Rating GetCityRating(const TileData& tile, const GameState& state);
    /// Rounded, halves upwards.
    static std::string StringifyFloat(float value);
};
