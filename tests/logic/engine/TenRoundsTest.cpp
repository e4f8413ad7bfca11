/*
 * Plays one fixed match to its end and compares what the log says with a story kept in a text
 * file. Orders builds the list of commands, NewMatch the position they start from, and Tell boils
 * the log down to commands and their actions. A second test plays the same list in two ways, one
 * by one and all at once, and expects both matches to end in the same bytes.
 */
#include "logic/engine/ActionManager.h"
#include "logic/match/EndMatchCommand.h"
#include "logic/match/ResignCommand.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/ExploreAction.h"
#include "logic/rules/player/ResearchAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ModifyScoreAction.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/TestMatch.h"

#include <fstream>
#include <sstream>

// Two people play ten rounds. TenRounds.txt tells what happened; whoever changes a rule on purpose changes the story there.

namespace ten_rounds_test {

constexpr uint8_t NATURE = PlayerState::NATURE_PLAYER_ID;

/// An order that only this story knows, named after what it does.
class Order : public Command<CommandType::None> {
public:
    // The name is kept as a view, so its text has to outlive the order, as string literals do.
    Order(uint8_t playerId, std::string_view name, std::function<void(GameState&)> work)
        : Command(playerId), name(name), work(std::move(work))
    {}
    std::string_view ClassName() const override { return name; }
    void Execute(GameState& gameState) const override
    {
        CommandBase::Execute(gameState);
        work(gameState);
    }

private:
    std::string_view name;
    std::function<void(GameState&)> work;
};

/// The only order that is given while a reward is owed.
class ChoosePark : public Order {
public:
    ChoosePark(uint8_t playerId, WorldCoordinates city)
        : Order(playerId, "ChoosePark", [playerId, city](GameState& gameState) {
              // Takes away the trigger that holds the player's actions back. Without this the two
              // actions below, and the one that Grow left on the stack, would stay there.
              gameState.PopPendingCommandTrigger(playerId, CommandTriggerType::CityLevelUp);
              PushAction<ModifyScoreAction>(gameState, playerId, city, int16_t{250});
              // Pushed last, so it runs before the ModifyScoreAction.
              PushAction<IncreaseScoreAction>(gameState, playerId, 250, city, 50);
          })
    {}

protected:
    // Reports no error whatever the state, in place of the usual check, which refuses a command
    // while its player owes a decision.
    CommandError Validate(const GameState&) const override { return {}; }
};

// Builds new objects on each call, 37 in all: the start, 28 ends of turns, six orders of the
// story's own, the resignation and the end of the match. Their sequence matters, since
// ExecuteCommand refuses a player who is not on turn.
std::vector<std::shared_ptr<CommandBase>> Orders()
{
    std::vector<std::shared_ptr<CommandBase>> orders{std::make_shared<StartMatchCommand>(1)};
    const auto give = [&]<class... A>(A&&... arguments) { orders.push_back(std::make_shared<Order>(arguments...)); };
    // Counts from 0, so round == 4 is the fifth round.
    for (int32_t round = 0; round < 10; ++round) {
        if (round == 1) give(1, "Research", [](GameState& s) { PushAction<ResearchAction>(s, 1, TechData::Type::Riding, 5); });
        if (round == 2)
            give(1, "Look", [](GameState& s) { ActionUtils::ExploreFromTile(s, *s.TryGetPlayer(1), s.Map.tiles[2], 2, true); });
        // The two orders have to stay neighbours: while the choice is open, the EndTurnCommand of
        // player 1 would be refused.
        if (round == 4) {
            give(1, "Grow", [](GameState& s) {
                PushAction<IncreaseScoreAction>(s, 1, 5, WorldCoordinates(0, 0), 0); // waits for the choice
                ActionUtils::LevelUpCity(s, *s.TryGetPlayer(1), s.Map.tiles[0]);
            });
            orders.push_back(std::make_shared<ChoosePark>(1, WorldCoordinates(0, 0)));
        }
        if (round == 6)
            give(1, "Expand", [](GameState& s) {
                s.Map.tiles[0].improvement->borderSize = 2;
                ActionUtils::RuleArea(s, *s.TryGetPlayer(1), s.Map.tiles[0], true);
            });
        orders.push_back(std::make_shared<EndTurnCommand>(1));
        // Leaves after the tenth turn of player 1, so player 2 is on turn for the resignation and
        // the end of the match below.
        if (round == 9) break;
        if (round == 7)
            give(2, "Look", [](GameState& s) { ActionUtils::ExploreFromTile(s, *s.TryGetPlayer(2), s.Map.tiles[3], 2, true); });
        orders.push_back(std::make_shared<EndTurnCommand>(2));
        orders.push_back(std::make_shared<EndTurnCommand>(NATURE));
    }
    orders.push_back(std::make_shared<ResignCommand>(2, 2));
    orders.push_back(std::make_shared<EndMatchCommand>(2));
    return orders;
}

TestMatch NewMatch()
{
    // On such a small map the lighthouses of later versions would stand everywhere.
    TestMatch match({"f       f  f f  f2     ", //
                     "f1/city f1 f f2 f2/city"},
                    VersionManager::NAVAL_1 - 1);
    // The first order is a StartMatchCommand, so the match must not have begun yet.
    match.CurrentState = GameState::State::Lobby;
    match.Settings.gameType = GameType::Multiplayer;
    for (const uint8_t id : {1, 2}) {
        match.Player(id).AutoPlay = false;
        match.Player(id).availableTech.clear();
        // A player knows just the tiles they own, which leaves the others for the Look orders to
        // uncover.
        for (TileData& tile : match.Map.tiles) tile.SetExplored(id, tile.owner == id);
    }
    return match;
}

/// The orders, and below each what it caused.
std::string Tell(const std::vector<std::string>& lines)
{
    std::string story;
    for (const std::string& line : lines) {
        // Without a tab, find gives npos, and npos + 1 wraps around to 0, so the whole line is
        // taken.
        const size_t tab = line.find('\t');
        if (line.find("Executing command") != std::string::npos) story += line.substr(tab + 1) + "\n";
        if (line.find("Executing action") != std::string::npos) story += "    " + line.substr(tab + 1) + "\n";
        if (line.find("Action is invalid") != std::string::npos) story += "    (not any more) " + line.substr(tab + 1) + "\n";
    }
    return story;
}

/// All but the list of commands, which this story's own orders can't be written in.
std::vector<uint8_t> BytesOf(TestMatch& match)
{
    // Empties the list of the match itself and not of a copy, so call this after the last order.
    match.CommandStack.clear();
    return SerializationHelpers::ToByteArray(match, match.Version);
}

TEST(TenRounds, AreToldInTheLog)
{
    TestMatch match = NewMatch();
    LogRecorder log;
    ActionManager manager(match);
    std::string error;
    // Stops at the first refused order, since the later ones build on it.
    for (const std::shared_ptr<CommandBase>& order : Orders()) ASSERT_TRUE(manager.ExecuteCommand(order, error)) << error;

    std::ostringstream story;
    // The path is relative, so the test has to be started from the directory that contains tests.
    // If the file cannot be opened, the story stays empty and the comparison fails.
    story << std::ifstream("tests/logic/engine/TenRounds.txt").rdbuf();
    EXPECT_EQ(Tell(log.lines), story.str());
    EXPECT_EQ(match.CurrentState, GameState::State::Ended);
}

TEST(TenRounds, EndTheSameWhenAllIsKnownBefore)
{
    TestMatch one = NewMatch(), all = NewMatch();
    ActionManager manager(one);
    std::string error;
    for (const std::shared_ptr<CommandBase>& order : Orders()) ASSERT_TRUE(manager.ExecuteCommand(order, error)) << error;
    // Here the whole list runs unchecked as one chain, while the other match finishes a chain
    // before it gets the next order. Equal bytes show that neither the checks nor the breaks
    // between chains leave a mark on the state.
    ActionManager(all).ExecuteCommands(Orders());
    EXPECT_EQ(BytesOf(one), BytesOf(all));
}

} // namespace ten_rounds_test
