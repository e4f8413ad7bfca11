/*
 * Decides what a list shows in place of the server's matches: a line about the connection, a
 * failure with a button to reconnect, or the checklist. AddStartMessagesCommon empties both lists
 * and chooses between message and checklist; AddMultiplayerLoadingMessage turns the connection
 * status into rows and can also be used by itself, as it clears nothing.
 */
#include "client/multiplayer/matches/hub/INetworkScreen.h"

#include "client/core/GameManager.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/menus/start/ServerNotices.h"
#include "client/multiplayer/matches/checklist/LoginDetails.h"
#include "client/multiplayer/matches/rows/MultiplayerInfoRow.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/ui/text/Localization.h"

void NetworkScreenHelpers::AddStartMessagesCommon(INetworkScreen* networkScreen, LoginDetails& loginDetails,
                                                  const std::string& loadingLocalizationKey)
{
    if (!networkScreen) return;
    networkScreen->ClearList();
    loginDetails.ClearList();
    // Checked after the clearing, so a system without online play is left with two empty lists and
    // not with old rows.
    if (!SystemManager::IsOnlineMultiplayerSupported()) return;
    // On Steam a failed connection can leave the notification check undone. The checklist would
    // then name a need that was never looked up, so the failure and its button are shown instead.
    const bool couldNotAskShop = SystemManager::IsSteam() && !GameManager::HasSuccessfullyCheckedSteamNotifications() &&
                                 QuennoriaBackendAdapter::Instance().ConnectionStatus == ConnectionStatus::ConnectionFailed;
    if (GameManager::IsMultiplayerEnabled() || couldNotAskShop)
        AddMultiplayerLoadingMessage(*networkScreen, loadingLocalizationKey);
    else
        loginDetails.ShowLoginDetails();
}

void NetworkScreenHelpers::AddMultiplayerLoadingMessage(INetworkScreen& networkScreen, const std::string& loadingLocalizationKey)
{
    using enum ConnectionStatus;
    const ConnectionStatus status = QuennoriaBackendAdapter::Instance().ConnectionStatus;
    // No status yet but an address to connect to means that it is about to start. With no address,
    // no row is added.
    const bool isStarting = status == None && QuennoriaBackendAdapter::Instance().BackendUri;
    // This goes first, since a network that is switched off cannot be helped by the reconnect
    // button of the next branch.
    if (std::string message; !GameManager::GetVersioningInfoHolder().IsNetworkEnabled(&message))
        networkScreen.AddInfoRow().GreetAlone(ServerNotices::TextOf(message, "versioning.updatenetwork"));
    else if (status == ConnectionFailed || status == Disconnected) {
        const std::string why = QuennoriaBackendAdapter::Instance().WhyLoginFailed();
        networkScreen.AddInfoRow().GreetAlone(why.empty() ? Localization::Get("onlineview.loaderror") : why);
        // The action holds the screen by reference, so the row must not outlive it.
        networkScreen.AddButtonRow(Localization::Get("buttons.reconnect"), [&networkScreen](int id, const Pointer* pointer) {
            networkScreen.OnReconnectBackendAsync(id, pointer);
        });
    } else if (status == Connecting || status == Reconnecting || isStarting)
        networkScreen.AddInfoRow().Greet(Localization::Get(loadingLocalizationKey));
}
