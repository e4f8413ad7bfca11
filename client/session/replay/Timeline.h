#pragma once

#include "base/Event.h"
#include "client/session/replay/TimelineLayout.h"
#include "stage/canvas/Box.h"
#include "stage/motion/Tween.h"

class ClientActionManager;
class Label;
class QuennoriaScrollRect;
class Template;
class TimelinePlaybackControls;
class TimelineTurnContainer;
struct GameState;

/// The strip of a replay: its turns pass under a needle that stands in the middle. While the replay plays the strip follows the match;
/// when it is dragged, the match follows the strip. Only the turns in view have a container (Timeline.cpp).
///
/// It also says when the pump of a replay runs, and makes its seeks, one at a time (TimelinePlayback.cpp). The command under the
/// needle is the next one to run.
class Timeline final : public Kind<Timeline> {
public:
    static constexpr float TIMELINE_HEIGHT_NORMAL = 80, TIMELINE_HEIGHT_SLIM = 60;
    static constexpr float SEGMENT_EDGE_BUFFER = 20;     // beyond the view, in which turns are kept ready
    static constexpr float COASTING_STOP_THRESHOLD = 20; // units a second

    Ref<Box> playHead;
    Ref<QuennoriaScrollRect> scrollRect; // its content is empty, and as long as the whole match
    Ref<Box> turnHolder;
    Ref<Box> bufferPositionMarker; // how far the match has come
    Ref<TimelinePlaybackControls> playbackControls;
    Ref<Label> commandLog; // for developers, with cl_replaystate
    const Template* timelineTurnContainerPrefab = nullptr;
    FIELDS_OF(Timeline, playHead, scrollRect, turnHolder, bufferPositionMarker, playbackControls, commandLog | Optional(),
              timelineTurnContainerPrefab)

    /// The match of the current session.
    void SetData(const GameState& state);
    const TimelineLayout& Layout() const { return layout; }
    Box& rectTransform() const { return *object.Get<Box>(); }

    // ---- What lies under the needle

    float Position() const;
    int32_t CurrentIndex() const { return layout.Clamp(layout.GetCommandIndexAtPosition(Position())); }
    int32_t CurrentTurn() const { return layout.GetTurnForCommand(CurrentIndex()); }
    /// From the strip's left edge.
    float GetPlayheadPosition() const;

    // ---- Playing

    void Play() { isUserPaused = false; }
    void Pause() { isUserPaused = true; }
    /// At the end it plays from the beginning.
    void OnPlaybackControlsClicked();
    bool IsUserPaused() const { return isUserPaused; }
    bool HasEnded() const;
    /// Works also while the strip is switched off.
    void SetPausePlaybackBecauseUIIsBlocking(bool isBlocking);
    bool shouldBePlaying() const;
    void JumpForward() { Jump(&TimelineLayout::GetNextPlayerCommandIndex); }
    void JumpBack() { Jump(&TimelineLayout::GetPreviousPlayerCommandIndex); }
    /// A hand moves it, it coasts, or a seek is under way.
    bool IsSeeking() const { return IsScrubbing() || simulationDirty || isSimulating; }

    void OnEnabled() override;
    void OnDisabled() override;
    void Update() override;

private:
    void UpdateUISize();
    void RefreshItems();
    void SetPosition(float position);
    void UpdatePositions();
    void OnScrollUpdate();
    void UpdateWheel();
    void UpdateCommandLog();

    bool IsScrubbing() const { return isDragging || isCoasting; }
    void OnScrubPress();
    void OnScrubRelease();
    void UpdateScrubbing();
    float Hasten(float moved) const;
    void FollowPlayback();
    void Jump(int32_t (TimelineLayout::*findTarget)(int32_t) const);
    void JumpTo(int32_t command);
    void RequestSeek(int32_t target);
    void SimulateToCommand(int32_t target);
    void ShowSeek();
    void updatePlayPauseState();

    TimelineLayout layout;
    std::vector<Ref<TimelineTurnContainer>> turns; // those without data are free
    Ref<ClientActionManager> pump;
    float cachedRectTransformWidth = 0;
    float currentScrollPosition = 0;    // as it was last set or seen
    std::optional<float> shownPosition; // for which the containers are placed
    float scrollSpeed = 0;              // units a second, in the last frame
    int32_t lastTargetIndex = 0;        // at the last tick
    int32_t seekTarget = 0;
    bool isUserPaused = false, PausePlaybackBecauseUIIsBlocking = false;
    bool isDragging = false, isCoasting = false;
    bool isJumping = false;       // the strip is on its way to the target of a jump
    bool simulationDirty = false; // a seek waits
    bool isSimulating = false;    // one runs
    bool isMapStale = false;      // it shows the match as it was before a seek
    bool isCameraStale = false;   // it waits for the last of them
    Subscription heardScreenSize;
    Tween tick;
};
