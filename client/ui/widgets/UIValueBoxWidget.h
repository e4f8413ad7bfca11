/*
 * Shows a value and its caption by passing texts and tints through to two labels and a background
 * image.
 */
#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"

/// A value over what it means, on a sheet of its own. Both are finished texts.
class UIValueBoxWidget final : public Kind<UIValueBoxWidget, UIBasicComponent> {
public:
    Ref<Image> background;
    // The accessors go straight to these children and the widget keeps no copy, so the Refs must
    // be set before a getter or setter is called. A text set on a label directly shows up in the
    // getters too.
    Ref<Label> valueField, labelField;
    FIELDS_OF(UIValueBoxWidget, background, valueField, labelField)

    const std::string& GetValue() const { return valueField->text; }
    void SetValue(std::string text) { valueField->SetText(std::move(text)); }
    const std::string& GetLabel() const { return labelField->text; }
    void SetLabel(std::string text) { labelField->SetText(std::move(text)); }

    Color GetValueColor() const { return valueField->tint; }
    void SetValueColor(Color color) { valueField->SetTint(color); }
    Color GetLabelColor() const { return labelField->tint; }
    void SetLabelColor(Color color) { labelField->SetTint(color); }
    Color GetBackgroundColor() const { return background->tint; }
    void SetBackgroundColor(Color color) { background->SetTint(color); }
};
