#include "client/core/app/StartupManager.h"

#include "base/Log.h"
#include "client/core/app/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/menus/about/WhatsNewController.h"
#include "client/menus/consent/GdprNoticeContainer.h"
#include "client/menus/news/NewsDataAdapter.h"
#include "client/ui/popups/PopupManager.h"
#include "stage/core/Stage.h"
#include "stage/core/Waits.h"

Task<> StartupManager::Start()
{
    bg->SetActive(true);
    co_await EndOfFrame();
    DoStartup();
}

void StartupManager::DoStartup()
{
    Log::Verbose("[StartupManager] Starting up");
    const bool wasReady = std::exchange(isReady, true);
    RefreshState();
    if (wasReady) return;

    // One popup at most: who is asked for a consent misses what is new.
    const auto* const entry = WhatsNewController::TryGetWhatsNewEntry(WhatsNewController::GetData(), false);
    if (SystemManager::IsFirebaseAnalyticsSupported() && !SettingsUtils::HasPrivacyConsentKey())
        TriggerGDPRPopup();
    else if (entry)
        WhatsNewController::ShowWhatsNewPopup(*entry);
}

void StartupManager::TriggerGDPRPopup() { GdprNoticeContainer::SetupGDPRPopup(PopupManager::GetBasicPopup()).Show(); }

void StartupManager::OnNewsLoaded(bool success, const NewsDataAdapter& newsAdapter)
{
    if (!success) return;
    const int32_t count = newsAdapter.CountFilteredNumberOfUnreadNews(GameManager::UnreadNewsCountUnfiltered());
    GameManager::SetUnreadNewsCountUnfiltered(0);
    GameManager::SetUnreadNewsCount(count);
    if (count > 0) GameEvents::OnRefreshBadges.Raise();
}

void StartupManager::RefreshState()
{
    if (isReady && !std::exchange(readySent, true)) GameEvents::OnStartupDone.Raise();
}

void StartupManager::OnQuitGameClicked() { Stage::Quit(); }
