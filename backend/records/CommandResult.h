#pragma once

#include "backend/records/GameRequests.h"

#include <exception>

/// What has come of a batch of commands that the game logic ran for the backend.
struct CommandResult {
    int32_t GameStateHash = 0;
    bool PreviouslyReadyToStart = false; // whether everybody had a tribe before
    bool ReadyToStart = false;
    std::optional<std::vector<QuennoriaCommandViewModel>> ExecutedCommands; // with those that others added in answer
    int32_t PreviousGameStateHash = 0;
    std::optional<std::vector<uint8_t>> CurrentGameStateData;
    std::optional<std::vector<uint8_t>> GameStateDataBeforeAi;
    std::optional<std::vector<CommandResultEvent>> Events;
    std::optional<Guid> CurrentUserId; // whose turn it is, unless it is a computer player's
    std::optional<Guid> FirstHumanPlayerId;
    int32_t CurrentTurnNumber = 0;
    bool Success = false;
    bool IdempotentSuccess = false; // the batch had been applied before
    std::exception_ptr Exception;
    std::optional<StateUpdateReason> PushReason;

    static CommandResult UnsuccessfulResult(std::exception_ptr exception);
    static CommandResult IdempotentSuccessResult();
};
