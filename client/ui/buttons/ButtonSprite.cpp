/*
 * Finds the picture for a pad's button and shows it only while controller icons are wanted. A
 * glyph refreshes itself once when it is created and again whenever the controller mapping
 * changes; the virtual UpdateButtonGlyph leads a ButtonSprite to its own lookup.
 */
#include "client/ui/buttons/ButtonSprite.h"

#include "base/Format.h"
#include "client/core/settings/SystemManager.h"
#include "client/input/gamepad/Backend.h"
#include "stage/draw/Atlas.h"

const Sprite& ButtonSpriteHub::GetSprite(ButtonSpriteMode mode, KorvuGamepad::GamepadType gamepad,
                                         KorvuGamepad::GamepadButton button)
{
    // The type's number becomes part of the sprite's name, so the values up to Dualshock4 have to
    // match the names in the atlas.
    const int make = gamepad <= KorvuGamepad::GamepadType::Dualshock4 ? static_cast<int>(gamepad) : 0;
    const char* const plate = mode == ButtonSpriteMode::Bordered ? "bordered" : "borderless";
    if (const Sprite* const sprite = Atlas::FindAnywhere(Format("Extras/pad{0}_{1}_{2}", make, plate, button))) return *sprite;
    throw std::out_of_range(Format("Could not find sprite key {0} {1} {2} in the sprite lookup", mode, gamepad, button));
}

const Sprite* ButtonSpriteHub::GetSprite(ButtonSpriteMode mode, KorvuGamepad::LogicalButton button)
{
    if (!KorvuGamepad::Backend::IsInitialized()) return nullptr;
    const KorvuGamepad::IBackend& pads = KorvuGamepad::Backend::GetInstance();
    return &GetSprite(mode, pads.GetGamepadType(), pads.MapButtonToPhysical(button));
}

void ButtonGlyph::OnCreated()
{
    if (KorvuGamepad::Backend::IsInitialized())
        heardPads = KorvuGamepad::Backend::GetInstance().OnControllerMappingChanged.Add(*this, [this] { UpdateButtonGlyph(); });
    UpdateButtonGlyph();
}

void ButtonGlyph::UpdateButtonGlyph() { object.SetActive(isEnabled && SystemManager::ShouldShowControllerIcons()); }

void ButtonSprite::UpdateButtonSprite()
{
    // Without controller icons nothing is looked up, so a button that has no picture cannot throw
    // here. A null sprite also hides the object.
    const Sprite* const sprite = SystemManager::ShouldShowControllerIcons() ? ButtonSpriteHub::GetSprite(mode, button) : nullptr;
    icon().SetSprite(sprite);
    object.SetActive(sprite);
}
