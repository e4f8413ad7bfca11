/*
 * Sets up the adapter, passes its log lines on and guards access to the hub connection and the
 * HTTP client. The Use and Configure methods return the adapter so that they chain, and their
 * order matters: the HTTP client takes address and times when it is handed over, while the hub's
 * settings are read when Connect builds a connection. Hub and Http turn a missing part into a
 * LineError.
 */
#include "backend/client/BackendAdapter.h"

#include "backend/client/line/BaseClient.h"
#include "backend/client/line/HubConnection.h"

BackendAdapter::BackendAdapter() = default;

BackendAdapter::~BackendAdapter()
{
    LetGo();
    if (HubConnection) HubConnection->Abandon();
    if (BackendHttpClient) BackendHttpClient->Dispose();
}

BackendAdapter& BackendAdapter::UseLoggerProvider(std::unique_ptr<ILoggerProvider> provider)
{
    LoggerProviders.push_back(std::move(provider));
    // All loggers are made anew, so that Loggers holds one for each provider in the same order:
    // after a second provider there are two, not three.
    Loggers.clear();
    for (const auto& each : LoggerProviders) Loggers.push_back(each->CreateLogger("BackendAdapter"));
    return *this;
}

BackendAdapter& BackendAdapter::ConfigureSignalRLogLevel(LogLevel level)
{
    Log(Format("Setting signalR LogLevel {0}", level), LogLevel::Information);
    SignalRLogLevel = level;
    return *this;
}

BackendAdapter& BackendAdapter::UseBackendUri(Uri uri)
{
    BackendUri = std::move(uri);
    return *this;
}

BackendAdapter& BackendAdapter::UseHttpClient(std::unique_ptr<BaseClient> client)
{
    client->BaseAddress = BackendUri;
    client->Times = Times;
    BackendHttpClient = std::move(client);
    return *this;
}

BackendAdapter& BackendAdapter::ConfigureHttpClient(const std::function<void(BaseClient&)>& configureHttpClient)
{
    if (!configureHttpClient) throw std::invalid_argument("Missing argument: configureHttpClient");
    // Throws a LineError unless UseHttpClient has come first.
    configureHttpClient(Http());
    return *this;
}

BackendAdapter& BackendAdapter::ConfigureLZ4Compression(const std::function<void(::LZ4Options&)>& options)
{
    if (!options) throw std::invalid_argument("Missing argument: options");
    options(LZ4Options);
    return *this;
}

void BackendAdapter::Log(std::string_view message, LogLevel level)
{
    // Until a provider is added the list is empty and the message is dropped.
    for (const auto& logger : Loggers) logger->Log(level, message, nullptr);
}

Task<> BackendAdapter::LogStatus()
{
    // IsConnected has checked both the connection and its id, so both can be dereferenced in this
    // branch.
    if (IsConnected())
        LogDebug("Connected to backend -> \n  Hubconnection: {0}", *HubConnection->ConnectionId());
    else
        LogDebug("Not connected to game hub.");
    // Goes over HTTP, so it is asked with or without a hub.
    const ServerResponse<QuennoriaToken> response = co_await WhoAmI();
    if (response.Data && response.Data->User)
        LogDebug("The backend knows us as {0}", response.Data->User->QuennoriaId);
    else
        LogDebug("The backend does not say who we are: {0} {1}", response.ErrorCode, response.ErrorMessage.value_or(""));
}

::HubConnection& BackendAdapter::Hub() const
{
    if (!HubConnection) throw LineError("There is no connection to the hub");
    return *HubConnection;
}

BaseClient& BackendAdapter::Http() const
{
    if (!BackendHttpClient) throw LineError("There is no HTTP client");
    return *BackendHttpClient;
}
