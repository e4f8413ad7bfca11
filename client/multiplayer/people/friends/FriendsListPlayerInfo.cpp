/*
 * Puts the id of the signed-in account on a button each time the component is enabled; a press
 * copies the text that the button bears at that moment.
 */
#include "client/multiplayer/people/friends/FriendsListPlayerInfo.h"

#include "client/multiplayer/people/Copying.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/buttons/UITextButton.h"

void FriendsListPlayerInfo::OnEnabled()
{
    playerIdButton->SetText(AccountManager::PlayerAccountId().ToString());
    playerIdButton->OnClickedSignal.Add(*this, &FriendsListPlayerInfo::OnCopyPlayerId);
}

void FriendsListPlayerInfo::OnCopyPlayerId()
{
    CopyAndTell(playerIdButton->text(), "throne.clipboard", "throne.clipboard.title");
}
