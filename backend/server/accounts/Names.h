#pragma once

#include <string>
#include <string_view>

namespace Server {

/// The name of a person or a match as others may see it: without control and format characters, and without blanks around it. Only
/// the joiners within one emoji stay. Empty when nothing of it can be seen.
std::string PlainName(std::string_view name, int32_t maxLetters = INT32_MAX);

} // namespace Server
