#pragma once

#include "backend/records/Users.h"
#include "client/platform/services/GameCenter.h"

/// Signs in with the account of a game centre. No edition of ours has one, so nothing calls this.
namespace GameCenterPlatform {

using Answer = ServerResponse<QuennoriaToken>;

/// Whoever asks the phone for a signature puts a promise here before, and waits for it.
inline std::optional<Promise<Answer>> authTaskCompletionSource;

Task<bool> LoginSocialAsync();
/// With the player's ids alone.
Task<Answer> LoginPlatformAsync();
/// The phone has answered, with a signature or with an error.
Task<> OnIdentityVerificationSignatureGenerated(IGameCenter::IdentityVerificationSignature given);

} // namespace GameCenterPlatform
