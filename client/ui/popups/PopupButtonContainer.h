#pragma once

#include "client/ui/buttons/UITextButton.h"
#include "client/ui/popups/PopupBase.h"
#include "stage/core/Template.h"

/// The buttons of a popup: side by side, the first at the left and the last, which is wider, at the right. Those that do not fit
/// so stand one above the other, the first lowest.
class PopupButtonContainer final : public Kind<PopupButtonContainer, Arranger> {
public:
    const Template* buttonPrefab = nullptr;
    /// Of the first of several, and of one that takes back.
    UIButtonBase::ColorStates leftButtonBgColors, leftButtonLabelColors;
    FIELDS_OF(PopupButtonContainer, buttonPrefab, leftButtonBgColors, leftButtonLabelColors)

    /// What buttons that close the popup do first.
    UIButtonBase::ButtonAction hideCallback;

    /// In the place of those that are there. Keys, pad and Return stay with the button of the same name, or go to the way back: who is
    /// about to press one must not press what has come instead.
    void SetButtonData(const std::vector<PopupButtonData>& data);
    void ResetContainer();
    const std::vector<Ref<UITextButton>>& Buttons() const { return buttons; }
    /// The one that has the focus at first, or null.
    Control* StartSelection() const { return startSelection ? startSelection->button() : nullptr; }

    void SetButtonsEnabled(bool enabled);
    bool ButtonAnimationsEnabled() const { return buttonAnimationsEnabled; }
    void SetButtonAnimationsEnabled(bool enabled);
    void DisableButtonAnimations() { SetButtonAnimationsEnabled(false); }

    Box& rectTransform() const { return *object.Get<Box>(); }
    DesiredSize Measure(int axis) const override;
    void Place(int axis) override;

private:
    UITextButton& MakeButton(const PopupButtonData& data);
    /// Empty when they do not fit side by side.
    std::vector<float> WidthsInRow() const;

    std::vector<Ref<UITextButton>> buttons;
    Ref<UITextButton> startSelection;
    bool buttonAnimationsEnabled = true;
};
