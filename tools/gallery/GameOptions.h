#pragma once

#include "client/core/settings/Options.h"

#include <string>
#include <vector>

/// For a subject that runs as the game does. Without --data it keeps its things in a folder of its own: what it shows is made up, and
/// must not replace a player's match, name or settings.
ClientOptions ParseGameOptions(const std::vector<std::string>& arguments);
