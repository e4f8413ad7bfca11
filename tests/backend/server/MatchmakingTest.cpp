/*
 * Checks how searches of strangers are brought together and what becomes of them when somebody
 * refuses, stays silent or leaves. Strangers works with names only: each action signs in anew as a
 * Guest, so tests can move the clock by days and restart the server. A search either waits or gets
 * a lobby, which calls its players; they answer, and one of them starts the game or the lobby
 * breaks up. The tests with Served keep connections open, because they depend on live searches or
 * on the messages pushed to a player.
 */
#include "backend/records/LadderWish.h"
#include "backend/server/events/Programme.h"
#include "tests/backend/server/Guest.h"

namespace server_test {

using Wish = SubmitMatchmakingBindingModel;

// Time limits in minutes; the negative one marks a live match.
constexpr int32_t A_DAY = 1440, LIVE = -1;
// With 0 opponents any number is welcome. Otherwise the number leaves out the player, so 3 means a
// game of four.
static Wish WishFor(int32_t timeLimit, int opponents = 0, GameMode mode = {})
{
    return {.Version = VERSION,
            .OpponentCount = static_cast<int16_t>(opponents),
            .GameMode = mode,
            .TimeLimit = timeLimit,
            .Platform = Platform::Steam};
}

/// People go by their names, and sign in for whatever they do, so days may pass in between.
struct Strangers : testing::Test {
    // The clock stands still unless a test moves it, so the hours given in the tests are exact. It
    // is global and must be released again for the tests that follow.
    Strangers() { Clock::Freeze(DateTime::UtcNow()); }
    ~Strangers() override { Clock::Thaw(); }

    // The same name leads to the same account each time.
    Guest As(const std::string& name) const { return {server, name}; }
    /// Gives the lobby, if somebody is found at once.
    std::optional<Guid> Search(const std::string& name, const Wish& wish) const
    {
        return As(name).Get(O::SubmitMatchmakingRequest, wish).MatchmakingGameSummaryViewModel->LobbyId;
    }
    void Answer(const std::string& name, const Guid& lobby, bool accepts) const
    {
        As(name).Get(O::RespondToLobbyInvitation, {lobby, accepts});
    }
    std::vector<MatchmakingGameSummaryViewModel> SearchesOf(const std::string& name) const
    {
        return *As(name).Get(O::GetGameListingsV3).matchmakingGameSummaries;
    }
    std::vector<LobbyGameViewModel> LobbiesOf(const std::string& name) const
    {
        return *As(name).Get(O::GetLobbiesInvitations).Lobbies;
    }
    /// They are in one lobby, and in no other.
    bool HaveMet(const std::string& one, const std::string& other) const
    {
        const auto own = LobbiesOf(one), others = LobbiesOf(other);
        return own.size() == 1 && others.size() == 1 && own[0].Id == others[0].Id;
    }

