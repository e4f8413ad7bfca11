#pragma once

#include "client/menus/settings/SettingsScreen.h"
#include "client/ui/buttons/UITextButton.h"

/// The menu of a match: above the settings it is left, or given up where others play along.
class IngameMenuScreen final : public Kind<IngameMenuScreen, SettingsScreen> {
public:
    Ref<UITextButton> saveAndExitButton, resignButton;
    FIELDS_OF_DERIVED(IngameMenuScreen, SettingsScreen, saveAndExitButton, resignButton)

    static bool ShouldShowResignButton();

    void Init() override;
    void Show(bool instant) override;

private:
    void OnSaveAndExitClicked();
    void OnResignClicked();
    Task<> OnResignOkClickedAsync();
};
