/*
 * Ties switch rows to stored boolean settings through one table that pairs each row with its
 * setting and, for two of them, a function to call. Creation walks the table to listen to the
 * rows, and enabling walks it again to show the stored values. A change by the player is stored
 * first and then applied.
 */
#include "client/menus/settings/SettingsToggleGroup.h"

#include "client/core/events/SystemEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/platform/GraphicsUtils.h"
#include "stage/draw/Window.h"

std::vector<SettingsToggleGroup::Switch> SettingsToggleGroup::Switches() const
{
    return {
        {*soundEffectsContainer, SettingsUtils::SoundEffects},
        {*ambienceContainer, SettingsUtils::Ambience},
        {*tribeMusicContainer, SettingsUtils::TribeMusic},
        {*suggestionsContainer, SettingsUtils::Suggestions},
        {*infoOnBuidContainer, SettingsUtils::InfoOnBuild},
        {*confirmTurnContainer, SettingsUtils::ConfirmTurn},
        {*sharedFogContainer, SettingsUtils::ReplaySharedFog},
        {*enableFogContainer, SettingsUtils::ReplayEnableFog},
        {*enableAutoFocusContainer, SettingsUtils::ReplayEnableAutoFocus},
        {*antiAliasContainer, SettingsUtils::UseAntiAliasing, &GraphicsUtils::SetMSAAEnabled},
        {*fullscreenContainer, SettingsUtils::FullScreen, &Window::SetFullScreen},
    };
}

void SettingsToggleGroup::OnCreated()
{
    // The handler copies its entry, because the table is a temporary that is gone after this loop.
    for (const Switch& one : Switches())
        one.row.button->OnValueChanged.Add(*this, [one](bool value) {
            if (value == one.setting.Get()) return; // a toggle also tells what it is only shown
            // Stored before it is applied, so that a fullscreen event coming back from the window
            // finds the same value and ends at the check above.
            one.setting.Set(value);
            if (one.apply) one.apply(value);
        });
    SystemEvents::OnFullscreenChanged.Add(*this, &SettingsToggleGroup::ShowFullScreen);
}

void SettingsToggleGroup::OnEnabled()
{
    // Resets what a caller chose earlier; the gameplay block is left as it was.
    ShowGraphicsSettings(false);
    ShowReplaySettings(SystemManager::IsOnlineMultiplayerSupported());
    SetupContainers();
}

void SettingsToggleGroup::SetupContainers()
{
    for (const Switch& one : Switches()) one.row.SetValue(one.setting.Get());
}

/// The desktop has keys of its own for that.
void SettingsToggleGroup::ShowFullScreen(bool isFull) { fullscreenContainer->SetValue(isFull); }

// Heading and rows are separate objects, so both have to change or a heading would stand alone.
static void ShowBlock(Object& heading, Object& rows, bool show)
{
    heading.SetActive(show);
    rows.SetActive(show);
}

void SettingsToggleGroup::ShowGraphicsSettings(bool show) { ShowBlock(*graphicsDivider, *graphicsSettingsList, show); }
void SettingsToggleGroup::ShowGameplaySettings(bool show) { ShowBlock(*gameplayDivider, *gameplaySettingsList, show); }
void SettingsToggleGroup::ShowReplaySettings(bool show) { ShowBlock(*replayDivider, *replaySettingsList, show); }
