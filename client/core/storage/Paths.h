#pragma once

#include "base/Guid.h"

#include <filesystem>
#include <optional>
#include <string_view>

/// Where the game keeps what, below the data folder:
///
///     <device>/Data/Singleplayer/<match>.state       and Hotseat: what is played without a server
///     <device>/Settings/                             what was set up for the next match, and the people at this device
///     <device>/Cache/                                the player's records
///     <account>/Data/                                the other kinds of matches
///     Cache/  ImageCache/                            what the server said last
///     user_config.txt  preferences
///
/// <device> is the folder of the empty account, whoever is signed in. Only a phone has none, for it changes hands: there all of it
/// lies with the account. Folders are made when somebody asks for something in them.
namespace Paths {

using std::filesystem::path;

/// Who is signed in; nobody when it is empty. Only the AccountManager sets it, and it is the one to ask.
inline Guid account;

/// The account's own folder. On a phone, what was saved before anybody ever signed in goes to the first account that does. While
/// nobody is signed in, it is the folder that was used last.
path GetUserDirectory();
std::optional<path> TryGetLastUsedUserDirectory();
/// What belongs to the device, whoever plays at it.
path GetDeviceDirectory();
/// Older versions have left that in the accounts' folders. Called at the start, before any of it is read.
void BringHomeWhatBelongsToTheDevice();

inline constexpr std::string_view SINGLEPLAYER_SAVE_DIRECTORY = "Singleplayer";
inline constexpr std::string_view MULTIPLAYER_SAVE_DIRECTORY = "Multiplayer";
inline constexpr std::string_view HOTSEAT_SAVE_DIRECTORY = "Hotseat";
inline constexpr std::string_view WEEKLYCHALLENGE_SAVE_DIRECTORY = "WeeklyChallenge";
inline constexpr std::string_view REPLAY_SAVE_DIRECTORY = "Replay";

path GetSaveDirectoryPath(std::string_view kind);
path GetSingleplayerFilePath(const Guid& match);
path GetMultiplayerFilePath(const Guid& match);
path GetHotseatFilePath(const Guid& match);
path GetWeeklyChallengeFilePath(const Guid& match);
path GetReplayFilePath(const Guid& match);

path GetGameSettingsDirectoryPath();
path GetGameSettingsPath(std::string_view name);
path GetHotseatProfilesStatePath();

// What the server said last, and then the records.

path GetCacheDirectoryPath();
path GetUserProfileCachePath();
path GetVersioningCachePath();
path GetNewsCachePath();
path GetStartupDataPath();
path GetImageCacheDirectoryPath();
path GetUserCacheDirectoryPath();
path GetTribeRatingsCachePath();
path GetNumSingleplayerGamesCachePath();

path GetPreferencesPath();
path GetUserConfigFilePath();
path GetLegacyConfigFilePath();

} // namespace Paths
