#include "client/core/storage/CacheManager.h"

#include "backend/records/Highscores.h"
#include "backend/records/StartScreen.h"
#include "base/Log.h"
#include "client/core/storage/Paths.h"
#include "stage/system/Files.h"

void CacheManager::CacheItem(const Description& type, const void* item, const std::filesystem::path& file)
{
    try {
        ReplaceFile(file, ToJson(type, item, JsonNames::Declared));
    } catch (const std::exception& error) {
        Log::Warning("Failed to cache data at {0} with error {1}", file.string(), error);
    }
}

bool CacheManager::GetCachedItem(const Description& type, void* item, const std::filesystem::path& file)
{
    std::error_code ignored;
    if (!std::filesystem::exists(file, ignored)) return false;
    try {
        FromJson(type, item, ReadFile(file));
        return true;
    } catch (const std::exception& error) {
        Log::Warning("Failed to read cache at {0} with error {1}", file.string(), error);
        return false;
    }
}

namespace CacheManager {

void CacheNews(const std::vector<NewsItem>& news) { CacheItem(news, Paths::GetNewsCachePath()); }
std::optional<std::vector<NewsItem>> GetCachedNews() { return GetCachedItem<std::vector<NewsItem>>(Paths::GetNewsCachePath()); }

void CacheTribeRatingsViewModel(const TribeRatingsViewModel& ratings) { CacheItem(ratings, Paths::GetTribeRatingsCachePath()); }

std::optional<TribeRatingsViewModel> GetCachedTribeRatingsViewModel()
{
    return GetCachedItem<TribeRatingsViewModel>(Paths::GetTribeRatingsCachePath());
}

void ClearTribeRatingsViewModelCache()
{
    const std::filesystem::path file = Paths::GetTribeRatingsCachePath();
    std::error_code error;
    std::filesystem::remove(file, error);
    if (error) Log::Warning("Failed to delete cache at {0} with error {1}", file.string(), error.message());
}

void CacheNumSinglePlayerGames(int32_t count) { CacheItem(count, Paths::GetNumSingleplayerGamesCachePath()); }
int32_t GetCachedNumSingleplayerGames() { return GetCachedItem<int32_t>(Paths::GetNumSingleplayerGamesCachePath()).value_or(0); }

} // namespace CacheManager
