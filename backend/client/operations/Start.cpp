/*
 * Fetches the data for the client's start, the news and the versioning information. Only the start
 * data looks after the login itself; the other two go straight to Call.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<StartViewModel> BackendAdapter::GetStartViewModel(StartBindingModel model)
{
    // Login's result is not looked at, so the request below follows unless the login throws.
    if (!HasValidAccessToken()) co_await Login(true, true);
    LogDebug("Getting start viewmodel. {0}{1}", BackendUriText(), Operations::GetStartViewModel.path);
    co_return co_await Call(Operations::GetStartViewModel, model);
}

PendingResponse<NewsObject> BackendAdapter::GetNews(std::optional<DateTime> startDate)
{
    LogDebug("Getting news.");
    const GetNewsBindingModel model{.StartDate = startDate};
    return Call(Operations::GetNews, model);
}

PendingResponse<VersioningViewModel> BackendAdapter::GetVersioning(VersioningBindingModel model)
{
    LogDebug("Getting versioning viewmodel.");
    return Call(Operations::GetVersioning, model);
}
