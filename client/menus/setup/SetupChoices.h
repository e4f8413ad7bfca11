#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct GameSettings;

/// The lines of words from which one chooses in the setup. Those that decide what others offer come first.
enum class SetupRow { Network, CustomMode, Mode, ScoreLimit, MapPreset, MapSize, Opponents, Players, Difficulty, TimeLimit };

/// What each row offers, and what a choice does to the settings. A row shows what is stored, and what it does not offer is replaced
/// at once: so the screen, its texts and the match that comes of it always agree.
///
///     SetupChoices::Choose(SetupRow::MapSize, settings, 18);
///
/// Values are the numbers of the settings themselves: a mode, a width, a count, minutes.
namespace SetupChoices {

/// Whether these settings have that row.
bool Applies(SetupRow row, const GameSettings& settings);
const char* HeaderKey(SetupRow row);
std::vector<int32_t> Offered(SetupRow row, const GameSettings& settings);
std::string LabelOf(SetupRow row, int32_t value);
/// The value that the row marks.
int32_t Shown(SetupRow row, const GameSettings& settings);

/// Then settles them. Another network brings the settings that were last made for it, and keeps the seats.
void Choose(SetupRow row, GameSettings& settings, int32_t value);
/// Replaces all that no row offers.
void Settle(GameSettings& settings);

/// Of a search: whether it names a size or a kind of world.
bool HasAdvancedSettings(const GameSettings& settings);

} // namespace SetupChoices
