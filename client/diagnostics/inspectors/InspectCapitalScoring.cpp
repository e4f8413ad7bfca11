/*
 * Puts a text on each capital with its score and the reasons for it, and one more sign with the
 * lowest and highest score and their ratio. EvaluateCapitals clears the old texts, rates the start
 * tiles through GetCityRating and creates each text with AddLabel. AddLabel records them in a list
 * shared by the whole program, from which IsShowing and RemoveAllChildren work, so a text made any
 * other way would be neither noticed nor removed.
 */
#include "client/diagnostics/inspectors/InspectCapitalScoring.h"

#include "client/core/GameManager.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "stage/core/Template.h"

namespace {

constexpr float SIGN_SCALE = 1.5f; // of what tells of no capital

std::vector<Ref<InspectCapitalScoring>> children;
Ref<Object> debugHolder;

InspectCapitalScoring& AddLabel(std::string_view kind, Vec2 position, std::string text)
{
    // Made on first use, and again when the earlier holder has gone. RemoveAllChildren leaves it
    // in place for the next texts.
    if (!debugHolder) debugHolder = Object::Make("---DEBUG HOLDER---");
    Object& made = Template::Get("tools/InspectCapitalScoring").Make(debugHolder.Get());
    made.name = Format("{0} {1}", kind, children.size());
    made.SetPosition(position);
    InspectCapitalScoring& sign = *made.Get<InspectCapitalScoring>();
    sign.label->SetText(std::move(text));
    children.emplace_back(sign);
    return sign;
}

// Gives the line for one visited tile, or nothing if it has no bearing on the score. Worth shrinks
// with distance: at 2 steps a ruin adds 10, a village 50, and a city with an owner takes 25. The
// steps must be above 0, as they are the divisor.
std::string Explain(const TileData& tile, float steps)
{
    using enum ImprovementData::Type;
    // The sign is part of the pattern, so the number itself is passed as a magnitude.
    const auto line = [steps](std::string_view what, float worth) {
        return Format(worth < 0 ? "{0} at d{1} (-{2})\n" : "{0} at d{1} (+{2})\n", what, steps,
                      InspectCapitalScoringDebug::StringifyFloat(std::abs(worth)));
    };
    if (tile.HasImprovement(Ruin)) return line("ruin", 20 / steps);
    if (tile.HasImprovement(LightHouse)) return line("lighthouse", 20 / steps);
    if (tile.HasImprovement(City)) return tile.owner != 0 ? line("enemy", -50 / steps) : line("village", 100 / steps);
    return {};
}

} // namespace

// Adds a half and cuts off the fraction: 2.5 gives 3, 2.4 gives 2. The cut goes towards zero, so
// this rounds properly only from zero upwards; callers pass magnitudes and write the minus
// themselves.
std::string InspectCapitalScoringDebug::StringifyFloat(float value) { return std::to_string(static_cast<int32_t>(value + 0.5f)); }

// The score comes from the map generator as it is, and only the reasons are put together here.
// Changing a weight below changes the text but not the score.
InspectCapitalScoringDebug::Rating InspectCapitalScoringDebug::GetCityRating(const TileData& tile, const GameState& state)
{
    const MapGenerator::CityRating rating = MapGenerator::GetCityRating(tile, state, state.TryGetPlayer(tile.owner));
    std::string reasons;
    // Tiles at 0 steps are left out, which keeps the division in Explain defined.
    for (const auto& [coordinates, steps] : rating.visited)
        if (steps > 0) reasons += Explain(*MapDataExtensions::GetTile(state.Map, coordinates), static_cast<float>(steps));
    const auto walkable = static_cast<float>(rating.walkable), enemy = static_cast<float>(rating.enemy);
    reasons += Format("Walkable tiles {0} (+{1})\n", rating.walkable, StringifyFloat(walkable * 0.25f));
    reasons += Format("Walkable enemy tiles {0} (-{1})\n", rating.enemy, StringifyFloat(enemy / 3));
    if (rating.walkable == 0) reasons += Format("Island! penalty (-{0})\n", 90);
    // One walkable tile costs 27, three cost 9, four cost nothing. Zero is left to the island line
    // above, so the two penalties never appear together.
    if (rating.walkable > 0 && rating.walkable <= 3)
        reasons += Format("Inaccessible! penalty (-{0})\n", (4 - rating.walkable) * 9);
    return {rating.rating, Format("Score: {0}\n{1}", rating.rating, reasons)};
}

void InspectCapitalScoringDebug::EvaluateCapitals()
{
    const GameState* const state = GameManager::GetGameState();
    if (!state) return;
    RemoveAllChildren();
    float lowest = 99999, highest = -9999;
    for (const PlayerState& player : state->PlayerStates) {
        if (player.Id == PlayerState::NATURE_PLAYER_ID) continue;
        const TileData* const start = MapDataExtensions::GetTile(state->Map, player.startTile);
        const Vec2 position = MapExtensions::ToPosition(player.startTile);
        // The start tile counts only while its player still owns it and a city stands there.
        // Otherwise the player gets a larger sign and stays out of the minimum and maximum.
        if (start && start->owner == player.Id && start->HasImprovement(ImprovementData::Type::City)) {
            Rating rating = GetCityRating(*start, *state);
            AddLabel("Child", position, std::move(rating.explanation));
            lowest = std::min(lowest, rating.value);
            highest = std::max(highest, rating.value);
        } else
            AddLabel("STAT", position, "INVALID CAPITAL FOR PLAYER").object.SetScale(SIGN_SCALE);
    }
    // Keeps the ratio from dividing by zero or turning negative; the sign then shows 0.001 as the
    // minimum. Scores of 40 and 60 give an inequality of 1.5.
    if (lowest <= 0) lowest = 0.001f;
    AddLabel("STAT", MapExtensions::ToPosition({0, 0}) + Vec2{1, -1},
             Format("min: {0}, max: {1}\ninequality: {2}", lowest, highest, highest / lowest))
        .object.SetScale(SIGN_SCALE);
}

bool InspectCapitalScoringDebug::IsShowing()
{
    // The first text stands for all of them, since they share one holder.
    if (!children.empty() && !children.front()) RemoveAllChildren(); // their scene has gone
    return !children.empty();
}

void InspectCapitalScoringDebug::RemoveAllChildren()
{
    // The list is emptied before the first text is destroyed, and texts that have already gone are
    // skipped.
    for (const Ref<InspectCapitalScoring>& child : std::exchange(children, {}))
        if (child) child->object.Destroy();
}
