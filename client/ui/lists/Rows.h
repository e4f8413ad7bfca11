#pragma once

#include "client/ui/buttons/UITextButton.h"
#include "client/ui/lists/IListCellNavigation.h"
#include "client/ui/text/TextLocalizer.h"

class PlayerInfoIcon;
class UIRoundButton;

// The rows that lists are made of; their templates are below kit/rows.

/// Begins a section.
class HeaderRow : public Kind<HeaderRow, UIBasicComponent> {
public:
    Ref<TextLocalizer> label;
    FIELDS_OF(HeaderRow, label)
};

/// One button in the middle.
class ButtonRow : public Kind<ButtonRow, UIBasicComponent>, public IListCellNavigation {
public:
    Ref<UITextButton> buttonComp;
    FIELDS_OF(ButtonRow, buttonComp)

    Control* GetMainSelectable() override { return buttonComp->button(); }
    Control* GetAccessorySelectable() override { return buttonComp->button(); }
};

/// A name, dots, and a value.
class ValueRow : public Kind<ValueRow, UIBasicComponent> {
public:
    Ref<TextLocalizer> label, value;
    FIELDS_OF(ValueRow, label, value)
};

/// A sheet to press, with a face, two lines and a value, and a second button beside it.
class FaceRow : public Kind<FaceRow, UIBasicComponent>, public IListCellNavigation {
public:
    Ref<UIBasicButton> mainButton;
    Ref<UIRoundButton> secondButton; // hidden until somebody shows it
    Ref<PlayerInfoIcon> face;
    Ref<TextLocalizer> label, subLabel, value;
    Ref<Object> leader;
    FIELDS_OF(FaceRow, mainButton, secondButton, face, label, subLabel, value, leader)

    /// Finished texts. What is empty takes no room.
    void SetTexts(std::string name, std::string line = {}, std::string amount = {});

    Control* GetMainSelectable() override { return mainButton->button(); }
    Control* GetAccessorySelectable() override;
};

/// Room between two rows.
class UISpacer : public Kind<UISpacer, UIBasicComponent>, public Measurable {
public:
    float width = 10, height = 10;
    FIELDS_OF(UISpacer, width, height)

    void SetWidth(float to) { Resize(to, height); }
    void SetHeight(float to) { Resize(width, to); }

    DesiredSize Measure(int axis) const override { return {axis ? height : width, axis ? height : width, 0}; }
    void OnCreated() override { Resize(width, height); }

private:
    void Resize(float width, float height);
};

/// Shows nothing, but takes the focus: so keys and pads can scroll through a text without buttons.
class EmptySelectable : public Kind<EmptySelectable, Control>, public OnFocus {
public:
    bool UpdateScrollerOnHighlight = true;
    FIELDS_OF_DERIVED(EmptySelectable, Control, UpdateScrollerOnHighlight)

    /// One that is longer than its list is scrolled through before it is left.
    bool Take(FocusDirection direction) override;
    void Focused(FocusDirection by) override;
    void Unfocused() override {}
};
