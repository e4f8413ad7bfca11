#pragma once

#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/popups/BasicPopup.h"

/// A picture, a text, and below them a gift on a round button. Taking it is the only way to close the popup.
class IconRewardPopup final : public Kind<IconRewardPopup, BasicPopup> {
public:
    Ref<Image> iconImage;
    Ref<UIRoundButton> rewardButton; // callers dress it
    FIELDS_OF_DERIVED(IconRewardPopup, BasicPopup, iconImage, rewardButton)

    /// What is requested here becomes its picture.
    SpriteHandle spriteHandle;
    /// Runs when it has closed. Every caller sets it.
    std::function<void()> OnRewardClicked;

    /// Null changes nothing.
    void SetSprite(const Sprite* sprite);

    void Init() override;
    using BasicPopup::Show;
    void Show(Vec2 origin) override;
    void ResetPopup() override;
    Control* GetStandardDefault() override { return rewardButton->button(); }

private:
    void RewardButtonClicked(int id, const Pointer* pointer);
};
