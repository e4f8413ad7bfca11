#pragma once

#include "client/ui/buttons/UITextButton.h"

/// A switch. It flips wherever a click counts, before the handlers of that click hear of it.
class UIToggleButton : public Kind<UIToggleButton, UITextButton> {
public:
    struct ToggleData {
        std::string labelKey;
        Color color, knobColor;
        FIELDS_OF(ToggleData, labelKey, color, knobColor)
    };

    bool value = true; // change it by SetValue
    ToggleData OnData, OffData;
    Ref<Image> knob; // lies at the right while it is on, and the word beside it
    FIELDS_OF_DERIVED(UIToggleButton, UITextButton, value, OnData, OffData, knob | Optional())

    /// Each time it is set, also to what it was, and once when it starts.
    SignalPayload<bool> OnValueChanged;

    bool Value() const { return value; }
    void SetValue(bool value);
    /// For the longer of its two words.
    float MaxPossibleWidth() const;

    void OnEnabled() override;
    void OnStarted() override { SetValue(value); }

protected:
    void RaiseClick(const Pointer* pointer) override;

private:
    void ShowValue(float seconds);

    bool isTelling = false;
    Tween slide;
};
