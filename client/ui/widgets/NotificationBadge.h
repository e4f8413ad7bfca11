/*
 * Writes a count on a label and can hide its whole object when there is nothing to count.
 */
#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/text/LocalizationUtils.h"
#include "stage/canvas/text/Label.h"

/// How many things wait behind a button.
class NotificationBadge final : public Kind<NotificationBadge, UIBasicComponent> {
public:
    Ref<Label> label;
    bool hideIfZero = true;
    int32_t value = 0; // change it by SetValue
    FIELDS_OF(NotificationBadge, label, hideIfZero, value)

    int32_t Value() const { return value; }
    // With hideIfZero, negative values hide the badge too. Without it, the object's active state
    // is left alone.
    void SetValue(int32_t to)
    {
        value = to;
        label->SetText(LocalizationUtils::FormatNumber(value));
        if (hideIfZero) object.SetActive(value > 0);
    }

    // Brings the label and visibility in line with the value that the fields were loaded with.
    void OnStarted() override { SetValue(value); }
};
