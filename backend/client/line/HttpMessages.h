#pragma once

#include "backend/client/line/Uri.h"
#include "base/Clock.h"

#include <functional>
#include <map>
#include <optional>

enum class HttpVerb : uint8_t;

using HttpHeaders = std::map<std::string, std::string>;

/// No body and no message of the hub is larger.
inline constexpr size_t MAX_MESSAGE_SIZE = 64 << 20;

/// The value of the Authorization header for a token.
inline std::string BearerOf(const std::string& token) { return "Bearer " + token; }

struct HttpContent {
    std::string MediaType;
    std::string Text;
};

struct HttpResponseMessage {
    int StatusCode = 0;
    std::optional<std::string> ReasonPhrase;
    HttpHeaders Headers; // their names in lower case
    std::string Body;

    bool IsSuccessStatusCode() const { return StatusCode >= 200 && StatusCode <= 299; }
};

/// The server writes its time above every answer. Only what comes from the backend itself may set the clock.
inline void LearnServerTime(const HttpResponseMessage& answer, TimeSpan asked)
{
    const auto time = answer.Headers.find("server-time");
    const std::optional<DateTime> told = time == answer.Headers.end() ? std::nullopt : DateTime::Parse(time->second);
    if (told) Clock::LearnServerTime(*told, asked);
}

struct HttpRequestMessage {
    HttpVerb Verb;
    Uri Address;
    HttpHeaders Headers;
    std::optional<HttpContent> Content; // goes in chunks
    std::optional<TimeSpan> Timeout;    // for all of it, in place of the client's
    size_t MaxBodySize = MAX_MESSAGE_SIZE;
    /// Sees the answer on the network's thread, for work that would hold up a frame. What it throws fails the request.
    std::function<void(const HttpResponseMessage&)> OnArrival;
};

template<class T> struct DataHttpResponse {
    std::optional<T> Data; // none unless the status is a success and the body is not null
    HttpResponseMessage Message;

    explicit DataHttpResponse(HttpResponseMessage message) : Message(std::move(message)) {}
};
