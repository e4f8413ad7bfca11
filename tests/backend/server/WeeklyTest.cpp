/*
 * Plays the weekly challenge against a running server under a frozen clock and compares lists,
 * ranks, leagues and stored data with what the tests work out for themselves. Start hands out an
 * encoded world, PlayAttempt plays it once it is decoded, and UploadOf makes the upload; GiveUp
 * turns a start straight into one. Weekly holds the clock, the server and the players. Season adds
 * a plain count of its own, in which the running week must be compared before Close, because Close
 * moves the players to their next leagues.
 */
#include "backend/server/weekly/Leagues.h"
#include "backend/server/weekly/Referee.h"
#include "backend/server/weekly/Standings.h"
#include "base/LZ4Pickler.h"
#include "logic/commands/UnitCommand.h"
#include "logic/match/EndMatchCommand.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreDetails.h"
#include "logic/weekly/WeeklyChallengeUtils.h"
#include "tests/backend/server/Served.h"
#include "tests/support/Damage.h"
#include "tests/support/RawClient.h"

namespace server_test {

namespace Leagues = Server::Leagues;
using WeeklyChallengeUtils::WEEK;
constexpr TimeSpan DAY = TimeSpan::FromDays(1), SECOND = TimeSpan::FromSeconds(1);

int32_t ScoreOf(const GameState& state) { return PlayerExtensions::GetScore(state.GetPlayer(1), state).totalScore; }

struct Weekly : testing::Test {
    /// Signs in anew for every request, since weeks pass and servers stop between them.
    struct Player {
        template<class O> typename O::Result Ask(const O& operation, const typename O::Argument& argument)
        {
            RawClient client(server->Port());
            const auto post = [&](const auto& row, const auto& body) {
                return FromJson<typename std::decay_t<decltype(row)>::Result>(
                    client.Ask(row.verb, row.path, ToJson(body)).second);
            };
            // A player without a name asks without a token. For the others id is filled here, so
            // it can be compared only after a first request.
            if (!name.empty()) {
                const QuennoriaToken admitted = post(Operations::LoginSteam, TestServer::TicketOf(name)).Data.value();
                id = admitted.User->QuennoriaId;
                client.token = *admitted.JwtToken;
            }
            return post(operation, argument);
        }
        auto Start() { return Ask(Operations::StartWeeklyChallengeHttp, {}); }
        auto Upload(const UploadWeeklyChallengeGameBindingModel& upload)
        {
            return Ask(Operations::UploadWeeklyChallengeHighscoresHttp, upload);
        }
        // A negative ago asks for a time to come. The number of rows limits the names in a
        // league's list, but not its ParticipantCount.
        WeeklyChallengeViewModel Week(TimeSpan ago = {}, int32_t rows = 100)
        {
            return Ask(Operations::GetWeeklyChallengeDataHttp, {Clock::UtcNow() - ago, rows}).Data.value();
        }

        // Not owned. Weekly declares the server before its players, so it outlives them, and Stop
        // and Start keep the same object, so the pointer holds across restarts.
        TestServer* server;
        std::string name;
        Guid id;
    };

    Weekly() { Clock::Freeze(monday + TimeSpan::FromHours(9)); }
    ~Weekly() override { Clock::Thaw(); }
    // This goes backwards too: the step is negative when the wanted time lies before the present
    // one.
    static void GoTo(DateTime time) { Clock::Advance(time - Clock::UtcNow()); }

