#pragma once

#include "client/menus/settings/SettingsRows.h"

#include <vector>

template<class T> class Setting;

/// All switches, in four blocks with a heading each. They show what is stored each time that they appear.
class SettingsToggleGroup final : public Kind<SettingsToggleGroup, UIBasicComponent> {
public:
    Ref<Object> graphicsDivider, graphicsSettingsList, gameplayDivider, gameplaySettingsList, replayDivider, replaySettingsList;
    Ref<SettingsToggleContainer> soundEffectsContainer, ambienceContainer, tribeMusicContainer;
    Ref<SettingsToggleContainer> suggestionsContainer, infoOnBuidContainer, confirmTurnContainer;
    Ref<SettingsToggleContainer> sharedFogContainer, enableFogContainer, enableAutoFocusContainer;
    Ref<SettingsToggleContainer> antiAliasContainer, fullscreenContainer;
    FIELDS_OF(SettingsToggleGroup, graphicsDivider, graphicsSettingsList, gameplayDivider, gameplaySettingsList, replayDivider,
              replaySettingsList, soundEffectsContainer, ambienceContainer, tribeMusicContainer, suggestionsContainer,
              infoOnBuidContainer, confirmTurnContainer, sharedFogContainer, enableFogContainer, enableAutoFocusContainer,
              antiAliasContainer, fullscreenContainer)

    /// Until it appears the next time.
    void ShowGraphicsSettings(bool show);
    void ShowGameplaySettings(bool show);
    void ShowReplaySettings(bool show);

    void SetupContainers();

    void OnCreated() override;
    void OnEnabled() override;

private:
    struct Switch {
        SettingsToggleContainer& row;
        Setting<bool>& setting;
        void (*apply)(bool) = nullptr; // where nobody listens to the setting
    };

    std::vector<Switch> Switches() const;
    void ShowFullScreen(bool isFull);
};