    // Every action is a sign-in and a call, and some tests make hundreds of them, which an
    // ordinary call limit would slow down.
    TestServer server{Server::Options{.limits = {.callsPerSecond = 1e9}}};
};

TEST_F(Strangers, WhoIsLeftAloneMeetsWhoWaits)
{
    // The programme has to be in place before the server starts, so it is written while the server
    // is stopped.
    server.Stop();
    server.options.events = server.options.store.parent_path() / "events.json";
    std::ofstream(server.options.events) << ToJson(
        Server::Programme{.Ladder = {{.Name = "Ladder", .First = Clock::UtcNow(), .Days = 7}}});
    server.Start();

    const std::string ada = "Ada", bo = "Bo", cy = "Cy";
    for (const std::string& name : {ada, bo, cy}) {
        const Guest guest = As(name);
        ASSERT_EQ(guest.Redeem(guest.NewCode()), ErrorCode::Success);
        // Ladder wishes are among those tried below, so everyone joins the ladder first.
        guest.Get(O::JoinLadder, {guest.Get(O::GetRecurringLadder).Current->Id});
    }
    // Three kinds of wishes in both orders of answering make six rounds. Each must end without
    // open searches of Ada and Cy, or the next would begin with somebody already waiting.
    for (const Wish& wish : {WishFor(A_DAY), WishFor(LIVE), LadderWish(VERSION, Platform::Steam)})
        for (const bool acceptsFirst : {true, false}) {
            EXPECT_FALSE(Search(ada, wish));
            const Guid lobby = Search(bo, wish).value();
            EXPECT_FALSE(Search(cy, wish)) << "The two have not answered yet.";
            // Ada accepts either before or after Bo refuses. In both cases her search must go on,
            // and with Cy, who is already waiting.
            if (acceptsFirst) Answer(ada, lobby, true);
            Answer(bo, lobby, false);
            if (!acceptsFirst) Answer(ada, lobby, true);

            ASSERT_TRUE(RunUntil([&] { return HaveMet(ada, cy); }));
            const Guid match = LobbiesOf(ada)[0].Id;
            for (const std::string& name : {ada, cy}) Answer(name, match, true);
            As(cy).Get(O::StartLobbyGame, {match});
            EXPECT_TRUE(SearchesOf(ada).empty() && SearchesOf(cy).empty());
        }
}

TEST_F(Strangers, WhoNeverComesBackIsGivenToNobodyForLong)
{
    const Wish wish = WishFor(A_DAY);
    Search("Absent", wish);
    const Guid lobby = Search("Ada", wish).value();
    const int64_t number = SearchesOf("Ada").at(0).Id;
    Answer("Ada", lobby, true);

    // The two calls are two hours apart. When 34 more have passed, the first is 36 hours old and
    // ends, while the second, at 34, can still be answered.
    Clock::Advance(TimeSpan::FromHours(2));
    Search("Slow", wish); // who looks in on the next evening
    const Guid patient = Search("Bo", wish).value();
    Answer("Bo", patient, true);
    Clock::Advance(TimeSpan::FromHours(34));
    ASSERT_TRUE(RunUntil([&] { return LobbiesOf("Ada").empty(); }));
    EXPECT_TRUE(SearchesOf("Absent").empty());
    EXPECT_EQ(SearchesOf("Ada").at(0).Id, number) << "The game would take another one for a search whose answer was lost.";
    Answer("Slow", patient, true);
    As("Bo").Get(O::StartLobbyGame, {patient});

    // Ada's search goes on from hour 0 to hour 48, so Cy finds her at once.
    Clock::Advance(TimeSpan::FromHours(12));
    EXPECT_TRUE(Search("Cy", wish));
    EXPECT_TRUE(HaveMet("Ada", "Cy"));
}

TEST_F(Strangers, WhoLeavesASilentOneIsNotGivenThemAgain)
{
    const Wish wish = WishFor(A_DAY);
    Search("Absent", wish);
    for (const Guid lobby = Search("Ada", wish).value(); !LobbiesOf("Ada").empty();) As("Ada").Get(O::LeaveLobby, lobby);
    // Absent still waits with the same wish and would fit, but Ada has just left that lobby and
    // must not be led back into it.
    EXPECT_FALSE(Search("Ada", wish));
    // After 36 hours of silence Absent's search ends too, and Ada's is left waiting without a
    // lobby.
    Clock::Advance(TimeSpan::FromHours(36));
    ASSERT_TRUE(RunUntil([&] { return LobbiesOf("Absent").empty(); }));
    EXPECT_TRUE(SearchesOf("Absent").empty());
    EXPECT_FALSE(SearchesOf("Ada").at(0).LobbyId);
}

TEST_F(Strangers, OneWhoSearchesForEverythingKeepsNobodyFromTheOthers)
{
    const size_t most = server.options.limits.openGames;
    const int opponents[] = {0, 1, 3, 8};
    const GameMode modes[] = {GameMode::None, GameMode::Glory, GameMode::Might};
    for (const int wanted : {1, 0}) {
        for (size_t count = 0; count < most; ++count) {
            // The digits of count pick the wish: 4 numbers of opponents, 3 modes, 3 presets and 3
            // sizes give 108 different ones. Count 41, for instance, takes 1 opponent, Glory, the
            // first preset and size 18. A limit on open games above 108 would make at() throw.
            Wish wish = WishFor(A_DAY, opponents[count % 4], modes[count / 4 % 3]);
            wish.MapPreset = static_cast<MapPreset>(count / 12 % 3);
            wish.MapSize = std::array{0, 18, 30}.at(count / 36);
            Search("Greedy", wish);
        }
        EXPECT_EQ(SearchesOf("Greedy").size(), most);

        std::vector<std::string> people;
        for (int count = 0; count < 40; ++count)
            Search(people.emplace_back(Format("{0} of {1}", count, wanted)), WishFor(A_DAY, wanted));
        // This does more than ask: it also accepts every lobby the person is in. Ask is used
        // instead of Get because a refused answer must not throw here. Only a single lobby with
        // two acceptances counts as company.
        const auto isAlone = [&](const std::string& name) {
            const auto lobbies = LobbiesOf(name);
            for (const LobbyGameViewModel& lobby : lobbies) // it may just break up
                As(name).Ask(O::RespondToLobbyInvitation, RespondToLobbyInvitation{lobby.Id, true});
            return lobbies.size() != 1 || lobbies[0].GetAcceptedPlayersCount() < 2;
        };
        // Called for its acceptances, and the count is thrown away. Everybody has answered before
        // the 36 hours pass, which leaves Greedy as the silent one.
        std::ranges::count_if(people, isAlone);
        Clock::Advance(TimeSpan::FromHours(36));
        // Of those who want any number, some begin in a crowd, and of the others one may be left.
        EXPECT_TRUE(RunUntil([&] { return std::ranges::count_if(people, isAlone) <= (wanted ? 0 : 1); }));
        // None of Greedy's searches may still be waiting without a lobby.
        EXPECT_TRUE(std::ranges::none_of(SearchesOf("Greedy"), [](const auto& one) { return !one.LobbyId; }));
    }
}

TEST_F(Strangers, TheSameWishTwiceIsOneSearchUntilSomebodyIsFound)
{
    const Wish wish = WishFor(A_DAY);
    for (int times = 0; times < 3; ++times) EXPECT_FALSE(Search("Ada", wish));
    // Another number of opponents makes another wish, and so a second search.
    EXPECT_FALSE(Search("Ada", WishFor(A_DAY, 1)));
    EXPECT_EQ(SearchesOf("Ada").size(), 2u);
    EXPECT_TRUE(Search("Bo", wish));
    // Bo's arrival took the first search out of waiting, so the same wish now opens a third.
    EXPECT_FALSE(Search("Ada", wish));
    EXPECT_EQ(SearchesOf("Ada").size(), 3u);
}

TEST_F(Strangers, WhenTheOneWhoWantsACrowdLeavesTheOthersAreCalled)
{
    const Wish any = WishFor(A_DAY);
    // Eight opponents need nine players. The three who join would be content with two, but are
    // held up by this wish while it is among them.
    Search("Crowd", WishFor(A_DAY, 8));
    for (const char* const name : {"Ada", "Bo", "Cy"}) EXPECT_FALSE(Search(name, any));
    Search("Crowd", any); // goes with the other one, and meets nobody on the way
    As("Crowd").Ask(O::LeaveAllMatchmakingGames);
    EXPECT_TRUE(LobbiesOf("Crowd").empty());
    // Once Crowd's wish is gone, two are enough. The first two to come are called, and Cy is left
    // for Di.
    EXPECT_TRUE(HaveMet("Ada", "Bo"));
    EXPECT_TRUE(Search("Di", any));
    EXPECT_TRUE(HaveMet("Cy", "Di"));
}

TEST_F(Strangers, WhoAreLeftTogetherMeetWhoWaits)
{
    const Wish any = WishFor(A_DAY, 3);
    // Games of four: Ada and Bo take any mode and join Might, while Glory cannot and waits
    // elsewhere. When Might leaves, these two and Glory make three, so Cy is the fourth only if
    // they have been brought together.
    Search("Might", WishFor(A_DAY, 3, GameMode::Might));
    for (const char* const name : {"Ada", "Bo"}) Search(name, any);
    Search("Glory", WishFor(A_DAY, 3, GameMode::Glory));
    As("Might").Get(O::LeaveAllMatchmakingGames);
    EXPECT_TRUE(Search("Cy", any));
}

TEST_F(Strangers, NobodyHasMissedACallBecauseTheServerWasAway)
{
    const Wish wish = WishFor(A_DAY);
    Search("Ada", wish);
    const Guid lobby = Search("Bo", wish).value();
    Answer("Bo", lobby, true);
    server.Stop();
    // Three days pass while no server runs, twice the 36 hours a call lasts. Ada can still answer
    // 35 hours after the restart, so the absence was not held against her.
    Clock::Advance(TimeSpan::FromDays(3));
    server.Start();
    Search("Other", wish);
    Clock::Advance(TimeSpan::FromHours(35));
    Answer("Ada", lobby, true);
    As("Ada").Get(O::StartLobbyGame, {lobby});

    Answer("Bo", Search("Bo", wish).value(), true); // and the other one never comes
    // The opposite case: two further absences must not keep a call alive without end, and Bo gets
    // out of the lobby.
    for (int absence = 0; absence < 2; ++absence) server.Stop(), Clock::Advance(TimeSpan::FromDays(3)), server.Start();
    EXPECT_TRUE(RunUntil([&] { return LobbiesOf("Bo").empty(); }));
}

TEST_F(Strangers, WhomAnOlderServerLeftSideBySideAreCalled)
{
    for (const char* const name : {"Ada", "Bo"}) EXPECT_FALSE(Search(name, WishFor(A_DAY, 3)));
    server.Stop();
    // Done while the server is stopped, so that the next start reads it. The list of wishes is
    // removed and the single wish lowered to one opponent, which the two waiting players already
    // satisfy. They must be called without any new search.
    SQLite::Database(server.options.store.string(), SQLite::OPEN_READWRITE)
        .exec("UPDATE searches SET record = json_set(json_remove(record, '$.Wishes'), '$.Wish.OpponentCount', 1)");
    server.Start();
    EXPECT_TRUE(HaveMet("Ada", "Bo"));
}

TEST_F(Served, WhoIsSilentInALiveCallIsOutOfAllLiveSearches)
{
    const auto search = [](Person& person, const Wish& wish) {
        return Granted(person.SubmitMatchmakingRequest(wish)).MatchmakingGameSummaryViewModel->LobbyId;
    };
    // Ada has two live searches and a long one. Her silence in one live call must end both live
    // ones and spare the long one.
    search(ada, WishFor(LIVE));
    search(ada, WishFor(LIVE, 3, GameMode::Might));
    search(ada, WishFor(A_DAY));
    Granted(bo.RespondToLobbyInvitation({search(bo, WishFor(LIVE)).value(), true}));
    Clock::Advance(TimeSpan::FromMinutes(3));
    ASSERT_TRUE(RunUntil([&] { return Granted(ada.GetGameListingsV3()).matchmakingGameSummaries->size() == 1; }));
    // Bo accepted and still waits, so Cy meets him at once.
    EXPECT_TRUE(search(cy, WishFor(LIVE)));
    EXPECT_EQ(Granted(bo.GetLobbiesInvitations()).Lobbies->size(), 1u);
    EXPECT_TRUE(search(cy, WishFor(A_DAY))) << "Ada still waits for the long match.";
}

static bool HasReadThatALobbyClosed(const Person& person)
{
    // The comma belongs to the text sought: without it, a reason 1 would also be found in 12.
    const std::string reason = Format("\"UpdatedReason\":{0},", ToJson(LobbyUpdatedReason::Deleted));
    return std::ranges::any_of(person.told, [&](const std::string& push) { return push.find(reason) != push.npos; });
}

TEST_F(Served, StrangersAreMatchedAndWhoIsLeftAloneReadsNothingOfIt)
{
    const Wish any{.Version = VERSION, .OpponentCount = -1, .Platform = Platform::Steam};
    EXPECT_TRUE(Granted(ada.SubmitMatchmakingRequest(any)).IsWaitingForOpponents);
    const Guid declined = Granted(bo.SubmitMatchmakingRequest(any)).MatchmakingGameSummaryViewModel->LobbyId.value();
    EXPECT_EQ(Granted(bo.RespondToLobbyInvitation({declined, false})).MapSize, 14);
    // Bo's refusal has already broken this up, yet Ada's acceptance, which she may have sent
    // without knowing, must not be an error.
    Granted(ada.RespondToLobbyInvitation({declined, true}));
    Granted(cy.SubmitMatchmakingRequest(any));
    std::vector<LobbyGameViewModel> lobbies;
    ASSERT_TRUE(RunUntil([&] { return (lobbies = *Granted(cy.GetLobbiesInvitations()).Lobbies).size() == 1; }));
    // What has been pushed must be read first, or its absence would prove nothing.
    ada.CatchUp();
    EXPECT_FALSE(HasReadThatALobbyClosed(ada));

    const Guid lobby = lobbies[0].Id;
    for (Person* const person : {&ada, &cy}) Granted(person->RespondToLobbyInvitation({lobby, true}));
    // Bo has no part in the new lobby and cannot start it.
    EXPECT_EQ(CodeOf(bo.StartLobbyGame({lobby})), ErrorCode::StartGameFailed);
    Granted(cy.StartLobbyGame({lobby}));
    const auto listing = Granted(ada.GetGameListingsV3());
    EXPECT_TRUE(listing.gameSummaries->at(0).MatchmakingGameId);
    EXPECT_TRUE(listing.matchmakingGameSummaries->empty());

    ada.Join(lobby);
    // The id is kept before the account goes, as it is needed to find the seat, which from then on
    // plays by itself.
    const Guid left = cy.id;
    Granted(cy.DebugRemoveSelf());
    EXPECT_TRUE(RunUntil([&] { return ada.state.TryGetPlayer(left)->AutoPlay; }));
}

TEST_F(Served, WhoLeavesASearchLeavesNoWishBehind)
{
    const auto join = [](Person& person, int opponents) {
        return *Granted(person.SubmitMatchmakingRequest(WishFor(A_DAY, opponents))).MatchmakingGameSummaryViewModel;
    };
    const int64_t search = join(ada, 0).Id;
    // Bo's wish for six players has to be in Ada's search, or his leaving would change nothing.
    ASSERT_EQ(join(bo, 5).Id, search);
    Granted(bo.LeaveMatchmakingGame(search));
    const auto found = join(cy, 1);
    EXPECT_EQ(found.Id, search);
    // Ada and Cy make two, which is enough only if Bo's wish left with him.
    EXPECT_TRUE(found.LobbyId);
}

TEST_F(Served, WhoIsTheLastToGoIsNotToldThatTheLobbyWasClosed)
{
    Granted(ada.SubmitMatchmakingRequest(WishFor(A_DAY)));
    const Guid lobby = Granted(bo.SubmitMatchmakingRequest(WishFor(A_DAY))).MatchmakingGameSummaryViewModel->LobbyId.value();
    Granted(ada.LeaveLobby(lobby));
    // Bo's own refusal empties the lobby, and its answer already tells him so.
    Granted(bo.RespondToLobbyInvitation({lobby, false}));
    bo.CatchUp();
    EXPECT_FALSE(HasReadThatALobbyClosed(bo));
}

} // namespace server_test
