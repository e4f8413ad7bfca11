#pragma once

#include <string>
#include <vector>

/// Lengths count units of UTF-16, as the server does; no letter is ever cut in two.
namespace StringUtils {

std::string Truncate(std::string_view value, size_t maxLength);
/// Keeps the end.
std::string TruncateFront(std::string_view value, size_t maxLength);
/// By the rules of the player's language.
std::string ToLowerFirstChar(std::string_view input);
std::string ToUpperFirstChar(std::string_view input);
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
std::string ToUpper(std::string_view input);
/// As people see them: an accent counts with its letter.
size_t CountLetters(std::string_view text);
/// Without the blanks of any script at its ends.
std::string TrimBlanks(std::string_view text);

} // namespace StringUtils

namespace ArrayStringExt {
/// Throws when there is none.
const std::string& GetRandomElement(const std::vector<std::string>& array);
} // namespace ArrayStringExt

namespace HashGenerator {
/// 32 digits in upper case; what is not ASCII counts as "?".
std::string GenerateMd5Hash(std::string_view input);
} // namespace HashGenerator
