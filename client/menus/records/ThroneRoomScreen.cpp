/*
 * Shows the player's alias, games played and best results per tribe, read anew from the stored
 * records at each Show. Refresh rebuilds the lists from scratch: old rows are destroyed, new ones
 * made from the row template, and the parts around an empty list are hidden. A change of the
 * privacy consent refreshes the screen while it is open, because without consent the records may
 * be withheld. A reset goes through a popup first, then clears the records and fills the lists
 * again.
 */
#include "client/menus/records/ThroneRoomScreen.h"

#include "client/assets/backdrops/StartSceneBg.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/CacheManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/input/InputManager.h"
#include "client/menus/stats/rows/StatsRowController.h"
#include "client/online/records/ScoreManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/popups/BasicPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "stage/core/Template.h"

#include <algorithm>

namespace {

struct TribeAndInteger {
    TribeData::Type tribe;
    int32_t integerValue;
};

/// The highest first; equal ones in the order of the rules.
std::vector<TribeAndInteger> ListRecords(bool (*tryGet)(TribeData::Type, int32_t&))
{
    // A tribe without a record gets no row. The sort is stable, so with 300, 500, 300 the 500
    // comes first and the two 300s keep their order.
    std::vector<TribeAndInteger> records;
    // Where analytics are supported, records count as absent until the player consents, even if
    // some are stored.
    if (SystemManager::IsFirebaseAnalyticsSupported() && !SettingsUtils::PrivacyConsent.Get()) return records;
    for (const TribeData::Type tribe : QuennoriaDataManager::GetLatestGameLogicData()->GetAllTribeTypes())
        if (int32_t value; tryGet(tribe, value)) records.push_back({tribe, value});
    std::ranges::stable_sort(records, std::greater(), &TribeAndInteger::integerValue);
    return records;
}

void ClearRows(Object& list)
{
    for (Object* const row : list.Children()) row->Destroy();
}

} // namespace

void ThroneRoomScreen::Show(bool instant)
{
    StartSceneBg::SetBright(false);
    serverConsentNotice->SetActive(SystemManager::ShouldRequireServerConsent());
    // Must be set before Refresh, because FillRecords reads whether this notice is active to
    // choose the text for an empty screen.
    gdprNotice->SetActive(SystemManager::IsFirebaseAnalyticsSupported());
    UIScreenBase::Show(instant);
    Refresh();
}

void ThroneRoomScreen::SubscribeButtonsEvents()
{
    UIScreenBase::SubscribeButtonsEvents();
    resetButton->OnClickedSignal.Add(*this, &ThroneRoomScreen::AskToReset);
    SettingsEvents::OnSettingsUpdated.Add(*this, &ThroneRoomScreen::OnSettingsUpdated);
}

void ThroneRoomScreen::UnsubscribeButtonsEvents()
{
    UIScreenBase::UnsubscribeButtonsEvents();
    resetButton->OnClickedSignal.Remove(*this, &ThroneRoomScreen::AskToReset);
    SettingsEvents::OnSettingsUpdated.Remove(*this, &ThroneRoomScreen::OnSettingsUpdated);
}

void ThroneRoomScreen::OnSettingsUpdated(SettingsType type)
{
    // Of all settings, only this one decides whether ListRecords gives anything.
    if (type == SettingsType::PrivacyConsent) Refresh();
}

// ---- Its rows

void ThroneRoomScreen::Refresh()
{
    FillPlayerInfo();
    // The button sits in a row of its own, so its parent is switched, and the row goes away when
    // there is nothing to reset.
    resetButton->object.Parent()->SetActive(FillRecords());
}

StatsRowView& ThroneRoomScreen::AddRow(Object& list) const
{
    StatsRowView& row = *statsRowPrefab->Make(list).Get<StatsRowView>();
    row.Init();
    return row;
}

void ThroneRoomScreen::FillPlayerInfo()
{
    ClearRows(*playerInfoList);
    StatsRowController::LayoutLabelAndText(AddRow(*playerInfoList), Localization::Get("throne.alias"), AccountManager::Alias(),
                                           false);
    StatsRowController::LayoutLabelAndScore(AddRow(*playerInfoList), Localization::Get("throne.played"),
                                            static_cast<float>(CacheManager::GetCachedNumSingleplayerGames()), false);
    // The alias row comes first and is there even without records, so the selection has a place to
    // start.
    SetDefaultSelectable(playerInfoList->Children().front()->Get<Control>());
}

bool ThroneRoomScreen::FillRecords()
{
    const std::vector<TribeAndInteger> scores = ListRecords(&ScoreManager::TryGetTribeScore);
    ClearRows(*scoreList);
    for (const auto [tribe, score] : scores)
        StatsRowController::LayoutTribeAndScore(AddRow(*scoreList), tribe, SkinType::Default, static_cast<float>(score), false);
    // Headings and the like would stand over nothing, so they vanish with the last row.
    for (const Ref<Object>& part : scoreRelatedObjects) part->SetActive(!scores.empty());

    const std::vector<TribeAndInteger> ratings = ListRecords(&ScoreManager::TryGetTribeRating);
    ClearRows(*ratingsList);
    for (const auto [tribe, rating] : ratings)
        StatsRowController::LayoutTribeAndText(AddRow(*ratingsList), tribe, SkinType::Default,
                                               LocalizationUtils::FormatPercent(rating), false);
    for (const Ref<Object>& part : ratingRelatedObjects) part->SetActive(!ratings.empty());

    const bool hasRecords = !scores.empty() || !ratings.empty();
    // Records held back for want of consent get another text than records that were never made.
    const bool waitsForConsent = gdprNotice->IsActive() && !SettingsUtils::PrivacyConsent.Get();
    if (hasRecords)
        emptyNotice->Hide();
    else if (waitsForConsent)
        emptyNotice->ShowEmpty("throne.closed", "throne.closed.hint");
    else
        emptyNotice->ShowEmpty("throne.empty", "throne.empty.hint");
    return hasRecords;
}

// ---- Beginning anew

void ThroneRoomScreen::AskToReset()
{
    const PopupButtonData yes(
        "buttons.ok", PopupButtonData::States::Selected, [this] { Reset(); }, -1, true, ColorConstants::redButtonColorStates);
    PopupManager::GetBasicPopup(
        {Localization::Get("throne.resetwarning.title"), Localization::Get("throne.resetwarning"), {{"buttons.back"}, yes}})
        .Show(InputManager::GetInputPosition());
}

Task<> ThroneRoomScreen::Reset()
{
    const bool isCleared = co_await ScoreManager::ClearScoresAndRatings();
    // After a failure the rows stay as they are, and no success is announced.
    if (!isCleared) co_return;
    FillRecords();
    NotificationManager::Notify(Localization::Get("throne.reset.complete"), Localization::Get("throne.reset"));
}
