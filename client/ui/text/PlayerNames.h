#pragma once

#include "logic/data/TribeData.h"

#include <optional>
#include <string>

struct GameState;
struct PlayerData;
struct PlayerState;

namespace PlayerDataExtensions {

inline constexpr size_t DISPLAY_USERNAME_LENGTH = 25;

/// Who has chosen no name is "Anonymous" for the server and for everybody else's game; here the player's language says it.
std::string NameOrNone(std::string_view name);

/// A player's name as it may be shown: not too long, without tags, and made up where the platforms demand it.
std::string GetPresentableName(const PlayerData& player, size_t maxLength = DISPLAY_USERNAME_LENGTH);

} // namespace PlayerDataExtensions

namespace ClientPlayerExtensions {
/// Empty for nobody.
std::string GetLocalizedTribeName(const PlayerState* player, const GameState& state);
inline std::string GetLocalizedTribeName(const PlayerState& player, const GameState& state)
{
    return GetLocalizedTribeName(&player, state);
}
} // namespace ClientPlayerExtensions

namespace TribeExtensions {

/// The beginning of the one that is mixed in, and the end of the other.
std::string GetMixedTribeName(const TribeData& tribe, const TribeData& mixTribe);
/// By its name in the rules.
std::optional<TribeData::Type> GetType(std::string_view name);

} // namespace TribeExtensions
