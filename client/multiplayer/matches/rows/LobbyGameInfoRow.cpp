/*
 * Fills a row from a lobby and opens that lobby's popup. The row keeps its own copy of the lobby,
 * and the popup is given a pointer to this copy.
 */
#include "client/multiplayer/matches/rows/LobbyGameInfoRow.h"

#include "base/Clock.h"
#include "client/input/InputManager.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/multiplayer/matches/rows/GameInfoTimer.h"
#include "client/online/lists/LobbyManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/PlainName.h"

void LobbyGameInfoRow::SetData(const LobbyGameViewModel& lobby)
{
    lobbyGameViewModel = lobby;
    // Null if the local player is not in the lobby; the line is then empty, the look is Waiting
    // and the face neutral.
    const ParticipatorViewModel* const own = LobbyManager::GetLocalParticipator(lobby);
    SetTexts(PlainName(lobby.Name), own ? LobbyManager::GetLobbyDescription(lobby, own->UserId) : "");
    SetLook(own && LobbyManager::WaitsForPlayer(lobby, Clock::ServerNow()) ? Look::YourTurn : Look::Waiting);
    labelIcon->SetActive(lobby.ChallengermodeGameId.has_value());
    // The selected tribe shows only once the invitation is accepted.
    if (own && own->InvitationState == PlayerInvitationState::Accepted)
        LoadFaceIcon(TribeData::Type(own->SelectedTribe), SkinType(own->SelectedTribeSkin));
    else
        LoadFaceIcon();
    timer->object.SetActive(lobby.TimeLimit == -1);
    timer->SetIconVisible(true);
}

void LobbyGameInfoRow::ShowLobbyInfo()
{
    // A lobby popup that is already open is neither filled again nor moved.
    if (PopupManager::IsPopupShowing<LobbyPopup>()) return;
    LobbyPopup& popup = PopupManager::GetLobbyPopup();
    popup.SetData(&lobbyGameViewModel);
    popup.Show(InputManager::GetInputPosition());
}
