#pragma once

#include "backend/client/line/BackendHttpClient.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"

/// The console lets nothing out before it has said who the player is.
class SwitchHttpClient : public BackendHttpClient {
public:
    Task<HttpResponseMessage> SendAsync(HttpRequestMessage request) override
    {
        if (!QuennoriaBackendAdapter::HasSocialLoginCached()) throw LineError("Nobody is signed in at this console");
        request.Headers.erase("Transfer-Encoding");
        return BackendHttpClient::SendAsync(std::move(request));
    }
};
