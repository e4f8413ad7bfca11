#pragma once

#include "client/ui/kit/Signal.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "logic/data/SkinData.h"
#include "stage/canvas/text/Label.h"

/// Lets the Label of its object show the text of a key, and anew when the language changes.
///
///     TextLocalizer localizationKey=settings.title
///     title->SetKey("turn.number", {std::to_string(turn)});
class TextLocalizer final : public Kind<TextLocalizer, UIBasicComponent> {
public:
    std::string localizationKey;
    std::string format; // when set, the text stands at its {0}, and gets no arguments
    bool shouldAutoSizeAsian = false, shouldWrapNonAsian = false;
    bool autoUpdateOnLocalizationChanged = true;
    SkinType skin = SkinType::Default;
    FIELDS_OF(TextLocalizer, localizationKey, format, shouldAutoSizeAsian, shouldWrapNonAsian, autoUpdateOnLocalizationChanged,
              skin)

    /// It was written from its key.
    Signal OnTextUpdated;

    const std::string& Key() const { return localizationKey; }
    void SetKey(std::string key);
    void SetKey(std::string key, std::vector<std::string> arguments);
    void SetArguments(std::vector<std::string> arguments);
    void SetSkin(SkinType skin);
    void SetShouldAutoSizeAsian(bool should);
    void SetShouldWrapNonAsian(bool should);

    const std::string& Text() const { return TextComponent().text; }
    /// A finished text, which stays until the next key.
    void SetText(std::string text);
    bool IsTextOverridden() const { return textOverridden; }

    /// Throws when its object has none.
    Label& TextComponent() const;
    /// As large as the text wants to be within the label's width.
    Vec2 PreferedValues() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Render();
    void ApplySizing();

    mutable Ref<Label> m_textComponent;
    std::vector<std::string> arguments;
    bool textOverridden = false;
};
