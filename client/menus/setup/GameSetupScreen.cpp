/*
 * Builds one of three row layouts from the type of the settings being edited, then fills and
 * refreshes the rows from those settings. Showing the screen creates empty rows first; the values,
 * texts and focus order come from the same refresh that follows a later choice. A choice goes from
 * the row into the settings, is saved, and comes back to all rows, since one value can change what
 * another row offers. Rows are found by their key in one map, wherever they sit in the layout.
 */
#include "client/menus/setup/GameSetupScreen.h"

#include "base/Log.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/settings/GameSettingsExtensions.h"
#include "client/core/settings/SystemManager.h"
#include "client/input/InputManager.h"
#include "client/menus/setup/GameSetupRows.h"
#include "client/menus/setup/SetupTexts.h"
#include "client/multiplayer/people/profile/AvatarPopups.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/kit/PadWiring.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/lists/UICollapsableContainer.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/OffFocusPath.h"
#include "client/ui/screens/UINavigationManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/GameSettings.h"
#include "stage/core/Template.h"

namespace {

// A reference to the shared settings, not a copy: writing through it edits them in place.
GameSettings& Edited() { return GameManager::PreliminaryGameSettings(); }

// Requirements are checked for an online match alone; the other types pass.
bool CanGoOn(const GameSettings& settings)
{
    return settings.gameType != GameType::Multiplayer || GameManager::CanCreateMultiplayerGame();
}

std::string WhyNotOnline(const GameSettings& settings)
{
    return CanGoOn(settings) ? "" : Localization::Get("gamesettings.online.disabled.info");
}

/// There is one saved match at a time.
std::string WhatIsReplaced(const GameSettings&)
{
    return GameManager::HasSaveGame() ? Localization::Get("gamesettings.info.replace") : "";
}

} // namespace

// ---- Coming and going

void GameSetupScreen::OnEnabled()
{
    // A changed connection can change CanGoOn, and with it the button and the line that explains
    // it. The subscription is dropped when the screen is disabled.
    heardConnection = BackendEvents::OnBackendConnectionChanged.Add(*this, [this](ConnectionChangeEvent) { RefreshInfo(); });
    StartSceneBg::SetBright(false);
}

void GameSetupScreen::Show(bool instant)
{
    UIScreenBase::Show(instant);
    ClearList();
    SetupChoices::Settle(Edited());
    if (Edited().gameType == GameType::SinglePlayer)
        BuildSinglePlayer();
    else if (Edited().gameType == GameType::Matchmaking)
        BuildMatchmaking();
    else
        BuildShared();
    // The layouts have only made rows without values; this fills them, hides those that do not
    // apply, and wires the focus. It has to come before the topmost list is asked for its selected
    // item.
    OnSettingsChanged();
    scrollRect->ScrollToTop();

    // There is a list to find, because every layout adds at least one without a condition.
    UIHorizontalList& topmost = *verticalList->Below<UIHorizontalList>().front();
    topmost.OmnicursorAffixToSelectedItem();
    // A search can be started right away, so the focus begins at the button; the other layouts
    // begin at their first list.
    const bool isSearch = Edited().gameType == GameType::Matchmaking;
    SetCurrentSelectable(isSearch ? continueButtonRow->GetMainSelectable() : topmost.GetCurrentSelectable());
}

/// Every change is saved at once, so nothing is saved here: the settings may be those of another screen by now.
void GameSetupScreen::Hide(bool instant)
{
    // Typing that is cut short still counts. The name goes to the account and not to the settings,
    // so it cannot disturb those of another screen.
    if (nameRow) nameRow->EndEditing();
    UIScreenBase::Hide(instant);
}

void GameSetupScreen::OnButtonUp(Buttons button)
{
    // While the name is being typed, Cancel leaves the field for the control below it instead of
    // leaving the screen. With a popup open, the base class handles the button as usual.
    if (button != Buttons::Cancel || PopupManager::PopupShowing() || !nameRow || !nameRow->IsSelected())
        return UIScreenBase::OnButtonUp(button);
    Control* const below = nameRow->inputField->Next(FocusDirection::Down);
    Log::Verbose("Should escape the name field and select : {0}", below ? below->object.name : "");
    UINavigationManager::Select(below);
}

// ---- The three layouts

void GameSetupScreen::ClearList()
{
    // The references go before the rows do, so that a refresh cannot reach rows of the former
    // layout.
    lists.clear();
    infoRows.clear();
    for (Object* const row : verticalList->Children()) row->Destroy();
}

