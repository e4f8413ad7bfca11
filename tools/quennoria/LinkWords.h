#pragma once

#include "base/Task.h"

#include <string>

/// Teaches scripts to follow a link as a person does, who clicks it in another program. docs/scripts.md says how.
void AddLinkWords();
/// Starts the program a second time, which has to hand the link over and to end well.
Task<> FollowLink(std::string link);
