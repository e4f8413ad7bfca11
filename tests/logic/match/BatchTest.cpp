/*
 * Sends lists of commands through GameStateUtils and checks the result, the executed commands and
 * the events. In the fixture player 1 is a person, followed by the computer players 2, 3 and 255,
 * so that ending one turn sets off a whole round. The tests then vary who is a person, what is
 * still owed and when the match ends. Failures are expected inside the CommandResult, not as
 * exceptions.
 */
#include "logic/commands/MoveCommand.h"
#include "logic/match/CommandBatch.h"
#include "logic/match/ResignCommand.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/TestMatch.h"

namespace batch_test {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// What a server learns from a batch of commands.

struct Batch : ::testing::Test {
    // Player 1 needs the free tile at (1, 0) for the warrior's move; the other two just need a
    // city.
    TestMatch match{{"f1/city+warrior f1 f2/city f3/city"}};
    GameStateUtils::Commands executed;
    GameStateUtils::CommandResultEvents events;

    Batch()
    {
        for (PlayerState& player : match.PlayerStates) // computer players only end their turns
            player.handicap = GameSettings::HandicapFromDifficulty(BotDifficulty::Frozen);
        // Only this player is taken out of automatic play, so a batch stops when the turn comes
        // back here. The account is what CurrentUserId is compared with.
        match.Player(1).AutoPlay = false;
        match.Player(1).AccountId = Guid::Parse("00000000-0000-0000-0000-000000000001");
    }
    // Writes each command as its id and player, such as "move:1 endturn:1 ", with a space after
    // the last one too.
    std::string Executed() const
    {
        std::string text;
        for (const auto& command : executed) text += Format("{0}:{1} ", command->Id(), command->PlayerId);
        return text;
    }
    // The result carries a stored exception, whose text can be read only by throwing it again.
    // Without one the answer is empty, which makes this usable as the message of an assertion.
    static std::string ErrorOf(const CommandResult& result)
    {
        if (!result.Exception) return "";
        try {
            std::rethrow_exception(result.Exception);
        } catch (const std::exception& error) {
            return error.what();
        }
    }
    static std::string Refusal(std::string_view why)
    {
        return Format("Could not perform command in game with version {0}, error {1}", VersionManager::GAME_VERSION, why);
    }
};

TEST_F(Batch, EndsWhenAPersonIsToMove)
{
    const GameStateUtils::Commands commands{std::make_shared<MoveCommand>(1, *match.Tile(0, 0).unit, WorldCoordinates(1, 0)),
                                            std::make_shared<EndTurnCommand>(1)};
    const CommandResult result = GameStateUtils::PerformCommands(match, commands, executed, events);
    ASSERT_TRUE(result.Success) << ErrorOf(result);
    // Two commands go in and five come out, since the computer players' turns are played as well.
    // The four ended turns still give a single event.
    EXPECT_EQ(Executed(), "move:1 endturn:1 endturn:2 endturn:3 endturn:255 ");
    EXPECT_THAT(events, ElementsAre(CommandResultEvent::PlayerTurnEnded));
    EXPECT_EQ(result.CurrentUserId, match.Player(1).AccountId);
    EXPECT_EQ(result.CurrentTurnNumber, 1);
    ASSERT_EQ(result.ExecutedCommands->size(), 5u);
    // Indices count from 0, so the last of five commands has index 4.
    EXPECT_EQ(result.ExecutedCommands->back().CommandIndex, 4);
    EXPECT_EQ(result.ExecutedCommands->back().SerializedData, CommandBase::ToByteArray(*executed.back(), match.Version));
    EXPECT_TRUE(SerializationHelpers::FromByteArray<GameState>(*result.CurrentGameStateData));
}

TEST_F(Batch, StopsAtARefusal)
{
    // The whole state is compared as bytes, so a refused batch may not leave any trace in the
    // match.
    const std::vector<uint8_t> before = SerializationHelpers::ToByteArray(match, match.Version);
    const CommandResult result = GameStateUtils::PerformCommands(match, {std::make_shared<EndTurnCommand>(2)}, executed, events);
    EXPECT_FALSE(result.Success);
    EXPECT_EQ(ErrorOf(result),
              Refusal("Player 2 played an invalid command EndTurnCommand (PlayerId: 2) with error Player mismatch"));
    EXPECT_EQ(SerializationHelpers::ToByteArray(match, match.Version), before);
    EXPECT_THAT(executed, IsEmpty());
}

TEST_F(Batch, AnswersWhatIsOwed)
{
    match.Tile(0, 0).improvement->level = 2;
    // An unanswered level-up makes the plain call fail. The other call gets the same commands and
    // puts a cityreward in front of them by itself.
    match.AddPendingCommandTrigger({.playerId = 1, .type = CommandTriggerType::CityLevelUp});
    const GameStateUtils::Commands commands{std::make_shared<EndTurnCommand>(1)};
    EXPECT_FALSE(GameStateUtils::PerformCommands(match, commands, executed, events).Success);
    const CommandResult result = GameStateUtils::PerformCommandsWithAutoSelectCommandTrigger(match, commands, executed, events);
    ASSERT_TRUE(result.Success) << ErrorOf(result);
    EXPECT_EQ(Executed(), "cityreward:1 endturn:1 endturn:2 endturn:3 endturn:255 ");
    EXPECT_THAT(events, ElementsAre(CommandResultEvent::PlayerTurnEnded));
}

TEST_F(Batch, TellsOfTheOneWhoWasToMove)
{
    // With player 2 a person, the batch has to stop there instead of playing the whole round.
    match.Player(2).AutoPlay = false;
    const GameStateUtils::Commands commands{std::make_shared<ResignCommand>(1, 1)};
    ASSERT_TRUE(GameStateUtils::PerformCommands(match, commands, executed, events).Success);
    // The resigned player has become a computer player, and so the turn is ended without a command
    // for it in the batch.
    EXPECT_EQ(Executed(), "resign:1 endturn:1 ");
    EXPECT_THAT(events, ElementsAre(CommandResultEvent::PlayerTurnEnded)) << "a computer player's by now";
}

TEST_F(Batch, EndsWithTheMatch)
{
    // Already in the last allowed turn, the match ends once this round is over. Only the last
    // event is checked, as others may come before it.
    match.Settings.rules.TurnLimit = 1;
    match.CurrentTurn = 1;
    const CommandResult result = GameStateUtils::PerformCommands(match, {std::make_shared<EndTurnCommand>(1)}, executed, events);
    ASSERT_TRUE(result.Success) << ErrorOf(result);
    EXPECT_EQ(events.back(), CommandResultEvent::GameEnded);
    EXPECT_EQ(match.CurrentState, GameState::State::Ended);
}

TEST_F(Batch, ThrowsNothing)
{
    match.AddPendingCommandTrigger({.playerId = 2, .type = static_cast<CommandTriggerType>(9)}); // nobody knows an answer
    // The error raised on the way has to come back within the result, with the usual text of a
    // refusal around it.
    const CommandResult result = GameStateUtils::PerformCommands(match, {std::make_shared<EndTurnCommand>(1)}, executed, events);
    EXPECT_FALSE(result.Success);
    EXPECT_EQ(ErrorOf(result), Refusal("Not implemented"));
    EXPECT_THAT(executed, IsEmpty());
}

} // namespace batch_test
