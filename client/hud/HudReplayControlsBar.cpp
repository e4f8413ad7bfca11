#include "client/hud/HudReplayControlsBar.h"

#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/ResourceEvents.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "logic/model/GameState.h"

void HudReplayControlsBar::OnEnabled()
{
    skipReplayButton->OnClickedSignal.Add(*this, &HudReplayControlsBar::OnSkipReplay);
    for (Event<>* const event : {&GameEvents::OnRecapStarted, &GameEvents::OnRecapEnded, &GameEvents::OnCommandExecuted})
        heard.push_back(event->Add(*this, [this] { RefreshComponents(); }));
    RefreshComponents();
    buttonFade.Finish();
}

void HudReplayControlsBar::RefreshComponents()
{
    const ClientBase* const client = GameManager::Client();
    const bool isOffered = client && client->ActionManager() && client->IsRecap() && !client->IsReplay() &&
                           client->GetGameState()->Settings.gameType != GameType::PassAndPlay && client->GetLastSeenCommand() > 1;
    if (skipReplayButton->object.IsActive() == isOffered) return;
    skipReplayButton->SetActive(isOffered);
    buttonFade.Finish();
    buttonFade = FadeTo(*canvasGroup, isOffered ? 1 : 0, 0.2f);
}

/// Ends the recap as if it had been watched. What has come since it began is then shown.
void HudReplayControlsBar::OnSkipReplay()
{
    using Result = ClientActionManager::AbortResult;
    ClientBase* const client = GameManager::Client();
    ClientActionManager* const pump = client ? client->ActionManager() : nullptr;
    if (!pump || client->IsReplay() || pump->IsAborting() || pump->IsSimulating()) return;
    pump->AbortForUpdate([client = Ref(client)](Result result) {
        if (result == Result::Overtaken || !client) return; // another state has come, or the match is being left
        client->HasTargetState() ? client->ActionManager()->OnInterruptCommand()
                                 : client->ResetGameState(StateUpdateReason::StateReset);
        if (const PlayerState* const local = client->GetCurrentLocalPlayer()) ResourceEvents::OnRefreshWallets.Raise(local->Id);
    });
}
