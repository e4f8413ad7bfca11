/*
 * Fills one row of a list of players and settles what can be done with it. SetData derives the
 * text, the face, the visible button and whether the row can be pressed from the player's type and
 * state. It keeps the action in buttonAction, so both buttons can share ReportAction. A press on
 * the row opens the profile popup, and saving there runs SetData again.
 */
#include "client/multiplayer/people/picker/FriendsRow.h"

#include "client/input/InputManager.h"
#include "client/multiplayer/people/FaceView.h"
#include "client/multiplayer/people/ObjectName.h"
#include "client/multiplayer/people/profile/AvatarPopups.h"
#include "client/online/lists/FriendUtils.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/StringUtils.h"
#include "client/ui/text/TextLocalizer.h"

static std::string RowTextOf(const PlayerData& player)
{
    const std::string name = PlayerDataExtensions::GetPresentableName(player);
    if (player.type == PlayerData::Type::Player) return Localization::Get("playerpickerview.you", name);
    if (player.type != PlayerData::Type::Bot) return name;
    const std::string difficulty = Localization::Get(GameModeUtils::GetDifficultyName(player.botDifficulty));
    return StringUtils::TrimBlanks(Localization::Get("playerpickerview.bot", name, difficulty)); // most have no name yet
}

void FriendsRow::OnCreated()
{
    OnClickedSignal.Add(*this, &FriendsRow::EditProfile);
    removeButton->OnClickedSignal.Add(*this, &FriendsRow::ReportAction);
    textButton->OnClickedSignal.Add(*this, &FriendsRow::ReportAction);
}

void FriendsRow::SetData(const PlayerData& player)
{
    data = player;
    const bool isLocal = data.type == PlayerData::Type::Local;
    // For a bot the state is not asked: it can always be taken out.
    buttonAction = data.type == PlayerData::Type::Bot ? FriendActions::Remove : FriendUtils::GetActionFromState(data.state);
    label->SetText(RowTextOf(data));
    object.name = ObjectNameOf(data);
    face->Show(data);

    removeButton->SetActive(buttonAction == FriendActions::Remove);
    textButton->SetActive(buttonAction == FriendActions::Add || buttonAction == FriendActions::Accept);
    textButton->SetKey(buttonAction == FriendActions::Add ? "friendlist.new.button" : "friendlist.acceptinvite.button");
    editSign->SetActive(isLocal);
    // Rows that are not local get disabled below, which should not make them look so; their
    // disabled colour is therefore the normal one. Just the row of type Player stands out.
    bgColorStates.disabledColor = data.type == PlayerData::Type::Player ? Color::Named("Dusk") : bgColorStates.defaultColor;
    SetButtonEnabled(isLocal);
    UpdateColors();
}

void FriendsRow::ReportAction()
{
    if (FriendActionCallback) FriendActionCallback(buttonAction, Id());
}

void FriendsRow::EditProfile()
{
    UpdateHotseatPlayerPopup& popup = PopupManager::GetUpdateHotseatPlayerPopup();
    popup.SetData(data.profile);
    // The row is held by a Ref that is tested, as it may be gone when the popup saves. The ids are
    // compared because a row can have been given another player meanwhile.
    popup.SetSaveAction([row = Ref(*this), &popup] {
        const PlayerProfileState& saved = popup.UpdateHotseatPlayer();
        if (!row || row->Id() != saved.id) return;
        row->data.profile = saved;
        row->SetData(row->data);
    });
    popup.Show(InputManager::GetInputPosition());
}

Control* FriendsRow::ShownButton() const
{
    // At most one of the two buttons is active, since both depend on the single buttonAction. With
    // any other action there is none, and the result is null.
    if (removeButton->object.IsActive()) return removeButton->button();
    return textButton->object.IsActive() ? textButton->button() : nullptr;
}

// On a local row the row itself is the main target and its button the accessory. On other rows
// both calls give the visible button, or null without one.
Control* FriendsRow::GetMainSelectable() { return ButtonEnabled() ? button() : ShownButton(); }
Control* FriendsRow::GetAccessorySelectable() { return ShownButton() ? ShownButton() : GetMainSelectable(); }
