#pragma once

#include "backend/records/Json.h"
#include "base/DateTime.h"

#include <filesystem>
#include <optional>
#include <vector>

struct NewsItem;
struct QuennoriaUserViewModel;
struct StartViewModel;
struct TribeRatingsViewModel;
struct VersioningViewModel;

/// What the server said last, as JSON, for when it cannot be asked. Losing such a file costs nothing, so nobody hears of failures but
/// the log. Only the player's records may be nowhere else.
namespace CacheManager {

/// False when it could not be written.
bool CacheItem(const Description& type, const void* item, const std::filesystem::path& file);
/// False when there is none, or none that can be read.
bool GetCachedItem(const Description& type, void* item, const std::filesystem::path& file);

template<class T> bool CacheItem(const T& item, const std::filesystem::path& file)
{
    return CacheItem(Describe<T>(), &item, file);
}
template<class T> std::optional<T> GetCachedItem(const std::filesystem::path& file)
{
    std::optional<T> item;
    return GetCachedItem(Describe<std::optional<T>>(), &item, file) ? std::move(item) : std::nullopt;
}

void CacheNews(const std::vector<NewsItem>& news);
std::optional<std::vector<NewsItem>> GetCachedNews();
void CacheUserProfileData(const QuennoriaUserViewModel& user);
std::optional<QuennoriaUserViewModel> GetCachedUserViewModel();
void CacheStartupData(const StartViewModel& start);
std::optional<StartViewModel> GetCachedStartupData();
void CacheVersioningViewModel(const VersioningViewModel& versioning);
std::optional<VersioningViewModel> GetCachedVersioningViewModel();
void ClearVersioningViewModelCache();

// Of the device, or on a phone of the account
void CacheTribeRatingsViewModel(const TribeRatingsViewModel& ratings);
std::optional<TribeRatingsViewModel> GetCachedTribeRatingsViewModel();
void ClearTribeRatingsViewModelCache();
void CacheNumSinglePlayerGames(int32_t count);
int32_t GetCachedNumSingleplayerGames();
/// Writes once more which of these two could not be written, for when there may be room again.
void WriteMissingRecords();

// Pictures from the web
/// Those that were written before that time; on a worker.
void ClearImageCacheAsync(DateTime cutoff);
void ClearOldFilesInDirectory(const std::filesystem::path& folder, DateTime cutoff);
void ClearImageCache();

} // namespace CacheManager