    const DateTime monday{{2024, 12, 9, 0, 0, 0}};
    TestServer server{Server::Options{.limits = {.callsPerSecond = 1e6}}};
    Player ada{&server, "Ada"}, bo{&server, "Bo"};
};

TEST(WeeklyLeagues, TheShareThatRisesIsRoundedUpAndTheOneThatFallsDown)
{
    // The first letter is rank 1. In league 2, 30 of 100 rise and 20 fall. Of ten players that
    // makes 3 and 2; of four it makes 1.2 and 0.8, which become 2 and 0. A lone player rises.
    const std::pair<int32_t, std::string> rows[] = {{2, "^^^-----vv"}, {2, "^^--"},  {2, "^"},
                                                    {1, "^^-"},        {3, "^---v"}, {4, "-------vvv"}};
    for (const auto& [league, expected] : rows) {
        std::string fates;
        // The letters of "-^v" stand in the order of the values 0, 1 and 2: stays, rises, falls.
        for (int64_t rank = 1; rank <= std::ssize(expected); ++rank)
            fates += "-^v"[static_cast<int>(Leagues::FateOf(league, rank, std::ssize(expected)))];
        EXPECT_EQ(fates, expected);
    }
}

/// Six weeks of thirty players, held against a count by hand.
struct Season : Weekly {
    struct Best {
        size_t player;
        int32_t score;
    };
    using Lists = std::array<std::vector<Best>, 4>; // by league, in the order of their coming

    Season()
    {
        for (int number = 0; number < 30; ++number) players.push_back({&server, Format("Player {0}", number)});
    }

    /// Most resign early, so scores are often equal. The same way of playing is played once for each world.
    void Attempt(size_t player, int32_t way)
    {
        const WeeklyChallengeStartViewModel start = players[player].Start().Data.value();
        GameState world = States::Decode(*start.GameStateData);
        ASSERT_EQ(world.Settings.difficulty, static_cast<BotDifficulty>(leagues[player]));
        ASSERT_EQ(world.GetPlayer(1).UserName, players[player].name);
        // For a new key this puts in an empty state, which the next line fills. A stored match
        // carries the name of whoever played it first, and is uploaded for others as well.
        const auto [known, isNew] = played.try_emplace({world.Seed, leagues[player], way});
        // Ways 8 and 9 pass no way at all and differ in the last argument, which is true for 8
        // alone. The world may be moved from here, so the code below reads the stored state
        // instead.
        if (isNew) known->second = way < 8 ? PlayAttempt(std::move(world), way) : PlayAttempt(std::move(world), {}, way == 8);
        const GameState& ended = known->second;
        // These two counts show at the end of the test that the random ways did lead to both kinds
        // of ending.
        wipedOut += !PlayerExtensions::IsAlive(ended.GetPlayer(1), ended);
        wholeMatches += ended.CurrentTurn == 20;
        ASSERT_TRUE(players[player].Upload(UploadOf(start, ended)).Success);

        std::vector<Best>& list = lists[leagues[player]];
        const Best best{player, ScoreOf(ended)};
        // Only a strictly better score replaces the old one. The new entry goes to the end and the
        // sort is stable, so among equal scores the one that came first stays ahead: whoever
        // improves from 400 to 500 stands behind another's earlier 500.
        std::erase_if(list, [&](const Best& old) { return old.player == player && old.score < best.score; });
        if (std::ranges::count(list, player, &Best::player) == 0) list.push_back(best);
        std::ranges::stable_sort(list, std::greater(), &Best::score);
    }

    static int StepOf(size_t league, size_t place, size_t count)
    {
        // Percentages by league index. The 0 at the end of RISE and the 0 at the start of FALL
        // keep Close from moving anybody out of the range 0 to 3.
        constexpr size_t RISE[] = {50, 30, 20, 0}, FALL[] = {0, 20, 20, 30};
        // Multiplying instead of dividing gives the rounding. Of three players in the lowest
        // league, places 0 and 1 rise, since 0 and 100 are less than 150, so 1.5 becomes 2. With
        // five players and a share of 20, only the last falls: 1 * 100 <= 100, but 2 * 100 is
        // more.
        return place * 100 < count * RISE[league] ? 1 : (count - place) * 100 <= count * FALL[league] ? -1 : 0;
    }

