#pragma once

#include "client/ui/buttons/UIToggleButton.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/text/TextLocalizer.h"
#include "stage/canvas/controls/Slider.h"

#include <functional>

// The rows of the settings; their templates are below menus/settings.

/// A name and a share from 0 to 1, which people change in twentieths.
class SettingsSliderContainer final : public Kind<SettingsSliderContainer, UIBasicComponent> {
public:
    static constexpr float STEPS = 20; // the slider's whole range

    Ref<TextLocalizer> header;
    Ref<Slider> slider;
    FIELDS_OF(SettingsSliderContainer, header, slider)

    std::function<void(float)> SliderValueChangedCallback;

    float SliderValue() const { return slider->value / STEPS; }
    /// Shows the nearest step, and calls nobody.
    void SetSliderValue(float value);

    void OnCreated() override { slider->OnChanged.Add(*this, &SettingsSliderContainer::OnSliderValueChanged); }

private:
    void OnSliderValueChanged(float steps);

    bool isBeingSet = false;
};

/// A name, a line about it, and a switch.
class SettingsToggleContainer final : public Kind<SettingsToggleContainer, UIBasicComponent> {
public:
    Ref<TextLocalizer> header;
    Ref<UIToggleButton> button;
    FIELDS_OF(SettingsToggleContainer, header, button)

    bool Value() const { return button->Value(); }
    /// The switch tells its listeners, also when it stays as it was.
    void SetValue(bool value) { button->SetValue(value); }
};

/// One button in the middle.
class SettingsButtonContainer final : public Kind<SettingsButtonContainer, UIBasicComponent> {
public:
    Ref<UITextButton> button;
    FIELDS_OF(SettingsButtonContainer, button)
};