void GameSetupScreen::BuildSinglePlayer()
{
    const bool isCustom = Edited().baseGameMode == GameMode::Custom;
    // The name can be entered here if the popup lets the player choose it, or if no social login
    // is cached.
    if (UpdateAvatarPopup::ChoosesName() || !QuennoriaBackendAdapter::HasSocialLoginCached()) AddNameRow();
    if (isCustom) {
        AddList(SetupRow::CustomMode);
        AddInfo(&SetupTexts::Mode);
    }
    AddList(SetupRow::Opponents);
    AddList(SetupRow::Difficulty);
    if (isCustom) {
        AddList(SetupRow::MapPreset);
        AddList(SetupRow::MapSize);
    }
    // Info rows belong below what they describe, so the order of these calls is the order on the
    // screen. An empty text hides its row.
    AddInfo(&SetupTexts::SinglePlayer);
    AddInfo(&WhatIsReplaced);
    SetButton("startGameButton", "gamesettings.startgame", &GameSetupScreen::OnStartGameClicked);
}

void GameSetupScreen::BuildMatchmaking()
{
    if (Edited().LiveGamePreset) AddGameNameRow();
    AddList(SetupRow::TimeLimit);
    AddList(SetupRow::Mode);
    AddList(SetupRow::Players);
    AddInfo(&SetupTexts::Matchmaking);
    AddAdvancedSection();
    SetButton("findMatchButton", "gamesettings.findmatch", &GameSetupScreen::OnFindMatchClicked);
}

void GameSetupScreen::BuildShared()
{
    AddGameNameRow();
    // Without online support there is no network to choose, but the info rows are still made and
    // stay hidden while their texts are empty.
    if (SystemManager::IsOnlineMultiplayerSupported()) AddList(SetupRow::Network);
    AddInfo(&SetupTexts::Network);
    AddInfo(&WhyNotOnline);
    AddList(SetupRow::Mode);
    AddList(SetupRow::ScoreLimit);
    AddInfo(&SetupTexts::Mode);
    AddList(SetupRow::MapPreset);
    AddList(SetupRow::MapSize);
    AddInfo(&SetupTexts::MapSize);
    AddList(SetupRow::TimeLimit);
    AddInfo(&SetupTexts::TimeLimit);
    SetButton("continueButton", "gamesettings.continue", &GameSetupScreen::OnContinueClicked);
}

// ---- Their rows

UIHorizontalList* GameSetupScreen::GetList(SetupRow row) const { return lists.contains(row) ? lists.at(row).Get() : nullptr; }

void GameSetupScreen::AddList(SetupRow row, Object* parent)
{
    UIHorizontalList& list = *listPrefab->Make(parent ? parent : verticalList.Get()).Get<UIHorizontalList>();
    const std::string key = SetupChoices::HeaderKey(row);
    // Takes what follows the first dot: "gamesettings.mode" would give "mode". For a key without a
    // dot, find returns npos, adding 1 wraps to 0, and the whole key is used.
    list.object.name = key.substr(key.find('.') + 1);
    list.SetHeaderKey(key);
    // Captures the row's key and not the list, so OnChosen looks up the current list in the map.
    list.IndexSelectedCallback = [this, row](int index) { OnChosen(row, index); };
    lists[row] = list;
}

void GameSetupScreen::AddInfo(Describe describe)
{
    // Only the function is kept; RefreshInfo calls it with the current settings each time.
    infoRows.emplace_back(infoRowPrefab->Make(*verticalList).Get<GameSetupInfoRow>(), describe);
}

void GameSetupScreen::AddNameRow()
{
    nameRow = nameRowPrefab->Make(*verticalList).Get<GameSetupNameRow>();
    nameRow->SetHeaderKey("gamesettings.yourname");
    nameRow->SetName(PlayerDataExtensions::NameOrNone(AccountManager::GetFallbackName()));
    nameRow->inputDoneCallback = [](const std::string& name) {
        Log::Verbose("Name changed: {0}", name);
        AccountManager::SetAlias(name);
    };
}

void GameSetupScreen::AddGameNameRow()
{
    gameNameRow = gameNameRowPrefab->Make(*verticalList).Get<GameSetupGameNameRow>();
    gameNameRow->SetHeaderKey("playerpickerview.name");
    gameNameRow->OnValueChanged = [](const std::string& name) { Edited().gameName = name; };
    // SetGameName just shows the name; it does not call OnValueChanged, so nothing is written
    // back.
    gameNameRow->SetGameName(Edited().gameName);
}

