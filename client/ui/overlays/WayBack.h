#pragma once

#include "base/Token.h"

#include <functional>

/// For who waits behind the curtain for the server. If that takes long, the curtain says so and has a way back, until the token goes.
///
///     Task<bool> opening = Open(match);
///     Token wayBack = WayBack::Offer([opening]() mutable { opening.Stop(); });
///     const bool isOpen = co_await opening;
///     wayBack.End();
///
/// Where no curtain has fallen, the player can turn elsewhere anyway, and nothing is offered.
namespace WayBack {
[[nodiscard]] Token Offer(std::function<void()> turnBack);
/// The player has taken the last one that was offered, so nothing has failed.
bool WasTaken();
} // namespace WayBack
