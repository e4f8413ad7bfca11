#pragma once

#include "backend/records/Users.h"
#include "base/Task.h"

/// In a car the player is whoever is signed in at its arcade.
namespace TeslaArcadePlatform {

inline constexpr int32_t VERSION = 1;

/// What the car refuses comes back as a failed answer.
Task<ServerResponse<QuennoriaToken>> LoginAsync();
/// Tells the server where its notices reach this car.
void SendNotificationToken();

// Of the last sign-in.
std::optional<std::string> GetCachedVUID();
std::optional<std::string> GetCachedNotificationToken();

/// A run begins.
void Forget();

} // namespace TeslaArcadePlatform
