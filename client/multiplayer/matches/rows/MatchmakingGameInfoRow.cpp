/*
 * Fills a list row from one matchmaking search. SetData keeps a copy of the search, and Open later
 * hands that copy to the game info popup.
 */
#include "client/multiplayer/matches/rows/MatchmakingGameInfoRow.h"

#include "client/input/InputManager.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/rows/GameInfoTimer.h"
#include "client/multiplayer/matches/rows/Participants.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/PlainName.h"

void MatchmakingGameInfoRow::SetData(const MatchmakingGameSummaryViewModel& search)
{
    summary = search;
    SetTexts(PlainName(search.Name), DescribeSearch(search));
    const ParticipatorViewModel* const own = GetParticipatorFromUserId(search.Participators, AccountManager::PlayerAccountId());
    // When the player's account is not among the participators, tribe value 0 chooses the icon.
    LoadFaceIcon(TribeData::Type(own ? own->SelectedTribe : 0));
    timer->RefreshCountUp(search.DateCreated);
}

void MatchmakingGameInfoRow::Open()
{
    GameInfoPopup& popup = PopupManager::GetGameInfoPopup();
    popup.SetData(summary);
    popup.Show(InputManager::GetInputPosition());
}
