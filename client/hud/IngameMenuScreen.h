#pragma once

#include "client/menus/settings/SettingsScreen.h"
#include "client/ui/buttons/UIIconButton.h"
#include "client/ui/buttons/UITextButton.h"

/// The menu of a match: above the settings it is left, or given up where others play along. A replay gets its star here.
class IngameMenuScreen final : public Kind<IngameMenuScreen, SettingsScreen> {
public:
    Ref<UITextButton> saveAndExitButton, resignButton;
    Ref<UIImageButton> favoriteButton;
    FIELDS_OF_DERIVED(IngameMenuScreen, SettingsScreen, saveAndExitButton, resignButton, favoriteButton)

    static bool ShouldShowResignButton();
    static bool ShouldShowFavoriteButton();

    void Init() override;
    void Show(bool instant) override;

private:
    void OnSaveAndExitClicked();
    void OnResignClicked();
    Task<> OnResignOkClickedAsync();
    Task<> UpdateFavoriteButton();
    void UpdateFavoriteButtonImage(bool isFavorite);
    Task<> OnFavoriteButtonClickedAsync();
};
