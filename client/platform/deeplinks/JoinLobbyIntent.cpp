/*
 * Follows an invitation to a lobby. HandleAsync checks the id, leaves a running match if there is
 * one, and closes the intent whether or not the lobby was found. JoinLobby does what needs the
 * server: it opens the multiplayer screen, logs in, fetches the lobby and passes it to ShowLobby,
 * which opens it or tells the player of having been removed.
 */
#include "client/platform/deeplinks/JoinLobbyIntent.h"

#include "base/Log.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/PlainName.h"

static void ShowLobby(const LobbyGameViewModel& lobby)
{
    // May be null, which does not count as removed: the lobby then opens as usual. Only an entry
    // in the state Done leads to the message.
    const ParticipatorViewModel* const own = LobbyManager::GetLocalParticipator(lobby);
    const bool isRemoved = own && own->InvitationState == PlayerInvitationState::Done;
    if (isRemoved)
        Dialogs::Tell(Localization::Get("onlineview.lobby.kicked.title"),
                      Localization::Get("onlineview.lobby.kicked", PlainName(lobby.Name)));
    else
        LobbyPopup::Open(lobby);
}

Task<> JoinLobbyIntent::HandleAsync()
{
    const Guid lobbyId = ParseId();
    // Outside a match a good id is enough. Inside one, ReturnToStartScene has the last word.
    bool isThere = !lobbyId.IsEmpty();
    if (!isThere)
        Log::Warning("[DeepLinking] Failed to open lobby: invalid id {0}", lobbyId);
    else if (IsInMatch())
        isThere = co_await ReturnToStartScene("[DeepLinking] Failed to join lobby: Failed to return to start scene",
                                              "[DeepLinking] Cancelled while loading start scene");
    if (isThere) co_await JoinLobby(lobbyId);
    Close();
}

Task<> JoinLobbyIntent::JoinLobby(Guid lobbyId)
{
    // The link comes back by its text once the player is online, so nothing is lost when
    // HandleAsync closes this intent right afterwards.
    if (IsNewcomer()) co_return co_await AskToGoOnline();
    co_await OpenMenuScreen(&UIManager::OpenMultiplayerScreen);
    const bool isLoggedIn = co_await EnsureLoggedIn("[DeepLinking] Failed to join lobby: Could not log in",
                                                    "[DeepLinking] Cancelled while logging in");
    if (!isLoggedIn) co_return;

    Log::Verbose("[DeepLinking] Getting lobby data...");
    Token loader = NetworkUtils::HoldLoader("onlineview.lobby.joining");
    const GetLobbyBindingModel request{lobbyId};
    const auto response = co_await QuennoriaBackendAdapter::Instance().GetLobby(request);
    // Ended here and not at the end of the method, so the loader is gone before a popup opens or
    // the method returns early.
    loader.End();
    if (IsInMatch()) co_return; // the player has begun one meanwhile
    // A reply can succeed and still carry no data or an empty id. Both count as not found and go
    // on to the warning.
    if (response.Success && response.Data && !response.Data->Id.IsEmpty()) co_return ShowLobby(*response.Data);
    Log::Warning("[DeepLinking] Unable to find lobby data");
    Dialogs::ShowIfRefused(response);
}
