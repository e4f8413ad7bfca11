#pragma once

#include "base/Event.h"
#include "client/input/gamepad/Buttons.h"
#include "stage/canvas/Image.h"

ENUMERATION(ButtonSpriteMode, int32_t, Bordered = 0, Borderless = 1);

/// The pictures of the buttons of pads: pad0_bordered_Start and so on, for three makes. Other pads get the first make.
namespace ButtonSpriteHub {

/// Throws std::out_of_range for a button that has none.
const Sprite& GetSprite(ButtonSpriteMode mode, KorvuGamepad::GamepadType gamepad, KorvuGamepad::GamepadButton button);
/// For the pad in use; null where no pads are read.
const Sprite* GetSprite(ButtonSpriteMode mode, KorvuGamepad::LogicalButton button);

} // namespace ButtonSpriteHub

/// Its object is shown only while a pad is used.
class ButtonGlyph : public Kind<ButtonGlyph> {
public:
    bool isEnabled = false; // no: never
    FIELDS_OF(ButtonGlyph, isEnabled)

    virtual void UpdateButtonGlyph();

    void OnCreated() override;

private:
    Subscription heardPads;
};

/// The Image of its object shows which button of the pad does something.
class ButtonSprite final : public Kind<ButtonSprite, ButtonGlyph> {
public:
    ButtonSpriteMode mode = ButtonSpriteMode::Borderless;
    KorvuGamepad::LogicalButton button = KorvuGamepad::LogicalButton::Accept;
    FIELDS_OF(ButtonSprite, mode, button)

    Image& icon() const { return *Ref(object.Get<Image>()); }
    void UpdateButtonSprite();
    void UpdateButtonGlyph() override { UpdateButtonSprite(); }
};
