#pragma once

#include <optional>
#include <string>
#include <string_view>

/// The name of a person, a match or a lobby, as it may stand in any text: on one line, without tags, and without the marks that
/// would turn the words around it.
///
///     Localization::Get("push.ended", PlainName(summary.GameName))
///
/// It is an argument or the whole text, never a key and never a format: its "{0}" stays.
std::string PlainName(std::string_view name);

/// The server may leave a name out.
template<std::same_as<std::string> T> std::string PlainName(const std::optional<T>& name) { return PlainName(name.value_or("")); }
