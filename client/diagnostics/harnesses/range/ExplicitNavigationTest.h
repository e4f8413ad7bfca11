#pragma once

#include "base/Task.h"
#include "client/ui/lists/Rows.h"

/// Some buttons among which keys and pad go where they are told.
class ExplicitNavigationTest final : public Kind<ExplicitNavigationTest, UIBasicComponent> {
public:
    Ref<Control> startSelection;
    Ref<UITextButton> bottomLeftButton, bottomRightButton;
    Ref<ButtonRow> buttonRow;
    FIELDS_OF(ExplicitNavigationTest, startSelection, bottomLeftButton, bottomRightButton, buttonRow)

    void OnBack() { object.SetActive(false); }

    void OnCreated() override;

private:
    /// Once the layout has put them in their places.
    Task<> Wire();
};
