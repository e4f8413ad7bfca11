#pragma once

#include "backend/records/Logins.h"
#include "base/Owner.h"
#include "base/Task.h"

/// Under which the server's notices reach this device. The server is told once a run, and again after a refusal or with another one.
class DeviceToken : public Owner {
public:
    explicit DeviceToken(NotificationBackendType service) : service(service) {}
    ~DeviceToken() override { LetGo(); }

    Task<> Send(std::string token);

private:
    const NotificationBackendType service;
    std::string sentToken; // empty while the server has none of this run
};
