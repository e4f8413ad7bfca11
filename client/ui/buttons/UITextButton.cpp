/*
 * Fits the button to its word: a new text or key goes to the localizer, then UpdateSizeIfAutoSize
 * takes the width from WantedWidth, sends it through OnSizeChanged and marks the layout. A layout
 * that sizes its children asks Measure, which rests on the same WantedWidth. Texts, keys, fonts
 * and enabling need labelLocalizer to be set; TextWidth and UpdateColors do without it.
 */
#include "client/ui/buttons/UITextButton.h"

#include "client/ui/text/TextLocalizer.h"

Label& UITextButton::GetLabel() const { return labelLocalizer->TextComponent(); }
const std::string& UITextButton::text() const { return labelLocalizer->Text(); }
const std::string& UITextButton::Key() const { return labelLocalizer->Key(); }

void UITextButton::SetText(std::string text)
{
    labelLocalizer->SetText(std::move(text));
    UpdateSizeIfAutoSize();
}

void UITextButton::SetKey(std::string key)
{
    labelLocalizer->SetKey(std::move(key));
    UpdateSizeIfAutoSize();
}

float UITextButton::FontSize() const { return GetLabel().fontSize; }
float UITextButton::MaxFontSize() const { return GetLabel().maxFontSize; }
void UITextButton::SetFontSize(float size) { GetLabel().SetFontSize(size); }
void UITextButton::SetMaxFontSize(float size) { GetLabel().SetFontSizeRange(GetLabel().minFontSize, size); }

float UITextButton::TextWidth() const { return labelLocalizer ? std::ceil(GetLabel().WantedSize().x) : 0; }

float UITextButton::WantedWidth() const
{
    const float width = (iconContainer ? iconContainer->Local().width : 0) + TextWidth() + 2 * margin;
    return std::max({width, minWidth, rectTransform().Local().height});
}

void UITextButton::UpdateSize()
{
    rectTransform().SetLength(0, WantedWidth());
    OnSizeChanged.Dispatch(ButtonWidth());
}

void UITextButton::UpdateSizeIfAutoSize()
{
    if (autoSize) UpdateSize();
    // Also with autoSize off, because Measure reports the new word's width in either case.
    Layout::Mark(object);
}

DesiredSize UITextButton::Measure(int axis) const
{
    if (axis) return {};
    // Letters that may shrink give way where there is not enough room.
    const Label& label = GetLabel();
    // The share of the word that shrinking can save. With letters from 10 to 20 it is 0.5, so a
    // word of 100 in a button of 124 may go down to 74, but not below the height.
    const float wanted = WantedWidth(), spared = label.maxFontSize > 0 ? 1 - label.minFontSize / label.maxFontSize : 0;
    return {std::min(wanted, std::max(wanted - TextWidth() * spared, rectTransform().Local().height)), wanted, 0};
}

void UITextButton::UpdateColors()
{
    UIBasicButton::UpdateColors();
    if (!labelLocalizer) return;
    const Color letters = GetColorForState(labelColorStates);
    GetLabel().SetTint(letters);
    // Dark letters and a disabled button get no edge.
    GetLabel().SetEdge(letters.g > 0.5f && ButtonEnabled() ? labelEdge : CLEAR);
}

void UITextButton::OnEnabled()
{
    UIBasicButton::OnEnabled();
    labelLocalizer->OnTextUpdated.Add(*this, &UITextButton::UpdateSizeIfAutoSize);
    UpdateSizeIfAutoSize();
}
