#pragma once

#include "backend/records/Json.h"
#include "backend/records/ParsedJson.h"

/// What client and server say on the hub. The client posts to NEGOTIATE_PATH, opens a WebSocket at PATH?id=<connectionToken> and
/// sends the handshake; both requests carry its token in the Authorization header. Every message is JSON and ends with the
/// SEPARATOR; a frame may hold several, or part of one.
namespace HubMessages {

inline constexpr std::string_view PATH = "/gamehub";
inline constexpr std::string_view NEGOTIATE_PATH = "/gamehub/negotiate";
inline constexpr std::string_view NEGOTIATE_QUERY = "negotiateVersion=1";
inline constexpr char SEPARATOR = '\x1E';

struct Transport {
    std::string transport = "WebSockets";
    std::vector<std::string> transferFormats = {"Text"};
    FIELDS_OF(Transport, transport, transferFormats);
};

struct Negotiation {
    std::string connectionId;
    std::string connectionToken;
    std::vector<Transport> availableTransports = {Transport()};
    FIELDS_OF(Negotiation, connectionId | Required(), connectionToken | Required() | Credential(), availableTransports);
};

// ---- Writing. Each gives one whole message with its separator.

std::string Handshake();
std::string HandshakeAnswer(const std::optional<std::string>& error = {});
/// Without an id it is a push. The arguments are JSON already.
std::string Invocation(const std::optional<std::string>& invocationId, std::string_view target,
                       const std::vector<std::string>& arguments);
template<class... A> std::string Call(const std::string& invocationId, std::string_view target, const A&... arguments)
{
    return Invocation(invocationId, target, {ToJson(arguments, JsonNames::CamelCase)...});
}
template<class... A> std::string Push(std::string_view target, const A&... arguments)
{
    return Invocation(std::nullopt, target, {ToJson(arguments, JsonNames::CamelCase)...});
}
/// The result is JSON already.
std::string AnswerWith(const std::string& invocationId, std::string_view result);
template<class T> std::string Answer(const std::string& invocationId, const T& result)
{
    return AnswerWith(invocationId, ToJson(result, JsonNames::CamelCase));
}
std::string Failure(const std::string& invocationId, const std::string& error);
std::string Ping();
std::string Close(const std::optional<std::string>& error, bool allowReconnect);

// ---- Reading. Each takes one message without its separator, and throws a JsonError when that is not the protocol.

/// Whether it asks for what we speak.
bool ReadHandshake(std::string_view text);
/// The error, if there is one.
std::optional<std::string> ReadHandshakeAnswer(std::string_view text);

/// Others occur, and are passed over.
enum class Type : int32_t { Call = 1, Answer = 3, Ping = 6, Close = 7 };

struct Message {
    Type type{};
    std::optional<std::string> invocationId; // every answer has one, no push has
    std::string target;
    std::vector<ParsedJson> arguments;
    std::optional<ParsedJson> result;
    std::optional<std::string> error;
    bool allowReconnect = false;
};
Message Read(std::string_view text);

/// Finds the messages in bytes as they come.
class Splitter {
public:
    explicit Splitter(size_t maxSize) : maxSize(maxSize) {}

    /// Those that are whole now, without their separators. Throws a JsonError as soon as one is too long.
    std::vector<std::string> Add(std::string_view bytes);

    size_t maxSize;

private:
    std::string begun;
};

} // namespace HubMessages
