#pragma once

#include <string>

/// How the menus pass on what the server says of this version of the game.
namespace ServerNotices {

/// The server's own words, or else the text of the key.
std::string TextOf(const std::string& message, std::string_view fallbackKey);
/// In a popup with one button.
void Show(std::string_view titleKey, const std::string& message, std::string_view fallbackKey = {});

} // namespace ServerNotices
