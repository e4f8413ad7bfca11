#pragma once

#include "base/Enumeration.h"

struct Rewards;

/// What a player has of something.
ENUMERATION(WalletType, int32_t, Score = 0, Currency = 1, Population = 2, Production = 3);

/// Prices and rewards in words.
namespace ResourceUtils {

/// These two give keys.
std::string GetName(WalletType type);
std::string PluralizeKey(std::string_view key, int32_t amount);

/// "2 stars"
std::string GetResourceEntryText(WalletType type, int32_t amount);
/// "2 stars, 1 inhabitant": of each reward only the first thing that it brings.
std::string GetResourceEntryText(const std::vector<Rewards>& rewards);

} // namespace ResourceUtils
