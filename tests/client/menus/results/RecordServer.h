/*
 * Stands in for the server by replacing the HTTP client beneath the real adapter, so requests
 * still pass through the adapter's own code. Each request is noted by the last part of its path
 * and answered from a map of JSON texts. Login and the game summary are overridden directly and
 * never reach that client.
 */
#pragma once

#include "backend/records/Json.h"
#include "stage/core/Waits.h"
#include "tests/support/RecordingAdapter.h"

#include <map>

/// The other end of the line for records and news: it answers a frame later with what the test has laid out, and else refuses.
class RecordServer : public RecordingAdapter {
public:
    RecordServer() : RecordingAdapter("http://localhost") { UseHttpClient(std::make_unique<Http>(*this)); }

    template<class T> void Answer(const std::string& what, T data) { answers[what] = ToJson(ServerResponse<T>(std::move(data))); }

    Task<> Login(bool, bool) override
    {
        ++logins;
        co_return;
    }

    PendingResponse<GameSummaryViewModel> GetGameSummaryViewModelByIdAsync(Guid) override
    {
        // Noted before the delay, so a test can count the request even if nobody waits for its
        // answer.
        asked.push_back("summary");
        co_await Delay(summarySeconds);
        co_return ServerResponse<GameSummaryViewModel>(summary);
    }

    std::map<std::string, std::string> answers; // by the last part of the path
    GameSummaryViewModel summary;
    float summarySeconds = 1;
    std::vector<std::string> asked;

private:
    struct Http : ::BackendHttpClient {
        explicit Http(RecordServer& server) : server(server) {}
        Task<HttpResponseMessage> SendAsync(HttpRequestMessage request) override { return server.Serve(std::move(request)); }
        RecordServer& server;
    };

    Task<HttpResponseMessage> Serve(HttpRequestMessage request)
    {
        // A path ending in "/get_news" gives "get_news". Without a slash rfind gives npos, which
        // plus one wraps to 0, so the whole path is taken.
        const std::string what = request.Address.Path.substr(request.Address.Path.rfind('/') + 1);
        asked.push_back(what);
        co_await NextFrame();
        HttpResponseMessage response{200};
        // Looked up after the wait, so an answer laid out in the meantime still counts.
        response.Body = answers.contains(what)
                            ? answers[what]
                            : ToJson(ServerResponse<ResponseViewModel>(ErrorCode::GameNotFound, "No", std::nullopt));
        request.OnArrival(response);
        co_return response;
    }
};
