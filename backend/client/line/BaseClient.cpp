/*
 * Turns records into HTTP requests and bodies back into records, over one HttpSockets that the
 * first SendAsync makes. CreateRequest serializes the payload before SendAsync is entered, so the
 * record need not outlive the call itself. Typed calls come back through DecodeBody, by way of the
 * OnArrival hook that the header sets.
 */
#include "backend/client/line/BaseClient.h"

#include "backend/client/line/sockets/Sockets.h"
#include "base/Format.h"

/// As much of a body as an error may quote, in whole letters.
static std::string BeginningOf(const std::string& body)
{
    // The cut may fall inside a UTF-8 letter, so it steps back over continuation bytes: with a
    // three-byte letter at 998 to 1000 it goes from 1000 to 998 and leaves that letter out. For a
    // short body, body[size] is the closing null, which ends the loop at once.
    size_t size = std::min<size_t>(body.size(), 1000);
    while (size > 0 && (body[size] & 0xC0) == 0x80) --size;
    return body.substr(0, size);
}

BaseClient::BaseClient() = default;

BaseClient::~BaseClient() = default;

void BaseClient::Dispose() { sockets.reset(); }

Task<HttpResponseMessage> BaseClient::SendAsync(HttpRequestMessage request)
{
    // A request that brings its own Authorization header keeps it.
    if (Authorization) request.Headers.try_emplace("Authorization", *Authorization);
    if (!sockets) sockets = std::make_unique<HttpSockets>();
    return sockets->Send(std::move(request), Times);
}

Task<HttpResponseMessage> BaseClient::CallAsync(HttpVerb verb, std::string_view path, const QueryParameters& query,
                                                Payload payload)
{
    return SendAsync(CreateRequest(verb, path, query, payload));
}

std::optional<HttpContent> BaseClient::CreateJsonHttpContent(Payload payload) const
{
    std::string text = payload.type ? SerializePayload(*payload.type, payload.value) : "";
    // An empty text means no body at all, and then CreateRequest sets no Accept header either.
    if (text.empty()) return std::nullopt;
    return HttpContent{"application/json; charset=utf-8", std::move(text)};
}

HttpRequestMessage BaseClient::CreateRequest(HttpVerb verb, std::string_view path, const QueryParameters& query,
                                             Payload payload) const
{
    if (!BaseAddress) throw LineError("The HTTP client has no base address");
    std::string queryText;
    for (const auto& [name, value] : query) queryText += Format("{0}{1}={2}", queryText.empty() ? "" : "&", name, value);
    HttpRequestMessage request{
        .Verb = verb, .Address = BaseAddress->With(path, queryText), .Content = CreateJsonHttpContent(payload)};
    if (request.Content) request.Headers["Accept"] = "application/json";
    return request;
}

void BaseClient::DecodeBody(const std::string& body, const Description& type, void* value, bool holdsCredential) const
{
    try {
        DeserializePayload(type, value, body);
    } catch (const std::exception&) {
        // Where the record holds a credential, this message gives only the body's size.
        const std::string shown = holdsCredential ? Format("{0} bytes", body.size()) : BeginningOf(body);
        std::throw_with_nested(LineError("Failed to deserialize response data: " + shown));
    }
}
