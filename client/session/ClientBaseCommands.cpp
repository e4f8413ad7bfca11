/*
 * Commands get into the match here by two roads. An order given on this device goes through
 * SendCommand, to the server or straight to the action manager. What the server pushes goes
 * through ReceivePush, which compares its first index with the length of CommandStack, then
 * decodes the batch and hands it on as a whole. A push that does not fit is ignored if its
 * commands are known already; otherwise the match is reset.
 */
#include "backend/records/GameRequests.h"
#include "client/core/GameManager.h"
#include "client/core/storage/ISyncedLocalGameDataManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "logic/ai/AI.h"
#include "logic/model/GameState.h"

// How commands reach the match: from this device, and from the server.

namespace {

constexpr int32_t FAILURES_THAT_END_A_TURN = 2; // of a computer player, which would give the same command for ever

} // namespace

Task<> ClientBase::SendCommand(std::shared_ptr<CommandBase> command)
{
    if (clientType == ClientType::Remote)
        co_await SendOnlineCommand(std::move(command));
    else if (!IsReplay() && actionManager && !isStateBroken)
        SendLocalCommand(std::move(command));
}

void ClientBase::SendLocalCommand(std::shared_ptr<CommandBase> command)
{
    const GameState& state = *currentGameState;
    ISyncedLocalGameDataManager& synced = GameManager::GetSyncedLocalGameDataManager();
    if (clientType == ClientType::PassAndPlay)
        synced.MarkDirtyPassAndPlayGame(gameId);
    else
        state.IsWeeklyChallenge() ? synced.MarkDirtyWeeklyChallengeGame(gameId) : synced.MarkDirtySinglePlayerGame();

    const PlayerState* const player = state.TryGetPlayer(command->PlayerId);
    // Failures are counted by place, the length of the stack plus one: with 7 commands in it,
    // entry 8 is read. Once a command gets in, the next is judged by another entry. After 2
    // failures the given command is dropped and the one that ends the turn is tried instead.
    const auto failed = failures.find(state.CommandStack.size() + 1);
    if (!player || !player->AutoPlay || failed == failures.end() || failed->second < FAILURES_THAT_END_A_TURN)
        ReceiveCommand(std::move(command));
    else if (!ReceiveCommand(AI::EndCommand(state, *player)))
        ShowResetFailedPopup();
}

bool ClientBase::CanReceiveCommand(const CommandBase& command)
{
    // The state is tested first because the later tests read it.
    return currentGameState && !IsWaitingForCommand() && !currentGameState->HasQueuedCommands() &&
           command.IsValid(*currentGameState);
}

bool ClientBase::ReceiveCommand(std::shared_ptr<CommandBase> command)
{
    std::string error = "no open match";
    if (actionManager && actionManager->ExecuteCommand(std::move(command), error)) return true;
    Log::Error("Receive command failed with {0}", error);
    return false;
}

bool ClientBase::ReceiveCommand(Commands commands)
{
    if (IsReplay() || !actionManager || commands.empty()) return false;
    // With 65530 commands in the stack 5 more are taken, but 6 would make 65536, which 16 bits
    // cannot hold, so the match is reset before one of them is executed.
    if (currentGameState->CommandStack.size() + commands.size() > std::numeric_limits<uint16_t>::max()) {
        Log::Warning("Could not perform command received from backend.");
        ResetGameState(StateUpdateReason::InvalidCommand);
        return false;
    }
    actionManager->ExecuteCommands(std::move(commands));
    return true;
}

void ClientBase::ReceivePush(const std::vector<QuennoriaCommandViewModel>& pushed)
{
    if (IsReplay() || !currentGameState || pushed.empty()) return;
    if (!IsValidIncomingCommandIndices(pushed)) {
        if (ShouldResetGameStateDueToInvalidCommandIndices(pushed)) ResetGameState(StateUpdateReason::InvalidCommand);
        return;
    }
    ReceiveEncodedCommands(pushed);
}

void ClientBase::ReceiveEncodedCommands(const std::vector<QuennoriaCommandViewModel>& pushed)
{
    // The whole batch is decoded before anything is executed, so a broken command in the middle
    // never leaves half a batch in the match. Missing data throws as well, through value().
    Commands commands;
    try {
        for (const QuennoriaCommandViewModel& each : pushed)
            commands.push_back(CommandBase::FromByteArray(each.SerializedData.value()));
    } catch (const std::exception&) {
        Log::Warning("Could not perform command received from backend.");
        return ResetGameState(StateUpdateReason::InvalidCommand);
    }
    ReceiveCommand(std::move(commands));
}

bool ClientBase::IsValidIncomingCommandIndices(const std::vector<QuennoriaCommandViewModel>& pushed) const
{
    // Only the first index is read; the others are taken to follow it. -1 fits any place,
    // otherwise a stack of 12 takes only index 12.
    const int32_t first = pushed.at(0).CommandIndex;
    return first == -1 || first == std::ssize(currentGameState->CommandStack);
}

bool ClientBase::ShouldResetGameStateDueToInvalidCommandIndices(const std::vector<QuennoriaCommandViewModel>& pushed) const
{
    const Commands& known = currentGameState->CommandStack;
    const int64_t first = pushed.at(0).CommandIndex, count = std::ssize(pushed);
    if (first == std::ssize(known)) {
        Log::Verbose("Received command/s with valid indices");
        return false;
    }
    if (first > std::ssize(known)) {
        Log::Warning("We've received a command from the future! {0} commands starting from {1}. Probably missed a push. Reset!",
                     count, first);
        return true;
    }
    // With 10 known commands, two from 8 on end at 10 and can be compared. Three would end at 11,
    // partly old and partly new. The comparison below relies on this test to stay within the
    // stack.
    if (first < 0 || first + count > std::ssize(known)) {
        Log::Warning("Mix of old commands and new, {0} commands starting from {1}. Too weird, reset", count, first);
        return true;
    }
    // Ours are encoded with the version of the match, as they are for sending, so that equal
    // commands give equal bytes.
    const bool isKnown =
        std::equal(pushed.begin(), pushed.end(), known.begin() + first, [&](const auto& theirs, const auto& ours) {
            return theirs.SerializedData == CommandBase::ToByteArray(*ours, currentGameState->Version);
        });
    Log::Info(isKnown ? "Old command/s received, {0} commands starting from {1}. Ignore"
                      : "Old command/s that differentiate from yours received, {0} commands starting from {1}. Reset",
              count, first);
    return !isKnown;
}
