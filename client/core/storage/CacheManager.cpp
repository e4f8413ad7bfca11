#include "client/core/storage/CacheManager.h"

#include "base/Log.h"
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
