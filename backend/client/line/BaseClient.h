#pragma once

#include "backend/client/line/HttpMessages.h"
#include "backend/client/line/LineError.h"
#include "backend/client/line/LineTimes.h"
#include "backend/records/Marks.h"
#include "base/Description.h"
#include "base/Task.h"

class HttpSockets;

/// A record of any type that is about to be sent, or none. It is not copied.
struct Payload {
    const Description* type = nullptr;
    const void* value = nullptr;

    Payload() = default;
    template<HasFields T> explicit Payload(const T& record) : type(&Describe<T>()), value(&record) {}
};

/// Sends HTTP requests, as many at once as one likes, and brings the answers to the Loop of who asked. A subclass says how records
/// become text.
///
///     const auto response = co_await client.CallAsync<NewsObject>(HttpVerb::Post, "api/news", {}, Payload(request));
///
/// A failing status is an answer like any other, and a redirect is one of them; what does not get through throws a LineError.
/// https checks the certificate and the host's name, and plain http goes to this machine only.
class BaseClient {
public:
    /// Names and values are written as they are.
    using QueryParameters = std::vector<std::pair<std::string, std::string>>;

    BaseClient();
    virtual ~BaseClient();

    std::optional<Uri> BaseAddress;
    std::optional<std::string> Authorization; // the header that every request carries
    LineTimes Times;

    virtual Task<HttpResponseMessage> SendAsync(HttpRequestMessage request);
    virtual std::string SerializePayload(const Description& type, const void* payload) const = 0;
    /// Runs on the network's thread, so a subclass calls Dispose at the start of its destructor.
    virtual void DeserializePayload(const Description& type, void* value, std::string_view text) const = 0;
    /// Closes every socket. Who still waits gets Cancelled.
    void Dispose();

    /// The path takes the place of that of the base address.
    Task<HttpResponseMessage> CallAsync(HttpVerb verb, std::string_view path, const QueryParameters& query, Payload payload);
    template<class T> Task<DataHttpResponse<T>> CallAsync(HttpVerb verb, std::string_view path, const QueryParameters& query,
                                                          Payload payload, std::optional<TimeSpan> timeout = {})
    {
        const auto data = std::make_shared<std::optional<T>>();
        HttpRequestMessage request = CreateRequest(verb, path, query, payload);
        request.Timeout = timeout;
        request.OnArrival = [this, data](const HttpResponseMessage& message) { *data = Decode<T>(message); };
        return WithData(SendAsync(std::move(request)), data);
    }

    template<class T> DataHttpResponse<T> CreateDataResponse(HttpResponseMessage message) const
    {
        DataHttpResponse<T> response(std::move(message));
        response.Data = Decode<T>(response.Message);
        return response;
    }
    /// With the body's text, whatever the status.
    template<class T>
    std::pair<DataHttpResponse<T>, std::string> CreateDataResponseWithSourceData(const HttpResponseMessage& message) const
    {
        return {CreateDataResponse<T>(message), message.Body};
    }
    std::optional<HttpContent> CreateJsonHttpContent(Payload payload) const;

private:
    HttpRequestMessage CreateRequest(HttpVerb verb, std::string_view path, const QueryParameters& query, Payload payload) const;
    void DecodeBody(const std::string& body, const Description& type, void* value, bool holdsCredential) const;

    template<class T> std::optional<T> Decode(const HttpResponseMessage& message) const
    {
        std::optional<T> data;
        if (message.IsSuccessStatusCode()) DecodeBody(message.Body, Describe<std::optional<T>>(), &data, HoldsCredential<T>());
        return data;
    }
    template<class T>
    static Task<DataHttpResponse<T>> WithData(Task<HttpResponseMessage> sending, std::shared_ptr<std::optional<T>> data)
    {
        HttpResponseMessage message = co_await std::move(sending);
        DataHttpResponse<T> response(std::move(message));
        response.Data = std::move(*data);
        co_return response;
    }

    std::unique_ptr<HttpSockets> sockets; // from the first request on
};
