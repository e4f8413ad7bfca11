#pragma once

#include "base/Guid.h"
#include "base/Task.h"

struct CmStartOAuthFlowBindingModel;

/// The server's pages about its events, which the game opens in the browser.
namespace ServerPages {

/// Empty without a server.
std::string OfMatch(const Guid& externalMatchId);
void OpenEvents();
void OpenRules();
/// Asks for the page that hands out the player's pass. False when a popup has said why there is none.
Task<bool> OpenPass(CmStartOAuthFlowBindingModel request);

} // namespace ServerPages
