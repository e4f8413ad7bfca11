// The strip: which turns are in view, and where they stand.

#include "client/session/replay/Timeline.h"

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/SystemEvents.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SystemManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/replay/TimelinePlaybackControls.h"
#include "client/session/replay/TimelineTurnContainer.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "client/ui/overlays/ScreenManager.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Template.h"

// Taken off the top of the turn holder in UpdateUISize, on top of the inset.
static constexpr float TAB_ROOM = 26; // above the band, for the numbers of the turns

void Timeline::SetData(const GameState& state)
{
    if (state.CommandStack.empty()) Log::Error("Unable to parse GameState");
    Log::Info("Building timeline data cache...");
    // The containers hold pointers to turns inside the old layout, so they must let go before it
    // is replaced in the next line.
    for (const Ref<TimelineTurnContainer>& container : turns) container->Clear();
    layout = TimelineLayout(state.CommandStack);
    pump = GameManager::Client()->ActionManager();
    UpdateUISize();
}

void Timeline::OnEnabled()
{
    heardScreenSize = SystemEvents::OnScreenSizeChanged.Add(*this, [this](Vec2) { UpdateUISize(); });
    for (Signal* const press : {&scrollRect->onPress, &scrollRect->onDragStarted}) press->Add(*this, &Timeline::OnScrubPress);
    for (Signal* const release : {&scrollRect->onRelease, &scrollRect->onDragEnded})
        release->Add(*this, &Timeline::OnScrubRelease);
    playbackControls->OnClickedSignal.Add(*this, &Timeline::OnPlaybackControlsClicked);
    // Size changes are not heard while the strip is off, so it measures itself again.
    UpdateUISize();
}

void Timeline::OnDisabled()
{
    heardScreenSize.End();
    OnScrubRelease(); // it will hear of none
}

// ---- Its size

float Timeline::GetPlayheadPosition() const { return turnHolder->Local().width / 2; }

void Timeline::UpdateUISize()
{
    // Only an upright phone gets the tall strip. The upper edge then lies 10 + 26 = 36 below the
    // top, otherwise 4 + 26 = 30.
    const bool isUpright = SystemManager::IsMobile() && ScreenManager::GetScreenWidth() < ScreenManager::GetScreenHeight();
    const float inset = isUpright ? 10 : 4;
    rectTransform().SetLength(1, isUpright ? TIMELINE_HEIGHT_NORMAL : TIMELINE_HEIGHT_SLIM);
    turnHolder->SetEdges({turnHolder->LowerLeftEdge().x, inset}, {turnHolder->UpperRightEdge().x, -inset - TAB_ROOM});
    RefreshItems();
}

/// Makes as many containers as the shortest turns would need, so that scrolling makes none.
void Timeline::RefreshItems()
{
    cachedRectTransformWidth = rectTransform().Local().width;
    // One view longer than the match, so both its ends can come under the needle: a match 1000
    // long in a view of 400 makes 1400, which leaves 1000 to scroll.
    scrollRect->content->SetLength(0, layout.Length() + scrollRect->object.Get<Box>()->Local().width);
    const float seen = 2 * (GetPlayheadPosition() + SEGMENT_EDGE_BUFFER);
    // Two more than fit in full, for a turn may be cut at either end. If turns were 100 long, a
    // stretch of 440 could show 1 + 4 * 100 + 39, which is six turns.
    const auto most = static_cast<size_t>(std::max(seen, 0.0f) / TimelineLayout::MINIMUM_WIDTH) + 2;
    // Grows up to the number of turns and does not shrink; spare containers stay without data.
    while (turns.size() < std::min(most, layout.Turns().size()))
        turns.emplace_back(timelineTurnContainerPrefab->Make(turnHolder->object).Get<TimelineTurnContainer>())->Clear();
    // The width may have changed while the position did not, so the next UpdatePositions must not
    // return early.
    shownPosition.reset();
}

// ---- Where it stands

float Timeline::Position() const { return -scrollRect->content->position.x; }

void Timeline::SetPosition(float position)
{
    // The content slides left as the match goes on: position 300 puts it at -300.
    scrollRect->content->SetPosition({-position, 0});
    currentScrollPosition = position;
}

