#pragma once

#include "base/Task.h"

#include <string>

/// Where a shop tells from which advertisement or link an installation came.
class IInstallReferrer {
public:
    struct Details {
        struct Error {
            std::optional<std::string> exceptionMessage;
            int32_t responseCode = 0;
        };
        std::string referrer; // "utm_source=a&utm_medium=b", or an address with that behind it
        std::optional<Error> error;
    };

    virtual ~IInstallReferrer() = default;

    virtual Task<Details> GetDetails() = 0;
};

/// Answers as it is told, in tests and under --platform phone: left alone, there is no referrer.
class InstallReferrerStandIn : public IInstallReferrer {
public:
    static InstallReferrerStandIn& Get();

    Details details;
    int questions = 0;

    Task<Details> GetDetails() override;
};

namespace PlatformServices {
/// The InstallReferrerStandIn.
IInstallReferrer& InstallReferrer();
} // namespace PlatformServices
