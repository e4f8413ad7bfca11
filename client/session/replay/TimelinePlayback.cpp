// The strip and the match keep up with each other: following, seeking, and the gate that lets the pump run.

#include "client/core/GameManager.h"
#include "client/core/events/InputEvents.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/MapRenderer.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/replay/ReplayView.h"
#include "client/session/replay/Timeline.h"
#include "client/session/replay/TimelinePlaybackControls.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/PopupManager.h"
#include "logic/model/GameState.h"
#include "stage/core/Frame.h"

void Timeline::Update()
{
    if (!pump || !GameManager::Instance()->IsLevelLoaded()) return;
    if (std::ssize(pump->GameState().CommandStack) != layout.CommandCount()) { // the session has cut off what cannot be played
        SetData(pump->GameState());
        RequestSeek(layout.CommandCount());
        isMapStale = true;
    }
    if (rectTransform().Local().width != cachedRectTransformWidth) RefreshItems();

    UpdateScrubbing();
    OnScrollUpdate();
    updatePlayPauseState(); // a seek has to find the pump paused, or on its way there
    if (!isSimulating && std::exchange(simulationDirty, false)) SimulateToCommand(seekTarget);
    // A reaction may wait for it, and the seek for that. What holds the playback was opened by hand.
    if (isSimulating && pump->IsProcessing() && !PausePlaybackBecauseUIIsBlocking) PopupManager::HideCurrentPopup();
    if (!isSimulating && !simulationDirty && std::exchange(isMapStale, false)) ShowSeek();
    if (!IsSeeking() && std::exchange(isCameraStale, false)) ReplayView::LeaveClouds();
    if (!IsScrubbing()) FollowPlayback();
    UpdatePositions();
    playbackControls->SetIsPlaying(!isUserPaused && !HasEnded());
}

// ---- The strip follows the match

void Timeline::FollowPlayback()
{
    constexpr float SHARE = 0.3f, MOST = 8; // of the way, and units, in a sixtieth of a second
    constexpr float THERE = 0.5f;
    const int32_t command = IsSeeking() ? seekTarget : pump->LastSeenCommand;
    const float way = layout.GetCommandPosition(command) + TimelineLayout::COMMAND_WIDTH / 2 - Position();
    const float frames = Frame::UnscaledStep() * 60;
    float step = way * (1 - std::pow(1 - SHARE, frames));
    if (!isJumping) step = std::clamp(step, -MOST * frames, MOST * frames);
    if (std::abs(way) < THERE || std::abs(way) > cachedRectTransformWidth) step = way;
    if (layout.CommandCount() > 0) SetPosition(Position() + step);
    if (std::abs(way - step) < TimelineLayout::COMMAND_WIDTH / 2) isJumping = false;
}

// ---- The match follows the strip

void Timeline::OnScrubPress()
{
    Log::Verbose("Scrubbing begins (seeking: {0})", isSimulating);
    scrollRect->velocity = {};
    isDragging = true;
    isCoasting = isJumping = false;
    RequestSeek(CurrentIndex());
}

void Timeline::OnScrubRelease()
{
    if (!std::exchange(isDragging, false)) return;
    Log::Verbose("Scrubbing ends (seeking: {0})", isSimulating);
    isCoasting = true;
}

/// What a quick hand adds to its way, so that a few strokes cross the longest match. A slow one moves the strip as far as itself.
float Timeline::Hasten(float moved) const
{
    constexpr float SLOW = 0.5f, QUICK = 4; // widths of the strip in a second
    constexpr float STROKES = 8;            // of a whole width, at the quickest, for the whole match
    const float width = std::max(cachedRectTransformWidth, 1.0f);
    const float speed = std::abs(moved) / std::max(Frame::UnscaledStep(), Frame::SAME) / width;
    const float share = std::clamp((speed - SLOW) / (QUICK - SLOW), 0.0f, 1.0f);
    const float way = moved * (std::pow(std::max(layout.Length() / (STROKES * width), 1.0f), share) - 1);
    return std::clamp(Position() + way, std::min(Position(), 0.0f), std::max(Position(), layout.Length())) - Position();
}