void Timeline::UpdatePositions()
{
    // The stretch in view, in units of the layout. At position 1000 in a holder 400 wide it runs
    // from 800 to 1200, and a command at 900 stands 100 from the left edge.
    const float from = Position() - GetPlayheadPosition(), to = Position() + GetPlayheadPosition();
    bufferPositionMarker->object.SetActive(layout.CommandCount() > 0);
    // Done before the early return below, because the match can go on while the strip stands
    // still.
    bufferPositionMarker->SetPosition(
        {layout.GetCommandPosition(pump->LastSeenCommand) - from, bufferPositionMarker->position.y});
    // The new position is stored and the old one compared in one step; after a reset there is no
    // old one, so the comparison fails and the containers are placed.
    if (std::exchange(shownPosition, Position()) == Position()) return;

    const auto inView = layout.TurnsBetween(from - SEGMENT_EDGE_BUFFER, to + SEGMENT_EDGE_BUFFER);
    // Containers are found by the address of their turn, and a null address finds a free one.
    const auto find = [this](const TimelineLayout::TimelineTurnData* turn) {
        return std::ranges::find(turns, turn, [](const Ref<TimelineTurnContainer>& each) { return each->GetData(); });
    };
    // Those out of view are freed first, because the loop below takes free ones. Comparing
    // addresses is enough, as the turns of the layout lie in one array in order of position.
    for (const Ref<TimelineTurnContainer>& container : turns)
        if (const auto* const turn = container->GetData();
            turn && (turn < inView.data() || turn >= inView.data() + inView.size()))
            container->Clear();
    for (const TimelineLayout::TimelineTurnData& turn : inView) {
        auto container = find(&turn);
        // Relies on RefreshItems having made enough containers, since the search for a free one is
        // not checked. A turn that already has a container keeps it and is just placed anew.
        if (container == turns.end()) (*(container = find(nullptr)))->SetData(turn, pump->GameState());
        (*container)->Place(from, to);
    }
    UpdateWheel();
    UpdateCommandLog();
}

/// A notch leads about one turn on.
void Timeline::UpdateWheel()
{
    constexpr float SHORTEST_NOTCH = 60;
    const auto turn = layout.TurnsBetween(Position(), Position());
    // In the gap between two turns there is none under the needle; the length is then 0 and the
    // shortest notch counts.
    const float length = turn.empty() ? 0 : turn.front().End() - turn.front().Start() + TimelineLayout::SEGMENT_SPACING;
    scrollRect->wheelFactor = std::max(length, SHORTEST_NOTCH) / scrollRect->sensitivity;
}

/// A tick for each command that a hand moves under the needle: higher and softer when they pass quickly.
void Timeline::OnScrollUpdate()
{
    // The index is stored even when no hand moves the strip, so commands passed during playback
    // cause no tick at the next touch.
    if (std::exchange(lastTargetIndex, CurrentIndex()) == CurrentIndex() || !IsScrubbing()) return;
    constexpr float HIGHEST_PITCH = 5;
    // At 2000 units a second the pitch is 2 and the volume 0.25; from 8000 on they stay at 5 and
    // 0.1.
    const float pitch = std::min(1 + scrollSpeed / 2000, HIGHEST_PITCH);
    AudioManager::PlayTick(SFXTypes::Snap, 0.5f / pitch, pitch);
    // A tween still running from the last tick would pull against the new scale.
    tick.Stop();
    playHead->object.SetScale(1.1f);
    tick = ScaleTo(playHead->object, 1, 0.3f, Ease::OutBack);
}

void Timeline::UpdateCommandLog()
{
    const bool isWanted = Config::showReplayState.IntValue() > 0 && layout.CommandCount() > 0;
    if (commandLog) commandLog->object.SetActive(isWanted);
    // Comes after the switching, so an unwanted log is hidden first. The wanted case also implies
    // that there is a command to read.
    if (!commandLog || !isWanted) return;
    const CommandBase& command = *pump->GameState().CommandStack.at(static_cast<size_t>(CurrentIndex()));
    commandLog->SetText(
        Format("{0}\n(T{1} P{2} C{3})", command.GetCommandType(), CurrentTurn(), command.PlayerId, CurrentIndex()));
}
