#pragma once

#include "logic/model/GameSettings.h"

/// The next match of a kind starts from what was set up for the last one.
namespace GameSettingsExtensions {

/// Under which name they are kept: games online and at one device have one each, the others one for each mode.
std::string_view GetSettingsNameFromModes(GameType type, GameMode mode);

void SaveToDisk(const GameSettings& settings);
/// Without any that can be read they are new ones of that type, and the answer is false.
bool TryLoadFromDisk(GameSettings& settings, GameType type, GameMode mode);

} // namespace GameSettingsExtensions
