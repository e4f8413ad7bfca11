/*
 * Hands commands to the online adapter of the running match in ways that do not fit its
 * CommandStack: repeated, old, replaced, mixed or too early. Each test takes a command from the
 * stack or lets the AI make one, and ViewModelsFromCommands packs it with an index. The index
 * makes the case: CountCommands() is the next free place, anything below is taken, anything above
 * leaves a gap. The helpers use the match without checking for it, so one has to be open.
 */
#include "client/core/GameManager.h"
#include "client/diagnostics/console/DebugUtils.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/session/ClientBase.h"
#include "logic/ai/AI.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "stage/system/Chance.h"

namespace {

const GameState& Match() { return *GameManager::GetGameState(); }
int CountCommands() { return static_cast<int>(Match().CommandStack.size()); }
std::shared_ptr<CommandBase> BotMove() { return AI::GetMove(Match(), *GameManager::LocalPlayer()); }
/// Of a command that is not the last one.
int OldIndex() { return Chance::Below(CountCommands() - 1); }

Task<> Push(CommandArrayViewModel commands) { return QuennoriaBackendAdapter::Instance().OnCommand(std::move(commands)); }

// Two pushes directly after each other, and a third when the first two have had a moment to take
// effect. All carry the same commands under the same indices.
Task<> PushThreeTimes(CommandArrayViewModel commands)
{
    co_await Push(commands);
    co_await Push(commands);
    co_await Wait(TimeSpan::FromSeconds(0.1));
    co_await Push(std::move(commands));
}

} // namespace

QuennoriaCommandViewModel DebugUtils::ViewModelFromCommand(const CommandBase& command, int version, int commandIndex)
{
    return {CommandBase::ToByteArray(command, version), commandIndex};
}

CommandArrayViewModel DebugUtils::ViewModelsFromCommands(const std::vector<std::shared_ptr<CommandBase>>& commands,
                                                         int startIndex)
{
    CommandArrayViewModel all{GameManager::Client()->CurrentGameId(), std::vector<QuennoriaCommandViewModel>()};
    // Commands in one batch get consecutive indices, beginning with startIndex.
    for (const auto& command : commands) all.Commands->push_back(ViewModelFromCommand(*command, Match().Version, startIndex++));
    return all;
}

CommandArrayViewModel DebugUtils::ViewModelsFromCommand(const std::shared_ptr<CommandBase>& command, int startIndex)
{
    return ViewModelsFromCommands({command}, startIndex);
}

Task<> DebugUtils::DebugReceiveMultipleOfNewCommand()
{
    // The bot is asked once, so all three pushes hold the same move for the next free place.
    return PushThreeTimes(ViewModelsFromCommand(BotMove(), CountCommands()));
}

Task<> DebugUtils::DebugReceiveMultipleOfCurrentCommand()
{
    return PushThreeTimes(ViewModelsFromCommand(Match().CommandStack.back(), CountCommands() - 1));
}

Task<> DebugUtils::DebugReceiveOldCommand()
{
    const int index = OldIndex();
    return Push(ViewModelsFromCommand(Match().CommandStack[static_cast<size_t>(index)], index));
}

// A fresh move under an index whose place in the stack is already taken by another command.
Task<> DebugUtils::DebugReceiveFalseOldCommand() { return Push(ViewModelsFromCommand(BotMove(), OldIndex())); }

Task<> DebugUtils::DebugReceiveMixedOldAndNewCommands()
{
    // With 5 commands in the stack, the last one comes again as 4, and the new one behind it as 5.
    return Push(ViewModelsFromCommands({Match().CommandStack.back(), BotMove()}, CountCommands() - 1));
}

Task<> DebugUtils::DebugReceiveFutureCommand()
{
    // With 5 commands the next index would be 5; this one is at least 6, so one or more are
    // missing in between.
    return Push(ViewModelsFromCommand(BotMove(), CountCommands() + 1 + Chance::Below(9)));
}

Task<> DebugUtils::DebugReceiveInvalidPushes()
{
    // Functions and not tasks, so that each test reads the match only when its turn comes, after
    // the earlier pushes.
    static constexpr Task<> (*ALL[])() = {&DebugReceiveMultipleOfCurrentCommand, &DebugReceiveOldCommand,
                                          &DebugReceiveFalseOldCommand, &DebugReceiveMixedOldAndNewCommands,
                                          &DebugReceiveFutureCommand};
    for (const auto next : ALL) {
        // Asked again before each test, since the match can be closed during the waits and the
        // tests would then use a null state.
        if (!GameManager::OnlineClient() || !GameManager::GetGameState()) co_return; // the player has left
        co_await next();
    }
}
