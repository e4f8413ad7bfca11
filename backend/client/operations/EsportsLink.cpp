/*
 * Links the user's account with Challengermode and asks how that link stands. The steps are
 * separate calls, and nothing here enforces an order between them.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<CmLinkAccountResponse> BackendAdapter::LinkAccountAsync(std::string ott)
{
    // The string is moved into the model, so ott must not be read after this.
    const CmLinkAccountBindingModel model{.Ott = std::move(ott)};
    return Call(Operations::LinkAccountAsync, model);
}

PendingResponse<CmStartOAuthFlowResponse> BackendAdapter::StartOauthFlow(CmStartOAuthFlowBindingModel model)
{
    return Call(Operations::StartOauthFlow, model);
}

PendingResponse<ChallengermodeConnectionStatus> BackendAdapter::ConnectChallengermode(CmConnectChallengermodeBindingModel model)
{
    return Call(Operations::ConnectChallengermode, model);
}

PendingResponse<ChallengermodeConnectionStatus> BackendAdapter::GetChallengermodeConnectionStatus()
{
    return Call(Operations::GetChallengermodeConnectionStatus);
}
