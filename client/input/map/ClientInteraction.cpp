/*
 * Ties the map's selection to the rest of the client and runs its frame. Enabling plugs the object
 * into the IMapControl seam, through which Plugged() finds it, and adds three event handlers;
 * disabling undoes both. Update lets the shortcuts work even with no map, then notes missed taps
 * before it reads pointer and keys, since a tap handled there may turn into an order that depends
 * on them.
 */
#include "client/input/map/ClientInteraction.h"

#include "client/core/events/GameEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/hud/HudScreen.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/input/InputManager.h"
#include "client/input/QuennoriaInput.h"
#include "client/input/cursor/OmnicursorController.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "logic/model/GameState.h"
#include "stage/draw/Window.h"

IMapControl& ClientInteraction::Plugged() { return Seam<IMapControl>::Get(); }
IMatchView& ClientInteraction::Match() { return Seam<IMatchView>::Get(); }

InteractionBar* ClientInteraction::GetInteractionBar()
{
    const HudScreen* const hud = HudScreen::Current();
    return hud ? hud->GetInteractionBar() : nullptr;
}

void ClientInteraction::LetGo()
{
    ClearSelection();
    ChangeUINavigationType(NavigationType::Mouse);
    // TileToMark prefers the old mark, so with it gone the next player's keys begin at their own
    // start tile, unless the pad's cursor holds another.
    SetMarkedTile(nullptr, false);
    UpdateHover(nullptr);
    QuennoriaInput::Omnicursor().OverrideToPosition(Window::Size() / 2);
}

bool ClientInteraction::IsLocalTurn()
{
    const PlayerState* const local = Match().LocalPlayer();
    // State() is read without a check, so a local player must imply a match.
    return local && Match().State()->CurrentPlayer() == local->Id;
}

void ClientInteraction::Reveal(const Tile* tile, bool shouldAccountForHUD)
{
    if (CameraController* const camera = CameraController::Instance()) camera->RevealTile(tile, shouldAccountForHUD, 1, true);
}

/// A pointer is there already, and the action bar makes the room that it needs.
void ClientInteraction::RevealSelected(const Tile& tile) const
{
    const bool isSteered =
        currentNavigationType == NavigationType::Buttons || QuennoriaInput::Mode() == QuennoriaInput::InputMode::Omnicursor;
    if (isSteered) Reveal(&tile, true);
}

void ClientInteraction::OnEnabled()
{
    plug = Seam<IMapControl>::Plug(*this);
    InputEvents::OnSelectionCleared.Add(*this, &ClientInteraction::OnSelectionCleared);
    InputEvents::OnSelectNextUnit.Add(*this, &ClientInteraction::OnSelectNextUnit);
    GameEvents::OnTurnStarted.Add(*this, &ClientInteraction::OnTurnStarted);
}

void ClientInteraction::OnDisabled()
{
    plug.End();
    InputEvents::OnSelectionCleared.Remove(*this, &ClientInteraction::OnSelectionCleared);
    InputEvents::OnSelectNextUnit.Remove(*this, &ClientInteraction::OnSelectNextUnit);
    GameEvents::OnTurnStarted.Remove(*this, &ClientInteraction::OnTurnStarted);
}

void ClientInteraction::Update()
{
    UpdateShortcuts();
    const MapRenderer* const map = MapRenderer::Current();
    if (!map || !map->IsRendered() || !Match().State()) return;
    const bool isHeard = InputManager::IsEnabled(InputType::Map);
    // This has to run while the map is not heard, too: only then is reachedFor filled, which
    // Reselect asks later.
    NoteMissedTaps(isHeard);
    if (!isHeard) return;
    UpdatePointer();
    UpdateNavigation();
    FollowCamera();
    // Stored last, so UpdateNavigation still compares with the frame before. The early returns
    // leave it old: a mouse moved meanwhile ends key navigation once the map is heard again.
    previousMousePosition = InputManager::GetInputPosition();
}
