#include "client/ui/buttons/UIIconButton.h"

#include "client/assets/SpriteData.h"
#include "client/ui/widgets/Pictures.h"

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
