/*
 * Gathers the players for a match that is being prepared and leads on once there are enough. The
 * players live in the shared preliminary settings, not in the screen: a removal changes them
 * there, and UpdatePlayerList then draws the rows, goes on to the buttons and from these to the
 * navigation. Adding is left to another screen. StartGame opens the choice of tribe or, if no
 * human takes part, a dialog after which the start button works again.
 */
#include "client/multiplayer/people/picker/PlayerPickerScreen.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/menus/setup/SetupTexts.h"
#include "client/multiplayer/people/friends/FriendsList.h"
#include "client/multiplayer/people/picker/FriendsRow.h"
#include "client/online/lists/FriendUtils.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/kit/PadWiring.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlainName.h"
#include "logic/model/GameSettings.h"
#include "logic/model/map/MapDataExtensions.h"
#include "stage/core/Template.h"

namespace {

GameSettings& Prepared() { return GameManager::PreliminaryGameSettings(); }

std::string DescribeMatch(const GameSettings& settings)
{
    const std::string map = Localization::Get(MapPresetExtensions::GetLocalizationName(settings.mapPreset));
    // MapSize() is the length of a side, so 16 gives 256 tiles.
    const std::string tiles = LocalizationUtils::FormatNumber(settings.MapSize() * settings.MapSize());
    const std::string mode = Localization::Get(GameModeUtils::GetTitle(settings.rulesGameMode));
    return Format("{0}\n{1}\n{2}\n{3}", Localization::Get("playerpickerview.maptype", map),
                  Localization::Get("playerpickerview.size", tiles), Localization::Get("playerpickerview.mode", mode),
                  SetupTexts::Mode(settings));
}

} // namespace

int32_t PlayerPickerScreen::MaxPlayers(const GameSettings& settings)
{
    const int32_t onMap = MapDataExtensions::GetMaximumOpponentCountForMapSize(settings.MapSize(), settings.mapPreset);
    // Both limits count opponents, and one more is added for the player who faces them: limits of
    // 15 and 8 give 9 players.
    return std::min(GameManager::GetMaxOpponents(), onMap) + 1;
}

void PlayerPickerScreen::Show(bool instant)
{
    UIScreenBase::Show(instant);
    // StartGame leaves this set when it goes on to the tribe selector, so without the reset the
    // start button would stay disabled after coming back. It has to precede UpdatePlayerList,
    // which reads it.
    haveSentGameStartRequest = false;
    // The signed-in account is taken out before the rows and the count are drawn from the list.
    if (const Guid own = AccountManager::PlayerAccountId(); Prepared().HavePlayer(own)) Prepared().RemovePlayer(own);
    gameNameHeader->label->SetText(PlainName(Prepared().gameName));
    gameDescription->SetText(DescribeMatch(Prepared()));
    UpdatePlayerList();
    // After UpdatePlayerList, which settles whether the add button is enabled.
    SetCurrentSelectable((addplayerButton->ButtonEnabled() ? addplayerButton : startGameButton)->button());
}

/// Who has just been added stands at the end.
void PlayerPickerScreen::OnScreenUpdated() { FocusFrame::ScrollTo(addplayerButton->rectTransform()); }

void PlayerPickerScreen::SubscribeButtonsEvents()
{
    UIScreenBase::SubscribeButtonsEvents();
    addplayerButton->OnClickedSignal.Add(*this, &PlayerPickerScreen::AddPlayer);
    startGameButton->OnClickedSignal.Add(*this, &PlayerPickerScreen::StartGame);
}

void PlayerPickerScreen::UnsubscribeButtonsEvents()
{
    UIScreenBase::UnsubscribeButtonsEvents();
    addplayerButton->ClearCallbacks();
    startGameButton->ClearCallbacks();
}

// ---- What it shows

