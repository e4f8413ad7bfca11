/*
 * Reads and prints release numbers, maps game versions to versions of the rules data, and keeps
 * the release of the running program. That release is one variable shared by the whole program,
 * all zeros until SetSemanticVersion is called.
 */
#include "logic/model/bytes/VersionManager.h"

#include "base/Log.h"
#include "base/Text.h"

#include <charconv>

namespace {

::SemanticVersion running;

/// The first game version of each version of the rules data; the first row is data version 2.
constexpr int32_t FIRST_GAME_VERSIONS[] = {9,  10, 11, 14, 40, 43,  45,  50,  60,  80, 81,
                                           83, 86, 95, 96, 99, 100, 104, 105, 107, 110};
// The 1 stands for data version 1, which has no row: 21 rows and 1 make 22. A new row and a raised
// GAME_LOGIC_DATA_VERSION must come together, or this does not compile.
static_assert(std::size(FIRST_GAME_VERSIONS) + 1 == VersionManager::GAME_LOGIC_DATA_VERSION);

} // namespace

std::optional<SemanticVersion> SemanticVersion::Parse(std::string_view text)
{
    const std::vector<std::string> parts = Split(text, '.');
    SemanticVersion version;
    if (parts.size() < 2 || parts.size() > version.numbers.size()) return std::nullopt;
    for (size_t i = 0; i < parts.size(); ++i) {
        const char* const end = parts[i].data() + parts[i].size();
        const auto [rest, error] = std::from_chars(parts[i].data(), end, version.numbers[i]);
        // The whole part must be used up, so "2b" fails, as do negative and overflowing numbers.
        if (error != std::errc() || rest != end || version.numbers[i] < 0) return std::nullopt;
    }
    return version;
}

std::string SemanticVersion::ToString() const
{
    return Format("{0}.{1}.{2}.{3}", numbers[0], numbers[1], numbers[2], numbers[3]);
}

int32_t VersionManager::GetGameLogicDataVersionFromGameVersion(int32_t gameVersion)
{
    int32_t dataVersion = 1;
    // Each row reached adds one: game version 45 reaches seven rows and gives 8, anything below 9
    // gives 1.
    for (const int32_t first : FIRST_GAME_VERSIONS) dataVersion += gameVersion >= first;
    return dataVersion;
}

// The reference is to the shared variable, so a later SetSemanticVersion shows through it.
const ::SemanticVersion& VersionManager::SemanticVersion() { return running; }

void VersionManager::SetSemanticVersion(const ::SemanticVersion& version)
{
    running = version;
    Log::Verbose("[VersionManager] SemanticVersion is {0}", version);
}
