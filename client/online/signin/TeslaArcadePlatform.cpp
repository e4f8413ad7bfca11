/*
 * Signs in at the server as the gamer whom the car names, in three steps: open the arcade, ask it
 * for the gamer, send the gamer's details to the server. A refusal in the first two ends the
 * sign-in with an error code of its own. The arcade and the gamer are kept between calls, so that
 * the notification token and the vehicle's id can be asked for later without another sign-in;
 * Forget drops both.
 */
#include "client/online/signin/TeslaArcadePlatform.h"

#include "base/Log.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/PlatformServices.h"

namespace TeslaArcadePlatform {

using Answer = ServerResponse<QuennoriaToken>;

static IArcade* arcade = nullptr; // once it is open
static std::optional<IArcade::Gamer> gamer;

// Reads the gamer and the arcade without a check, so both must be there. LoginAsync calls it after
// it has made sure of them.
static LoginTeslaBindingModel RequestOfGamer()
{
    LoginTeslaBindingModel request;
    QuennoriaBackendAdapter::DescribeClient(request);
    request.DeviceId = gamer->vuid;
    request.AuthToken = gamer->authToken;
    request.UserName = gamer->nickname;
    request.UserId = gamer->uuid;
    request.Environment = arcade->IsDevelopmentBackend() ? TeslaEnvironment::Development : TeslaEnvironment::Production;
    return request;
}

Task<Answer> LoginAsync()
{
    // The pointer is set after Open has returned without throwing. A car that refuses is therefore
    // asked to open again at the next sign-in, while an open arcade is not opened twice.
    if (!arcade) try {
            PlatformServices::Arcade().Open(VERSION);
            arcade = &PlatformServices::Arcade();
        } catch (const std::exception& error) {
            Log::Error("Failed to init tesla arcade with exception: {0}", error);
            co_return Answer(ErrorCode::LoginFailedTeslaInitFailed, error.what(), std::nullopt);
        }
    try {
        gamer = co_await arcade->RequestDefaultGamer(true);
    } catch (const std::exception& error) {
        // NOT_FOUND is a string_view, so this compares the characters and not two pointers.
        const bool isNobodyThere = error.what() == IArcade::NOT_FOUND;
        if (isNobodyThere) Log::Error("There is no tesla gamer to log in");
        // The car's word that nobody is there clears the flag. Other exceptions set it, since they
        // do not say that the account is gone.
        QuennoriaBackendAdapter::SetHasSocialLoginCached(!isNobodyThere);
        Log::Error("Failed to get tesla gamer with exception: {0}", error);
        co_return Answer(ErrorCode::LoginFailedTeslaGamerException, error.what(), std::nullopt);
    }
    if (!gamer) {
        Log::Error("Failed to get tesla gamer");
        co_return Answer(ErrorCode::LoginFailedTeslaGamerMissing, "Failed to get tesla gamer", std::nullopt);
    }
    QuennoriaBackendAdapter::SetHasSocialLoginCached(true);
    Log::Verbose("Tesla gamer {0} ({1}) in vehicle {2}", gamer->nickname, gamer->uuid, gamer->vuid);
    const LoginTeslaBindingModel request = RequestOfGamer();
    co_return co_await QuennoriaBackendAdapter::Instance().LoginTesla(request);
}

void SendNotificationToken()
{
    // A gamer can be present only after the arcade was opened, and Forget clears the two together,
    // so the arcade needs no check of its own below.
    if (!gamer || gamer->notificationToken.empty())
        return Log::Error("Tesla notification not set, cannot send notification token");
    const auto service = arcade->IsDevelopmentBackend() ? NotificationBackendType::TeslaDev : NotificationBackendType::Tesla;
    QuennoriaBackendAdapter::Instance().SetNotificationToken({gamer->notificationToken, service});
}

std::optional<std::string> GetCachedVUID() { return gamer ? std::optional(gamer->vuid) : std::nullopt; }
std::optional<std::string> GetCachedNotificationToken() { return gamer ? std::optional(gamer->notificationToken) : std::nullopt; }

void Forget()
{
    arcade = nullptr;
    gamer.reset();
}

} // namespace TeslaArcadePlatform