void Timeline::UpdateScrubbing()
{
    if (isDragging) scrollRect->OffsetContent({-Hasten(Position() - currentScrollPosition), 0});
    const float moved = Position() - std::exchange(currentScrollPosition, Position());
    scrollSpeed = std::abs(moved) / std::max(Frame::UnscaledStep(), Frame::SAME);
    if (moved != 0 && !isDragging) isCoasting = true; // also by the wheel, and on the way back from beyond its end
    if (!IsScrubbing()) return;
    const bool hasStopped = isCoasting && std::abs(scrollRect->velocity.x) <= COASTING_STOP_THRESHOLD;
    if (hasStopped) {
        scrollRect->velocity = {};
        isCoasting = false;
    }
    // While a seek runs the hand asks for no other, or the map would not be drawn until it rests.
    if (hasStopped || simulationDirty || (!isSimulating && CurrentIndex() != seekTarget)) RequestSeek(CurrentIndex());
}

void Timeline::Jump(int32_t (TimelineLayout::*findTarget)(int32_t) const)
{
    if (!isSimulating && !isDragging) JumpTo((layout.*findTarget)(isJumping ? seekTarget : CurrentIndex()));
}

void Timeline::JumpTo(int32_t command)
{
    RequestSeek(command);
    scrollRect->velocity = {};
    currentScrollPosition = Position();
    isCoasting = false;
    isJumping = true;
}

void Timeline::RequestSeek(int32_t target)
{
    seekTarget = layout.Clamp(target);
    simulationDirty = layout.CommandCount() > 0;
}

void Timeline::SimulateToCommand(int32_t target)
{
    if (pump->GameState().CurrentCommand == target) return;
    isSimulating = isMapStale = true;
    if (ClientInteraction::HasSelection()) InputEvents::OnSelectionCleared.Raise();
    pump->Session().ClearTargetState();
    pump->Session().SeekToCommand(static_cast<uint16_t>(target), [self = Ref(this)](bool) {
        if (!self) return;
        Log::Verbose("Seek complete (another one waits: {0})", self->simulationDirty);
        self->isSimulating = false;
    });
}

void Timeline::ShowSeek()
{
    GameManager::CancelDelay();
    NotificationManager::HideNotifications();
    ReplayView::LeaveTheFallen();
    if (MapRenderer* const map = MapRenderer::Current()) {
        map->ClearEffects();
        map->RenderMap();
    }
    ReplayView::RefreshHud();
    isCameraStale = true;
}

// ---- The gate

bool Timeline::HasEnded() const
{
    if (!pump || IsSeeking() || pump->IsProcessing()) return false;
    return !pump->GameState().HasQueuedCommands() && pump->GameState().ActionStack.empty();
}

void Timeline::OnPlaybackControlsClicked()
{
    const bool isOver = HasEnded();
    isUserPaused = !isUserPaused && !isOver;
    if (isOver) JumpTo(0);
}

bool Timeline::shouldBePlaying() const
{
    return !isUserPaused && !PausePlaybackBecauseUIIsBlocking && !IsSeeking() && !isMapStale && !UIBlackFader::IsShowing();
}

void Timeline::SetPausePlaybackBecauseUIIsBlocking(bool isBlocking)
{
    if (std::exchange(PausePlaybackBecauseUIIsBlocking, isBlocking) == isBlocking) return;
    Log::Verbose("Playback is held by the interface: {0}", isBlocking);
    updatePlayPauseState();
}

/// Only on a change: to resume drops all delays.
void Timeline::updatePlayPauseState()
{
    if (!pump || pump->IsAborting()) return;
    if (pump->IsPaused() && shouldBePlaying()) {
        Log::Verbose("Resuming playback");
        pump->Resume();
    } else if (!pump->IsPausedOrPausing() && !shouldBePlaying()) {
        Log::Verbose("Pausing playback");
        pump->Pause();
    }
}
