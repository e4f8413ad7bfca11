#pragma once

#include "backend/client/BackendAdapter.h"
#include "backend/client/ServerResponseHelpers.h"
#include "backend/client/line/BaseClient.h"
#include "backend/client/line/HubConnection.h"

/// How the adapter sends a row of Operations.h through its pipeline; for the files of this folder. A pipeline runs its delegate at
/// once, so the argument is written before these functions come back.

template<class A, class... Given>
concept IsArgument = (std::is_void_v<A> && sizeof...(Given) == 0) || (sizeof...(Given) == 1 && (std::same_as<A, Given> && ...));

template<class A, class R, class... Given>
Task<R> BackendAdapter::Call(const HubOperation<A, R>& operation, const Given&... argument)
{
    static_assert(IsArgument<A, Given...>);
    return ServerResponseHelpers::ClientErrorHandledResponse<R>(
        [&] { return Hub().InvokeAsync<R>(operation.name, argument...); });
}

template<class A, class R, class... Given>
Task<R> BackendAdapter::Call(const HttpOperation<A, R>& operation, const Given&... body)
{
    static_assert(IsArgument<A, Given...>);
    return Request(operation, Payload(body...), std::nullopt);
}

/// Signs in first when the token is not valid, and sends whatever came of that.
template<class A, class R, class... Given> Task<R> BackendAdapter::CallSignedIn(HttpOperation<A, R> operation, Given... body)
{
    if (!HasValidAccessToken()) co_await Login(true, true);
    Task<R> request = Call(operation, body...);
    co_return co_await std::move(request);
}

template<class A, class R>
Task<R> BackendAdapter::Request(const HttpOperation<A, R>& operation, Payload body, std::optional<TimeSpan> limit)
{
    return ServerResponseHelpers::ClientHttpErrorHandledResponse<R>(
        [&] { return Http().CallAsync<R>(operation.verb, operation.path, {}, body, limit); });
}
