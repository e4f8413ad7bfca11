#pragma once

#include "client/ui/kit/ColorConstants.h"
#include "logic/ai/OpinionManager.h"

#include <map>
#include <string>

/// What a computer player thinks, in words.
namespace OpinionTexts {

/// "Opinion of you: decent", the last word between red and green. Empty from somebody who has not met the player.
std::string GetOpinionTextFromValue(float opinionValue, bool knowPlayer);
/// The first three as a list of unseen links, over which tags are laid; their colours go by the reasons' names.
std::string GetLocalizedTopReasons(const std::vector<std::pair<OpinionManager::Type, float>>& reasons,
                                   std::map<std::string, Color>& opinionColors);

} // namespace OpinionTexts
