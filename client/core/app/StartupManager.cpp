/*
 * Brings the game to a usable start screen and fills it with what the server knows. Start lets one
 * frame pass and calls DoStartup, which announces readiness, shows at most one popup, opens the
 * way for deep links and logs in without waiting for it. LoadStartModel fetches the start data, or
 * takes the cached copy, and spreads it over the models and badges; unread news are counted in a
 * second request. The flags isReady and readySent keep the announcement to a single time.
 */
#include "client/core/StartupManager.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/CacheManager.h"
#include "client/diagnostics/console/DebugConsole.h"
#include "client/menus/about/WhatsNewController.h"
#include "client/menus/consent/GdprNoticeContainer.h"
#include "client/menus/news/NewsDataAdapter.h"
#include "client/menus/news/NewsDataModel.h"
#include "client/menus/news/NewsScreen.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/ui/popups/PopupManager.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"
#include "stage/system/Preferences.h"

Task<> StartupManager::Start()
{
    DebugConsole::Hide();
    bg->SetActive(true);
    // Gives the background a frame to be drawn before the work of DoStartup begins.
    co_await EndOfFrame();
    DoStartup();
}

static Task<> LoginSilently(GameManager&)
{
    const Task<> login = GameManager::GetLoginManager().LoginAsync(true, false);
    co_await login;
    if (SystemManager::IsFirebaseAnalyticsSupported()) GameManager::GetAnalyticsManager().SetFirebaseUserProperties();
}

void StartupManager::DoStartup()
{
    Log::Verbose("[StartupManager] Starting up");
    // The exchange yields the old value: false on the first call, which goes on, and true on later
    // ones, which stop after RefreshState.
    const bool wasReady = std::exchange(isReady, true);
    RefreshState();
    if (wasReady) return;

    // One popup at most: who is asked for a consent misses what is new.
    const auto* const entry = WhatsNewController::TryGetWhatsNewEntry(WhatsNewController::GetData(), false);
    if (SystemManager::IsFirebaseAnalyticsSupported() && !SettingsUtils::HasPrivacyConsentKey())
        TriggerGDPRPopup();
    else if (entry)
        WhatsNewController::ShowWhatsNewPopup(*entry);
    // Hands over a question, not an answer, so the state counts at the moment of asking.
    GameManager::GetDeepLinkManager().Initialize([] { return GameManager::Instance()->ShouldAllowDeeplinks(); });
    LoginSilently(*GameManager::Instance());
}

// Without a stored date the present server time is sent; one that cannot be parsed becomes a
// default DateTime.
static DateTime LastSeenNews()
{
    if (!Preferences::Has(NewsScreen::LAST_SEEN_KEY)) return Clock::ServerNow();
    return DateTime::Parse(Preferences::GetText(NewsScreen::LAST_SEEN_KEY)).value_or(DateTime());
}

static Task<> CountUnreadNews(GameManager&)
{
    const bool success = co_await NewsDataModel::FetchNews();
    StartupManager::OnNewsLoaded(success, NewsDataModel::Adapter());
}

/// Without what will have changed by the time that it is read.
static void KeepStartModel(StartViewModel model)
{
    // The model is a copy, so the caller's counts survive. A start from the cache finds zero
    // unseen news and so skips the request for them.
    model.UnseenNewsItemCount = model.ActionableGamesCount = 0;
    model.LastSeenWeeklyChallengeDate = model.LastWeeklyChallengeEntryDate = std::nullopt;
    CacheManager::CacheStartupData(model);
}

// Returns whether the server answered, so a start from the cache gives false even though a model
// was applied.
Task<bool> StartupManager::LoadStartModel()
{
    const StartBindingModel request{LastSeenNews()};
    const ServerResponse<StartViewModel> response = co_await QuennoriaBackendAdapter::Instance().GetStartViewModel(request);
    if (!response.Success)
        Log::Warning("[StartupManager] Failed fetch to StartViewModel: {0}, try use cached version instead",
                     response.ErrorMessage.value_or(""));
    const std::optional<StartViewModel> model = response.Success ? response.Data : CacheManager::GetCachedStartupData();
    if (!model)
        Log::Warning("[StartupManager] Failed to fetch startViewModel, and no data in cache.");
    else
        try {
            ApplyStartModel(*model);
            // Kept after it has been applied, so a model that makes ApplyStartModel throw never
            // reaches the cache.
            if (response.Success) KeepStartModel(*model);
        } catch (const std::exception& error) {
            Log::Warning("[StartupManager] Failed fetch to StartViewModel: {0}", error);
        }
    RefreshState();
    co_return response.Success;
}

void StartupManager::ApplyStartModel(const StartViewModel& model)
{
    Log::Verbose("[StartupManager] StartModel loaded");
    GameManager::GetWeeklyChallengeModel().SetStartupData(model);
    GameManager::SetActionableGamesCount(model.ActionableGamesCount);
    // Must be set before CountUnreadNews starts, because OnNewsLoaded reads it back.
    GameManager::SetUnreadNewsCountUnfiltered(model.UnseenNewsItemCount);
    if (model.UnseenNewsItemCount > 0) CountUnreadNews(*GameManager::Instance());
    GameEvents::OnRefreshBadges.Raise();
}

void StartupManager::TriggerGDPRPopup()
{
    GameManager::GetAnalyticsManager().SendEvent("permissions_popup_view");
    GdprNoticeContainer::SetupGDPRPopup(PopupManager::GetBasicPopup()).Show();
}

void StartupManager::OnNewsLoaded(bool success, const NewsDataAdapter& newsAdapter)
{
    if (!success) return;
    // Read before it is reset below. With 5 unfiltered and 2 left by the filter, 0 and 2 are
    // stored and the badges refresh; a failed fetch leaves the 5 standing.
    const int32_t count = newsAdapter.CountFilteredNumberOfUnreadNews(GameManager::UnreadNewsCountUnfiltered());
    GameManager::SetUnreadNewsCountUnfiltered(0);
    GameManager::SetUnreadNewsCount(count);
    if (count > 0) GameEvents::OnRefreshBadges.Raise();
}

void StartupManager::RefreshState()
{
    // The order matters: readySent is not touched until isReady holds, so an early call does not
    // use up the one event.
    if (isReady && !std::exchange(readySent, true)) GameEvents::OnStartupDone.Raise();
}

void StartupManager::OnQuitGameClicked() { Stage::Quit(); }
