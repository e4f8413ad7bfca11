/*
 * Carries one gain from where it arises to where it ends, then credits it. SetData picks one of
 * three ways from the two ends of the event, and InternalShow starts the one picked, so the data
 * has to be there before Show. The fade runs as a Sequence; the flight and the jump are phases
 * that Update advances and ShowProgress draws. Whichever way is taken, ShowAnimComplete sounds,
 * pays out and gives the icon back through WorldIconContainer.
 */
#include "client/mapview/icons/UIWorldScoreBase.h"

#include "client/assets/audio/AudioManager.h"
#include "client/assets/audio/AudioUtils.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/hud/resources/ResourceManager.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/model/GameState.h"
#include "stage/core/Frame.h"
#include "stage/motion/Sequence.h"

namespace {

constexpr float MIN_SCALE = 0.6f; // what flies shrinks with the map, but can still be seen from afar

/// A place on the curve that leans towards the bend.
Vec2 Swerve(Vec2 start, Vec2 bend, Vec2 end, float share) { return Mix(start, Mix(bend, end, share), share); }

} // namespace

void UIWorldScoreBase::SetData(const ResourceEventData& data)
{
    using enum ResourceEventPositionData::PositionType;
    m_data = data;
    PlayerID = data.playerId;
    Reason = data.reason;
    SetResourceType(data.resourceType);
    SetAmount(data.amount);
    // A gain that starts in the interface is only placed there: movementType stays None, so it
    // fades on the spot.
    if (data.from.type == UIElement && data.from.UIElement) SetUIElement(*data.from.UIElement);
    if (data.from.type != WorldCoordinate) return;
    startCoordinates = data.from.worldCoordinate;
    if (data.to.type == UIElement && data.to.UIElement) {
        movementType = MovementType::ResourceBar;
        // The box's place is taken once, here, while ShowProgress projects the starting tile anew
        // and so follows the camera.
        uiTargetPosition = Project(*data.to.UIElement);
    } else if (data.to.type == WorldCoordinate) {
        movementType = MovementType::Tile;
        targetCoordinates = data.to.worldCoordinate;
    } else
        SetCoordinates(startCoordinates);
}

void UIWorldScoreBase::InternalShow()
{
    Kind::InternalShow();
    switch (movementType) {
    case MovementType::None:
        return DoSimpleFadeAnimation();
    case MovementType::ResourceBar:
        return DoMoveToResourceBarAnimation();
    case MovementType::Tile:
        return DoJumpAnimation();
    }
}

void UIWorldScoreBase::ResetItem()
{
    Kind::ResetItem();
    m_data.reset();
    UpdateIncome = false;
    Rise = 0;
    // SetData never writes None, so without this an icon that is used again and should fade would
    // take the way of its last gain.
    movementType = MovementType::None;
    phase = Phase::Still;
    // The fade leaves the group at 0, and the next gain would be invisible.
    if (canvasGroup) canvasGroup->SetAlpha(1);
}

void UIWorldScoreBase::DoSimpleFadeAnimation()
{
    // Also the way out when a flight or a jump cannot start: Begin has set a phase by then, and
    // Update would go on moving the icon beside the sequence.
    phase = Phase::Still;
    object.SetScale(0);
    // Must come before the sequence is built, because UIOffset() is read there and then: with a
    // Rise of 34 the icon climbs from 34 to 74.
    SetUIOffset({0, Rise});
    Sequence sequence(*this);
    sequence.Append(ScaleTo(object, 1, 0.3f, Ease::OutBack))
        .Pause(0.2f)
        .Append(Animate(*this, UIOffset(), UIOffset() + Vec2{0, 40}, 0.3f, [this](Vec2 offset) { SetUIOffset(offset); }));
    if (canvasGroup) sequence.Join(FadeTo(*canvasGroup, 0, 0.3f));
    sequence.Then([this] { ShowAnimComplete(); });
}

void UIWorldScoreBase::DoMoveToResourceBarAnimation()
{
    Begin(Phase::ScaleUp);
    // Draws the first frame at once instead of in the next Update. Without the tile or the camera
    // the fade takes over, so that the gain is still credited at its end.
    if (!ShowProgress()) DoSimpleFadeAnimation();
}

void UIWorldScoreBase::DoJumpAnimation()
{
    Begin(Phase::Jump);
    if (!ShowProgress()) DoSimpleFadeAnimation();
}

void UIWorldScoreBase::Begin(Phase next)
{
    phase = next;
    progress = 0;
}