    void Compare(TimeSpan ago, const Lists& expected)
    {
        for (size_t player = 0; player < players.size(); ++player) {
            const WeeklyChallengeViewModel week = players[player].Week(ago);
            // This is what a player without a counted result sees: the present league, rank -1 and
            // no promotion. An entry found below replaces it, with the league in which it was
            // made, even if the player has moved on since.
            std::tuple own(int32_t(leagues[player] + 1), -1, PromotionState::None);
            for (size_t league = 0; league < expected.size(); ++league) {
                const LeagueHighscoreViewModel& list = week.LeagueHighscoreViewModels->at(league);
                ASSERT_EQ(list.ParticipantCount, std::ssize(expected[league]));
                for (size_t place = 0; const Best& best : expected[league]) {
                    const WeeklyChallengeHighscoreViewModel& row = list.Highscores->at(place);
                    ASSERT_EQ(std::pair(row.QuennoriaUserId, int32_t(row.Score)), std::pair(players[best.player].id, best.score));
                    // While the week runs, players get a link to their own replay only; once it is
                    // over, to those of everybody listed.
                    ASSERT_EQ(row.ReplayGameId.has_value(), ago >= WEEK || best.player == player);
                    // StepOf still gets the place counted from 0, and the increment then makes it
                    // the rank from 1 used below.
                    const int step = StepOf(league, place++, expected[league].size());
                    if (best.player == player)
                        own = {int32_t(league + 1), int32_t(place), static_cast<PromotionState>(step < 0 ? 2 : step)};
                }
            }
            ASSERT_TRUE(week.HasPersonalData);
            ASSERT_EQ(std::tuple(week.LeagueId, week.Rank, week.PromotionState), own) << players[player].name;
        }
    }

    Lists Close()
    {
        // Nobody is moved twice, since leagues change only here and so a player's results of one
        // week stand in one list. A step of -1 wraps around in the unsigned sum and comes out as
        // one less.
        for (size_t league = 0; league < lists.size(); ++league)
            for (size_t place = 0; const Best& best : lists[league])
                leagues[best.player] += StepOf(league, place++, lists[league].size());
        return std::exchange(lists, {});
    }

