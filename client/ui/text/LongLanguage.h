#pragma once

#include <string>

/// The language of --language long, which shows whether a screen has room for translations: English made 40 % longer, single words
/// twice as long, with accents, in square brackets. What has no brackets there is not translated.
namespace LongLanguage {

inline constexpr std::string_view CODE = "long";

/// Places and tags stay as they are.
std::string Lengthen(std::string_view english);

} // namespace LongLanguage
