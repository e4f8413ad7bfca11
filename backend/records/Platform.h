#pragma once

#include "base/Enumeration.h"

#include <string_view>

/// The kind of client that somebody plays with.
ENUMERATION(Platform, int32_t, Unknown = 0, None = 1, Steam = 2, Android = 3, Ios = 4, Tesla = 5, AndroidAlpha = 6, IosAlpha = 7,
            AppleArcade = 8, NintendoSwitchWithoutMultiplayer = 9, NintendoSwitchWithMultiplayer = 10);

/// The service that brings push messages to a device.
ENUMERATION(NotificationBackendType, int32_t, Unknown = 0, Firebase = 1, Tesla = 2, TeslaDev = 3, AppleArcade = 4);

/// Who may play with whom. A platform that has no name yet is neither mobile nor a computer and plays only with its own kind.
namespace PlatformExtensions {
/// Unknown for a provider that nobody knows.
Platform PlatformFromLoginProvider(std::string_view loginProvider);

bool IsMobileProduction(Platform platform);
bool IsMobileAlpha(Platform platform);
bool IsMobile(Platform platform);
bool IsComputer(Platform platform);

/// Whether players of the two may meet in one game.
bool IsCrossPlay(Platform platform1, Platform platform2);
/// Whether the two belong to the same world: released games or alpha builds, and both with online play.
bool IsCompatible(Platform platform1, Platform platform2);
} // namespace PlatformExtensions
