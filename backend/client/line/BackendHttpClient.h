#pragma once

#include "backend/client/line/BaseClient.h"
#include "backend/records/Json.h"

/// The HTTP client of the game: bodies are JSON, with the names as the records declare them.
class BackendHttpClient : public BaseClient {
public:
    ~BackendHttpClient() override { Dispose(); }

    std::string SerializePayload(const Description& type, const void* payload) const override
    {
        return ToJson(type, payload, JsonNames::Declared);
    }
    void DeserializePayload(const Description& type, void* value, std::string_view text) const override
    {
        FromJson(type, value, text);
    }
};
