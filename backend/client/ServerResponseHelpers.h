#pragma once

#include "backend/client/line/HttpMessages.h"
#include "backend/records/ServerResponse.h"
#include "base/Task.h"

/// The two pipelines through which every operation runs: whatever happens to a call, an envelope comes out. One that the server
/// sent passes unchanged.

template<class T> using ServerResponseDelegate = std::function<Task<ServerResponse<T>>()>;
template<class T> using ServerResponseListDelegate = std::function<Task<ServerResponseList<T>>()>;
template<class T> using DataHttpResponseDelegate = std::function<Task<DataHttpResponse<ServerResponse<T>>>()>;
template<class T> using DataHttpResponseListDelegate = std::function<Task<DataHttpResponse<ServerResponseList<T>>>()>;

class ServerResponseHelpers {
public:
    /// Hears why a call got no answer, or none that could be read.
    static inline std::function<void(const std::exception&)> OnError;

    /// The call is run at once, and not kept.
    template<class Envelope> static Task<Envelope> ClientErrorHandledResponse(const std::function<Task<Envelope>()>& call)
    {
        return Guard(&call);
    }

    /// Without an envelope in the answer, its status is the code.
    template<class Envelope>
    static Task<Envelope> ClientHttpErrorHandledResponse(const std::function<Task<DataHttpResponse<Envelope>>()>& call)
    {
        return ClientErrorHandledResponse<Envelope>([&] { return EnvelopeOf(call()); });
    }

private:
    static constexpr const char* CONNECTION_FAILED = "Connection to server failed";

    template<class Envelope> static Task<Envelope> Guard(const std::function<Task<Envelope>()>* call)
    {
        Envelope failed(ErrorCode::ConnectionError, CONNECTION_FAILED, std::nullopt);
        try {
            co_return co_await (*call)();
        } catch (const Cancelled&) {
            throw;
        } catch (const std::exception& exception) {
            failed.Cause = std::current_exception();
            if (OnError) OnError(exception);
        }
        co_return failed;
    }

    template<class Envelope> static Task<Envelope> EnvelopeOf(Task<DataHttpResponse<Envelope>> request)
    {
        const TimeSpan asked = Clock::Uptime();
        DataHttpResponse<Envelope> response = co_await std::move(request);
        const HttpResponseMessage& message = response.Message;
        LearnServerTime(message, asked);
        if (message.IsSuccessStatusCode() && response.Data) co_return std::move(*response.Data);
        co_return Envelope(ErrorCode(message.StatusCode), message.ReasonPhrase.value_or(CONNECTION_FAILED), std::nullopt);
    }
};
