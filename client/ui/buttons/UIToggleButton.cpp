/*
 * Flips on a click, shows the new state and then tells it. The state is stored and drawn before
 * OnValueChanged goes out, so handlers already find the new value, and the handlers of the click
 * come last. Enabling only draws, without telling.
 */
#include "client/ui/buttons/UIToggleButton.h"

#include "client/ui/text/Localization.h"
#include "stage/canvas/BoxTween.h"
#include "stage/canvas/text/Label.h"

void UIToggleButton::SetValue(bool to)
{
    constexpr float SLIDING = 0.12f;
    const bool flips = std::exchange(value, to) != to;
    ShowValue(flips && IsOn() ? SLIDING : 0);
    // A handler that sets the value again gets it stored and shown, but not told: a second
    // Dispatch inside the first would throw.
    if (std::exchange(isTelling, true)) return; // one of the handlers puts it right
    const Token told([this] { isTelling = false; });
    OnValueChanged.Dispatch(to);
}

void UIToggleButton::ShowValue(float seconds)
{
    const ToggleData& data = value ? OnData : OffData;
    // Comes first, since a new word can change the width from which the knob's place is worked out
    // below.
    SetKey(data.labelKey);
    bgColorStates.defaultColor = data.color;
    UpdateColors();
    if (!knob) return;
    knob->SetTint(data.knobColor);
    Box &own = rectTransform(), &knobBox = *knob->object.Get<Box>();
    const float side = value ? 1 : -1;
    GetLabel().object.Get<Box>()->SetPosition({-side * (knobBox.size.x / 2 - 2), 0});
    slide.Stop();
    // A button of 100 by 40 puts the middle of the knob 30 to either side.
    const Vec2 place{side * (own.Local().width - own.Local().height) / 2, 0};
    if (seconds > 0)
        slide = MoveTo(knobBox, place, seconds);
    else
        knobBox.SetPosition(place);
}

float UIToggleButton::MaxPossibleWidth() const
{
    Label& label = GetLabel();
    // A copy, because measuring puts both words into the real label; the shown one goes back
    // afterwards.
    const std::string shown = label.text;
    float widest = 0;
    for (const ToggleData* const data : {&OnData, &OffData}) {
        label.SetText(Localization::Get(data->labelKey));
        widest = std::max(widest, label.WantedSize().x);
    }
    label.SetText(shown);
    return widest + 2 * margin;
}

void UIToggleButton::OnEnabled()
{
    UITextButton::OnEnabled();
    ShowValue(0);
}

void UIToggleButton::RaiseClick(const Pointer* pointer)
{
    SetValue(!value);
    UITextButton::RaiseClick(pointer);
}
