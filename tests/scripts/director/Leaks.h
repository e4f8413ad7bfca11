#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <vector>

/// Looks for what must stay secret: as bytes, in hexadecimal and in Base64.
namespace Leaks {

/// What the files in the folders "Secrets" below this one hold.
std::vector<std::string> FindSecrets(const std::filesystem::path& folder);
std::string ToHex(std::string_view bytes);
/// Throws when a file below these places holds a token or a secret, but for the secret's own.
void Search(const std::vector<std::filesystem::path>& places, const std::set<std::string>& tokens);

} // namespace Leaks
