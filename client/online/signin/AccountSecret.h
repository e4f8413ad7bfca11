#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

struct Uri;

/// On a computer the account is a secret that only this device and one server know. Each server gets one of its own, also
/// another one at the same host, so whoever runs one cannot sign in for the player at another.
namespace AccountSecret {

inline constexpr size_t SIZE = 32;

/// Made when there is none, and on the disk before this comes back. Throws when it is damaged or cannot be read or written: a new
/// one in its place would be a new account.
std::vector<uint8_t> For(const Uri& server);
/// One line: the secret in Base64, a blank, and some letters that show whether it is whole.
std::filesystem::path FileOf(const Uri& server);

} // namespace AccountSecret