    std::vector<Player> players;
    // Indexes from 0, which are also the bot difficulties. The server numbers leagues from 1.
    std::array<size_t, 30> leagues{};
    Lists lists;
    std::map<std::tuple<int32_t, size_t, int32_t>, GameState> played;
    int wipedOut = 0, wholeMatches = 0;
};

TEST_F(Season, ListsRanksAndLeaguesAreThoseOfAPlainCount)
{
    SubtractiveRandom random(51);
    Lists last;
    // Weeks after the first Monday, each with the ISO number expected. Three weeks on is 30
    // December 2024, which already belongs to week 1 of 2025. Nobody plays in weeks 4 and 5.
    for (const auto& [week, number] : {std::pair(0, 50), {1, 51}, {2, 52}, {3, 1}, {6, 4}, {7, 5}}) {
        SCOPED_TRACE(number);
        // Before an even week the server is down when Monday comes and has to catch up at its
        // start. Before an odd one the week ends while it runs.
        if (week % 2 == 0) server.Stop();
        GoTo(monday + TimeSpan::FromDays(7 * week));
        if (week % 2 == 0) server.Start();
        ASSERT_NO_FATAL_FAILURE(Compare(WEEK, week == 6 ? Lists() : last)); // it has slept for two weeks
        EXPECT_EQ(ada.Week().Week, number);
        for (const int day : {0, 3, 6}) {
            GoTo(monday + TimeSpan::FromDays(7 * week + day + 0.5));
            for (size_t player = 0; player < players.size(); ++player)
                if (random.Next(2)) ASSERT_NO_FATAL_FAILURE(Attempt(player, random.Next(10)));
            // Results from the first half of the week must outlive a restart.
            if (day == 3) server.Stop(), server.Start();
        }
        ASSERT_NO_FATAL_FAILURE(Compare({}, lists));
        last = Close();
    }
    EXPECT_GT(wipedOut, 0);
    EXPECT_GT(wholeMatches, 0);
    EXPECT_THAT(leagues, Contains(3));
}

TEST_F(Weekly, ADayAndAWeekEndAtMidnight)
{
    // It is 23:49:59. The same start is given again 599 seconds later, at 23:59:58, but refused
    // after the full 600, at 23:59:59. After midnight a new attempt is open.
    GoTo(monday + DAY - TimeSpan::FromMinutes(10) - SECOND);
    const WeeklyChallengeStartViewModel first = ada.Start().Data.value();
    EXPECT_TRUE(States::Decode(*first.GameStateData).HasQueuedCommands());
    GoTo(monday + DAY - SECOND - SECOND);
    EXPECT_EQ(ToJson(ada.Start().Data.value()), ToJson(first)) << "the answer may have been lost";
    GoTo(monday + DAY - SECOND);
    EXPECT_EQ(ada.Start().ErrorCode, ErrorCode::StateProhibitsOperation);
    GoTo(monday + DAY + SECOND);
    const WeeklyChallengeStartViewModel second = ada.Start().Data.value();
    EXPECT_NE(second.GameId, first.GameId);

    GoTo(monday + WEEK - SECOND);
    const WeeklyChallengeViewModel sunday = ada.Upload(GiveUp(first)).Data.value();
    EXPECT_EQ(std::pair(sunday.Week, sunday.Rank), std::pair(50, 1));
    // The second attempt scores more but arrives a second after its week has ended. It is kept as
    // finished and not valid, and the list keeps the first score. Ada, alone in her league, has
    // risen to league 2 with that one.
    GoTo(monday + WEEK + SECOND);
    const WeeklyChallengeViewModel next =
        ada.Upload(UploadOf(second, PlayAttempt(States::Decode(*second.GameStateData), 5))).Data.value();
    EXPECT_EQ(std::tuple(next.Week, next.Rank, next.LeagueId), std::tuple(51, -1, 2));

    // A date far back is answered with the week just ended, and one far ahead with the running
    // week.
    const WeeklyChallengeViewModel last = ada.Week(TimeSpan::FromDays(400));
    const auto& entries = *last.WeeklyChallengeEntryViewModels;
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_TRUE(entries[0].IsValid && entries[1].HasFinished && !entries[1].IsValid && entries[1].Score > entries[0].Score);
    EXPECT_EQ(int32_t(last.LeagueHighscoreViewModels->at(0).Highscores->at(0).Score), entries[0].Score);
    EXPECT_EQ(ada.Week(-TimeSpan::FromDays(400)).Week, 51);

    // The date of the last entry is that of the second start, not of its upload days later.
    const StartViewModel start = ada.Ask(Operations::GetStartViewModel, {}).Data.value();
    EXPECT_EQ(std::tuple(start.LeagueId, start.LastSeenWeeklyChallengeDate, start.LastWeeklyChallengeEntryDate),
              std::tuple(2, Clock::UtcNow(), monday + DAY + SECOND));
    EXPECT_TRUE(start.LeagueViewModels->front().IsEntry && start.LeagueViewModels->back().IsFriendsLeague);

    // Others can watch the attempt once its week is over. A week later it is gone, even for the
    // player who made it.
    const GameViewModel replay = bo.Ask(Operations::SpectateGameHttp, {first.GameId}).Data.value();
    EXPECT_TRUE(States::Decode(*replay.InitialGameStateData).CommandStack.empty());
    EXPECT_EQ(ScoreOf(States::Decode(*replay.CurrentGameStateData)), entries[0].Score);
    GoTo(monday + WEEK + WEEK);
    EXPECT_EQ(ada.Ask(Operations::SpectateGameHttp, {first.GameId}).ErrorCode, ErrorCode::GameNotFound);
}

TEST_F(Weekly, AClockThatWasAheadEndsNoWeekAndGivesNoLongerSecondChance)
{
    for (Player* const player : {&ada, &bo}) player->Upload(GiveUp(player->Start().Data.value()));
    GoTo(monday + WEEK);
    // Half of league 1 rises, which is one of these two players.
    EXPECT_EQ(std::pair(ada.Week().LeagueId, bo.Week().LeagueId), std::pair(2, 1));

    GoTo(monday + DAY + DAY - SECOND);
    const WeeklyChallengeStartViewModel start = bo.Start().Data.value();
    // The clock falls back by almost a day, to before Bo's start. The time since then is now
    // negative, and must not pass for less than ten minutes.
    GoTo(monday + DAY);
    EXPECT_EQ(bo.Start().ErrorCode, ErrorCode::StateProhibitsOperation);
    EXPECT_EQ(std::pair(ada.Week().LeagueId, ada.Week().Rank), std::pair(1, 1));
    // The first week is open again, so Bo can still overtake Ada. When it ends once more he rises
    // in her place, and the jump to 1970 takes nothing back.
    EXPECT_EQ(bo.Upload(UploadOf(start, PlayAttempt(States::Decode(*start.GameStateData), 5))).Data.value().Rank, 1);
    for (const DateTime now : {monday + WEEK, DateTime({1970, 1, 1, 0, 0, 0}) /* not set yet */}) {
        GoTo(now);
        EXPECT_EQ(std::pair(ada.Week().LeagueId, bo.Week().LeagueId), std::pair(1, 2));
    }
}

/// Idly to the end, and then one turn more.
static GameState PlayTooLong(const GameState& world)
{
    GameState state = world.Copy();
    // The attempt's commands begin with those the world already holds, so keeping these would run
    // them twice.
    state.CommandStack.clear();
    auto commands = PlayAttempt(world.Copy(), std::nullopt, true).CommandStack;
    // The last command ends the match and would leave no room for another turn.
    commands.pop_back();
    ActionManager manager(state);
    std::string error;
    for (const auto& command : commands) EXPECT_TRUE(manager.ExecuteCommand(command, error)) << error;
    EXPECT_TRUE(manager.ExecuteCommand(std::make_shared<EndTurnCommand>(state.CurrentPlayer()), error)) << error;
    EXPECT_TRUE(manager.ExecuteCommand(std::make_shared<EndMatchCommand>(state.CurrentPlayer()), error)) << error;
    return state;
}

TEST_F(Weekly, AnUploadIsReplayedAndNotBelieved)
{
    const WeeklyChallengeStartViewModel start = ada.Start().Data.value(), others = bo.Start().Data.value();
    const GameState honest = PlayAttempt(States::Decode(*start.GameStateData), 4);
    const auto changed = [&](auto change) {
        GameState state = honest.Copy();
        change(state.CommandStack);
        return UploadOf(start, state);
    };
    const auto slippedIn = [&](std::shared_ptr<CommandBase> command) {
        // The first command is the start, so the forged one goes right behind it.
        return changed([&](auto& commands) { commands.insert(commands.begin() + 1, command); });
    };
    const auto unfinished = changed([](auto& commands) { commands.resize(commands.size() / 2); });
    const std::pair<const char*, UploadWeeklyChallengeGameBindingModel> forgeries[] = {
        {"another world", UploadOf(start, PlayAttempt(WeeklyWorld::Make(20240108, VERSION, BotDifficulty::Easy), 4))},
        {"a computer player resigns", slippedIn(std::make_shared<ResignCommand>(1, 2))},
        {"a warrior explodes", slippedIn(std::make_shared<ExplodeCommand>(1, honest.GetPlayer(1).startTile))},
        {"no start", changed([](auto& commands) { commands.erase(commands.begin()); })},
        {"no end", changed([](auto& commands) { commands.pop_back(); })},
        {"unfinished", unfinished},
        {"a turn after the last", UploadOf(start, PlayTooLong(States::Decode(*start.GameStateData)))},
        {"nothing", {start.GameId}}};

    RecordingAdapter client(server.Address());
    Granted(client.LoginSteam(TestServer::TicketOf(ada.name)));
    const auto upload = [&](const auto& request) { return Finish(client.UploadWeeklyChallengeHighscoresHttp(request)); };
    // Taken after both starts and the sign-in, so that from here on nothing but a refused upload
    // could change the store.
    const std::string before = AllInStore(server);
    for (const auto& [what, forgery] : forgeries) EXPECT_EQ(upload(forgery).ErrorCode, ErrorCode::InvalidUserCommand) << what;
    EXPECT_EQ(upload(UploadOf(others, honest)).ErrorCode, ErrorCode::GameNotFound);
    Damage damage(51);
    // The damage is done to a match that is refused even when whole, so a change that happens to
    // do no harm still gets the expected answer.
    for (int count = 0; count < 1000; ++count) {
        auto damaged = unfinished;
        damaged.LZ4Compressed = count % 4 == 0;
        const Server::Bytes& bytes = *unfinished.CurrentGameStateData;
        // The damage comes after the packing, so unpacking meets broken input as well.
        damaged.CurrentGameStateData = damage.Copy(damaged.LZ4Compressed ? LZ4Pickler::Pickle(bytes) : bytes);
        ASSERT_EQ(upload(damaged).ErrorCode, ErrorCode::InvalidUserCommand) << count;
    }
    // Compared as a plain truth, because EXPECT_EQ would print both stores when they differ.
    EXPECT_TRUE(AllInStore(server) == before);

    // The commands stay honest while the state claims a million points and the whole map. The
    // score has to come from the replay, so the claims change nothing.
    GameState rich = honest.Copy();
    rich.TryGetPlayer(1)->score = 1'000'000;
    for (TileData& tile : rich.Map.tiles) tile.owner = 1;
    EXPECT_EQ(upload(UploadOf(start, rich)).Data.value().WeeklyChallengeEntryViewModels->at(0).Score, ScoreOf(honest));
    const std::string counted = AllInStore(server);
    // A second upload for the same game is answered with success, but the first result stands and
    // the store does not change.
    EXPECT_TRUE(upload(UploadOf(start, PlayAttempt(States::Decode(*start.GameStateData), 6))).Success);
    EXPECT_EQ(CodeOf(client.StartWeeklyChallengeHttp({})), ErrorCode::StateProhibitsOperation);
    EXPECT_TRUE(AllInStore(server) == counted);
}

TEST_F(Weekly, FriendsMeetAcrossLeaguesAndWhoLeavesIsForgotten)
{
    ada.Upload(GiveUp(ada.Start().Data.value()));
    GoTo(monday + WEEK);
    Player stranger{&server, "Cy"}, nobody{&server};
    // Ada won her league alone the week before and now plays in league 2, while the other two meet
    // in league 1.
    for (Player* const player : {&stranger, &bo, &ada}) player->Upload(GiveUp(player->Start().Data.value()));
    // The same names sign in to the same accounts, so this friendship is also that of the players
    // above.
    Person first(server.Address(), ada.name), second(server.Address(), bo.name);
    Befriend(first, second);
    const auto names = [](const WeeklyChallengeViewModel& week) {
        std::string all;
        for (const LeagueHighscoreViewModel& list : *week.LeagueHighscoreViewModels) {
            for (const WeeklyChallengeHighscoreViewModel& row : *list.Highscores) all += *row.Username;
            all += Format("{0} ", list.ParticipantCount);
        }
        return all;
    };
    // Four leagues and then the friends, each list with its names and its count. One row cuts
    // league 1 to "Cy" though two took part, but the friends' list still shows both.
    EXPECT_EQ(names(ada.Week({}, 1)), "Cy2 Ada1 0 0 BoAda2 ");
    EXPECT_EQ(names(nobody.Week()), "CyBo2 Ada1 0 0 0 ");
    EXPECT_FALSE(nobody.Week().HasPersonalData);
    EXPECT_THAT(Granted(first.GetRecentGames({10})), testing::IsEmpty());

    Granted(second.DebugRemoveSelf());
    GoTo(monday + WEEK + WEEK);
    // Bo is gone from the closed week too, and the counts have shrunk with him.
    EXPECT_EQ(names(ada.Week(WEEK)), "Cy1 Ada1 0 0 Ada1 ");
}

TEST_F(Weekly, ANoticeTurnsItOff)
{
    server.Stop();
    server.options.notices = server.options.store.parent_path() / "notices.json";
    std::ofstream(server.options.notices) << R"({"Disabled": [{"Feature": 6, "Message": "Back soon."}]})";
    server.Start();
    EXPECT_EQ(ada.Start().ErrorMessage, "Back soon.");
}

TEST_F(Weekly, AStandingCostsTheSameForTwoThousandAsForTen)
{
    // This request has the server make the worlds. It must come before the bytes are overwritten,
    // as the count at the end allows no new ones.
    ada.Week();
    server.Stop();
    Server::Service service(server.options);
    Server::Database& database = service.store.database;
    Server::Call call{.service = service, .now = Clock::UtcNow()};
    constexpr int32_t ID = 20241209;
    database.Run("UPDATE weekly_worlds SET bytes = x'00'"); // whoever decodes a match fails
    const auto costWith = [&](int32_t players) {
        // Ada's account is there but has no attempt, so it is left out: the first call starts at 0
        // and the second at 10, adding to the same players.
        for (int32_t number = int32_t(service.store.accounts.InMemory().size()) - 1; number < players; ++number) {
            call.caller = service.store.accounts.Add({.User = {.QuennoriaId = Guid::New(), .Alias = "Somebody"}}).Key();
            // Seven results for each player, of which the list may count one, so ParticipantCount
            // has to equal the number of players and not of attempts.
            for (int32_t day = 0; day < 7; ++day) {
                const Guid game = Guid::New();
                database.Run("INSERT INTO attempts VALUES (?, ?, ?, ?, 1, 0, '', 0, 1, 1)",
                             {game.ToString(), call.caller.ToString(), ID, day});
                Server::Standings::Count(call, ID, Leagues::ENTRY, number + day, game);
            }
        }
        const size_t before = database.statementsRun;
        // The call asks for 5000 rows and gets at most 100. Only the statements run by Get are
        // counted, not those that add players.
        const LeagueHighscoreViewModel list = Server::Standings::Get(call, {call.now, 5000}).LeagueHighscoreViewModels->at(0);
        EXPECT_EQ(list.ParticipantCount, players);
        EXPECT_EQ(std::ssize(*list.Highscores), std::min(players, 100));
        return database.statementsRun - before;
    };
    const size_t few = costWith(10);
    EXPECT_EQ(costWith(2000), few);
    EXPECT_EQ(database.Run("SELECT count(*), sum(length(bytes)) FROM weekly_worlds")[0].values,
              (std::vector<Server::Database::Value>{4, 4}))
        << "one world for each league, and none was made anew";
}

/// WEEKS=520 tries ten years.
TEST_F(Weekly, EveryWeekCanBePlayedToAnEndThatTheRefereeAccepts)
{
    const char* const wanted = std::getenv("WEEKS");
    for (int week = 0; week < (wanted ? std::atoi(wanted) : 4); ++week) {
        // The weeks begin 56 days after monday, and the difficulties take turns, so the four weeks
        // tried by default meet each of them once.
        const int32_t id = WeeklyChallengeUtils::GetWeeklyChallengeWeekId(monday + TimeSpan::FromDays(7 * (week + 8)));
        GameState world = WeeklyWorld::Make(id, VERSION, static_cast<BotDifficulty>(week % 4));
        const GameState played = PlayAttempt(world.Copy());
        // Replay carries world forward with the commands of played, so world has to be still at
        // its start, and PlayAttempt was given a copy. The digests then show that both came to the
        // same end.
        ASSERT_TRUE(Server::Referee::Replay(world, played))
            << id << " at " << played.CommandStack[world.CommandStack.size()]->ToString();
        ASSERT_EQ(StateDigest(world), StateDigest(played)) << id;
    }
}

} // namespace server_test
