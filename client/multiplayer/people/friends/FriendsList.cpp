/*
 * Hosts the list of friends as a screen, adds the person picked there to the preliminary game
 * settings and then goes back. Open sets the type before the screen is shown, because Show takes
 * the title from it and the list its contents.
 */
#include "client/multiplayer/people/friends/FriendsList.h"

#include "client/core/GameManager.h"
#include "client/multiplayer/people/friends/FriendsListComponent.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/TextLocalizer.h"
#include "logic/model/GameSettings.h"

void FriendsList::Open(FriendsListType type)
{
    dynamic_cast<FriendsList&>(*UIManager::Instance->GetScreen(Screens::FriendsList)).SetListType(type);
    UIManager::Instance->ShowScreen(Screens::FriendsList);
}

FriendsListType FriendsList::ListType() const { return friendsListComponent->ListType; }

void FriendsList::SetListType(FriendsListType type)
{
    // Another type drops the remembered selection, so that Show chooses the first one anew.
    if (std::exchange(friendsListComponent->ListType, type) != type) SetCurrentSelectable(nullptr);
}

void FriendsList::Show(bool instant)
{
    title->SetKey(ListType() == FriendsListType::FriendsList ? "friendlist.title" : "playerpickerview.addplayer");
    friendsListComponent->PlayerPickedCallback = [this](const PlayerData& player) { PlayerPickedCallback(player); };
    UIScreenBase::Show(instant);
    // Comes after the base's Show, since the list has to be switched on by then.
    friendsListComponent->Show();
    if (!CurrentSelectable()) SetCurrentSelectable(friendsListComponent->FirstSelectable());
}

void FriendsList::PlayerPickedCallback(const PlayerData& player)
{
    GameManager::PreliminaryGameSettings().AddPlayer(player);
    OnBack();
}
