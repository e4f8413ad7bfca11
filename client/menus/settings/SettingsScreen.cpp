/*
 * Builds the rows of the settings once, in Init, and carries choices into SettingsUtils. Volume
 * and scale are stored as soon as they change, while a language is only marked as due and taken
 * once its list has come to rest, or at once if the list is pressed or the screen is hidden. Show
 * builds the rows first if need be, then adapts them to the platform and the screen. Language and
 * scale change the height of rows, so both end by scrolling the row in use back into view.
 */
#include "client/menus/settings/SettingsScreen.h"

#include "base/Log.h"
#include "client/assets/audio/AudioManager.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/core/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/lists/UICollapsableContainer.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UICanvasScalerHelper.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/canvas/controls/Focus.h"
#include "stage/canvas/controls/Scroller.h"
#include "stage/canvas/layout/Row.h"
#include "stage/canvas/layout/Sizes.h"
#include "stage/core/Template.h"
#include "stage/core/Waits.h"

#include <algorithm>
#include <cmath>

namespace {

/// Whether the mixer is turned as the settings say.
void CheckAudioLevels()
{
    // The three switches become 1 or 0 here, so they can go through the same logarithmic
    // conversion as the volume.
    const std::pair<std::string, float> shares[] = {{"MasterVolume", SettingsUtils::Volume.Get()},
                                                    {"MusicVolume", AudioManager::ShouldPlayTribeMusic()},
                                                    {"SFXVolume", AudioManager::ShouldPlaySoundEffects()},
                                                    {"AmbienceVolume", AudioManager::ShouldPlayAmbience()}};
    bool isAsSet = true;
    AnalyticsParameters levels;
    for (const auto& [name, share] : shares) {
        const float level = AudioManager::GetMixerFloat(name), expected = AudioManager::GetLogarithmicValue(share, name);
        // The levels are computed floats, so they are compared with a tolerance instead of for
        // equality.
        isAsSet &= std::abs(level - expected) <= 0.00001f;
        // Both numbers are gathered for each of the channels, also the matching ones, so that the
        // event shows the whole mixer even if a single level is off.
        levels.emplace_back(name + "Mixer", level);
        levels.emplace_back(name + "Settings", expected);
    }
    if (isAsSet) return;
    Log::Warning("Found audio volume discrepancy");
    GameManager::GetAnalyticsManager().SendEvent("AudioSettingsDiscrepancy", levels);
}

} // namespace

void SettingsScreen::Init()
{
    // Without the slider volumeSlider stays null; ShowVolume is reached only from the slider's own
    // creation and callback, so code elsewhere must check it first.
    if (!SystemManager::IsSwitch()) CreateVolumeSlider();
    CreateToggleContainer();
    CreateAdvancedSettings();
    UIScreenBase::Init();
}

void SettingsScreen::Show(bool instant)
{
    if (!Initialized) Init(); // a link may lead here before the menu is ready
    CheckAudioLevels();
    if (screenType == Screens::Settings) StartSceneBg::SetBright(false);
    SetCurrentSelectable(nullptr);
    UIScreenBase::Show(instant);
    // From here on the rows made by Init are used, which is why it has to run before.
    settingsToggleGroup->ShowGraphicsSettings(!SystemManager::IsMobile());
    scaleSelector->object.SetActive(UICanvasScalerHelper::DoStepsDiffer());
    object.Below<ScrollingColumn>().front()->ScrollToTop();
}

void SettingsScreen::Hide(bool instant)
{
    // A language still within its waiting time is stored now, before the screen goes.
    SettleChoices();
    UIScreenBase::Hide(instant);
}

// ---- Volume and switches

void SettingsScreen::CreateVolumeSlider()
{
    volumeSlider = volumeSliderPrefab->Make(container->object).Get<SettingsSliderContainer>();
    // Setting the value calls nobody, so building the screen does not write the setting back, and
    // the header has to be filled by the separate ShowVolume below.
    volumeSlider->SetSliderValue(SettingsUtils::Volume.Get());
    volumeSlider->SliderValueChangedCallback = [this](float value) { OnVolumeChanged(value); };
    ShowVolume(SettingsUtils::Volume.Get());
}

