#pragma once

#include "base/Task.h"

#include <string>

/// What the link on the page of the pass does, once the player is connected: it hands in the code, and then joins or confirms the
/// tournament that the state names, if any. False when a popup has said why there is no pass.
///
///     quennoria://cm_oauth_callback?code=CODE&state=tournament%3AID
Task<bool> FollowPassLink(std::string code, std::string state);
