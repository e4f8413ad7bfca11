#pragma once

#include "client/ui/buttons/UITextButton.h"
#include "client/ui/screens/UIScreenBase.h"

/// The menu of a match: from here it is left, or given up where others play along.
class IngameMenuScreen final : public Kind<IngameMenuScreen, UIScreenBase> {
public:
    Ref<UITextButton> saveAndExitButton, resignButton;
    FIELDS_OF_DERIVED(IngameMenuScreen, UIScreenBase, saveAndExitButton, resignButton)

    static bool ShouldShowResignButton();

    void Init() override;
    void Show(bool instant) override;

private:
    void OnSaveAndExitClicked();
    void OnResignClicked();
    Task<> OnResignOkClickedAsync();
};
