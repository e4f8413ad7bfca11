/*
 * Compares two versions of the game and, when the text versions differ, throws away the cached
 * versioning answer. Equal versions return true at once and leave the cache alone. The number
 * version has nothing to convert, so its migration only logs.
 */
#include "client/core/storage/VersionMigration.h"

#include "base/Log.h"
#include "client/core/storage/CacheManager.h"
#include "logic/model/bytes/VersionManager.h"

bool VersionMigration::MigrateGameVersion(int32_t from, int32_t to)
{
    if (from == to) return true;
    Log::Verbose("[VersionManager] Migrating from GameVersion {0} to {1}", from, to);
    Log::Verbose("[VersionManager] Version migration successful");
    return true;
}

bool VersionMigration::MigrateSemanticVersion(const std::string& from, const std::string& to)
{
    if (from == to) return true;
    // Both texts are parsed only as a check, before the cache is touched: when either is
    // unreadable, the cached answer stays.
    if (!SemanticVersion::Parse(from)) {
        Log::Error("Unable to parse previous version: {0}", from);
        return false;
    }
    if (!SemanticVersion::Parse(to)) {
        Log::Error("Unable to parse current version: {0}", to);
        return false;
    }
    Log::Verbose("[VersionManager] Migrating from SemanticVersion {0} to {1}", from, to);
    // What the server told the old version does not hold for the new one.
    CacheManager::ClearVersioningViewModelCache();
    Log::Verbose("[VersionManager] Version migration successful");
    return true;
}
