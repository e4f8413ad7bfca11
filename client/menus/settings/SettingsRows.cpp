/*
 * Converts shares to slider steps, and keeps values set by code from reaching the callback as
 * changes.
 */
#include "client/menus/settings/SettingsRows.h"

void SettingsSliderContainer::SetSliderValue(float value)
{
    isBeingSet = true;
    slider->SetValue(value * STEPS);
    isBeingSet = false;
}

void SettingsSliderContainer::OnSliderValueChanged(float)
{
    if (!isBeingSet && SliderValueChangedCallback) SliderValueChangedCallback(SliderValue());
}
