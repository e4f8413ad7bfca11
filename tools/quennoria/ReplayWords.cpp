/*
 * Lets scripts wait for a state of a running replay and drag its timeline to a turn. Watching asks
 * IsWatched once per turn and leaves it to Watch to decide when the state has lasted or the wait
 * was too long. Scrub makes the drag and then hands over to Watching, so it ends only when the
 * replay has arrived. The timeline is looked up through FindStrip, which gives null outside a
 * replay.
 */
#include "tools/quennoria/ReplayWords.h"

#include "client/core/GameManager.h"
#include "client/hud/HudScreen.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/replay/ReplayInterface.h"
#include "client/session/replay/Timeline.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "client/ui/popups/PopupManager.h"
#include "logic/model/GameState.h"
#include "tools/quennoria/Words.h"

namespace {

/// Null until a replay stands.
Timeline* FindStrip()
{
    // The HUD is asked for only within a match, and an inactive replay interface counts as no
    // replay.
    const HudScreen* const hud = IsInMatch() ? HudScreen::Current() : nullptr;
    return hud && hud->replayInterface->object.IsActive() ? hud->replayInterface->timeline.Get() : nullptr;
}

bool IsWatched(const Words& words, const Timeline& strip)
{
    const GameState& state = *GameManager::GetGameState();
    const ClientActionManager& pump = *GameManager::Client()->ActionManager();
    // A pump that is still pausing is neither "playing" nor "paused", so a script that waits for
    // one of them passes over the moment between.
    if (words == Words{"playing"}) return !pump.IsPausedOrPausing();
    if (words == Words{"paused"}) return pump.IsPaused() && strip.IsUserPaused();
    if (words == Words{"end"}) return strip.HasEnded();
    RequireCount(words, 2);
    const int32_t number = WholeNumber(words[1]);
    // Both the strip and the game's state must have reached the turn; one alone may be ahead of
    // the other. "beyond 5" is strict and holds from turn 6.
    if (words[0] == "turn") return strip.CurrentTurn() == number && state.CurrentTurn == static_cast<uint32_t>(number);
    if (words[0] == "beyond") return strip.CurrentTurn() > number;
    if (words[0] == "player") return GameManager::LocalPlayer()->Id == number;
    throw std::invalid_argument("playing, paused, end, turn, beyond or player belongs behind it");
}

Task<> Watching(Words words)
{
    for (Watch watch;;) {
        const Timeline* const strip = FindStrip();
        // While the strip seeks, nothing counts as reached, even if the numbers happen to fit.
        const bool isSo = strip && !strip->IsSeeking() && IsWatched(words, *strip);
        if (watch.IsOver(isSo ? "" : "the replay to be so")) co_return;
        // Nobody else would close what the match tells on the way.
        if (strip && !isSo && GameManager::Client()->HasQueuedActions()) PopupManager::HideCurrentPopup();
        co_await Script::NextTurn();
    }
}

/// As one stroke, however far that is: no window is wide enough for a real one. It takes no time, for the strip adds to quick ones.
Task<> Scrub(Words words)
{
    RequireCount(words, 1);
    if (!FindStrip()) throw std::runtime_error("there is no replay");
    Timeline& strip = *FindStrip();
    const auto turns = strip.Layout().Turns();
    const auto turn = words[0] == "last"
                          ? turns.end() - 1
                          : std::ranges::find(turns, WholeNumber(words[0]), &TimelineLayout::TimelineTurnData::turn);
    if (turns.empty() || turn == turns.end()) throw std::runtime_error("the replay has no such turn");
    // Aims at the middle of the turn's first command rather than its edge. With the position at
    // 500, a start of 300 and a command width of 40, the way is 500 - 300 - 20 = 180.
    const Vec2 way = strip.object.World().Turn({strip.Position() - turn->Start() - TimelineLayout::COMMAND_WIDTH / 2, 0});
    strip.scrollRect->DragStarted({});
    strip.scrollRect->Dragged({.position = way});
    strip.scrollRect->DragEnded({});
    // Takes away the speed that the stroke left, or the list could glide on past the turn.
    strip.scrollRect->velocity = {};
    // "last" becomes its number here, because IsWatched understands only numbers.
    const Words there{"turn", std::to_string(turn->turn)};
    co_await Watching(there);
}

} // namespace

void AddReplayWords()
{
    Script::AddWord("watching", &Watching);
    Script::AddWord("scrub", &Scrub);
}
