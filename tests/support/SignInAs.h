#pragma once

#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"

/// For tests without a real server: that account is the player's from now on, until the GameManager goes. Empty for nobody.
inline Guid SignInAs(const Guid& account)
{
    QuennoriaBackendAdapter::Instance().ClientUserData.emplace().User.emplace().QuennoriaId = account;
    AccountManager::FollowAccount();
    return account;
}
