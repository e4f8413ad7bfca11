#include "client/session/replay/ReplayView.h"

#include "client/core/app/GameManager.h"
#include "client/core/events/ResourceEvents.h"
#include "client/core/events/TechEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/mapview/CameraController.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/model/GameState.h"

void ReplayView::RefreshHud()
{
    TechEvents::OnRefreshAllTech.Raise();
    UIEvents::OnForceRefreshHud.Raise();
    // Everybody's, for the view passes from one to the next.
    for (const PlayerState& player : GameManager::GetGameState()->PlayerStates) ResourceEvents::OnRefreshWallets.Raise(player.Id);
}

void ReplayView::LeaveClouds()
{
    CameraController* const camera = CameraController::Instance();
    if (camera && !ReactionUtils::SeenTile(MapExtensions::ToWorldCoordinates(camera->object.position)))
        camera->CenterOnPosition(MapExtensions::ToPosition(GameManager::LocalPlayer()->startTile), 1);
}