void GameSetupScreen::AddAdvancedSection()
{
    UICollapsableContainer& section = *sectionPrefab->Make(*verticalList).Get<UICollapsableContainer>();
    section.ShowLocalizationKey = "settings.enableadvanced";
    section.HideLocalizationKey = "settings.disableadvanced";
    // These two lie inside the section but share the map with the other lists, so they are
    // refreshed in the same way.
    AddList(SetupRow::MapPreset, &section.GetContentRectTransform().object);
    AddList(SetupRow::MapSize, &section.GetContentRectTransform().object);
    section.SetCollapsed(SetupChoices::HasAdvancedSettings(Edited()));
    // Set after the starting state, so that setting this state cannot clear anything. Opening
    // brings in rows that need wiring; closing drops the choices made in them.
    section.CollapsedStateChangedCallback = [this](bool isOpen) { isOpen ? WireRows() : ClearAdvancedSettings(); };
}

void GameSetupScreen::SetButton(const char* name, const char* key, void (GameSetupScreen::*onClicked)())
{
    UITextButton& button = *continueButtonRow->buttonComp;
    button.object.name = name;
    button.SetKey(key);
    // The same button serves every layout and each Show comes through here; without clearing,
    // handlers would pile up and one click would act several times.
    button.ClearCallbacks();
    button.OnClickedSignal.Add(*this, onClicked);
}

// ---- Changes

void GameSetupScreen::OnChosen(SetupRow row, int index)
{
    const std::optional<int> value = GetList(row)->GetIdForIndex(index);
    // Filling a list can report a selection as well. Taking that for a choice would save and
    // refresh again from within the refresh.
    if (isRefreshing || !value) return;
    SetupChoices::Choose(row, Edited(), *value);
    OnSettingsChanged();
}

void GameSetupScreen::ClearAdvancedSettings()
{
    Edited().mapSize = 0;
    Edited().mapPreset = MapPreset::None;
    OnSettingsChanged();
}

void GameSetupScreen::OnSettingsChanged()
{
    // Values come before info, because showing or hiding lists changes which controls WireRows may
    // link.
    GameSettingsExtensions::SaveToDisk(Edited());
    RefreshValuesFromSettings();
    RefreshInfo();
}

void GameSetupScreen::RefreshValuesFromSettings()
{
    isRefreshing = true;
    // Lowers the flag when the method is left, by whatever way.
    const Token refreshed([this] { isRefreshing = false; });
    for (const auto& [row, list] : lists) {
        const bool applies = SetupChoices::Applies(row, Edited());
        list->object.SetActive(applies);
        if (!applies) continue;
        // The values also serve as the ids that OnChosen reads back, so labels and values must
        // keep the same order. With 0, 5 and 10 offered and 5 shown, the index is 1; choosing
        // index 2 then gives 10.
        const std::vector<int32_t> values = SetupChoices::Offered(row, Edited());
        std::vector<std::string> labels;
        for (const int32_t value : values) labels.push_back(SetupChoices::LabelOf(row, value));
        const auto shown = std::ranges::find(values, SetupChoices::Shown(row, Edited()));
        list->SetData(std::move(labels), values, static_cast<int>(shown - values.begin()), false);
    }
}

void GameSetupScreen::RefreshInfo()
{
    for (const auto& [row, describe] : infoRows) row->SetText(describe(Edited()));
    // Off while requirements are missing or a request of this type is running, which stops a
    // second one.
    continueButtonRow->buttonComp->SetButtonEnabled(CanGoOn(Edited()) && !IsAsking());
    // Last, since the texts above show or hide rows and the button may have changed.
    WireRows();
}

void GameSetupScreen::WireRows()
{
    std::vector<Control*> stops = object.Below<Control>();
    // Leaves out what cannot be used and what lies under an OffFocusPath.
    std::erase_if(stops, [](const Control* stop) { return !stop->interactive || stop->object.Above<OffFocusPath>(); });
    for (size_t i = 0; i < stops.size(); ++i) {
        // Links neighbours in both directions: of A, B and C, B gets A above and C below, while A
        // has nothing above and C nothing below. Setting the ends to null also removes links from
        // an earlier wiring.
        UIUtils::SetSelectOnUp(*stops[i], i > 0 ? stops[i - 1] : nullptr);
        UIUtils::SetSelectOnDown(*stops[i], i + 1 < stops.size() ? stops[i + 1] : nullptr);
    }
}

void GameSetupScreen::FinishEditing()
{
    // Has to run before a button handler reads the settings, or a request could be built from the
    // values before the last change.
    if (nameRow) nameRow->EndEditing();
    for (const auto& [row, list] : lists) FinishTweens(*list);
}
