/*
 * Replays a match from its initial state and notes one player's score along the way. The commands
 * of the final state are loaded into the decoded initial state and executed in order, and after
 * each of them the action stack is emptied before a score is read. The online variant fetches both
 * states from the server and does the decoding and the running on a worker.
 */
#include "client/session/replay/ScorePerTurnCalculator.h"

#include "backend/client/BackendAdapter.h"
#include "client/core/GameManager.h"
#include "logic/engine/ActionBase.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreDetails.h"

/// They wait for nobody's decision, so the match may differ from the real one in between; the scores at the ends of turns do not.
static void RunAllActions(GameState& state)
{
    // The newest action runs first. It is taken off the stack before it executes, so actions that
    // it pushes are not mistaken for it and run before the older ones.
    while (!state.ActionStack.empty()) {
        const std::shared_ptr<ActionBase> action = std::move(state.ActionStack.back());
        state.ActionStack.pop_back();
        // Validity is asked at the moment of running, since earlier actions may have changed the
        // state; an invalid action is dropped.
        if (action->IsValid(state)) action->Execute(state);
    }
}

std::vector<int32_t> ScorePerTurnCalculator::GenerateScorePerTurnLookupTable(std::span<const uint8_t> initialStateData,
                                                                             const GameState& finalState,
                                                                             const PlayerState& player)
{
    std::optional<GameState> decoded = SerializationHelpers::FromByteArray<GameState>(initialStateData);
    if (!decoded) throw DerevuvoException("These bytes hold no match");
    // Also bounds the table, which cannot get longer than the number of commands plus one.
    if (finalState.CurrentTurn > finalState.CommandStack.size()) return {};
    GameState& state = *decoded;
    state.LoadCommandStack(finalState.GetCommandStack());
    state.CurrentCommand = 0;

    // One more than the last turn, since the turn is the index: a match that stands at turn 12
    // needs the entries 0 to 12.
    std::vector<int32_t> scores(finalState.CurrentTurn + 1);
    const auto record = [&] {
        if (state.CurrentTurn >= scores.size()) return false;
        scores[state.CurrentTurn] = PlayerExtensions::GetScore(state.GetPlayer(player.Id), state).TotalScoreIncludingBonus();
        return true;
    };
    // Capped at what CurrentCommand can hold, for the counter could not reach a greater count and
    // the loop would not end.
    const size_t count = std::min<size_t>(state.CommandStack.size(), std::numeric_limits<decltype(state.CurrentCommand)>::max());
    // The initial state may bring actions of its own, which must be done before the first command.
    RunAllActions(state);
    while (state.CurrentCommand < count) {
        const std::shared_ptr<CommandBase> command = state.CommandStack[state.CurrentCommand++];
        command->Execute(state);
        RunAllActions(state);
        if (command->GetCommandType() == CommandType::EndTurn && command->PlayerId == player.Id && !record())
            Log::Error("WC: off by one error when creating score lookup table");
    }
    // The last command need not be an EndTurn of this player, so the score at the very end is
    // noted as well; it overwrites an entry already made for the same turn.
    if (count > 0) record();
    return scores;
}

Task<std::vector<int32_t>> ScorePerTurnCalculator::GetScoresPerTurnForGameId(Guid gameId)
{
    auto asking = GameManager::Instance()->RequireBackend().SpectateGameHttp({gameId});
    ServerResponse<GameViewModel> response = co_await asking;
    if (!response.Success || !response.Data || !response.Data->CurrentGameStateData) co_return {};
    // The answer moves into the lambda, so the bytes live as long as the work on them.
    auto running = OnWorker([game = std::move(*response.Data)] {
        const std::optional<GameState> last = SerializationHelpers::FromByteArray<GameState>(*game.CurrentGameStateData);
        if (!last || last->PlayerStates.empty()) return std::vector<int32_t>();
        return GenerateScorePerTurnLookupTable(game.InitialGameStateData.value(), *last, last->PlayerStates[0]);
    });
    co_return co_await running;
}
