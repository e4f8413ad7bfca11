#pragma once

#include "base/Completion.h"

#include <string_view>

/// Plays the reaction to something that has not happened, in the match that is open: for looking at what a long game brings once.
namespace Rehearsal {

/// Places are the other's capital. Only "AskPeace" changes the match, as it has to be answered. Throws for an unknown name.
void Play(std::string_view name, uint8_t actor, uint8_t other, const Completion& onComplete = {});

} // namespace Rehearsal
