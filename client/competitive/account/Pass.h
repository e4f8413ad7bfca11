#pragma once

#include "backend/records/Challengermode.h"
#include "client/online/signin/AccountManager.h"

/// How the player's tournament pass stands; none when the server has not said.
using PassStatus = std::optional<ChallengermodeConnectionStatus>;

/// What stands on it. It comes with the player's record, which may be later than the status.
inline std::optional<UserViewModel> OwnPassData()
{
    return AccountManager::UserModel() ? AccountManager::UserModel()->CmUserData : std::nullopt;
}

/// The key of what is wrong with it; empty when nothing is.
inline std::string TroubleOf(const ChallengermodeConnectionStatus& status)
{
    return status.IsAnotherAccountConnected ? "challengermode.connect.alreadyconnected"
           : status.IsRefreshtokenExpired   ? "challengermode.connect.tokenexpired"
                                            : "";
}
