/*
 * Starts the weekly challenge, fetches its data and uploads a result. Starting and fetching use
 * Call, while the upload moves its model into CallSignedIn.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<WeeklyChallengeStartViewModel> BackendAdapter::StartWeeklyChallengeHttp(WeeklyChallengeBindingModel model)
{
    LogDebug("Start weekly challenge (httpclient).");
    return Call(Operations::StartWeeklyChallengeHttp, model);
}

PendingResponse<WeeklyChallengeViewModel> BackendAdapter::GetWeeklyChallengeDataHttp(WeeklyChallengeBindingModel model)
{
    LogDebug("Retrieve weekly challenge data (httpclient).");
    return Call(Operations::GetWeeklyChallengeDataHttp, model);
}

// Brings back the same type as GetWeeklyChallengeDataHttp, so a caller can treat both answers
// alike.
PendingResponse<WeeklyChallengeViewModel>
BackendAdapter::UploadWeeklyChallengeHighscoresHttp(UploadWeeklyChallengeGameBindingModel model)
{
    LogDebug("Uploading weekly challenge highscore.");
    return CallSignedIn(Operations::UploadWeeklyChallengeHighscoresHttp, std::move(model));
}
