#pragma once

#include "client/menus/settings/SettingsToggleGroup.h"
#include "client/ui/screens/UIScreenBase.h"
#include "client/ui/text/Localization.h"

#include <vector>

class Row;
class Sizes;
class Template;
class UIHorizontalList;

/// Volume, switches, language and size. Each change is saved and holds at once. The menu of a match continues this class: it
/// adds its own rows to the container after Init, and chooses the blocks of the toggle group after Show.
class SettingsScreen : public Kind<SettingsScreen, UIScreenBase> {
public:
    Ref<Box> container; // a column
    const Template *volumeSliderPrefab = nullptr, *toggleGrouprPrefab = nullptr, *horizontalListPrefab = nullptr;
    const Template *singleButtonContainerPrefab = nullptr, *collapsableContainerPrefab = nullptr,
                   *toggleContainerPrefab = nullptr;
    FIELDS_OF_DERIVED(SettingsScreen, UIScreenBase, container, volumeSliderPrefab, toggleGrouprPrefab, horizontalListPrefab,
                      singleButtonContainerPrefab, collapsableContainerPrefab, toggleContainerPrefab)

    void Init() override;
    void Show(bool instant) override;
    void Hide(bool instant) override;

    // ---- For rows that the templates do not have

    static Sizes& CreateVerticalSpacer(float height, Box& parent);
    static Row& CreateHorizontalLayoutGroup(float spacing, Box& parent);
    /// A switch without a line about it.
    SettingsToggleContainer& CreateSettingsButtonContainer(std::string localizationKey, bool currentValue,
                                                           std::function<void(bool)> callback, Box& parent);

protected:
    /// For whoever leaves before the strips have rested.
    void SettleChoices();

    Ref<SettingsToggleGroup> settingsToggleGroup;
    Ref<SettingsSliderContainer> volumeSlider;

private:
    void CreateVolumeSlider();
    void CreateToggleContainer();
    void CreateAdvancedSettings();
    void CreateLanguageList(Box& parent);
    void CreateScaleSetting(Box& parent);
    UIHorizontalList& CreateList(Box& parent, std::string name, std::string headerKey) const;

    void ShowVolume(float value);
    void OnVolumeChanged(float value);
    void LanguageChangedCallback(int index);
    void WaitForRest();
    void TakeLanguage();
    void OnScaleSettingChanged(int index);
    Routine KeepInView(Ref<Box> row);

    Ref<UIHorizontalList> languageSelector, scaleSelector;
    std::vector<Languages> languages; // in the order of their list
    Tween languageRest;
    bool isLanguageDue = false; // one is chosen, and the strip has not rested yet
};