void SettingsScreen::ShowVolume(float value)
{
    // Step 7 of 20 is 0.35 and shows as 35. It is rounded, not cut off, as the product of floats
    // may lie just below the whole number.
    volumeSlider->header->SetKey("settings.volume", {Format("{0}", std::lrint(value * 100))});
}

void SettingsScreen::OnVolumeChanged(float value)
{
    ShowVolume(value);
    SettingsUtils::Volume.Set(value);
}

void SettingsScreen::CreateToggleContainer()
{
    settingsToggleGroup = toggleGrouprPrefab->Make(container->object).Get<SettingsToggleGroup>();
    omnicursorDefaultAffix = &settingsToggleGroup->soundEffectsContainer->button->rectTransform();
}

// ---- Language and size

void SettingsScreen::CreateAdvancedSettings()
{
    UICollapsableContainer& section = *collapsableContainerPrefab->Make(container->object).Get<UICollapsableContainer>();
    CreateLanguageList(section.GetContentRectTransform());
    CreateScaleSetting(section.GetContentRectTransform());
    section.SetCollapsed(true); // open: who cannot read English has to find the language
}

UIHorizontalList& SettingsScreen::CreateList(Box& parent, std::string name, std::string headerKey) const
{
    UIHorizontalList& list = *horizontalListPrefab->Make(parent.object).Get<UIHorizontalList>();
    list.object.name = std::move(name);
    list.SetUpdateScrollerOnHighlight(true);
    list.SetHeaderKey(std::move(headerKey));
    return list;
}

void SettingsScreen::CreateLanguageList(Box& parent)
{
    // The automatic entry comes first, and labels are added in the same order, so an index of the
    // list is also an index into languages.
    languages = {Localization::AUTO_LANGUAGE};
    Localization::AppendLanguagesToList(languages);
    std::vector<std::string> labels;
    int selected = 0;
    for (const Languages& language : languages) {
        // The count of labels so far is the index of this language: with two before it, 2. A
        // stored code that is not in the list leaves 0, the automatic entry.
        if (language.code == SettingsUtils::Language.Get()) selected = static_cast<int>(labels.size());
        labels.push_back(language.label);
    }
    languageSelector = &CreateList(parent, "Language", "settings.language");
    languageSelector->SetData(std::move(labels), {}, selected, false);
    languageSelector->Items().front()->SetKey("settings.scale.auto");
    // Attached after SetData, so that filling the list and preselecting an entry cannot store a
    // language meanwhile.
    languageSelector->IndexSelectedCallback = [this](int index) { LanguageChangedCallback(index); };
}

/// Who looks for a language by steps or drags passes others on the way.
void SettingsScreen::LanguageChangedCallback(int index)
{
    if (index < 0 || index >= std::ssize(languages)) return Log::Error("index {0} has no id", index);
    UINavigationManager::Select(languageSelector->GetCurrentSelectable());
    // Remembers the choice until it is taken, so that Hide can still store it if the wait has not
    // ended.
    isLanguageDue = true;
    if (languageSelector->IsPressed()) return TakeLanguage();
    WaitForRest();
}

void SettingsScreen::WaitForRest()
{
    constexpr float REST_SECONDS = 1.5f;
    // No index is carried along: TakeLanguage reads the selected one when the wait is over, so
    // entries passed on the way are not stored. While a popup shows, the wait starts again for
    // another 1.5 seconds; while the list moves it ends, but the choice stays due.
    languageRest = After(*this, REST_SECONDS, [this] {
        if (languageSelector->IsMoving()) return;                      // it will come to rest anew
        PopupManager::PopupShowing() ? WaitForRest() : TakeLanguage(); // a popup is written once, and in one language
    });
}

void SettingsScreen::SettleChoices()
{
    // The movements are ended first, so that a selection this brings about is still seen by the
    // test below. The lists are null if the screen was never built.
    for (const Ref<UIHorizontalList>& list : {languageSelector, scaleSelector})
        if (list) FinishTweens(*list);
    if (isLanguageDue) TakeLanguage();
}

