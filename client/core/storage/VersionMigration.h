#pragma once

#include <cstdint>
#include <string>

/// The first start of a new version: what older ones have kept is made fit for it, or thrown away. True when the new version can be
/// written down as the last one.
namespace VersionMigration {
bool MigrateGameVersion(int32_t from, int32_t to);
bool MigrateSemanticVersion(const std::string& from, const std::string& to);
} // namespace VersionMigration
