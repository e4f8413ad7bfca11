#pragma once

#include <string>

struct PlayerState;

/// Who plays a tribe of the open match, as it may be shown: "Pezo", or "Oarim (bot)".
std::string RulerName(const PlayerState& player);
