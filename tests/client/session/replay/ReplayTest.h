/*
 * Gives the replay tests a finished match, a server that hands it out, and a hand to move the
 * timeline. Played makes the match, Serve puts it on the server, and Watch opens it as a replay
 * and pauses it. Grab, DragTo and Drop then act on the scroll area as a pointer would, with Scrub
 * doing all three and waiting for the match to follow. ExpectSoundLayout stands apart and needs
 * only a list of commands.
 */
#pragma once

#include "backend/records/Games.h"
#include "client/hud/HudScreen.h"
#include "client/session/replay/ReplayInterface.h"
#include "client/session/replay/Timeline.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "logic/model/GameStateSummary.h"
#include "tests/support/GameTest.h"
#include "tests/support/TableServer.h"
#include "tools/match/play/Arguments.h"
#include "tools/match/play/NewMatch.h"

/// The whole game, and a server that has one finished match.
class ReplayTest : public GameTest {
protected:
    ~ReplayTest() override { Stage::Clear(); } // before the server goes

    /// Computer players have played it to its end. The words are the options of the program `match`.
    PreparedMatch Played(std::vector<std::string> words = {"--seed", "42", "--players", "3", "--size", "11", "--turns", "12"})
    {
        Manager();
        Arguments arguments(std::move(words));
        return Played(NewMatch::TakeFrom(arguments));
    }
    // The start is kept beside the copy that is played to its end, since a replay begins from
    // `initial` and takes its commands from `current`.
    static PreparedMatch Played(const NewMatch& wish)
    {
        PreparedMatch match{wish.Create(), {}};
        match.current = match.initial.Copy();
        for (MatchRunner runner(match.current); match.current.CurrentState != GameState::State::Ended;)
            runner.Run(runner.ChooseCommand());
        return match;
    }
    // A second call destroys the earlier server and points the manager at the new one. Serve has
    // to come before Summary and everything else that uses `server`.
    void Serve(PreparedMatch match) { Manager().backend = &server.emplace(std::move(match)); }
    /// Of that match, under a new id each time.
    GameSummaryViewModel Summary() const
    {
        GameSummaryViewModel summary;
        summary.GameId = Guid::New();
        summary.GameSummaryData = GameStateSummary::ToSummaryByteArray(server->StateBytes());
        return summary;
    }

    /// It stands paused before its first command.
    void Watch(PreparedMatch match)
    {
        // Before Summary, which reads the bytes of the match from the server.
        Serve(std::move(match));
        const GameSummaryViewModel summary = Summary();
        Manager().OpenReplay(summary.GameId, summary, GameType::Multiplayer);
        RunUntil([&] { return Manager().IsLevelLoaded(); });
        // The strip can be reached only once the level is loaded.
        Strip().Pause();
        Idle();
    }

    static ReplayInterface& Interface() { return *HudScreen::Current()->replayInterface; }
    static Timeline& Strip() { return *Interface().timeline; }

    // ---- A hand on the strip

    void Grab()
    {
        // DragTo reckons from this place, so the strip must be grabbed first.
        grabbedAt = Strip().Position();
        Strip().scrollRect->Pressed({});
        Strip().scrollRect->DragStarted({});
    }
    void DragTo(int32_t command)
    {
        // Aims at the middle of the command, away from the border it shares with its neighbour.
        const float place = Strip().Layout().GetCommandPosition(command) + TimelineLayout::COMMAND_WIDTH / 2;
        // The strip is pulled against the direction of travel: grabbed at 0, a middle of 92.5
        // needs the pointer at -92.5.
        Strip().scrollRect->Dragged({.position = Strip().object.World().Turn({grabbedAt - place, 0})});
    }
    /// Without a swing.
    void Drop()
    {
        Strip().scrollRect->DragEnded({});
        Strip().scrollRect->Released({});
        // Otherwise the strip could glide on past the command it was dropped at.
        Strip().scrollRect->velocity = {};
    }
    /// Gives the frames until the match is there.
    int Scrub(int32_t command)
    {
        Grab();
        DragTo(command);
        Drop();
        return Settle();
    }
    /// What a reaction asks meanwhile is answered.
    int PlayUntil(const std::function<bool()>& isReached)
    {
        // Popups are removed only while the pump is at work, so one that shows up at rest stays
        // for the test to find.
        return RunUntil([&] {
            if (Pump().IsProcessing()) PopupManager::RemoveAllPopups();
            return isReached();
        });
    }
    int Settle()
    {
        return PlayUntil([] { return !Strip().IsSeeking(); });
    }

    std::optional<TableServer> server;

private:
    float grabbedAt = 0;
};

/// Every position lies where the strip shows its turn and its player.
inline void ExpectSoundLayout(const ClientBase::Commands& commands)
{
    const TimelineLayout layout(commands);
    // Counted by nature's ends of turn, as nature closes each round; the other players' ends do
    // not raise it.
    int32_t turn = 0;
    for (int32_t i = 0; i < std::ssize(commands); ++i) {
        const uint8_t player = commands[size_t(i)]->PlayerId;
        if (player == PlayerState::NATURE_PLAYER_ID) {
            turn += commands[size_t(i)]->GetCommandType() == CommandType::EndTurn;
            continue;
        }
        const float middle = layout.GetCommandPosition(i) + TimelineLayout::COMMAND_WIDTH / 2;
        const int32_t found = layout.GetCommandIndexAtPosition(middle);
        // Nature's commands share the place of the one before them, so a later command may be
        // found, but only if all those between are nature's.
        ASSERT_GE(found, i);
        for (int32_t after = i + 1; after <= found; ++after)
            ASSERT_EQ(commands[size_t(after)]->PlayerId, PlayerState::NATURE_PLAYER_ID) << i;
        ASSERT_EQ(layout.GetTurnForCommand(found), turn) << i;

        const auto shown = layout.TurnsBetween(middle, middle);
        ASSERT_EQ(shown.size(), 1u) << i;
        ASSERT_EQ(shown[0].turn, turn) << i;
        ASSERT_EQ(shown[0].Start(), layout.GetCommandPosition(shown[0].firstCommandIndex)) << i;
        // The last segment that starts at or before the middle. This relies on the segments being
        // sorted by position.
        const auto slip = std::ranges::upper_bound(shown[0].segments, middle, {}, &TimelineLayout::Segment::position) - 1;
        ASSERT_EQ(slip->playerId, player) << i;
    }
}
