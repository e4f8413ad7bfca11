/*
 * Tells a script or test whether the game has come to rest, and if not, what it is busy with.
 * WhatIsUnderWay goes through the causes from the boot down to the camera and names the first that
 * holds. It asks WhatAsksThePerson on the way, so a question to the person ends the search before
 * the session is looked at.
 */
#include "tools/match/prepared/Idle.h"

#include "client/core/GameManager.h"
#include "client/core/StartupManager.h"
#include "client/mapview/CameraController.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "stage/core/Stage.h"

ISelectableContainer* WhatAsksThePerson()
{
    if (PopupBase* const popup = PopupManager::GetCurrentPopup()) return popup;
    const bool isHandedOver = UIManager::Exists() && UIManager::Instance->CurrentScreen() == Screens::HotSeatOverlay;
    UIScreenBase* const curtain = isHandedOver ? UIManager::Instance->GetCurrentScreen() : nullptr;
    return curtain && curtain->GetDefaultSelectableOrFallback() ? curtain : nullptr; // not while it closes, or a computer moves
}

// The current popup is fetched anew each round, so one that appears while another closes is hidden
// too.
void DismissAll()
{
    while (PopupBase* const popup = PopupManager::GetCurrentPopup()) popup->Hide();
}

std::string_view WhatIsUnderWay()
{
    const GameManager* const manager = GameManager::Instance();
    if (!manager || !StartupManager::IsReady()) return "the boot";
    if (manager->IsLoadingGame()) return "the opening of a match";
    if (Stage::Scene() == GameManager::LEVEL_SCENE && !manager->IsLevelLoaded()) return "the menu";
    if (UIBlackFader::IsShowing()) return "the curtain";
    if (const PopupBase* const popup = PopupManager::GetCurrentPopup(); popup && !popup->TakesPresses()) return "a popup";
    if (PopupManager::HasJustInterrupted()) return "a popup that has just gone";
    // A question outranks all that follows: with a popup that takes presses the answer is empty,
    // even while the server or the pump is busy.
    if (WhatAsksThePerson()) return {};
    if (GameManager::GetDeepLinkManager().IsProcessing()) return "a link";
    if (!manager->IsLevelLoaded()) return {};

    const ClientBase& session = *GameManager::Client();
    const ClientActionManager* const pump = session.ActionManager();
    if (!pump || session.IsSessionEnded()) return {};
    // A curtain that asks somebody has ended the search above, so one that is still on here is not
    // waiting for an answer.
    if (const UIScreenBase* const curtain = UIManager::Instance->GetScreen(Screens::HotSeatOverlay); curtain && curtain->IsOn())
        return "the hand-over";
    if (pump->IsSimulating()) return "a seek";
    if (session.IsWaitingForServer()) return "the server";
    if (pump->IsProcessing()) return "the pump";
    if (GameManager::IsBotToMove()) return "a computer player";
    if (const CameraController* const camera = CameraController::Instance(); camera && !camera->IsStanding()) return "the camera";
    return {};
}
