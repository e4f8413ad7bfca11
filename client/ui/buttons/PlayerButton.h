#pragma once

#include "client/ui/buttons/UIRoundButton.h"
#include "logic/model/players/PlayerData.h"

class AvatarView;
class TribeButtonStarContainer;

/// The disc that stands for somebody wherever players or tribes are listed: a head or a face of one's own making, a name, and
/// perhaps a badge or the stars that a tribe has earned.
class PlayerButton : public Kind<PlayerButton, UIButtonBase> {
public:
    enum class Type { None, PlayerButton, TribeButton };
    static constexpr float LONG_CLICK_DURATION = 2; // seconds

    Ref<TextLocalizer> label;
    Ref<Image> icon;
    Ref<AvatarView> avatarView;
    float iconSizeMultiplier = 1;
    Ref<TribeButtonStarContainer> starContainer;
    bool enableShine = true;
    bool shouldFitIconToParent = false;         // heads, too; other pictures always are
    bool shouldOverrideBackgroundColor = false; // it is the caller's to tint
    bool isEmphasized = false;
    Ref<Object> localPlayerLabel, shine, empesize, badgeHolder;
    Ref<Image> bg, outline, badgeIcon, badgeBackground;
    Ref<Group> fader; // pales while it takes no part
    RoundButtonColorStates bgColors, outlineColors;
    FIELDS_OF_DERIVED(PlayerButton, UIButtonBase, label, icon, avatarView, iconSizeMultiplier, starContainer, enableShine,
                      shouldFitIconToParent, shouldOverrideBackgroundColor, isEmphasized, localPlayerLabel, shine | Optional(),
                      empesize, badgeHolder, bg, outline, badgeIcon, badgeBackground, fader, bgColors, outlineColors)

    /// Once for a press that lasts; no click follows it. The tribe is null for a player.
    SignalPayload<const TribeData*> OnLongClick;

    Type type = Type::None;
    SkinType skinType = SkinType::Default;

    PlayerButton();

    void SetFriendData(const PlayerData& player, bool showAsDead = false, bool showAsBot = false);
    /// Without an avatar it has the neutral face.
    void SetPlayerData(const Guid& playerId, std::string_view name, const AvatarState* avatar);
    void SetBotData(std::string_view name);
    /// The first of the pictures that there is.
    void SetButtonData(std::string text, std::vector<SpriteAddress> addresses);
    void SetAvatarState(const AvatarState* avatar, bool keepText = false);
    void SetTribeData(const TribeData& tribe);
    void SetSkin(SkinType skin);
    const TribeData* Tribe() const { return tribe; }

    void SetIcon(std::string spriteId);
    void SetLabel(std::string text);
    void ShowLocalPlayerLabel(bool show) { localPlayerLabel->SetActive(show); }
    void SetBadge(std::string iconId, Color background);
    bool BadgeEnabled() const { return badgeHolder->IsActive(); }
    void SetBadgeEnabled(bool enabled) { badgeHolder->SetActive(enabled); }
    /// Only how it looks: it can be pressed either way.
    bool PlayerButtonEnable() const { return playerButtonEnable; }
    void SetPlayerButtonEnable(bool enable);
    /// A tribe asks the settings anew whether it takes part.
    void Refresh();

    void OnCreated() override;
    void Update() override;

protected:
    void PointerDown(const Pointer& pointer) override;
    void PointerUp(const Pointer& pointer) override;
    void PointerClick(const Pointer& pointer) override;
    void StateChanged() override { UpdateBackground(); }
    float HoverScale() const override { return 1.1f; }

private:
    void ShowPlayer(std::string name);
    void ShowAvatar(const AvatarState* avatar);
    void ShowIcon(std::vector<SpriteAddress> addresses);
    void RefreshTribe();
    void UpdateBackground();

    const TribeData* tribe = nullptr;
    bool playerButtonEnable = true;
    bool showsAvatar = false;
    bool longClickProcessed = false;
    SpriteHandle iconSpriteHandle, badgeSpriteHandle;
};
