// Moves that no person makes: the turns of computer players, and commands that are run without being shown.

#include "client/core/GameManager.h"

#include "base/Completion.h"
#include "base/Log.h"
#include "client/core/events/GameEvents.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/story/EndMatchReaction.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "logic/ai/AI.h"
#include "logic/ai/OpinionManager.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/engine/ActionManagerUtils.h"
#include "logic/model/GameState.h"
#include "stage/core/Waits.h"

namespace {

constexpr int MAX_BOT_COMMANDS_PER_FRAME = 8;
constexpr int32_t MAX_COMMANDS_PER_TURN = 1000; // a turn with more would never end

/// Nothing is under way, and nothing holds the match.
bool IsAtRest(ClientBase& session)
{
    const ClientActionManager* const pump = session.ActionManager();
    return pump && !pump->IsProcessing() && !pump->IsPausedOrPausing() && !pump->IsSimulating() && !pump->IsAborting() &&
           !session.IsWaitingForCommand() && !session.GetGameState()->HasQueuedCommands();
}

int32_t CountCommandsOfTurn(const GameState& state)
{
    const auto isEarlier = [&](const std::shared_ptr<CommandBase>& command) {
        const CommandType type = command->GetCommandType();
        return command->PlayerId != state.CurrentPlayer() || type == CommandType::EndTurn || type == CommandType::StartMatch;
    };
    const auto newest = state.CommandStack.rbegin();
    return static_cast<int32_t>(std::find_if(newest, state.CommandStack.rend(), isEarlier) - newest);
}

bool IsFull(const GameState& state) { return state.CommandStack.size() >= std::numeric_limits<uint16_t>::max(); }

/// Also in front of a question, whose answer the match would not take.
void TellThatMatchIsFull()
{
    const std::string text = Localization::Get("misc.matchfull");
    const PopupBase* const front = PopupManager::GetCurrentPopup();
    if (!front || front->Description() != text) PopupManager::ShowErrorPopup(text, &GameManager::ReturnToMenu);
}

} // namespace

// ---- Computer players

bool GameManager::IsBotToMove()
{
    const GameState* const state = GetGameState();
    if (!state || !Client() || Client()->IsReplay() || state->CurrentState == GameState::State::Ended) return false;
    const PlayerState* const player = state->TryGetPlayer(state->CurrentPlayer());
    return player && ((player->AutoPlay && Client()->HasLocalAI()) || (debugAutoPlayLocalPlayer && player == LocalPlayer()));
}

void GameManager::TryCreateAndExecuteAICommands()
{
    if (!std::exchange(isBotStepDue, true)) StepBot();
}

Task<> GameManager::StepBot()
{
    co_await NextFrame();
    isBotStepDue = false;
    if (!GetGameState() || !isLevelLoaded) co_return;
    // What nobody sees has no reaction that waits, and takes no frame of its own.
    for (int count = 0; count < MAX_BOT_COMMANDS_PER_FRAME && MoveBot(); ++count) {
    }
    GameEvents::OnStateUpdated.Raise();
    GameEvents::OnFinishedProcessing.Raise();
}

bool GameManager::MoveBot()
{
    if (!isLevelLoaded || !client || client->IsReplay() || client->IsSessionEnded() || !IsAtRest(*client)) return false;
    const GameState& state = *client->GetGameState();
    if (state.CurrentState == GameState::State::Ended) {
        if (client->HasLocalAI()) EndMatchReaction::ShowResult(); // it was saved when it was over already
        return false;
    }
    if (IsFull(state)) {
        TellThatMatchIsFull();
        return false;
    }
    if (!IsBotToMove()) return false;
    client->SendCommand(ChooseBotCommand(state, state.GetPlayer(state.CurrentPlayer())));
    return true;
}

std::shared_ptr<CommandBase> GameManager::ChooseBotCommand(const GameState& state, const PlayerState& player)
{
    try {
        const int32_t count = CountCommandsOfTurn(state);
        if (count >= MAX_COMMANDS_PER_TURN) throw std::runtime_error("The turn would never end");
        // The rules make up the minds of computer players only, and here one of them has the seat of a person.
        if (count == 0 && !player.AutoPlay) player.opinions->UpdateOpinions(state, player);
        std::shared_ptr<CommandBase> command = CommandTriggerUtils::TryGetTriggerCommand(state);
        if (!command) command = debugGetMove ? debugGetMove(state, player) : AI::GetMove(state, player);
        if (std::string_view why; !command->IsValid(state, why))
            throw std::runtime_error(Format("{0} is refused: {1}", *command, why));
        return command;
    } catch (const std::exception& error) {
        Log::Error("{0} Player {1} gives up the turn: {2}", LOG_PREFIX, player.Id, error.what());
    }
    const std::shared_ptr<CommandBase> answer = CommandTriggerUtils::FindAnyAnswer(state); // no turn ends with an open question
    return answer ? answer : AI::EndCommand(state, player);
}

// ---- Commands that are not shown

/// False when the pump was aborted or got another state.
static Task<bool> RunUnseen(ClientActionManager& pump, int32_t commandCount)
{
    const uint32_t resets = pump.ResetCount();
    for (int32_t done = 0;;) {
        GameState& state = pump.GameState();
        while (ActionManagerUtils::SimulateAction(state) || CommandTriggerUtils::DropUnanswerableTrigger(state)) {
        }
        if (done >= commandCount) co_return true;
        pump.SimulateCommand();
        if (++done % ClientActionManager::SIMULATION_STEPS_PER_FRAME != 0) continue;
        co_await NextFrame();
        if (pump.ResetCount() != resets || pump.IsAborting()) co_return false;
    }
}

static void RestoreAfterSimulation(ClientActionManager& pump, const std::exception& error)
{
    pump.EndRecap();
    pump.StopProcessing();
    Log::Error("Simulation failed with {0}", error);
    ClientBase& session = pump.Session();
    if (session.IsReplay())
        session.EndReplayAtFailure();
    else if (session.HasTargetState())
        session.ApplyTargetState();
    else
        session.ResetGameState(StateUpdateReason::StateReset);
}

/// It ends with the pump, and the completion then comes by itself.
static Task<> RunSimulation(ClientActionManager& pump, int32_t commandCount, std::function<void(bool)> onComplete)
{
    const auto isComplete = std::make_shared<bool>(false);
    const Completion complete([isComplete, onComplete] {
        if (onComplete) onComplete(*isComplete);
    });
    const uint32_t resets = pump.ResetCount();
    Log::Verbose("{0} Simulating {1} commands...", GameManager::LOG_PREFIX, commandCount);
    pump.SetSimulating(true);
    try {
        *isComplete = co_await RunUnseen(pump, commandCount);
        if (pump.ResetCount() == resets) pump.SetSimulating(false); // else the flag is a newer simulation's
    } catch (const std::exception& error) {
        pump.SetSimulating(false);
        RestoreAfterSimulation(pump, error);
        *isComplete = true;
    }
    Log::Verbose(*isComplete ? "{0} Simulation complete" : "Aborting simulation", GameManager::LOG_PREFIX);
    complete();
}

void GameManager::Simulate(ClientActionManager& actionManager, int32_t commandCount, std::function<void(bool)> onComplete)
{
    RunSimulation(actionManager, commandCount, std::move(onComplete));
}
