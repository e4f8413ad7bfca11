/*
 * Signs in at the game centre and then at our server, in one of two ways. LoginPlatformAsync sends
 * the player's ids and returns the server's answer directly. The other way begins with a signature
 * from the phone, which arrives in a separate call, so its answer travels through the shared
 * promise to whoever put it there.
 */
#include "client/platform/GameCenterPlatform.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/storage/ISyncedLocalGameDataManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/platform/NativeHelpers.h"

namespace GameCenterPlatform {

Task<bool> LoginSocialAsync()
{
    const bool isIn = co_await PlatformServices::GameCenter().Authenticate();
    // Written for both outcomes, so a refusal also clears what an earlier sign-in had left.
    QuennoriaBackendAdapter::SetHasSocialLoginCached(isIn);
    if (isIn) {
        GameManager::GetSyncedLocalGameDataManager().Init();
        GameManager::GetSyncedLocalGameDataManager().SyncGames();
    }
    co_return isIn;
}

Task<Answer> LoginPlatformAsync()
{
    const IGameCenter& center = PlatformServices::GameCenter();
    if (!center.IsAuthenticated()) co_await LoginSocialAsync();
    // Asks the centre again after the attempt instead of using its result, so a player who was
    // signed in already and one who has just done so pass the same test.
    if (!center.IsAuthenticated())
        co_return Answer(ErrorCode::LoginFailediOSGameCenterNotLoggedIn, "Game Center not logged in", std::nullopt);
    LoginGameCenterBindingModel request;
    QuennoriaBackendAdapter::DescribeClient(request);
    request.GameCenterId = NativeHelpers::GetLegacyPlayerId();
    request.TeamPlayerId = NativeHelpers::GetTeamPlayerId();
    request.Username = center.UserName();
    co_return co_await QuennoriaBackendAdapter::Instance().LoginIos(request);
}

static LoginGameCenterV2BindingModel DescribePlayer()
{
    LoginGameCenterV2BindingModel request;
    QuennoriaBackendAdapter::DescribeClient(request);
    request.LegacyGameCenterId = NativeHelpers::GetLegacyPlayerId();
    request.GamePlayerId = NativeHelpers::GetGamePlayerId();
    request.TeamPlayerId = NativeHelpers::GetTeamPlayerId();
    request.Username = PlatformServices::GameCenter().UserName();
    return request;
}

Task<> OnIdentityVerificationSignatureGenerated(IGameCenter::IdentityVerificationSignature given)
{
    // The promise is taken out before anything is awaited. A second signature then finds none and
    // cannot answer it twice, and a new sign-in can put its own there while the server is still
    // being asked.
    const std::optional<Promise<Answer>> waiting = std::exchange(authTaskCompletionSource, std::nullopt);
    Answer answer;
    try {
        // The phone's error is looked at before the url, so the log names the real cause. Both
        // throws land in the catch below and become a failed answer, like an exception from the
        // server call.
        if (given.error) throw std::runtime_error(Format("Failed signature verification with {0}", *given.error));
        if (!given.publicKeyUrl) throw std::runtime_error("Failed signature verification received null url");
        LoginGameCenterV2BindingModel request = DescribePlayer();
        request.PublicKeyUrl = given.publicKeyUrl;
        request.Signature = given.signature;
        request.Salt = given.salt;
        request.Timestamp = given.timestamp;
        answer = co_await QuennoriaBackendAdapter::Instance().LoginIosV2(request);
    } catch (const std::exception& failure) {
        Log::Error("Failed ios login with exception {0}", failure);
        answer = Answer(ErrorCode::LoginFailediOSFailedException, failure.what(), std::nullopt);
    }
    // Reached after success and failure alike; without it the one who waits would not hear of a
    // failure. When nobody waits, the answer is dropped.
    if (waiting) waiting->Set(answer);
}

} // namespace GameCenterPlatform
