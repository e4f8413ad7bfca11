/*
 * Builds page addresses from the configured server and opens them, or asks the backend for the
 * address of the pass page first.
 */
#include "client/competitive/account/ServerPages.h"

#include "client/core/settings/Config.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/popups/Dialogs.h"

namespace ServerPages {

static std::string At(const std::string& path)
{
    std::string server = Config::GetBackendURI();
    // The paths begin with a slash, so one at the end of the server would be doubled. An empty
    // server stays empty and gives no address.
    if (server.ends_with('/')) server.pop_back();
    return server.empty() ? "" : server + path;
}

std::string OfMatch(const Guid& externalMatchId) { return At(Format("/games/{0}", externalMatchId)); }

void OpenEvents() { NativeHelpers::OpenURL(At("/portal?game=quennoria")); }

void OpenRules() { NativeHelpers::OpenURL(At("/en/game-specific/quennoria-tournament-faq")); }

Task<bool> OpenPass(CmStartOAuthFlowBindingModel request)
{
    const auto response = co_await QuennoriaBackendAdapter::Instance().StartOauthFlow(request);
    if (Dialogs::ShowIfRefused(response)) co_return false;
    if (response.Data) NativeHelpers::OpenURL(response.Data->Url.value_or(""));
    // True tells that the request was not refused, not that the player has a pass by now.
    co_return true;
}

} // namespace ServerPages