void PlayerPickerScreen::UpdatePlayerList()
{
    // These point into the settings and are used just within this call; each row copies its
    // player.
    const std::vector<const PlayerData*> players = Prepared().Players();
    // Rows are made when needed and then kept. When three players become two, the third row is
    // hidden below, and it serves the next one who is added.
    while (friendRows.size() < players.size()) {
        FriendsRow& row = *friendRowTemplate->Make(*playerList).Get<FriendsRow>();
        // Set once for each row, which is enough because the row passes the id of whoever it shows
        // when pressed.
        row.FriendActionCallback = [this](FriendActions action, Guid id) { OnFriendAction(action, id); };
        friendRows.emplace_back(row);
    }
    for (size_t i = 0; i < friendRows.size(); ++i) {
        friendRows[i]->SetActive(i < players.size());
        if (i < players.size()) friendRows[i]->SetData(*players[i]);
    }
    playerCountHeader->SetKey("playerpickerview.players",
                              {std::to_string(players.size()), std::to_string(MaxPlayers(Prepared()))});
    playerList->SetActive(!players.empty());
    hint->SetActive(players.size() < 2);
    UpdateButtonStates();
}

void PlayerPickerScreen::UpdateButtonStates()
{
    const int32_t count = Prepared().players.Count();
    addplayerButton->SetButtonEnabled(count < MaxPlayers(Prepared()));
    // With a maximum of 4, adding is possible up to 3 players and starting from 2 to 4. The upper
    // bound is tested here too, since the maximum depends on the map while the players are kept
    // apart from it.
    startGameButton->SetButtonEnabled(count > 1 && count <= MaxPlayers(Prepared()) && !haveSentGameStartRequest);
    UpdateNavigation();
}

void PlayerPickerScreen::UpdateNavigation()
{
    std::vector<IListCellNavigation*> cells;
    // Hidden spare rows must not be reached by the focus.
    for (const Ref<FriendsRow>& row : friendRows)
        if (row->object.IsActive()) cells.push_back(row.Get());
    Control *const add = addplayerButton->button(), *const start = startGameButton->button();
    UIUtils::SetSelectOnDown(*add, start);
    UIUtils::SetSelectOnUp(*start, add);
    // Below the rows comes the add button, or the start button once the match is full.
    UIUtils::UpdateNavigationOnListCells(cells, nullptr, addplayerButton->ButtonEnabled() ? add : start);
}

// ---- What is pressed

void PlayerPickerScreen::OnFriendAction(FriendActions action, Guid id)
{
    // A row can also report Add or Accept, which mean nothing here.
    if (action != FriendActions::Remove) return;
    // The id is a copy, so it stays valid when the row from which it came is filled with another
    // player.
    Prepared().RemovePlayer(id);
    UpdatePlayerList();
    // The row whose button was pressed may now be hidden or show somebody else, so the focus moves
    // to a button that stays.
    UINavigationManager::Select(addplayerButton->button());
}

void PlayerPickerScreen::AddPlayer()
{
    Log::Verbose("On Add Player");
    if (Prepared().gameType == GameType::PassAndPlay)
        FriendsList::Open(FriendsListType::PassAndPlayPicker);
    else
        UIManager::Instance->ShowScreen(Screens::FriendsList);
}

void PlayerPickerScreen::StartGame()
{
    // Disables the start button at once, so that a second press cannot start again.
    haveSentGameStartRequest = true;
    UpdateButtonStates();
    const auto isHuman = [](const PlayerData* player) {
        // Bots do not count, nor does the type Player.
        return player->type == PlayerData::Type::Local || player->type == PlayerData::Type::Friend;
    };
    if (std::ranges::any_of(Prepared().Players(), isHuman)) {
        UIManager::Instance->ShowScreen(Screens::TribeSelector);
        return;
    }
    GameManager::GetAnalyticsManager().SendEvent("no_human_player_popup_view");
    BasicPopup& popup =
        Dialogs::Get(Localization::Get("playerpickerview.human"), Localization::Get("playerpickerview.human.info"));
    // Set before the dialog is shown. The screen is held by a Ref that is tested, as it may be
    // gone when the dialog closes.
    popup.HideCallback = [screen = Ref(*this)] { // however it closes
        if (!screen) return;
        screen->haveSentGameStartRequest = false;
        screen->UpdateButtonStates();
        // If another screen has taken over by then, its focus is left alone.
        if (screen->Showing()) UINavigationManager::Select(screen->startGameButton->button());
    };
    Dialogs::Show(popup);
}
