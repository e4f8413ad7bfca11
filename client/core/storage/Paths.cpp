/*
 * Works out where each kind of file lies below the data folder and makes the folders on the way.
 * There are two roots: GetUserDirectory gives the folder of the account, GetDeviceDirectory the
 * shared one of the empty id, and SystemManager::DoAccountsShareMatches decides whether they
 * differ. The roots are worked out anew for each question, so merely asking for a path below them
 * may create, rename or touch a folder. BringHomeWhatBelongsToTheDevice moves files from the
 * accounts to the shared root and leaves alone what is there already.
 */
#include "client/core/storage/Paths.h"

#include "base/Log.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/SaveQueue.h"
#include "stage/system/Files.h"

#include <map>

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
    // Remembers the last folder touched, so that asking for paths again and again costs one write
    // to the disk. Going from one account to another and back touches the first one again.
    static fs::path marked;
    if (marked == folder) return;
    std::error_code ignored;
    fs::last_write_time(folder, fs::file_time_type::clock::now(), ignored);
    marked = folder;
}

/// The one that was used last comes first.
static std::vector<fs::path> ListAccounts()
{
    // Sorted by falling time; a multimap, so that two folders with the same time both stay in the
    // list.
    std::multimap<fs::file_time_type, fs::path, std::greater<>> byTime;
    std::error_code ignored;
    for (fs::directory_iterator entry(DataFolder(), ignored), end; entry != end; entry.increment(ignored)) {
        // Only names that are ids count. This leaves out "Cache" and "ImageCache" as well as the
        // folder of the empty account, which is never a last used one.
        const std::optional<Guid> id = Guid::Parse(entry->path().filename().string());
        if (id && !id->IsEmpty() && entry->is_directory(ignored)) byTime.emplace(entry->last_write_time(ignored), entry->path());
    }
    std::vector<fs::path> folders;
    for (const auto& [time, folder] : byTime) folders.push_back(folder);
    return folders;
}

