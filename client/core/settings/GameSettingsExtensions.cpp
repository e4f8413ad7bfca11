/*
 * Keeps the settings of the last match of each kind in a file of its own. The name from
 * GetSettingsNameFromModes picks the file for saving and loading, and after loading it also tests
 * whether the content belongs there.
 */
#include "client/core/settings/GameSettingsExtensions.h"

#include "client/core/seams/IMatchNames.h"
#include "client/core/seams/Seam.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/core/storage/Paths.h"
#include "stage/system/Files.h"

std::string_view GameSettingsExtensions::GetSettingsNameFromModes(GameType type, GameMode mode)
{
    // The type decides first, and the mode counts only for the types that are left: a Multiplayer
    // match with Domination is still "Multiplayer". Modes without a name of their own share
    // "Perfection".
    if (type == GameType::Multiplayer) return "Multiplayer";
    if (type == GameType::PassAndPlay) return "Hotseat";
    if (type == GameType::Matchmaking) return "Matchmaking";
    if (mode == GameMode::Domination) return "Domination";
    if (mode == GameMode::Custom) return "Custom";
    return "Perfection";
}

void GameSettingsExtensions::SaveToDisk(const GameSettings& settings)
{
    // A failure ends in the log and the caller does not hear of it; the match can go on without
    // saved settings.
    try {
        const auto file = Paths::GetGameSettingsPath(GetSettingsNameFromModes(settings.gameType, settings.baseGameMode));
        const std::vector<uint8_t> bytes = SerializationHelpers::ToByteArray(settings, VersionManager::GAME_VERSION);
        ReplaceFile(file, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    } catch (const std::exception& error) {
        Log::Error("Failed to save settings with error {0}", error);
    }
}

bool GameSettingsExtensions::TryLoadFromDisk(GameSettings& settings, GameType type, GameMode mode)
{
    const std::string_view name = GetSettingsNameFromModes(type, mode);
    auto saved = DiskSerializationHelpers::FromDisk<GameSettings>(Paths::GetGameSettingsPath(name));
    // Damaged bytes may still be read, as those of another kind of match.
    if (saved && GetSettingsNameFromModes(saved->gameType, saved->baseGameMode) != name) saved.reset();
    // The caller's settings are replaced in either case. Moving out of saved does not empty the
    // optional, so the tests below still tell whether something was loaded.
    settings = saved ? std::move(*saved) : GameSettings();
    if (saved)
        settings.SoftReset();
    else
        settings.ApplyGameTypeDefaults(type);
    // Loaded settings get a new name, too, so two matches in a row do not share the saved one.
    settings.gameName = Seam<IMatchNames>::Get().MakeMatchName(false);
    return saved.has_value();
}
