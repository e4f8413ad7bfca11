#pragma once

#include "client/assets/SpriteHandle.h"
#include "client/ui/buttons/UIBasicButton.h"
#include "client/ui/text/TextLocalizer.h"

/// A sign and a word on one sheet.
class UIIconButton : public Kind<UIIconButton, UIBasicButton> {
public:
    Ref<Image> iconHolder;
    Ref<TextLocalizer> labelLocalizer;
    FIELDS_OF_DERIVED(UIIconButton, UIBasicButton, iconHolder, labelLocalizer)

    const std::string& text() const { return labelLocalizer->Text(); }
    void SetText(std::string text) { labelLocalizer->SetText(std::move(text)); }
    const std::string& Key() const { return labelLocalizer->Key(); }
    void SetKey(std::string key) { labelLocalizer->SetKey(std::move(key)); }
    const Sprite* Icon() const { return iconHolder->sprite; }
    void SetIcon(const Sprite* sprite) { iconHolder->SetSprite(sprite); }

    void UpdateColors() override;
};

/// Only a picture, which is fitted into the box around it.
class UIImageButton : public Kind<UIImageButton, UIBasicButton> {
public:
    Ref<Image> icon;
    FIELDS_OF_DERIVED(UIImageButton, UIBasicButton, icon)

    UIImageButton();

    void LoadImage(std::string spriteId);
    void SetImage(const Sprite* sprite);
    const Sprite* Icon() const { return icon->sprite; }
    /// In the size of the one before.
    void SetIcon(const Sprite* sprite) { icon->SetSprite(sprite); }

    void UpdateColors() override;

private:
    SpriteHandle iconSpriteHandle;
};
