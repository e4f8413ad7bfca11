/*
 * Writes records as JSON files and reads them back, turning failures into a log line and an empty
 * result. The player's ratings and game count take a longer path through CacheRecord, which
 * remembers a failed write until WriteMissingRecords tries it again. Cached pictures are deleted
 * either by age or with their whole folder.
 */
#include "client/core/storage/CacheManager.h"

#include "backend/records/Highscores.h"
#include "backend/records/StartScreen.h"
#include "backend/records/Users.h"
#include "base/Log.h"
#include "base/Task.h"
#include "client/core/storage/Paths.h"
#include "stage/system/Files.h"

#include <map>

bool CacheManager::CacheItem(const Description& type, const void* item, const std::filesystem::path& file)
{
    try {
        ReplaceFile(file, ToJson(type, item, JsonNames::Declared));
        return true;
    } catch (const std::exception& error) {
        Log::Warning("Failed to cache data at {0} with error {1}", file.string(), error);
        return false;
    }
}

bool CacheManager::GetCachedItem(const Description& type, void* item, const std::filesystem::path& file)
{
    std::error_code ignored;
    if (!std::filesystem::exists(file, ignored)) return false;
    try {
        // Reading may stop halfway, so after false the item must not be used. The template in the
        // header returns nullopt then.
        FromJson(type, item, ReadFile(file));
        return true;
    } catch (const std::exception& error) {
        Log::Warning("Failed to read cache at {0} with error {1}", file.string(), error);
        return false;
    }
}

namespace CacheManager {

// There is one entry for each file, so a later failure replaces the earlier record.
static std::map<std::filesystem::path, std::function<void()>> missingRecords; // how each is written

template<class T> static void CacheRecord(const T& record, const std::filesystem::path& file)
{
    // A file that cannot be read is put aside before the new record takes its place. GetCachedItem
    // answers the same for a file that does not exist, so SetAside is called for that as well.
    if (!GetCachedItem<T>(file)) SetAside(file);
    if (CacheItem(record, file))
        missingRecords.erase(file);
    else
        missingRecords[file] = [record, file] { CacheRecord(record, file); };
}

void WriteMissingRecords()
{
    // The map is emptied first because each write calls CacheRecord, which changes missingRecords
    // and would otherwise disturb this loop. What fails again is entered anew for the next call.
    for (const auto& [file, write] : std::exchange(missingRecords, {})) write();
}

static void DeleteCache(const std::filesystem::path& place)
{
    std::error_code error;
    // Takes a single file as well as a folder with its contents. A place that does not exist is no
    // error.
    std::filesystem::remove_all(place, error);
    if (error) Log::Warning("Failed to delete cache at {0} with error {1}", place.string(), error.message());
}

void CacheNews(const std::vector<NewsItem>& news) { CacheItem(news, Paths::GetNewsCachePath()); }
std::optional<std::vector<NewsItem>> GetCachedNews() { return GetCachedItem<std::vector<NewsItem>>(Paths::GetNewsCachePath()); }

void CacheUserProfileData(const QuennoriaUserViewModel& user) { CacheItem(user, Paths::GetUserProfileCachePath()); }

std::optional<QuennoriaUserViewModel> GetCachedUserViewModel()
{
    return GetCachedItem<QuennoriaUserViewModel>(Paths::GetUserProfileCachePath());
}

void CacheStartupData(const StartViewModel& start) { CacheItem(start, Paths::GetStartupDataPath()); }
std::optional<StartViewModel> GetCachedStartupData() { return GetCachedItem<StartViewModel>(Paths::GetStartupDataPath()); }

void CacheVersioningViewModel(const VersioningViewModel& versioning) { CacheItem(versioning, Paths::GetVersioningCachePath()); }

std::optional<VersioningViewModel> GetCachedVersioningViewModel()
{
    return GetCachedItem<VersioningViewModel>(Paths::GetVersioningCachePath());
}

void ClearVersioningViewModelCache() { DeleteCache(Paths::GetVersioningCachePath()); }

void CacheTribeRatingsViewModel(const TribeRatingsViewModel& ratings) { CacheRecord(ratings, Paths::GetTribeRatingsCachePath()); }

std::optional<TribeRatingsViewModel> GetCachedTribeRatingsViewModel()
{
    return GetCachedItem<TribeRatingsViewModel>(Paths::GetTribeRatingsCachePath());
}

void ClearTribeRatingsViewModelCache() { CacheTribeRatingsViewModel({}); } // else an older version's take its place

void CacheNumSinglePlayerGames(int32_t count) { CacheRecord(count, Paths::GetNumSingleplayerGamesCachePath()); }
int32_t GetCachedNumSingleplayerGames() { return GetCachedItem<int32_t>(Paths::GetNumSingleplayerGamesCachePath()).value_or(0); }

void ClearImageCacheAsync(DateTime cutoff)
{
    Log::Verbose("Clearing Image cache");
    const std::filesystem::path folder = Paths::GetImageCacheDirectoryPath();
    // The worker gets its own copies, as this function does not wait for it.
    if (!ListFiles(folder).empty()) OnWorker([folder, cutoff] { ClearOldFilesInDirectory(folder, cutoff); });
}

void ClearOldFilesInDirectory(const std::filesystem::path& folder, DateTime cutoff)
{
    // File times count on a clock of their own, so the cutoff is converted before comparing.
    const auto oldest = std::chrono::file_clock::from_sys(std::chrono::sys_seconds(std::chrono::seconds(cutoff.UnixSeconds())));
    int32_t count = 0;
    for (const std::filesystem::path& file : ListFiles(folder)) {
        std::error_code error;
        // On failure last_write_time returns the earliest possible time, which would pass for old;
        // the check of error after it keeps such a file. One written exactly at the cutoff stays,
        // too.
        if (last_write_time(file, error) >= oldest || error) continue;
        Log::Info("Clearing cached image: {0}", file.string());
        // Adds 1 for a deleted file and 0 for one that could not be deleted.
        count += remove(file, error);
    }
    if (count > 0) Log::Info("Deleted {0} files from: {1} (Cutoff date: {2})", count, folder.string(), cutoff);
}

void ClearImageCache()
{
    Log::Info("[CacheManager] Clearing image cache...");
    DeleteCache(Paths::GetImageCacheDirectoryPath());
}

} // namespace CacheManager
