/*
 * Checks the factories that turn a code into an action or a command. It walks over numbers rather
 * than names, so codes without a class are tried too, and a refusal counts as much as a success.
 * The last test asks the commands made this way whether they wait for the server.
 */
#include "logic/commands/CityRewardCommand.h"
#include "logic/engine/ActionBase.h"
#include "logic/engine/CommandBase.h"
#include "logic/engine/TileAction.h"
#include "logic/model/GameState.h"

#include <gtest/gtest.h>

namespace registry_test {

// The map lists the codes that break the rule "name plus suffix": with another class name, or with
// an empty string where a named code has no class. So EndTurn must give "EndTurnCommand", Poison
// "PoisonUnitAction", and Harvest must throw.
template<class Code, class Make> void ExpectClasses(Make make, std::string_view suffix, const SmallMap<Code, std::string>& others)
{
    // A code above 100 goes untested until this bound is raised.
    for (int32_t number = 0; number <= 100; ++number) {
        const auto code = static_cast<Code>(number);
        const std::string* other = others.Find(code);
        const bool hasName = !NamesOf<Code>().NameOf(number).empty();
        if (!hasName || (other && other->empty())) {
            EXPECT_THROW(make(code), DerevuvoException) << number;
            continue;
        }
        const auto [answered, name] = make(code);
        EXPECT_EQ(answered, code) << name;
        EXPECT_EQ(name, other ? *other : EnumText(code) + std::string(suffix));
    }
}

TEST(Registry, EveryCodeMakesItsClass)
{
    ExpectClasses<ActionType>(
        [](ActionType type) {
            const auto action = GameState::GetAction(type);
            // The name is copied because ClassName gives a view, and the action is local to this
            // lambda.
            return std::pair(action->GetActionType(), std::string(action->ClassName()));
        },
        "Action",
        {{ActionType::None, ""},
         {ActionType::SelectTribe, ""},
         {ActionType::HarvestImprovement, ""},
         {ActionType::Poison, "PoisonUnitAction"},
         {ActionType::Explode, "ExplodeUnitAction"}});
    ExpectClasses<CommandType>(
        [](CommandType type) {
            const auto command = GameState::GetCommand(type);
            return std::pair(command->GetCommandType(), std::string(command->ClassName()));
        },
        "Command", {{CommandType::None, ""}, {CommandType::SelectTribe, ""}, {CommandType::Harvest, ""}});
}

TEST(Registry, RefusesCodesByName)
{
    const auto messageOf = [](auto make) {
        try {
            make();
        } catch (const DerevuvoException& error) {
            return std::string(error.what());
        }
        // Reached when nothing was thrown; the empty text matches no expected message, so the
        // check fails.
        return std::string();
    };
    EXPECT_EQ(messageOf([] { GameState::GetCommand(CommandType::Harvest); }), "Command type Harvest is not implemented");
    // 12 has no name, so the message falls back to the number.
    EXPECT_EQ(messageOf([] { GameState::GetCommand(CommandType(12)); }), "Command type 12 is not implemented");
    EXPECT_EQ(messageOf([] { GameState::GetAction(ActionType(65)); }), "Action type 65 is not implemented");
}

/// These show what nobody may know before the server has the command: a player could look and take it back.
TEST(Registry, FewCommandsWaitForTheServer)
{
    std::vector<std::string> waiting;
    // The try is inside the loop, so a type without a command is skipped and the next one is still
    // asked.
    for (const auto& entry : NamesOf<CommandType>().Entries()) try {
            if (GameState::GetCommand(static_cast<CommandType>(entry.value))->NeedServerConfirmation())
                waiting.emplace_back(entry.name);
        } catch (const std::exception&) { // a type without a command
        }
    EXPECT_THAT(waiting, testing::UnorderedElementsAre("ExamineRuins", "EndMatch"));
    // Here the answer hangs on a field: a fresh CityRewardCommand does not wait, which is why it
    // is missing from the list above, but one with Explorer does.
    for (const auto& entry : NamesOf<CityReward>().Entries()) {
        CityRewardCommand command;
        command.Reward = static_cast<CityReward>(entry.value);
        EXPECT_EQ(command.NeedServerConfirmation(), command.Reward == CityReward::Explorer) << entry.name;
    }
}

} // namespace registry_test
