/*
 * Keeps a popup open until its gift button is clicked, then hides it and runs what the caller left
 * in OnRewardClicked.
 */
#include "client/hud/rewards/IconRewardPopup.h"

#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/ui/widgets/Pictures.h"

void IconRewardPopup::Init()
{
    BasicPopup::Init();
    IsUnskippable = true;
    spriteHandle.SetCompletion([this](SpriteHandle& handle) { SetSprite(handle.sprite); });
    rewardButton->OnClicked.Add(*this, &IconRewardPopup::RewardButtonClicked);
}

void IconRewardPopup::SetSprite(const Sprite* sprite)
{
    if (sprite) Pictures::ShowFitted(*iconImage, sprite);
}

void IconRewardPopup::Show(Vec2 origin)
{
    BasicPopup::Show(origin);
    QuennoriaInput::Omnicursor().AffixToUIElement(&rewardButton->rectTransform());
}

void IconRewardPopup::RewardButtonClicked(int id, const Pointer* pointer)
{
    const std::function<void()> onClicked = OnRewardClicked; // once it is hidden, it is the next caller's
    OnHide(id, pointer);
    if (onClicked) onClicked();
}

void IconRewardPopup::ResetPopup()
{
    BasicPopup::ResetPopup();
    // A picture still on its way could otherwise land in the next caller's popup. The old one is
    // cleared through Pictures, as SetSprite ignores null.
    spriteHandle.Cancel();
    Pictures::ShowFitted(*iconImage, nullptr);
    rewardButton->SetHighlighted(false);
}
