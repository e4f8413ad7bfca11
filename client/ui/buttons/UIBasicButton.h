#pragma once

#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/kit/ColorConstants.h"
#include "stage/canvas/Image.h"

/// A button whose sheet takes the colour of its state.
class UIBasicButton : public Kind<UIBasicButton, UIButtonBase> {
public:
    ColorStates bgColorStates{{0, 0.6f, 1, 0.8f}, {1, 1, 1, 0.8f}, {1, 1, 1, 0.8f}, {1, 1, 1, 0.8f}, {1, 0.2f, 0, 0.298f}};
    Ref<Image> bg; // else the image of the hover object
    FIELDS_OF_DERIVED(UIBasicButton, UIButtonBase, bgColorStates, bg | Optional())

    void SetBgColorStates(const ColorStates& states);
    virtual void UpdateColors();
    /// The one of them that fits its state.
    Color GetColorForState(const ColorStates& states) const;
    Color BgColor() const { return GetColorForState(bgColorStates); }
    Image* BG() const;

protected:
    void StateChanged() override { UpdateColors(); }
};

namespace ColorConstants {
/// For what cannot be taken back: resigning, deleting, leaving.
inline constexpr UIButtonBase::ColorStates redButtonColorStates{red, CLEAR, red, CLEAR, {0.42f, 0.22f, 0.33f}};
} // namespace ColorConstants
