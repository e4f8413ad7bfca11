/*
 * Shows a person or a number in a row and passes presses of its three inner buttons on with the
 * row's id. The picture setters all go through ShowOnly, so the last one called decides which
 * picture is seen.
 */
#include "client/multiplayer/matches/rows/LobbyPlayerRow.h"

#include "base/Format.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/widgets/AvatarView.h"
#include "client/ui/widgets/PlayerInfoIcon.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"

void LobbyPlayerRow::OnCreated()
{
    const auto passOn = [this](UIButtonBase& button, const ButtonAction& action) {
        // The action is held by reference to the row's own member, so one that is assigned after
        // creation still works. While it is empty, a press does nothing.
        button.OnClickedSignal.Add(*this, [this, &action] {
            if (action) action(id, nullptr);
        });
    };
    passOn(*increaseValueButton, OnIncreaseValueClick);
    passOn(*decreaseValueButton, OnDecreaseValueClick);
    passOn(*inviteButton, OnInviteClick);
}

void LobbyPlayerRow::SetData(std::string name, std::string value, std::string description, bool isValueAdjustable)
{
    statsNameLabel->SetText(std::move(name));
    statsValueLabel->SetText(std::move(value));
    // Asked before the next line moves the text away.
    subLabel->object.SetActive(!description.empty());
    subLabel->SetText(std::move(description));
    increaseValueButton->SetActive(isValueAdjustable);
    decreaseValueButton->SetActive(isValueAdjustable);
    // The invitation and the two stepping buttons exclude each other.
    inviteButton->SetActive(!isValueAdjustable);
}

// Call it after SetData, which overwrites the label but leaves statsValueInteger as it was. With
// the format "+{0}", 3 shows as "+3".
void LobbyPlayerRow::SetStatsValueInteger(int32_t value)
{
    statsValueInteger = value;
    statsValueLabel->SetText(Format(valueFormat.empty() ? "{0}" : valueFormat, LocalizationUtils::FormatNumber(value)));
}

void LobbyPlayerRow::SetSmallStatsValue(std::string text, Color color)
{
    smallStatsValueLabel->object.SetActive(true);
    smallStatsValueLabel->SetText(std::move(text));
    smallStatsValueLabel->SetTint(color);
}

void LobbyPlayerRow::SetTextColor(Color color)
{
    // The small value is left out, as it gets its own colour with its text.
    for (const Ref<Label>& label : {statsNameLabel, statsValueLabel, subLabel}) label->SetTint(color);
}

// ---- Its picture

void LobbyPlayerRow::ShowOnly(const Component* picture)
{
    // The circle's object holds all three pictures, so null hides them together with it.
    iconBackgroundCircle->object.SetActive(picture);
    for (const Component* const one : std::initializer_list<const Component*>{icon.Get(), avatarView.Get(), playerInfoIcon.Get()})
        one->object.SetActive(one == picture);
}

void LobbyPlayerRow::SetIconSprite(const Sprite* sprite)
{
    ShowOnly(sprite ? icon.Get() : nullptr);
    icon->SetSprite(sprite);
}

void LobbyPlayerRow::SetAvatarState(const AvatarState* avatar)
{
    ShowOnly(avatarView.Get());
    avatarView->SetState(avatar);
}

void LobbyPlayerRow::SetPlayerInfo(const PlayerState& player, const PlayerState& otherPlayer)
{
    ShowOnly(playerInfoIcon.Get());
    playerInfoIcon->SetData(player, otherPlayer, PlayerInfoIcon::Mood::DataBased, true, false);
}

// Only the tint goes clear. Switching the object off would hide the picture inside it as well.
void LobbyPlayerRow::ShowIconBackground(bool isShown, Color color) { iconBackgroundCircle->SetTint(isShown ? color : CLEAR); }
