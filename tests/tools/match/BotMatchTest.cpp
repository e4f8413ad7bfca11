/*
 * Plays whole matches in which computer players choose the commands, and checks what must hold at
 * the end: there is a winner, the journal is empty and city names are unique. Further tests cover
 * a tournament, the guard against endless turns, and a balance report that must not depend on how
 * its matches are shared out.
 */
#include "logic/commands/UnitCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/RulesFolder.h"
#include "tests/support/JournalRecorder.h"
#include "tools/match/play/BalanceReport.h"
#include "tools/match/play/MatchRunner.h"
#include "tools/match/play/Tournament.h"

#include <gmock/gmock.h>

// Whole matches between computer players, with the real rules.

namespace {

// The provider keeps a pointer to the rules of this fixture, so they must live as long as anything
// in the test asks for game data.
struct BotMatch : ::testing::Test {
    RulesFolder rules{"assets/rules"};
    BotMatch() { QuennoriaDataManager::provider = &rules; }
};

} // namespace

TEST_F(BotMatch, ComesToAnEndEverywhere)
{
    using enum GameMode;
    const GameMode modes[] = {Perfection, Domination, Glory, Might, Sandbox};
    // The remainders mix the settings: seed 5 gives 2 + 1 = 3 players, Perfection and preset 5.
    // Seven seeds reach each preset value from 0 to 6 once and each mode at least once.
    for (int32_t seed = 1; seed <= 7; ++seed) {
        NewMatch options{.seed = seed, .players = 2 + seed % 4, .mode = modes[seed % 5], .turnLimit = 25};
        options.preset = static_cast<MapPreset>(seed % 7);
        SCOPED_TRACE(Format("{0} on {1}", options.mode, options.preset));
        GameState match = options.Create();
        JournalRecorder journal;
        ShadowedRunner runner(match); // nothing hangs on what computer players note for themselves
        while (match.CurrentState != GameState::State::Ended) runner.Run(runner.ChooseCommand());
        const PlayerState* winner = nullptr;
        EXPECT_TRUE(match.TryGetWinner(winner));
        EXPECT_THAT(journal.entries, ::testing::IsEmpty());
        std::set<std::string> names;
        for (const TileData& tile : match.Map.tiles)
            if (tile.HasImprovement(ImprovementData::Type::City) && !tile.improvement->name.empty())
                EXPECT_TRUE(names.insert(tile.improvement->name).second) << "two cities are called " << tile.improvement->name;
    }
}

TEST_F(BotMatch, IsWonByWhoeverMoves)
{
    Tournament tournament({.turnLimit = 15}, {BotDifficulty::Frozen, BotDifficulty::Crazy});
    tournament.Play(4);
    EXPECT_THAT(tournament.ToString(), ::testing::HasSubstr("Frozen (1) ahead of Crazy (2): 0, behind: 4"));
}

TEST_F(BotMatch, StopsWhenATurnWouldNeverEnd)
{
    GameState match = NewMatch().Create();
    MatchRunner runner(match);
    // The runner's own first command has to come before any made by hand, as in the other matches
    // here.
    runner.Run(runner.ChooseCommand());
    const auto stay = std::make_shared<StayCommand>(match.CurrentPlayer(), match.PlayerStates[0].startTile);
    const auto stayForEver = [&] {
        // Runs one command more than the limit, since reaching it exactly need not be an error.
        for (int32_t i = 0; i <= MatchRunner::MOST_COMMANDS; ++i) runner.Run(stay);
    };
    EXPECT_THAT(stayForEver, ::testing::ThrowsMessage<std::runtime_error>(
                                 ::testing::StartsWith("The turn of player 1 would never end:\n    StayCommand")));
}

TEST_F(BotMatch, TellsTheSameOfManyMatchesHoweverTheyAreShared)
{
    const std::string report = BalanceReport::Play({.matches = 4, .seed = 8}).ToString();
    // Four matches do not divide evenly among three jobs, so the text must depend neither on who
    // plays a match nor on which ends first.
    EXPECT_EQ(BalanceReport::Play({.matches = 4, .seed = 8, .jobs = 3}).ToString(), report);
    for (const TribeData* const tribe :
         QuennoriaDataManager::GetGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION)->GetAllTribes())
        EXPECT_THAT(report, ::testing::HasSubstr(Format("| {0} |", tribe->type()))) << "each plays once in four matches";
}
