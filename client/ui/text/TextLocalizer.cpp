/*
 * Keeps a Label filled with the translation of a key. The setters store what they are given and
 * render again, and while enabled the component also renders when the language changes, if
 * autoUpdateOnLocalizationChanged is set. Text set by hand stops this until the next SetKey.
 */
#include "client/ui/text/TextLocalizer.h"

#include "client/core/events/LocalizationEvents.h"
#include "client/ui/text/Localization.h"

void TextLocalizer::SetKey(std::string key)
{
    localizationKey = std::move(key);
    textOverridden = false;
    Render();
}

void TextLocalizer::SetKey(std::string key, std::vector<std::string> to)
{
    // Stored before the key, because SetKey renders at once and would otherwise fill the new text
    // with the old arguments.
    arguments = std::move(to);
    SetKey(std::move(key));
}

void TextLocalizer::SetArguments(std::vector<std::string> to)
{
    arguments = std::move(to);
    Render();
}

void TextLocalizer::SetSkin(SkinType to)
{
    skin = to;
    Render();
}

void TextLocalizer::SetShouldAutoSizeAsian(bool should)
{
    shouldAutoSizeAsian = should;
    ApplySizing();
}

void TextLocalizer::SetShouldWrapNonAsian(bool should)
{
    shouldWrapNonAsian = should;
    ApplySizing();
}

void TextLocalizer::SetText(std::string text)
{
    TextComponent().SetText(std::move(text));
    // From now on Render leaves the text alone; new arguments or a new skin are kept but show only
    // after SetKey.
    textOverridden = true;
}

Label& TextLocalizer::TextComponent() const
{
    // Looked up on first use, so the setters work before OnEnabled.
    if (!m_textComponent) m_textComponent = object.Get<Label>();
    return *m_textComponent;
}

Vec2 TextLocalizer::PreferedValues() const
{
    const Label& label = TextComponent();
    return label.WantedSize(label.wrap ? label.Local().width : 0);
}

void TextLocalizer::OnEnabled()
{
    // Catches up with a language that changed while this was disabled and not listening.
    Render();
    if (autoUpdateOnLocalizationChanged) LocalizationEvents::OnLocalizationUpdated.Add(*this, &TextLocalizer::Render);
}

void TextLocalizer::OnDisabled() { LocalizationEvents::OnLocalizationUpdated.Remove(*this, &TextLocalizer::Render); }

void TextLocalizer::Render()
{
    if (!localizationKey.empty() && !textOverridden) {
        const std::vector<FormatArgument> places(arguments.begin(), arguments.end());
        // With a format, the translation is put into it and the arguments are not used; without
        // one, the arguments fill the places in the translation.
        TextComponent().SetText(format.empty() ? Localization::GetSkinnedWith(skin, localizationKey, places)
                                               : Format(format, Localization::GetSkinned(skin, localizationKey)));
        OnTextUpdated.Dispatch();
    }
    // Sizing depends on the language too, so it is applied even where the text was set by hand.
    ApplySizing();
}

/// A label keeps its own size while a range holds, so there is nothing to remember.
void TextLocalizer::ApplySizing()
{
    constexpr float SMALLEST = 11;
    const bool isAsian = Localization::IsAsianLanguage();
    // For Asian languages the text may shrink from the label's own size down to 11; for others a
    // range of 0 to 0 is set.
    if (shouldAutoSizeAsian) TextComponent().SetFontSizeRange(isAsian ? SMALLEST : 0, isAsian ? TextComponent().fontSize : 0);
    if (shouldWrapNonAsian) TextComponent().SetWrap(!isAsian);
}
