/*
 * Plays the opening of a tutorial match in two stages. First it tries the purchases on offer in
 * each possible order, by a recursion in which every branch works on its own copy of the match,
 * until the beginner has a unit; the matches that got so far pile up in a shared list. Then each
 * of them is played on with moves from the AI, until the beginner has two cities and can research
 * Hunting.
 */
#include "base/SubtractiveRandom.h"
#include "logic/ai/AI.h"
#include "logic/commands/CityRewardCommand.h"
#include "logic/commands/CommandUtils.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "tests/support/SmallWorld.h"
#include "tools/match/play/MatchRunner.h"

// The first steps of a beginner, on the map and by the rules that everybody learns with.

namespace tutorial_test {

struct Tutorial : SmallWorld {
    static constexpr uint8_t BEGINNER = 1;

    // The SmallWorld base is constructed before this member, so its setup is done when Create
    // runs.
    GameState match = Create();

    static GameState Create()
    {
        GameSettings settings;
        settings.SetBaseGameMode(GameMode::Tutorial);
        settings.difficulty = BotDifficulty::Easy;
        settings.mapPreset = MapPreset::Lakes;
        PlayerState beginner;
        beginner.Id = BEGINNER;
        beginner.AccountId = Guid::New();
        beginner.tribe = TribeData::Type::Zizerazo;
        SubtractiveRandom random(1);
        GameState match = GameStateUtils::CreateLocalGame(VersionManager::GAME_VERSION, settings, std::move(beginner), &random);
        MatchRunner runner(match);
        runner.Run(runner.ChooseCommand());
        return match;
    }

    static const PlayerState& Beginner(const GameState& match) { return *match.TryGetPlayer(BEGINNER); }
    static bool HasGrown(const GameState& match)
    {
        return MapDataExtensions::GetTile(match.Map, Beginner(match).startTile)->improvement->level >= 2;
    }

    /// What can be bought while the technologies are closed, and units wait for the capital to grow.
    static CommandUtils::CommandList GetPurchases(const GameState& match)
    {
        CommandUtils::CommandList purchases;
        for (const TileData& tile : match.Map.tiles) {
            for (const auto& build : CommandUtils::GetBuildableImprovements(match, Beginner(match), tile, false))
                purchases.push_back(build);
            // Below level 2 of the capital only improvements are offered, so a branch has to build
            // before it can train.
            if (!HasGrown(match)) continue;
            for (const auto& train : CommandUtils::GetTrainableUnits(match, Beginner(match), tile, false))
                purchases.push_back(train);
        }
        return purchases;
    }

    static void Buy(GameState& match, const std::shared_ptr<CommandBase>& purchase)
    {
        MatchRunner runner(match);
        runner.Run(purchase);
        // A purchase that makes the city grow leaves a decision pending. It is answered at once,
        // so that the next search for purchases does not start with it still open.
        if (const CommandTrigger* growth = match.TryGetPendingCommandTrigger(BEGINNER, CommandTriggerType::CityLevelUp))
            runner.Run(std::make_shared<CityRewardCommand>(BEGINNER, CityReward::TutorialExplorer, growth->coordinates));
    }

    /// Buys on in every order until somebody stands in the capital, and keeps how each of them ended.
    void TryPurchases(const GameState& match, const std::string& order)
    {
        if (PlayerExtensions::CountUnits(Beginner(match), match) > 0) return ends.push_back(match.Copy());
        const CommandUtils::CommandList purchases = GetPurchases(match);
        // No unit and nothing left to buy is a dead end. The message lists the purchases that led
        // there.
        EXPECT_FALSE(purchases.empty()) << "No warrior after" << order;
        for (const auto& purchase : purchases) {
            GameState next = match.Copy();
            Buy(next, purchase);
            TryPurchases(next, order + "\n    " + purchase->ToString());
        }
    }
    std::vector<GameState> ends;
};

TEST_F(Tutorial, LeadsToAWarriorAVillageAndHunting)
{
    constexpr uint32_t PATIENCE = 12; // turns
    TryPurchases(match, "");
    EXPECT_GT(ends.size(), 1);
    for (GameState& end : ends) {
        // Now the hints say where to go, and stars are only saved.
        const ResearchCommand hunting(BEGINNER, TechData::Type::Hunting);
        MatchRunner runner(end);
        // The turn limit stops a match that would never reach both goals.
        while (end.CurrentTurn < PATIENCE && (Beginner(end).cities < 2 || !hunting.IsValid(end))) {
            // Other players' turns and decisions the beginner still owes go through the runner's
            // own choice; the AI is asked for a move only when neither is the case.
            const bool isHinted = end.CurrentPlayer() == BEGINNER && !end.TryGetPendingCommandTrigger(BEGINNER);
            runner.Run(isHinted ? AI::GetMove(end, Beginner(end), CommandType::Move) : runner.ChooseCommand());
        }
        // The loop also stops at turn 12, so a smaller turn proves that both goals were met.
        EXPECT_LT(end.CurrentTurn, PATIENCE);
    }
}

} // namespace tutorial_test
