/*
 * Opens, replaces and closes the hub connection. Connect adds a promise to connects and starts
 * OpenHubConnection, which builds a connection, binds the pushes, retires the earlier connection
 * and starts the new one. Only an attempt whose connection is still the one in HubConnection
 * settles the promises, so overlapping Connects share one outcome.
 */
#include "backend/client/BackendAdapter.h"
#include "backend/client/line/HubConnection.h"
#include "backend/client/line/HubConnectionBindExtensions.h"

// The adapter's connection to the hub: there is one at most.

Uri BackendAdapter::GameHubUri() const
{
    if (!BackendUri) throw LineError("The backend has no address");
    return BackendUri->With(HubMessages::PATH);
}

bool BackendAdapter::IsConnected() const { return HubConnection && HubConnection->ConnectionId(); }

Task<> BackendAdapter::Connect()
{
    // The task is taken first, since the opening may finish at once and empty connects.
    Task<> connected = connects.emplace_back().GetTask();
    OpenHubConnection();
    return connected;
}

Task<> BackendAdapter::OpenHubConnection()
{
    // This may run inside the earlier connection's question for the token, so nothing here waits for that connection.
    const auto earlier = HubConnection;
    // If building throws, for instance for want of an address, newest still equals HubConnection,
    // so the failure gets past the check below to those who wait, and the earlier connection is
    // not retired.
    auto newest = earlier;
    std::exception_ptr failure;
    bool isClosedByUs = false;
    try {
        HubConnection = newest = BuildHubConnection();
        BindClientMethods();
        if (earlier) earlier->Retire();
        co_await newest->StartAsync();
    } catch (const Cancelled&) {
        isClosedByUs = true;
        failure = std::make_exception_ptr(LineError("The connection was closed before it was open"));
    } catch (...) {
        failure = std::current_exception();
    }
    // Say Connect A still waits when Connect B puts its own connection in place: A leaves here,
    // and B settles both promises.
    if (HubConnection != newest) co_return; // who waits is told by the newer one

    // Emptied before anyone is told, because a waiter that goes on may call Connect again, and
    // that promise belongs to the next attempt.
    const std::vector<Promise<>> waiting = std::exchange(connects, {});
    if (failure && !isClosedByUs) {
        Log("Could not connect to backend", LogLevel::Error);
        Log(TextOf(failure), LogLevel::Critical);
    }
    for (const Promise<>& connect : waiting) failure ? connect.Fail(failure) : connect.Set();
}

std::shared_ptr<::HubConnection> BackendAdapter::BuildHubConnection()
{
    ::HubConnection::Options options{.address = GameHubUri(), .times = Times, .minLevel = SignalRLogLevel};
    for (const auto& provider : LoggerProviders) options.loggers.push_back(provider->CreateLogger("HubConnection"));
    options.accessTokenProvider = [this] { return AccessTokenProvider(); };
    options.onReconnecting = [this](std::exception_ptr cause) { return OnReconnecting(cause); };
    options.onReconnected = [this](std::string connectionId) { return OnReconnected(std::move(connectionId)); };
    options.onClosed = [this](std::exception_ptr cause) { return OnClosed(cause); };
    return std::make_shared<::HubConnection>(std::move(options));
}

void BackendAdapter::BindClientMethods()
{
    IGameClient& client = *this;
// Hub() gives the connection just stored in HubConnection, so binding must follow that assignment;
// it comes before StartAsync so that no early push finds its method unbound.
#define ROW(NAME, ...) HubConnectionBindExtensions::BindMethod(Hub(), Callbacks::NAME, client, &IGameClient::NAME).Forget();
    HUB_CALLBACKS(ROW)
#undef ROW
}

Task<> BackendAdapter::CloseConnection()
{
    if (HubConnection) HubConnection->Stop();
    // Signing out goes over HTTP and does not need the hub just stopped; without a valid token it
    // is skipped.
    if (IsAuthenticated()) co_await LogoutWithin(Times.close);
}
