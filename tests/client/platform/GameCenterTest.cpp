#include "client/platform/GameCenterPlatform.h"
#include "tests/support/OnlineTest.h"

namespace game_center_test {

using enum ErrorCode;
using Signature = IGameCenter::IdentityVerificationSignature;

class GameCenter : public OnlineTest {
protected:
    GameCenter() { Manager(); }
    ~GameCenter() override { center = {}; }

    ErrorCode Sign(Signature signature)
    {
        // The task is taken before the callback runs, because the callback clears the completion
        // source, as checked below, and the reference to it then no longer holds.
        const Promise<GameCenterPlatform::Answer>& waiting = GameCenterPlatform::authTaskCompletionSource.emplace();
        const auto answer = waiting.GetTask();
        GameCenterPlatform::OnIdentityVerificationSignatureGenerated(std::move(signature));
        const GameCenterPlatform::Answer given = Await(answer);
        EXPECT_FALSE(GameCenterPlatform::authTaskCompletionSource);
        return given.Success ? None : given.ErrorCode;
    }

    GameCenterStandIn& center = GameCenterStandIn::Get();
};

TEST_F(GameCenter, BothFormsSignInAtTheServer)
{
    center.accepts = false;
    const auto refused = Await(GameCenterPlatform::LoginPlatformAsync());
    EXPECT_EQ(refused.ErrorCode, LoginFailediOSGameCenterNotLoggedIn);
    EXPECT_FALSE(QuennoriaBackendAdapter::HasSocialLoginCached() || Backend().IsAuthenticated());

    center.accepts = true;
    center.userName = "Ada";
    center.legacyPlayerId = "an old id";
    EXPECT_TRUE(Await(GameCenterPlatform::LoginPlatformAsync()).Success);
    EXPECT_TRUE(QuennoriaBackendAdapter::HasSocialLoginCached() && Backend().IsAuthenticated());
    EXPECT_EQ(AccountManager::Alias(), "Ada");

    center.userName = "Bo";
    center.gamePlayerId = "another id";
    // Signing in again under another name must replace the alias, not keep "Ada".
    EXPECT_EQ(Sign({"https://keys", {1, 2}, {3}, 4, {}}), None);
    EXPECT_EQ(AccountManager::Alias(), "Bo");
}

TEST_F(GameCenter, WithoutASignatureNobodySignsIn)
{
    EXPECT_EQ(Sign({.error = "no network"}), LoginFailediOSFailedException);
    EXPECT_EQ(Sign({}), LoginFailediOSFailedException);
    GameCenterPlatform::OnIdentityVerificationSignatureGenerated({.error = "nobody waits"});
    // One error for each failed signature above, and one for the signature that arrived with
    // nobody waiting.
    EXPECT_EQ(TakeErrors().size(), 3u);
    EXPECT_FALSE(Backend().IsAuthenticated());
}

} // namespace game_center_test