void SettingsScreen::TakeLanguage()
{
    // Timer and flag are cleared together, so neither the wait nor Hide takes the same choice a
    // second time.
    languageRest.Stop();
    isLanguageDue = false;
    SettingsUtils::Language.Set(languages[static_cast<size_t>(languageSelector->SelectedIndex())].code);
    // During the wait the player may have moved on to another row. That one is kept in view if it
    // belongs to this screen, otherwise the language list.
    const Control* const focused = Focus::Selected();
    KeepInView(focused && focused->object.IsBelow(container->object) ? *focused->object.Get<Box>()
                                                                     : languageSelector->rectTransform());
}

void SettingsScreen::CreateScaleSetting(Box& parent)
{
    std::vector<std::string> labels{"settings.scale.auto"};
    std::vector<int> ids{-1};
    for (const ScreenLimitData& step : UICanvasScalerHelper::GetScreenLimitData()) {
        labels.push_back(step.localizationKey);
        // Counts on from the automatic entry's -1: three steps give the ids -1, 0, 1, 2, which are
        // indices into the limit data.
        ids.push_back(ids.back() + 1);
    }
    scaleSelector = &CreateList(parent, "Scale", "settings.scale");
    // The automatic entry shifts the steps by one, hence the + 1: the limit with index 0 stands at
    // index 1 of the list.
    scaleSelector->SetData(std::move(labels), std::move(ids),
                           UICanvasScalerHelper::GetIndexForLimit(SettingsUtils::ScaleLimit.Get()) + 1);
    scaleSelector->IndexSelectedCallback = [this](int index) { OnScaleSettingChanged(index); };
}

void SettingsScreen::OnScaleSettingChanged(int index)
{
    const std::optional<int> id = scaleSelector->GetIdForIndex(index);
    if (!id) return Log::Error("index {0} has no id", index);
    // Stores the limit itself, not its index: list index 2 has id 1 and gives the second step's
    // limit, while the automatic entry stores -1.
    SettingsUtils::ScaleLimit.Set(*id < 0 ? -1 : UICanvasScalerHelper::GetScreenLimitData().at(static_cast<size_t>(*id)).limit);
    KeepInView(scaleSelector->rectTransform());
}

/// All rows above it have another height by the end of the next frame.
Routine SettingsScreen::KeepInView(Ref<Box> row)
{
    // The row comes as a Ref by value because it is used only after these frames, when the caller
    // has long returned.
    co_await NextFrame();
    co_await NextFrame();
    container->object.Above<Scroller>()->BringIntoView(*row);
}

// ---- Further rows

static Object& MakeBoxBelow(Box& parent, std::string name)
{
    // Hands back the object instead of the Box, so that callers can add their layout component
    // beside it.
    return Object::Make(std::move(name), &parent.object).Add<Box>().object;
}

Sizes& SettingsScreen::CreateVerticalSpacer(float height, Box& parent)
{
    Sizes& spacer = MakeBoxBelow(parent, "Spacer").Add<Sizes>();
    spacer.SetMin({-1, height});
    return spacer;
}

Row& SettingsScreen::CreateHorizontalLayoutGroup(float spacing, Box& parent)
{
    Row& row = MakeBoxBelow(parent, "Row").Add<Row>();
    row.align = Align::Upper;
    row.SetSpacing(spacing);
    return row;
}

SettingsToggleContainer& SettingsScreen::CreateSettingsButtonContainer(std::string localizationKey, bool currentValue,
                                                                       std::function<void(bool)> callback, Box& parent)
{
    SettingsToggleContainer& row = *toggleContainerPrefab->Make(parent.object).Get<SettingsToggleContainer>();
    row.header->SetKey(std::move(localizationKey));
    // The path is used unchecked, so the toggle template must keep this child.
    row.object.Find("Texts/Hint")->SetActive(false);
    // Set before the callback is added: the switch tells its listeners even if nothing changes,
    // and building the row would otherwise count as a choice.
    row.SetValue(currentValue);
    row.button->OnValueChanged.Add(*this, std::move(callback));
    return row;
}
