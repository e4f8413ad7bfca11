/*
 * Adds pictures and words to the tinted sheet and pales them to 0.45 while the button is disabled.
 * LoadImage requests a sprite, and its completion goes through SetImage, which fits it to its box.
 */
#include "client/ui/buttons/UIIconButton.h"

#include "client/assets/SpriteData.h"
#include "client/ui/widgets/Pictures.h"

static float AlphaOfSigns(const UIButtonBase& button) { return button.ButtonEnabled() ? 1 : 0.45f; }

void UIIconButton::UpdateColors()
{
    // The base tints the sheet; the alpha here concerns only what lies on it.
    UIBasicButton::UpdateColors();
    if (iconHolder) iconHolder->SetAlpha(AlphaOfSigns(*this));
    if (labelLocalizer) labelLocalizer->TextComponent().SetAlpha(AlphaOfSigns(*this));
}

void UIImageButton::UpdateColors()
{
    UIBasicButton::UpdateColors();
    if (icon) icon->SetAlpha(AlphaOfSigns(*this));
}

UIImageButton::UIImageButton()
{
    iconSpriteHandle.SetCompletion([this](SpriteHandle& handle) { SetImage(handle.sprite); });
}

void UIImageButton::LoadImage(std::string spriteId)
{
    iconSpriteHandle.Request(SpriteData::GetIconSpriteAddress(std::move(spriteId)));
}

void UIImageButton::SetImage(const Sprite* sprite)
{
    if (icon) Pictures::ShowFitted(*icon, sprite);
}
