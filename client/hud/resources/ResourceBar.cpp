/*
 * Keeps the bar's numbers in step with the game by listening to events instead of asking in each
 * frame. The listeners for match start and screen changes last from Init to DeInit, those for
 * resources, turns and summaries only while the bar is enabled. Score, stars and turns are written
 * as soon as an event comes in; the income is only marked as stale then and computed in
 * LateUpdate.
 */
#include "client/hud/resources/ResourceBar.h"

#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/hud/resources/TurnTimerContainer.h"
#include "client/session/ClientBase.h"
#include "client/ui/screens/UIConstants.h"
#include "logic/model/GameState.h"
#include "logic/queries/ResourceDataUtils.h"
#include "stage/canvas/Group.h"

void ResourceBar::Init()
{
    if (Initialized) return;
    Kind::Init();
    instance = this;
    // These three are heard even while the object is inactive, as OnMatchStart is what activates
    // it; the listeners in heard are gone at such a time.
    GameEvents::OnMatchStart.Add(*this, &ResourceBar::OnMatchStart);
    GameEvents::OnMatchResumed.Add(*this, &ResourceBar::OnMatchStart);
    UIEvents::OnScreenOpen.Add(*this, &ResourceBar::OnScreenOpen);
}

void ResourceBar::DeInit()
{
    Kind::DeInit();
    GameEvents::OnMatchStart.Remove(*this, &ResourceBar::OnMatchStart);
    GameEvents::OnMatchResumed.Remove(*this, &ResourceBar::OnMatchStart);
    UIEvents::OnScreenOpen.Remove(*this, &ResourceBar::OnScreenOpen);
}

void ResourceBar::OnMatchStart()
{
    object.SetActive(true);
    RefreshTimer();
}

void ResourceBar::OnScreenOpen(Screens screen)
{
    const bool isSeen = screen == Screens::Hud || screen == Screens::TechTree; // the others have their title there
    // Hidden by its alpha, the bar stays active, so its listeners go on and the numbers are
    // current when it is seen again.
    canvasGroup->SetAlpha(isSeen ? 1 : 0);
    canvasGroup->SetCatchesPointer(isSeen);
}

void ResourceBar::OnEnabled()
{
    heard.push_back(BackendEvents::OnGameSummariesUpdated.Add(*this, [this] { RefreshTimer(); }));
    heard.push_back(ResourceEvents::OnResourceChanged.Add(*this, [this](uint8_t playerId) { OnResourceChanged(playerId); }));
    heard.push_back(ResourceEvents::OnIncomeChanged.Add(*this, [this](uint8_t playerId) { OnIncomeChanged(playerId); }));
    for (Event<>* const event : {&GameEvents::OnTurnEnded, &GameEvents::OnTurnStarted, &GameEvents::OnFinishedProcessing})
        heard.push_back(event->Add(*this, [this] { RefreshTurns(); }));
    RefreshTimer();
    // Changes that came while the bar was disabled were not heard, so the numbers are read anew;
    // this also marks the income as stale.
    if (const PlayerState* const local = GameManager::LocalPlayer()) OnResourceChanged(local->Id);
}

static bool IsShownInBar(uint8_t playerId) { return GameManager::LocalPlayer() && GameManager::LocalPlayer()->Id == playerId; }

void ResourceBar::OnResourceChanged(uint8_t playerId)
{
    // Stands before the check, so that the turn is written for a change of any player's wallet.
    RefreshTurns();
    if (!IsShownInBar(playerId)) return;
    const ClientBase* const client = GameManager::Client();
    scoreContainer->SetScore(ResourceManager::LocalPlayerScore(), client ? client->GetBestScoreForCurrentTurn() : -1);
    currencyContainer->SetCurrency(ResourceManager::LocalPlayerCurrency());
    isIncomeStale = true;
}

// Or-ed, so that an event for another player does not cancel a refresh that is still due.
void ResourceBar::OnIncomeChanged(uint8_t playerId) { isIncomeStale |= IsShownInBar(playerId); }

void ResourceBar::LateUpdate()
{
    // However many changes a frame brings, the walk over the map is made once.
    if (std::exchange(isIncomeStale, false)) RefreshIncome();
}

void ResourceBar::RefreshIncome()
{
    const PlayerState* const local = GameManager::LocalPlayer();
    if (!local) return;
    ++incomeCount;
    currencyContainer->SetIncome(
        static_cast<float>(ResourceDataUtils::CalculateIncomeFor(*GameManager::GetGameState(), local->Id)));
}

void ResourceBar::RefreshTurns()
{
    if (const GameState* const state = GameManager::GetGameState())
        turnsContainer->SetTurns(static_cast<int32_t>(state->CurrentTurn), state->Settings.rules.TurnLimit);
}

void ResourceBar::RefreshTimer()
{
    const GameState* const state = GameManager::GetGameState();
    ClientBase* const client = GameManager::Client();
    turnTimerContainer->object.SetActive(state && state->Settings.LiveGamePreset && client && !client->IsSpectating());
}
