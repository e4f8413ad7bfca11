// What the hub decides from records and the time alone.

#include "client/multiplayer/matches/hub/MatchSections.h"
#include "client/multiplayer/matches/popups/GameOffers.h"
#include "client/multiplayer/matches/rows/TurnTime.h"
#include "tests/support/HubTest.h"

#include <deque>

namespace tables_test {

using Standing = PlayerInvitationState;

// Signing in comes first because Me() and the question of whose turn it is both depend on an
// account.
struct Tables : HubTest {
    Tables() { SignIn(); }
};

// Each match is named after what sets it apart, so a section reads as a line of names. On the
// player's own turn the least time left comes first; on the others' turn the order is reversed. A
// match whose state does not know the account ("foreign") appears in no section.
TEST_F(Tables, MatchesStandInTheirSectionsByTheTimeThatIsLeft)
{
    // A deque keeps its elements in place while it grows at the end, so the references from add
    // and the pointers in matches stay good.
    std::deque<SampleMatch> all;
    const auto add = [&](const char* name, bool isOwnTurn, int32_t minutes = 60) -> SampleMatch& {
        all.emplace_back(isOwnTurn, minutes).state.GameName = name;
        return all.back();
    };
    for (const bool isOwnTurn : {true, false}) {
        add("30", isOwnTurn, 30);
        add("undated", isOwnTurn).summary.DateCreated.reset();
        // Of the 60 minutes allowed, 50 have passed since the last turn ended, so 10 are left and
        // this match sorts before the one with 30.
        add("10", isOwnTurn).summary.DateLastEndTurn = Clock::UtcNow() - TimeSpan::FromMinutes(50);
        add("live", isOwnTurn, -1);
    }
    add("invited", true).Own().InvitationState = Standing::Invited;
    add("ended", true).summary.State = GameSessionState::Ended;
    add("resigned", true).Own().InvitationState = Standing::Resigned;
    add("dead", true).state.PlayerSummaries[0].IsDead = true;
    add("foreign", true).state.PlayerSummaries[0].QuennoriaId = Guid::New();
    // A summary without a state must be dropped by Of: the loop that gathers the names follows
    // match.state unchecked and would crash on it.
    std::vector<MatchSections::Match> matches{{&all[0].summary, nullptr}};
    for (const SampleMatch& match : all) matches.push_back({&match.summary, &match.state});

    std::vector<std::string> shown;
    for (const MatchSections::Section& section : MatchSections::Of({}, matches, Clock::UtcNow()).sections) {
        shown.emplace_back();
        for (const MatchSections::Match& match : section.matches) shown.back() += match.state->GameName + " ";
    }
    EXPECT_THAT(shown,
                testing::ElementsAre("invited ", "live 10 30 undated ", "undated 30 10 live ", "ended ", "resigned dead "));
    EXPECT_FALSE(MatchSections::Of({}, matches, Clock::UtcNow()).hasNoGamesYet);
    // The last three are "resigned", "dead" and "foreign". Alone they still count as having no
    // games, although the first two do get a section.
    EXPECT_TRUE(MatchSections::Of({}, {matches.end() - 3, matches.end()}, Clock::UtcNow()).hasNoGamesYet);
}

// An invitation is the player's to answer, whoever else has accepted. After that only the owner
// can be waited for, and only once no invitation is open; a declined one counts as an answer, as
// the last row shows.
TEST_F(Tables, ALobbyWaitsForThePlayerOnlyOnceEverybodyHasAnswered)
{
    const Guid other = Guid::New();
    const struct {
        Guid owner;
        Standing own, theirs;
        MatchSections::Kind section;
    } rows[] = {{other, Standing::Invited, Standing::Accepted, MatchSections::INVITATIONS},
                {other, Standing::Accepted, Standing::Accepted, MatchSections::THEIR_TURN},
                {Me(), Standing::Accepted, Standing::Invited, MatchSections::THEIR_TURN},
                {Me(), Standing::Accepted, Standing::Accepted, MatchSections::YOUR_TURN},
                {Me(), Standing::Accepted, Standing::Declined, MatchSections::YOUR_TURN}};
    for (const auto& row : rows) {
        LobbyGameViewModel lobby{.OwnerId = row.owner};
        lobby.Participators = {{{.UserId = Me(), .InvitationState = row.own}, {.UserId = other, .InvitationState = row.theirs}}};
        // The section's kind doubles as its index, so the sections have to come in the order of
        // the enum. The number printed on failure is the row's index.
        EXPECT_EQ(MatchSections::Of({&lobby, 1}, {}, Clock::UtcNow()).sections[row.section].lobbies.size(), 1u) << &row - rows;
    }
}

TEST_F(Tables, TheClockOffersWhatTheTimeAllows)
{
    using enum TurnTime::Offer;
    // The same rows must hold whichever dates a match carries: those of the sample, a deadline
    // with a creation date long past, or the start of the turn as well.
    enum Dates { NONE, DEADLINE, BOTH };
    const struct {
        double share; // of the time that has passed
        bool isOwnTurn, skipsByItself, hasStarted;
        TurnTime::Offer offer;
    } rows[] = {{0.49, false, false, true, TimeLeft},   {0.5, false, false, true, Remind},   {0.99, false, true, true, Remind},
                {1, false, false, true, SkipOrKick},    {1, false, false, false, Kick},      {1, false, true, true, TimeLeft},
                {0.7, true, false, true, OwnTimeLimit}, {1, true, true, true, OwnTimeLimit}, {1, true, false, true, Resign}};
    for (const int32_t minutes : {1440, 7 * 1440})
        for (const Dates dates : {NONE, DEADLINE, BOTH})
            for (const auto& row : rows) {
                SampleMatch match(row.isOwnTurn, minutes);
                const DateTime start = Clock::UtcNow();
                match.state.IsAutoSkipEnabled = row.skipsByItself;
                if (!row.hasStarted) match.summary.State = GameSessionState::LegacyLobby;
                // Thirty days are longer than either time limit, so counting from the creation
                // would make each turn look overdue.
                if (dates != NONE) match.summary.DateCreated = start - TimeSpan::FromDays(30);
                if (dates != NONE) match.Current().DateCurrentTurnDeadline = start + TimeSpan::FromMinutes(minutes);
                // With both ends of the turn known, they decide. The limit of 5 is wrong on
                // purpose: at a share of 0.49 of 1440 minutes about 706 have passed, which would
                // be far too late if it were used.
                if (dates == BOTH) match.Current().DateLastStartTurn = start, match.summary.TimeLimit = 5;
                EXPECT_EQ(TurnTime::OfferOf(match.summary, match.state, start + TimeSpan::FromMinutes(minutes * row.share)),
                          row.offer)
                    << "row " << &row - rows << ", dates " << dates << ", minutes " << minutes;
                // Once the player has resigned, only the time is shown, whatever the row offered
                // before.
                match.Own().InvitationState = Standing::Resigned;
                EXPECT_EQ(TurnTime::OfferOf(match.summary, match.state, start + TimeSpan::FromMinutes(minutes * row.share)),
                          TimeLeft);
            }
}

// Each row makes one change to a fresh sample match and compares the whole set of offers, so a
// change that also affects another offer is noticed. A match that is over for the player can be
// deleted instead of resigned, and a replay can only be opened once the match has ended.
TEST_F(Tables, ThePopupOfAMatchOffersWhatCanBeDone)
{
    using Open = GameOffers::Opening;
    using Leave = GameOffers::Leaving;
    // Being constexpr, it can be used in the lambdas without a capture. They have to stay free of
    // captures to convert to the plain function pointer in the rows.
    constexpr auto ENDED = GameSessionState::Ended;
    const struct {
        void (*change)(SampleMatch&);
        bool isReplay;
        GameOffers offers;
    } rows[] = {
        {[](SampleMatch&) {}, false, {Open::Offered, Leave::Resign, false, true}},
        {[](SampleMatch& m) { m.state.PlayerSummaries[0].IsDead = true; }, false, {Open::Offered, Leave::Delete, false, true}},
        {[](SampleMatch& m) { m.Own().InvitationState = Standing::Resigned; },
         false,
         {Open::Offered, Leave::Delete, false, true}},
        {[](SampleMatch& m) { m.Own().InvitationState = Standing::Declined; },
         false,
         {Open::Disabled, Leave::Resign, false, true}},
        {[](SampleMatch& m) { m.summary.State = ENDED; }, false, {Open::Offered, Leave::Delete, false, true}},
        {[](SampleMatch& m) { m.summary.State = GameSessionState::LegacyLobby; },
         false,
         {Open::Hidden, Leave::Hidden, false, true}},
        {[](SampleMatch& m) { m.state.PlayerSummaries[0].QuennoriaId = {}; }, false, {Open::Hidden, Leave::Resign, false, true}},
        {[](SampleMatch& m) { m.state.PlayerSummaries[0].QuennoriaId = m.Own().UserId = Guid::New(); },
         false,
         {Open::Hidden, Leave::Hidden, false, true}},
        {[](SampleMatch& m) { m.state.GameType = GameType::PassAndPlay; }, false, {Open::Offered, Leave::Delete, false, false}},
        {[](SampleMatch& m) { m.summary.State = ENDED; }, true, {Open::Offered, Leave::Hidden, true, false}},
        {[](SampleMatch&) {}, true, {Open::Hidden, Leave::Hidden, false, false}},
    };
    for (const auto& row : rows) {
        SampleMatch match;
        row.change(match);
        EXPECT_TRUE(GameOffers::Of(match.summary, match.state, row.isReplay) == row.offers) << "row " << &row - rows;
    }
}

} // namespace tables_test
