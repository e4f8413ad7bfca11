#include "client/platform/services/InstallReferrer.h"

IInstallReferrer& PlatformServices::InstallReferrer() { return InstallReferrerStandIn::Get(); }

InstallReferrerStandIn& InstallReferrerStandIn::Get()
{
    static InstallReferrerStandIn standIn;
    return standIn;
}

Task<IInstallReferrer::Details> InstallReferrerStandIn::GetDetails()
{
    ++questions;
    co_return details;
}
