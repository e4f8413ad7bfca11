#include "client/core/storage/Paths.h"

#include "client/core/storage/SaveQueue.h"
#include "stage/system/Files.h"

namespace fs = std::filesystem;

/// Where that cannot be done, nothing can be read, and whoever writes finds out why.
static fs::path Make(const fs::path& folder)
{
    std::error_code ignored;
    fs::create_directories(folder, ignored);
    return folder;
}

static fs::path StateFile(const fs::path& folder, std::string_view name) { return folder / (std::string(name) + ".state"); }

static fs::path MatchFile(std::string_view kind, const Guid& match)
{
    return StateFile(Paths::GetSaveDirectoryPath(kind), match.ToString());
}

/// The folder that was used last is found by its time, and that does not follow what changes deeper in it.
static void MarkAsUsed(const fs::path& folder)
{
    static fs::path marked;
    if (marked == folder) return;
    std::error_code ignored;
    fs::last_write_time(folder, fs::file_time_type::clock::now(), ignored);
    marked = folder;
}

fs::path Paths::GetUserDirectory()
{
    const fs::path nobodys = DataFolder() / Guid().ToString(), own = DataFolder() / account.ToString();
    std::error_code error;
    if (account.IsEmpty()) {
        if (!fs::exists(nobodys, error))
            if (const auto last = TryGetLastUsedUserDirectory()) return *last;
        return Make(nobodys);
    }
    if (!fs::exists(own, error) && fs::exists(nobodys, error)) {
        SaveQueue::Wait(); // a match that is on its way to the old folder would stay behind there
        fs::rename(nobodys, own, error);
        if (error) return nobodys; // its matches would be lost beside a new folder
    }
    Make(own);
    MarkAsUsed(own);
    return own;
}

std::optional<fs::path> Paths::TryGetLastUsedUserDirectory()
{
    std::optional<fs::path> last;
    fs::file_time_type lastTime;
    std::error_code ignored;
    for (fs::directory_iterator entry(DataFolder(), ignored), end; entry != end; entry.increment(ignored)) {
        const std::optional<Guid> id = Guid::Parse(entry->path().filename().string());
        if (!id || id->IsEmpty() || !entry->is_directory(ignored)) continue;
        const fs::file_time_type time = entry->last_write_time(ignored);
        if (last && time <= lastTime) continue;
        last = entry->path();
        lastTime = time;
    }
    return last;
}

fs::path Paths::GetSaveDirectoryPath(std::string_view kind) { return Make(GetUserDirectory() / "Data" / kind); }
fs::path Paths::GetSingleplayerFilePath(const Guid& match) { return MatchFile(SINGLEPLAYER_SAVE_DIRECTORY, match); }
fs::path Paths::GetMultiplayerFilePath(const Guid& match) { return MatchFile(MULTIPLAYER_SAVE_DIRECTORY, match); }
fs::path Paths::GetHotseatFilePath(const Guid& match) { return MatchFile(HOTSEAT_SAVE_DIRECTORY, match); }
fs::path Paths::GetWeeklyChallengeFilePath(const Guid& match) { return MatchFile(WEEKLYCHALLENGE_SAVE_DIRECTORY, match); }
fs::path Paths::GetReplayFilePath(const Guid& match) { return MatchFile(REPLAY_SAVE_DIRECTORY, match); }

fs::path Paths::GetGameSettingsDirectoryPath() { return Make(GetUserDirectory() / "Settings"); }
fs::path Paths::GetGameSettingsPath(std::string_view name) { return StateFile(GetGameSettingsDirectoryPath(), name); }
fs::path Paths::GetHotseatProfilesStatePath() { return GetGameSettingsPath("hotseatprofiles"); }

fs::path Paths::GetCacheDirectoryPath() { return Make(DataFolder() / "Cache"); }
fs::path Paths::GetUserProfileCachePath() { return GetCacheDirectoryPath() / "user.json"; }
fs::path Paths::GetVersioningCachePath() { return GetCacheDirectoryPath() / "versioning.json"; }
fs::path Paths::GetNewsCachePath() { return GetCacheDirectoryPath() / "news.json"; }
fs::path Paths::GetStartupDataPath() { return GetCacheDirectoryPath() / "startupData.json"; }
fs::path Paths::GetImageCacheDirectoryPath() { return Make(DataFolder() / "ImageCache"); }
fs::path Paths::GetUserCacheDirectoryPath() { return Make(GetUserDirectory() / "Cache"); }
fs::path Paths::GetTribeRatingsCachePath() { return GetUserCacheDirectoryPath() / "ratings.json"; }
fs::path Paths::GetNumSingleplayerGamesCachePath() { return GetUserCacheDirectoryPath() / "numgames.json"; }

fs::path Paths::GetPreferencesPath() { return DataFolder() / "preferences"; }
fs::path Paths::GetUserConfigFilePath() { return DataFolder() / "user_config.txt"; }
fs::path Paths::GetLegacyConfigFilePath() { return DataFolder() / "user.cfg"; }
