#pragma once

#include "base/Task.h"

#include <functional>
#include <string>

/// Opens what a link asks for: a friend's lobby, a match, a screen. Links come from the system, from notices and from a second start
/// of the game, wait until nothing is being loaded, and are followed one after the other.
///
///     GameManager::GetDeepLinkManager().Process("quennoria://multiplayerscreen");
class DeepLinkManager {
public:
    /// From any thread. What is no link is ignored.
    void Process(std::string link);
};
