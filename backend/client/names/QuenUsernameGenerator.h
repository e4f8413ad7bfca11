#pragma once

#include "backend/records/Platform.h"

#include <array>
#include <string>
#include <string_view>

/// Players of Apple Arcade and those of other platforms never see each other's names. They see made-up ones, "Wicked Bomber212",
/// which follow from the real name alone and so are the same on every device.
namespace QuenUsernameGenerator {

extern const std::array<std::string_view, 320> adjectives;
extern const std::array<std::string_view, 289> nouns;

int32_t GetRandomSeedFromUsername(std::string_view userName);
std::string GetGeneratedUsername(std::string_view userName);

bool ShouldScrambleUserName(Platform own, Platform other);
std::string ScrambleIfNeeded(std::string_view userName, Platform own, Platform other);

} // namespace QuenUsernameGenerator
