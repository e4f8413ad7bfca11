#pragma once

#include "backend/records/Json.h"

#include <filesystem>
#include <optional>
#include <vector>

struct NewsItem;
struct TribeRatingsViewModel;

/// What the server said last, as JSON, for when it cannot be asked. Losing such a file costs nothing, so nobody hears of failures but
/// the log.
namespace CacheManager {

void CacheItem(const Description& type, const void* item, const std::filesystem::path& file);
/// False when there is none, or none that can be read.
bool GetCachedItem(const Description& type, void* item, const std::filesystem::path& file);

template<class T> void CacheItem(const T& item, const std::filesystem::path& file) { CacheItem(Describe<T>(), &item, file); }
template<class T> std::optional<T> GetCachedItem(const std::filesystem::path& file)
{
    std::optional<T> item;
    return GetCachedItem(Describe<std::optional<T>>(), &item, file) ? std::move(item) : std::nullopt;
}

void CacheNews(const std::vector<NewsItem>& news);
std::optional<std::vector<NewsItem>> GetCachedNews();

// Of the account
void CacheTribeRatingsViewModel(const TribeRatingsViewModel& ratings);
std::optional<TribeRatingsViewModel> GetCachedTribeRatingsViewModel();
void ClearTribeRatingsViewModelCache();
void CacheNumSinglePlayerGames(int32_t count);
int32_t GetCachedNumSingleplayerGames();

} // namespace CacheManager
