/*
 * Moves the visitor across the view, watches for a tap on it and switches the mode that the tap
 * toggles. Update does nothing before the activation date, and then calls Init in each frame until
 * a camera and the controller's object are there. After that every frame flies, checks input and
 * sets the global pitch again. The state is static, so it outlasts a change of scene.
 */
#include "client/assets/backdrops/RaruRudaManager.h"

#include "base/Log.h"
#include "client/assets/SeasonManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/techtree/TechView.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/ui/text/Localization.h"
#include "stage/core/Frame.h"
#include "stage/draw/Picture.h"
#include "stage/input/Input.h"

void RaruRudaManager::Update()
{
    static const DateTime activationDate({2025, 4, 18, 0, 0, 0});
    if (SeasonManager::Now() < activationDate) return;
    const Camera* const camera = Camera::Main();
    if (!UFO || !camera) return Init();
    Fly(*camera);
    if (!Input::Touches().empty()) {
        // Only the first finger counts, and the mouse is consulted only when no finger is down.
        const Touch& first = Input::Touches().front();
        if (first.phase == Touch::Phase::Began) checkClick(camera->ToWorld(first.position));
    } else if (Input::WentDown(MouseButton::Left))
        checkClick(camera->ToWorld(Input::pointer));
    UpdateAudio();
}

void RaruRudaManager::Init()
{
    const CameraController* const controller = CameraController::Instance();
    if (!controller || !controller->UFO || !Camera::Main()) return;
    UFO = controller->UFO;
    UFO->SetActive(true);
    Fly(*Camera::Main());
    Log::Verbose("[RaruRudaManager] The visitor is ready");
}

void RaruRudaManager::Fly(const Camera& camera)
{
    constexpr float SPEED = 0.06f, DEGREES_A_SECOND = -12;
    const MapRenderer* const map = MapRenderer::Current();
    const float mapHeight = map ? map->GetWorldBounds().height : 0;
    const Rect seen = camera.Seen();
    const Vec2 eye = seen.Center();
    // On a map 20 high, the view's centre must be above y = 19.42 and left of x = -11.8.
    const bool isInCorner = eye.y - mapHeight > -0.58f && eye.x + mapHeight / 2 < -1.8f;
    pos += SPEED * Frame::Step();
    // One crossing from -1 to 1 takes about 33 seconds. Outside the corner a crossing under way
    // still finishes, but a new one begins only while the mode is on.
    if ((isInCorner || active) && pos > 1) pos = -1;
    UFO->SetPosition({seen.width * pos, (camera.size - eye.y + mapHeight) / 2});
    UFO->SetAngle(std::fmod(UFO->angle + DEGREES_A_SECOND * Frame::Step(), 360.0f));
    for (const Object* const part : UFO->Children())
        if (Picture* const picture = part->Get<Picture>()) picture->SetEnabled(pos <= 1); // far away it is not drawn anew
}

void RaruRudaManager::checkClick(Vec2 world)
{
    if ((world - UFO->WorldPosition()).Length() >= 0.2f) return;
    // A bounce still running from an earlier tap would otherwise compete with the new one over the
    // scale.
    StopTweens(*UFO);
    UFO->SetScale(0.5f);
    ScaleTo(*UFO, 1, 0.5f, Ease::OutElastic);
    Toggle();
}

void RaruRudaManager::Toggle()
{
    active = !active;
    // The pitch has to be reset before the sound is played, and UpdateAudio applies the new mode's
    // pitch only afterwards.
    AudioManager::pitch = 1; // both whistles are heard as they are
    AudioManager::PlaySFX(active ? SFXTypes::RaruRudaOn : SFXTypes::RaruRudaOff);
    UpdateAudio();
    NotificationManager::Notify(Localization::Get(active ? "Raruruda mode on" : "Raruruda mode off"));
    if (MapRenderer* const map = MapRenderer::Current()) map->Refresh(false);
    if (TechView* const tree = TechView::Current()) tree->SetDirty();
}

void RaruRudaManager::UpdateAudio() { AudioManager::pitch = active ? audioPitch : 1; }
