#pragma once

#include "client/ui/buttons/UIButtonBase.h"

class AvatarView;
class Image;
class Label;
class PlayerInfoIcon;
struct AvatarState;
struct PlayerState;
struct Sprite;

/// Somebody, or some number, in a list: a picture, a name over a line, and a value that is either stepped up and down or stands
/// beside a button that invites. Its template is matches/rows/Player.
class LobbyPlayerRow final : public Kind<LobbyPlayerRow, UIButtonBase> {
public:
    Ref<Image> bg, icon;
    Ref<Label> statsNameLabel, statsValueLabel, smallStatsValueLabel, subLabel;
    Ref<Image> iconBackgroundCircle; // its object holds the three kinds of picture
    Ref<AvatarView> avatarView;
    Ref<PlayerInfoIcon> playerInfoIcon;
    Ref<UIButtonBase> increaseValueButton, decreaseValueButton, inviteButton;
    Ref<Object> inviteButtonTick;
    std::string valueFormat; // for a number, which stands at its {0}
    FIELDS_OF_DERIVED(LobbyPlayerRow, UIButtonBase, bg, icon, statsNameLabel, statsValueLabel, smallStatsValueLabel, subLabel,
                      iconBackgroundCircle, avatarView, playerInfoIcon, increaseValueButton, decreaseValueButton, inviteButton,
                      inviteButtonTick, valueFormat)

    /// They get the row's id.
    ButtonAction OnIncreaseValueClick, OnDecreaseValueClick, OnInviteClick;

    /// Finished texts.
    void SetData(std::string name, std::string value, std::string description, bool isValueAdjustable);
    int32_t StatsValueInteger() const { return statsValueInteger; }
    void SetStatsValueInteger(int32_t value);
    void SetSmallStatsValue(std::string text, Color color);
    void SetTextColor(Color color);
    void SetInvited(bool isInvited) { inviteButtonTick->SetActive(isInvited); }
    bool GetInvited() const { return inviteButtonTick->IsActive(); }

    /// Without a sprite the name begins at the left.
    void SetIconSprite(const Sprite* sprite);
    void SetAvatarState(const AvatarState* avatar);
    void SetPlayerInfo(const PlayerState& player, const PlayerState& otherPlayer);
    void ShowIconBackground(bool isShown, Color color);

    void OnCreated() override;

private:
    void ShowOnly(const Component* picture);

    int32_t statsValueInteger = 0;
};
