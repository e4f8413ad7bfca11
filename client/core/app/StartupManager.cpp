#include "client/core/app/StartupManager.h"

#include "base/Log.h"
#include "client/core/events/GameEvents.h"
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
    isReady = true;
    RefreshState();
}

void StartupManager::RefreshState()
{
    if (isReady && !std::exchange(readySent, true)) GameEvents::OnStartupDone.Raise();
}

void StartupManager::OnQuitGameClicked() { Stage::Quit(); }
