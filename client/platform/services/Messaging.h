#pragma once

#include "base/Event.h"
#include "base/Task.h"
#include "client/platform/services/AnalyticsServices.h"

/// Brings notices to phones, also while the game is closed. Its events come on the main thread.
class IFirebaseMessaging {
public:
    struct Notification {
        std::string title, body;
        std::optional<std::string> channelId;
    };
    struct Message {
        bool wasOpened = false; // by a tap on the system's notice; else the game was in front
        std::optional<Notification> notification;
        std::string from;
        std::optional<std::string> link;
        std::vector<std::pair<std::string, std::string>> data;
    };
    NESTED_ENUMERATION(ErrorCode, int32_t, None = 0, Unknown = 1, Refused = 2, NoNetwork = 3);
    struct Error : std::runtime_error {
        Error(ErrorCode code, const std::string& text) : std::runtime_error(text), code(code) {}
        ErrorCode code;
    };

    virtual ~IFirebaseMessaging() = default;

    /// Also mends what it can.
    virtual Task<DependencyStatus> CheckDependencies() = 0;
    /// Under which this device is reached.
    virtual Task<std::string> GetToken() = 0;
    /// Done when the player has answered.
    virtual Task<> RequestPermission() = 0;

    Event<const Message&> OnMessageReceived;
    /// There is another one, or none any more.
    Event<const std::optional<std::string>&> OnTokenReceived;
};

/// Answers as it is told, in tests and under --platform phone: left alone, it says yes and has made up a token. Messages come when
/// somebody raises them.
class MessagingStandIn final : public IFirebaseMessaging {
public:
    static MessagingStandIn& Get();

    struct Answers {
        DependencyStatus status = DependencyStatus::Available;
        std::string token = "a token for notices";
        std::exception_ptr failure; // of the questions for the token and the permission
    };
    Answers answers;

    int tokenQuestions = 0, permissionQuestions = 0;

    Task<DependencyStatus> CheckDependencies() override;
    Task<std::string> GetToken() override;
    Task<> RequestPermission() override;
};

namespace PlatformServices {
/// The MessagingStandIn.
IFirebaseMessaging& FirebaseMessaging();
} // namespace PlatformServices
