/*
 * Takes orders from the local player while the pump is busy and sends them one at a time, in the
 * order given. GiveOrder sends at once when nothing is kept and the match is free; otherwise it
 * appends to keptOrders and starts SendKeptOrders, unless that task is still running. The task
 * looks again after every frame and checks the front order against the state as it then is. The
 * first order that no longer fits ends the loop, and DropOrders follows.
 */
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "logic/model/GameState.h"
#include "stage/core/Waits.h"

// Orders that a hand has given while the last one is still shown, or on its way to the server.

static bool EndsTurn(const CommandBase& command)
{
    return command.GetCommandType() == CommandType::EndTurn || command.GetCommandType() == CommandType::EndMatch;
}

bool ClientBase::KeepsOrders()
{
    if (!currentGameState || !actionManager || isStateBroken || isSessionEnded || IsRecap() || IsSpectating()) return false;
    const GameState& state = *currentGameState;
    const uint8_t player = GetCurrentLocalPlayer()->Id;
    if (state.CurrentPlayer() != player || state.CurrentState == GameState::State::Ended) return false;
    // Nothing may follow the end of a turn, which can stand in three places: last among the kept
    // orders, on its way, or last in the command stack.
    if (!keptOrders.empty() && EndsTurn(*keptOrders.back().command)) return false;
    if (commandOnItsWay && EndsTurn(*commandOnItsWay)) return false;
    return state.CommandStack.empty() || state.CommandStack.back()->PlayerId != player || !EndsTurn(*state.CommandStack.back());
}

bool ClientBase::AreSame(const CommandBase& a, const CommandBase& b) const
{
    const int32_t version = currentGameState->Version;
    // Compared by their bytes, so two commands built separately with the same content count as
    // one.
    return CommandBase::ToByteArray(a, version) == CommandBase::ToByteArray(b, version);
}

bool ClientBase::IsKept(const CommandBase& command) const
{
    return std::ranges::any_of(keptOrders, [&](const KeptOrder& kept) { return AreSame(*kept.command, command); });
}

/// What reaches a pump that is paused, as behind a curtain that still opens, would be shown as part of a recap: that hands no device
/// on.
bool ClientBase::CanSendNow(const CommandBase& command)
{
    // An order may not overtake those that wait, hence the check for an empty queue.
    return keptOrders.empty() && CanReceiveCommand(command) && IsFreeForOrders();
}

bool ClientBase::TakesOrder(const CommandBase& command)
{
    if (CanSendNow(command)) return true;
    return KeepsOrders() && command.IsValid(*currentGameState) && !IsKept(command);
}

bool ClientBase::GiveOrder(std::shared_ptr<CommandBase> command, std::function<void()> onSent)
{
    if (!TakesOrder(*command)) return false;
    if (CanSendNow(*command)) {
        SendCommand(std::move(command));
        if (onSent) onSent();
        return true;
    }
    // The turn is stored with the order: one given in turn 5 is not sent in turn 6.
    keptOrders.push_back({std::move(command), std::move(onSent), currentGameState->CurrentTurn});
    if (sendingOrders.IsDone()) sendingOrders = SendKeptOrders();
    return true;
}

bool ClientBase::IsFreeForOrders()
{
    return !IsWaitingForCommand() && !currentGameState->HasQueuedCommands() && !actionManager->IsPausedOrPausing() &&
           !actionManager->IsAborting();
}

Task<> ClientBase::SendKeptOrders()
{
    while (!keptOrders.empty()) {
        co_await NextFrame();
        if (keptOrders.empty() || !currentGameState) break;
        // A copy, because pop_front destroys the element while its command and callback are still
        // needed.
        const KeptOrder next = keptOrders.front();
        const GameState& state = *currentGameState;
        if (state.CurrentPlayer() != next.command->PlayerId || state.CurrentTurn != next.turn) break;
        // A busy pump only means another frame of waiting; the other checks end the loop.
        if (!IsFreeForOrders()) continue;
        if (!next.command->IsValid(state)) break;
        keptOrders.pop_front();
        SendCommand(next.command);
        if (next.onSent) next.onSent();
    }
    DropOrders();
}
