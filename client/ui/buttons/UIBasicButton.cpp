/*
 * Tints the sheet of a button by its state. A change leads through UpdateColors to
 * GetColorForState, which picks one colour of the set, and on to the image found by BG.
 */
#include "client/ui/buttons/UIBasicButton.h"

#include "client/ui/buttons/ButtonLight.h"
#include "client/ui/screens/UINavigationManager.h"

void UIBasicButton::SetBgColorStates(const ColorStates& states)
{
    bgColorStates = states;
    UpdateColors();
}

Image* UIBasicButton::BG() const { return bg ? bg.Get() : hoverObject ? hoverObject->object.Get<Image>() : nullptr; }

void UIBasicButton::UpdateColors()
{
    // A pressed sheet is shaded from its default colour, not from the hover colour; with a default
    // alpha of 0 the present colour serves instead.
    const Color own = bgColorStates.defaultColor.a > 0 ? bgColorStates.defaultColor : BgColor(); // some have none until hovered
    if (Image* const image = BG()) image->SetTint(buttonState == ButtonStates::Down ? ButtonLight::Shaded(own) : BgColor());
}

Color UIBasicButton::GetColorForState(const ColorStates& states) const
{
    using NavigationType = UINavigationManager::NavigationType;
    if (!ButtonEnabled()) return states.disabledColor;
    const NavigationType navigation = UINavigationManager::navigationType;
    const bool hasPadFocus = Highlighted() && navigation == NavigationType::Buttons && !selectionObject;
    if (buttonState == ButtonStates::None) return hasPadFocus ? states.highlightedColor : states.defaultColor;
    // Without a mouse a button left in Over or Down keeps its default colour, unless keys or a pad
    // rest on it.
    if (!hasPadFocus && navigation != NavigationType::Mouse) return states.defaultColor;
    const Color hover = hasPadFocus ? states.highlightedHoverColor : states.hoverColor;
    // With redButtonColorStates the hover colour is CLEAR, so the pointer gets a lighter red.
    return hover == CLEAR ? ButtonLight::Lit(states.defaultColor) : hover;
}
