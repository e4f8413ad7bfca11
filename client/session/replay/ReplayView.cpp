/*
 * Brings the map, the HUD and the camera in line when a replay is shown at another time or through
 * other eyes. OnViewerChanged redraws the map, then refreshes the HUD, then lets the camera leave
 * a place the viewer has not seen. LeaveClouds keeps what it did in a static struct, so that a
 * later call can take the camera back.
 */
#include "client/session/replay/ReplayView.h"

#include "client/core/GameManager.h"
#include "client/core/events/ResourceEvents.h"
#include "client/core/events/TechEvents.h"
#include "client/core/events/UIEvents.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

void ReplayView::RefreshHud()
{
    TechEvents::OnRefreshAllTech.Raise();
    UIEvents::OnForceRefreshHud.Raise();
    // Everybody's, for the view passes from one to the next.
    for (const PlayerState& player : GameManager::GetGameState()->PlayerStates) ResourceEvents::OnRefreshWallets.Raise(player.Id);
}

void ReplayView::OnViewerChanged()
{
    if (MapRenderer* const map = MapRenderer::Current()) map->Refresh(false);
    RefreshHud();
    LeaveClouds();
}

void ReplayView::LeaveTheFallen()
{
    const PlayerState& viewed = *GameManager::LocalPlayer();
    // A killedTurn of 0 leaves the view as it is, whatever IsAlive says.
    const bool hasFallen = viewed.killedTurn > 0 && !PlayerExtensions::IsAlive(viewed, *GameManager::GetGameState());
    if (hasFallen) GameManager::Client()->doAutoSwitchPlayers = true;
}

// ---- The camera

static bool IsSeen(Vec2 place) { return ReactionUtils::SeenTile(MapExtensions::ToWorldCoordinates(place)); }

bool ReplayView::LooksAtClouds()
{
    return CameraController::Instance() && !IsSeen(CameraController::Instance()->object.position);
}

void ReplayView::LeaveClouds()
{
    static struct {
        Ref<CameraController> camera;
        Vec2 place, home;
    } left;
    CameraController* const camera = CameraController::Instance();
    if (!camera) return;
    // Holds while the camera still rests where an earlier call sent it. With another camera or
    // another focus the remembered place no longer counts.
    const bool isStillHome = left.camera == camera && camera->IsLed() && camera->LastCameraFocus() == left.home;
    if (isStillHome && IsSeen(left.place)) {
        left.camera = nullptr;
        return camera->CenterOnPosition(left.place, 0);
    }
    if (!LooksAtClouds()) return;
    // On the way from one home to the next the first place is kept: sent from A to one player's
    // home and then to another's, the camera still returns to A.
    if (!isStillHome) left = {camera, camera->object.position, {}};
    left.home = MapExtensions::ToPosition(GameManager::LocalPlayer()->startTile);
    camera->CenterOnPosition(left.home, 0);
}
