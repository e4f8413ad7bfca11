/*
 * Builds results that carry no game state: a failure with its exception, or a repeated success.
 */
#include "backend/records/CommandResult.h"

CommandResult CommandResult::UnsuccessfulResult(std::exception_ptr exception) { return {.Exception = std::move(exception)}; }

CommandResult CommandResult::IdempotentSuccessResult() { return {.Success = true, .IdempotentSuccess = true}; }