void UIWorldScoreBase::Update()
{
    // Without a map the progress stands still, and the phase goes on when there is one again.
    if (phase == Phase::Still || !MapRenderer::Current()) return;
    // Progress runs from 0 to 1 within a phase. On the way to a box that is 0.3 s of growing, 0.2
    // s of waiting and 0.5 s of flight, about a second in all. The result of ShowProgress is not
    // needed here: if a tile is gone the icon stays put, but time passes and it still arrives.
    progress += Frame::Step() * Speed();
    if (progress < 1)
        ShowProgress();
    else if (phase == Phase::ScaleUp)
        Begin(Phase::Delay);
    else if (phase == Phase::Delay)
        Begin(Phase::Flight);
    else
        ShowAnimComplete();
}

float UIWorldScoreBase::Speed() const
{
    if (phase == Phase::ScaleUp) return SCALE_UP_MULTIPLIER;
    if (phase == Phase::Delay) return POST_SCALE_DELAY;
    if (phase == Phase::Flight) return WORLD_TO_UI_MULTIPLIER;
    // Only a jump gets here. It lasts 0.2 s and an eighth of a second for each unit of the world,
    // so a way of 4 takes 0.7 s.
    const float way = (MapExtensions::ToPosition(targetCoordinates) - MapExtensions::ToPosition(startCoordinates)).Length();
    return 1 / (0.2f + way / 8);
}

bool UIWorldScoreBase::ShowProgress()
{
    const MapRenderer* const map = MapRenderer::Current();
    const Tile* const from = map ? map->GetTileInstance(startCoordinates) : nullptr;
    // Outside a jump both ends are the same tile. A missing start makes this null too, so the one
    // check below covers both.
    const Tile* const to = from && phase == Phase::Jump ? map->GetTileInstance(targetCoordinates) : from;
    if (!to || !Camera::Main()) return false;
    const Vec2 start = Project(from->VisualCenter()) + Vec2{0, Rise}, end = Project(to->VisualCenter());
    // OutBack shoots beyond 1 before it settles; the clamp cuts that off.
    const float grown = phase == Phase::ScaleUp ? std::clamp(Eased(Easing::OutBack, progress), 0.0f, 1.0f) : 1;
    object.SetScale(grown * std::max(CameraController::CurrentZoom(), MIN_SCALE));
    // Swerve weighs start, bend and end by 1 - s, s(1 - s) and s squared. A flight bends towards
    // the middle of the canvas. For a jump between level ends 100 apart the bend lies 300 above
    // the middle, which lifts the icon by 75 at half its progress.
    if (phase == Phase::Flight)
        SetUIPosition(Swerve(start, CanvasSize() / 2, uiTargetPosition, Eased(Easing::InSine, progress)));
    else // only a jump has two different ends
        SetUIPosition(Swerve(start, Mix(start, end, 0.5f) + Vec2{0, 3 * (end - start).Length()}, end, progress));
    return true;
}

void UIWorldScoreBase::ShowAnimComplete()
{
    // Stops Update, which would otherwise complete the same gain again.
    Begin(Phase::Still);
    if (m_data) PlayLandingSound();
    if (m_data && m_data->result.type != ResourceEventResultData::ResultType::None) {
        HandOver(ResourceEventData(*m_data)); // a copy: whoever is told may end the level
    } else {
        // With no result to hand over, the icon's own fields say what is credited, so this also
        // works without data.
        ResourceManager::AddResourceOfType(PlayerID, resourceType, amount, ResourceManager::Callback(), Reason);
        if (UpdateIncome) ResourceManager::IncomeChanged(PlayerID);
    }
    // Comes last: after the last score HideScore has the wallets refreshed, and the amount must
    // have been handed over by then.
    WorldIconContainer::HideScore(*this);
}

void UIWorldScoreBase::PlayLandingSound() const
{
    const GameState* const match = Seam<IMatchView>::Get().State();
    // Exactly 100 is still silent.
    if (resourceType == WalletType::Score && amount > 100) AudioManager::PlaySFX(SFXTypes::Score);
    if (resourceType == WalletType::Currency && match && match->CurrentState == GameState::State::Started)
        AudioManager::PlaySFX(AudioUtils::RandomCoin());
}

void UIWorldScoreBase::HandOver(const ResourceEventData& data) const
{
    using enum ResourceEventResultData::ResultType;
    const ResourceEventResultData& result = data.result;
    // Runs whatever the type is, and before the type's own step.
    if (result.onResourceAdded) result.onResourceAdded();
    if (result.type == UpdateIncome) ResourceManager::IncomeChanged(data.playerId);
    if (result.type == ReturnToResourceManager)
        ResourceManager::AddResourceOfType(data.playerId, data.resourceType, data.amount, result.onComplete, data.reason);
    // Called once for each unit: an amount of 3 makes three calls.
    if (result.type == AddToBuilding && result.onComplete)
        for (int i = 0; float(i) < data.amount; ++i) result.onComplete();
}
