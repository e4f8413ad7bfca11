#pragma once

#include "backend/records/Logins.h"
#include "backend/server/Instance.h"
#include "base/AssetFolder.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/bytes/VersionManager.h"

#include <gtest/gtest.h>

/// A real server in the test's own process, so it goes by the same Clock: a fresh store, a free port, test logins.
///
///     TestServer server;
///     RecordingAdapter ada(server.Address());
///     Finish(ada.LoginSteam(TestServer::TicketOf("Ada")));
class TestServer {
public:
    explicit TestServer(Server::Options wanted = {.testLogins = true}) : options(std::move(wanted))
    {
        static RulesFolder rules(AssetFolder() / "rules");
        if (!QuennoriaDataManager::provider) QuennoriaDataManager::provider = &rules;
        options.store = std::filesystem::path(testing::TempDir()) / Guid::New().ToString() / "server.db";
        options.port = 0;
        Start();
    }

    uint16_t Port() const { return options.port; }
    std::string Address() const { return instance->Address(); }
    void Stop() { instance.reset(); }
    /// With the same store and port.
    void Start() { options.port = instance.emplace(options).Port(); }

    /// The same name is the same account.
    static SteamLoginBindingModel TicketOf(const std::string& name, std::string secret = "")
    {
        if (secret.empty()) secret = "the secret of " + name;
        secret.resize(32, '.');
        const std::string ticket = secret + name;
        SteamLoginBindingModel model;
        model.GameVersion = VersionManager::GAME_VERSION;
        model.SteamAuthTicket.emplace().Data.emplace(ticket.begin(), ticket.end());
        return model;
    }

    Server::Options options;

private:
    std::optional<Server::Instance> instance;
};