fs::path Paths::GetUserDirectory()
{
    const fs::path nobodys = DataFolder() / Guid().ToString(), own = DataFolder() / account.ToString();
    const bool isDevices = SystemManager::DoAccountsShareMatches();
    std::error_code error;
    if (account.IsEmpty()) {
        // Where accounts keep their own matches, an existing folder of the empty id goes first,
        // for it holds what was saved before anybody signed in. Otherwise the account used last is
        // taken, and only without one is the empty id's folder made.
        if (isDevices || !fs::exists(nobodys, error))
            if (const auto last = TryGetLastUsedUserDirectory()) return *last;
        return Make(nobodys);
    }
    // Has to come before own is made below: once that folder exists, nothing is taken over any
    // more. The rename moves the folder as a whole, so the next new account finds nothing left to
    // take.
    if (!isDevices && !fs::exists(own, error) && fs::exists(nobodys, error)) {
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
    const std::vector<fs::path> accounts = ListAccounts();
    return accounts.empty() ? std::nullopt : std::optional(accounts.front());
}

fs::path Paths::GetDeviceDirectory()
{
    return SystemManager::DoAccountsShareMatches() ? Make(DataFolder() / Guid().ToString()) : GetUserDirectory();
}

static std::vector<fs::path> ListMatches(const fs::path& folder)
{
    std::vector<fs::path> files = ListFiles(folder, "*.state");
    // Other state files may lie in the folder; only those named after an id are matches.
    std::erase_if(files, [](const fs::path& file) { return !Guid::Parse(file.stem().string()); });
    return files;
}

/// Nothing that is there already is replaced.
static void MoveInto(const fs::path& folder, const fs::path& file)
{
    const fs::path target = Make(folder) / file.filename();
    std::error_code error;
    // A rename would replace a file of the same name, so this is asked first.
    if (fs::exists(target, error)) return;
    fs::rename(file, target, error);
    if (error) Log::Warning("{0} stays where it is: {1}", file.string(), error.message());
}

void Paths::BringHomeWhatBelongsToTheDevice()
{
    if (!SystemManager::DoAccountsShareMatches()) return;
    const fs::path device = GetDeviceDirectory(), alone = fs::path("Data") / SINGLEPLAYER_SAVE_DIRECTORY;
    std::vector<fs::path> matchesAlone;
    // The account used last comes first and nothing is replaced, so when two accounts have a
    // settings file of the same name, the one from the later used account moves and the other
    // stays.
    for (const fs::path& account : ListAccounts()) {
        for (const fs::path& kind : {fs::path("Data") / HOTSEAT_SAVE_DIRECTORY, fs::path("Settings"), fs::path("Cache")})
            for (const fs::path& file : ListFiles(account / kind)) MoveInto(device / kind, file);
        // These are only gathered here, since one of them at most may move.
        std::ranges::copy(ListMatches(account / alone), std::back_inserter(matchesAlone));
    }
    if (matchesAlone.empty() || !ListMatches(device / alone).empty()) return; // there is one such match at a time
    std::error_code ignored;
    // The match written last moves, the others stay with their accounts. A file whose time cannot
    // be read counts as the oldest.
    MoveInto(device / alone, *std::ranges::max_element(matchesAlone, {},
                                                       [&](const fs::path& file) { return fs::last_write_time(file, ignored); }));
}

fs::path Paths::GetSaveDirectoryPath(std::string_view kind)
{
    // "Hotseat" and "Singleplayer" go below the device's folder, every other kind, such as
    // "Replay", below the account's.
    const bool needsServer = kind != SINGLEPLAYER_SAVE_DIRECTORY && kind != HOTSEAT_SAVE_DIRECTORY;
    return Make((needsServer ? GetUserDirectory() : GetDeviceDirectory()) / "Data" / kind);
}
fs::path Paths::GetSingleplayerFilePath(const Guid& match) { return MatchFile(SINGLEPLAYER_SAVE_DIRECTORY, match); }
fs::path Paths::GetMultiplayerFilePath(const Guid& match) { return MatchFile(MULTIPLAYER_SAVE_DIRECTORY, match); }
fs::path Paths::GetHotseatFilePath(const Guid& match) { return MatchFile(HOTSEAT_SAVE_DIRECTORY, match); }
fs::path Paths::GetWeeklyChallengeFilePath(const Guid& match) { return MatchFile(WEEKLYCHALLENGE_SAVE_DIRECTORY, match); }
fs::path Paths::GetReplayFilePath(const Guid& match) { return MatchFile(REPLAY_SAVE_DIRECTORY, match); }

fs::path Paths::GetGameSettingsDirectoryPath() { return Make(GetDeviceDirectory() / "Settings"); }
fs::path Paths::GetGameSettingsPath(std::string_view name) { return StateFile(GetGameSettingsDirectoryPath(), name); }
fs::path Paths::GetHotseatProfilesStatePath() { return GetGameSettingsPath("hotseatprofiles"); }

// Lies directly below the data folder, the same for all accounts, unlike the one of
// GetUserCacheDirectoryPath, which follows the device's folder.
fs::path Paths::GetCacheDirectoryPath() { return Make(DataFolder() / "Cache"); }
fs::path Paths::GetUserProfileCachePath() { return GetCacheDirectoryPath() / "user.json"; }
fs::path Paths::GetVersioningCachePath() { return GetCacheDirectoryPath() / "versioning.json"; }
fs::path Paths::GetNewsCachePath() { return GetCacheDirectoryPath() / "news.json"; }
fs::path Paths::GetStartupDataPath() { return GetCacheDirectoryPath() / "startupData.json"; }
fs::path Paths::GetImageCacheDirectoryPath() { return Make(DataFolder() / "ImageCache"); }
fs::path Paths::GetUserCacheDirectoryPath() { return Make(GetDeviceDirectory() / "Cache"); }
fs::path Paths::GetTribeRatingsCachePath() { return GetUserCacheDirectoryPath() / "ratings.json"; }
fs::path Paths::GetNumSingleplayerGamesCachePath() { return GetUserCacheDirectoryPath() / "numgames.json"; }

fs::path Paths::GetPreferencesPath() { return DataFolder() / "preferences"; }
fs::path Paths::GetUserConfigFilePath() { return DataFolder() / "user_config.txt"; }
fs::path Paths::GetLegacyConfigFilePath() { return DataFolder() / "user.cfg"; }
