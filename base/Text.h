#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Small questions about UTF-8 text that do not depend on any language.

bool IsUtf8(std::string_view text);

/// Lower case for the letters A to Z only; everything else stays, whatever the system's language is.
std::string ToLowerAscii(std::string_view text);
bool EqualIgnoringAsciiCase(std::string_view a, std::string_view b);

/// Upper case for the first letter, from A to Z and from À to Þ.
std::string RaiseFirstLetter(std::string_view text);
/// Letters, not bytes.
size_t CountLetters(std::string_view text);

/// The pieces between the separators; an empty text gives one empty piece.
std::vector<std::string> Split(std::string_view text, char separator);

/// Without the blanks, tabs and line ends at both ends.
std::string_view Trim(std::string_view text);

/// The one that somebody probably meant who wrote the word, or nothing when none is near.
std::string_view FindNearest(std::string_view word, const std::vector<std::string_view>& known);
