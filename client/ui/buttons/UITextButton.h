#pragma once

#include "client/ui/buttons/UIBasicButton.h"
#include "stage/canvas/layout/Layout.h"

class Label;
class TextLocalizer;

/// The button of popups, rows and lists: a word on a strip of paper, which is as wide as the word needs and never narrower than
/// it is high. The templates are below kit/buttons.
class UITextButton : public Kind<UITextButton, UIBasicButton>, public Measurable {
public:
    Ref<Image> icon;
    Ref<Box> iconContainer; // before the word
    Ref<TextLocalizer> labelLocalizer;
    bool autoSize = true; // no: its box says how wide it is, or whoever arranges it
    ColorStates labelColorStates{WHITE, BLACK, BLACK, BLACK, {1, 1, 1, 0.502f}};
    Color labelEdge = CLEAR; // around light letters
    float margin = 12;       // on both sides
    float minWidth = 0;      // for words that are too short to make a button
    FIELDS_OF_DERIVED(UITextButton, UIBasicButton, icon | Optional(), iconContainer | Optional(), labelLocalizer, autoSize,
                      labelColorStates, labelEdge, margin, minWidth)

    SignalPayload<float> OnSizeChanged; // its new width

    /// What is shown.
    const std::string& text() const;
    /// A finished text, in the place of a key.
    void SetText(std::string text);
    const std::string& Key() const;
    void SetKey(std::string key);
    Label& GetLabel() const;
    float FontSize() const;
    void SetFontSize(float size);
    float MaxFontSize() const;
    void SetMaxFontSize(float size);

    float TextWidth() const;
    float ButtonWidth() const { return rectTransform().Local().width; }
    void UpdateSize();
    void UpdateSizeIfAutoSize();
    void UpdateColors() override;

    /// The room that its word needs, for rows and columns that size their children.
    DesiredSize Measure(int axis) const override;
    void OnEnabled() override;

private:
    float WantedWidth() const;
};

/// Only a word, without a sheet below it.
class UILabelButton : public Kind<UILabelButton, UITextButton> {};
/// One that fills a row.
class UIPlainButton : public Kind<UIPlainButton, UITextButton> {};
