/*
 * Checks the rules that turn tournament, queue and ladder records into what a player reads: a line
 * of text, a timer, the next step and the section it is listed in. Small helpers build the records
 * around two fixed moments, READY and START an hour later, and the present is passed in as an
 * argument, so the results do not hang on the time of day. The two large tests run through tables
 * whose rows hold input and expected result.
 */
#include "client/competitive/tournaments/Statuses.h"
#include "client/competitive/ladder/LadderDetails.h"
#include "client/competitive/tournaments/TournamentSections.h"
#include "client/ui/text/Localization.h"
#include "tests/support/GameTest.h"

namespace statuses_test {

using Personal = TournamentPersonalViewModel;
using OfferState = TournamentMatchmakingOfferState;
using enum TournamentState;

const DateTime READY = DateTime::FromUnixSeconds(1'900'000'000), START = READY + TimeSpan::FromHours(1);
constexpr TimeSpan TICK(1);
// Filled by position: first signed up, then confirmed, and for a reserve a third flag. A change in
// the order of the fields would change what these mean.
constexpr Personal SIGNED_UP{true}, CONFIRMED{true, true}, RESERVE{true, true, true};

// The standing of a player who is through. Equal bounds name one place, a missing worst means it
// is still being settled, and none at all together with no confirmation reads as unseeded.
Personal Through(std::optional<int32_t> best, std::optional<int32_t> worst, bool hasConfirmed = true)
{
    return {.HasSignedUp = true,
            .HasConfirmed = hasConfirmed,
            .PariticipationComplete = true,
            .BestPlacment = best,
            .WorstPlacement = worst};
}

TournamentViewModel CupOf(TournamentState state, Personal own)
{
    return {.Id = Guid::New(), .ScheduledStartTime = START, .ReadyTime = READY, .State = state, .PersonalViewModel = own};
}

// The offer has one of four acceptances, which the waiting text repeats, and its timer runs to
// START; JoinedAt is READY, the present in the queue test.
TournamentMatchmakingQueueViewModel QueueOf(OfferState state, std::optional<Guid> tournament = {})
{
    return {.IsOpen = true, .OwnParticipation = {{.JoinedAt = READY, .Offer = {{state, 1, 4, START, tournament}}}}};
}

template<class... A> std::string Says(const std::string& key, const A&... arguments)
{
    return Localization::Get("onlineview.tournament." + key, arguments...);
}

struct Statuses : GameTest {};

TEST_F(Statuses, ATournamentSaysWhatComesNextAndUntilWhen)
{
    using enum NextStep;
    // Who has signed up sees the time to READY, up to one tick before it. At READY exactly there
    // is no timer, one tick later it runs to START, and from START on it is gone again while
    // Confirm stays.
    const struct {
        TournamentState state;
        Personal own;
        DateTime now;
        std::string text;
        std::optional<DateTime> timer = {};
        NextStep step = None;
    } rows[] = {
        {Cancelled, Through(1, 1), START, Says("state.cancelled")},
        {Published, {}, START + TICK, Says("state.starting.in"), START, Join},
        {Published, SIGNED_UP, READY - TICK, Says("state.confirm.in"), READY, ConfirmLater},
        {Published, SIGNED_UP, READY, Says("state.confirm"), {}, Confirm},
        {Published, SIGNED_UP, READY + TICK, Says("state.confirm.before"), START, Confirm},
        {Published, SIGNED_UP, START - TICK, Says("state.confirm.before"), START, Confirm},
        {Published, SIGNED_UP, START, Says("state.confirm"), {}, Confirm},
        {Published, SIGNED_UP, START + TICK, Says("state.confirm"), {}, Confirm},
        {Published, CONFIRMED, START - TICK, Says("state.starting.in"), START},
        {Published, CONFIRMED, START, Says("state.starting.soon")},
        {Starting, RESERVE, START + TICK, Says("state.reserve.waiting") + '\n' + Says("state.starting.soon")},
        {Running, RESERVE, START, Says("state.reserve.nospot")},
        {Running, {.HasSignedUp = true, .HasConfirmed = true, .WaitingForNextMatch = true}, START, Says("state.waiting")},
        {Running, CONFIRMED, START, Says("state.ongoing"), {}, GoToGame},
        {Running, Through(3, 3), START, Says("state.placement.single", "3rd")},
        {Completed, Through(2, 5), START, Says("state.placement.multiple", 5)},
        {Completed, Through(2, {}), START, Says("state.placement.waiting")},
        {Completed, Through({}, {}, false), START, Says("state.unseeded")},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        const TournamentStatus status = TournamentStatus::Of(CupOf(row.state, row.own), row.now, true);
        EXPECT_EQ(status.line.text, row.text);
        EXPECT_TRUE(status.line.timer == row.timer && status.step == row.step);
        // A line has a place for the time exactly if it has a timer, so the player is not left
        // with a raw {0} to read.
        EXPECT_EQ(status.line.text.find("{0}") != std::string::npos, row.timer.has_value());
        EXPECT_EQ(status.showsBracket, row.state == Running && !row.own.PariticipationComplete);
    }
    // With false as the last argument the same running cup offers no way into the game, and a cup
    // without a start time has nothing to say.
    EXPECT_TRUE(TournamentStatus::Of(CupOf(Running, CONFIRMED), START, false).step == None);
    EXPECT_EQ(TournamentStatus::Of({.State = Published}, START, false).line.text, "");
}

TEST_F(Statuses, AQueueSaysSoToo)
{
    using enum NextStep;
    const std::string clock = "\n<b>{0}</b>", waiting = Says("matchmaking.state.waiting", 1, 4) + clock,
                      idle = Says("matchmaking.state.idle");
    // The limits count at the very moment: with READY as the present, OpensAt READY is open and
    // ClosesAt READY is closed. Queueing without JoinedAt is treated as idle, and an offer state
    // outside the enumeration gives neither text nor step.
    const struct {
        TournamentMatchmakingQueueViewModel queue;
        std::string text;
        std::optional<DateTime> timer;
        NextStep step;
        std::string leaveKey = "";
    } rows[] = {
        {{.IsOpen = true}, idle, {}, Join},
        {{.IsOpen = true, .OwnParticipation = {{.Queueing = true}}}, idle, {}, Join},
        {{}, Localization::Get("onlineview.tournaments.upcoming"), {}, None},
        {{.OpensAt = START}, Says("state.starting.in"), START, None},
        {{.OpensAt = READY}, idle, {}, Join},
        {{.IsOpen = true, .ClosesAt = READY}, Localization::Get("onlineview.tournaments.upcoming"), {}, None},
        {{.OwnParticipation = {{.JoinedAt = READY, .Queueing = true}}},
         Says("matchmaking.state.queing") + clock,
         READY,
         None,
         "buttons.leave"},
        {QueueOf(OfferState::Open), waiting, START, Confirm, "buttons.decline"},
        {QueueOf(OfferState::HasAccepted), waiting, START, None},
        {QueueOf(OfferState::Playing), Says("matchmaking.state.running"), {}, None},
        {QueueOf(OfferState::Playing, Guid::New()), Says("matchmaking.state.running"), {}, View},
        {QueueOf(OfferState::Failed), idle, {}, Join},
        {QueueOf(OfferState(9)), "", {}, None},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        const QueueStatus status = QueueStatus::Of(row.queue, READY);
        EXPECT_EQ(status.line.text, row.text);
        EXPECT_TRUE(status.line.timer == row.timer && status.step == row.step && status.leaveKey == row.leaveKey);
        // Only the time since JoinedAt counts upwards. Rows without a timer expect true as well,
        // because an empty optional differs from READY.
        EXPECT_EQ(status.line.isCountdown, row.timer != READY);
    }
}

TEST_F(Statuses, SectionsListWhatConcernsThePlayer)
{
    std::vector<SharedTournament> cups;
    // The reference stays good as cups grows, since the vector holds shared pointers and not the
    // records.
    const auto add = [&](const char* name, TournamentState state, Personal own) -> TournamentViewModel& {
        cups.push_back(std::make_shared<TournamentViewModel>(CupOf(state, own)));
        cups.back()->Name = name;
        return *cups.back();
    };
    add("open", Published, {});
    add("official", Published, {}).OfficialTournament = true;
    // READY lies an hour before the present used below, so this start has passed: a cup not joined
    // drops out, while the joined one after it stays.
    add("missed", Published, {}).ScheduledStartTime = READY;
    add("late", Published, SIGNED_UP).ScheduledStartTime = READY;
    add("foreign", Running, {});
    add("playing", Running, CONFIRMED);
    add("over", Cancelled, Through({}, {}));
    // The queue's offer names this cup, so it appears through the queue and not a second time as a
    // cup.
    const Guid ofQueue = add("ofQueue", Running, CONFIRMED).Id;
    const std::vector queues{std::make_shared<TournamentMatchmakingQueueViewModel>(QueueOf(OfferState::Playing, ofQueue)),
                             std::make_shared<TournamentMatchmakingQueueViewModel>()};
    std::string listed;
    for (const TournamentSection& section : TournamentSection::Of(cups, queues, START)) {
        listed += section.headerKey.substr(section.headerKey.rfind('.')) + std::string(section.queues.size(), 'Q');
        for (const SharedTournament& cup : section.tournaments) listed += ' ' + *cup->Name;
    }
    EXPECT_EQ(listed, ".ongoingQ playing.joined late.available official open.upcomingQ.ended over");
    EXPECT_TRUE(TournamentSection::Of({}, queues, START).empty());
}

TEST_F(Statuses, TheLadderShowsItsFirstFiveAndThePlayer)
{
    LadderManager::CachedLadderData season;
    for (const int32_t place : {1, 2, -1, 3, 4, 5})
        season.ladderPlacements.push_back({.Placement = place, .QuennoriaId = "nobody"});
    // The first five entries are taken and the one with place -1 is dropped, which leaves 1, 2, 3
    // and 4. The player's own entry is added even with -1.
    EXPECT_EQ(LadderDetails::ShownOf(season).size(), 4u);
    season.localPlayerPlacement = {.Placement = -1};
    EXPECT_EQ(LadderDetails::ShownOf(season).back().Placement, -1);
    EXPECT_EQ(LadderDetailsTimeline::Progress(START, START, READY), 1);
    EXPECT_EQ(LadderDetailsTimeline::Progress(READY, START, READY - TICK), 0);
}

} // namespace statuses_test
