#pragma once

#include <string>
#include <vector>

/// The language of --language long, which shows whether a screen has room for translations: English made 40 % longer, single words
/// twice as long, with accents, in square brackets. What has no brackets there is not translated.
namespace LongLanguage {

inline constexpr std::string_view CODE = "long";

/// Places and tags stay as they are.
std::string Lengthen(std::string_view english);

/// Letters, and places and tags as one piece each.
std::vector<std::string_view> PiecesOf(std::string_view text);

} // namespace LongLanguage
