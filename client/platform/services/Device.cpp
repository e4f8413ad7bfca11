#include "client/platform/services/Device.h"

#include "client/core/settings/SystemManager.h"

IDevice& PlatformServices::Device()
{
    static IDevice desktop;
    return SystemManager::IsMobile() ? DeviceStandIn::Get() : desktop;
}

DeviceStandIn& DeviceStandIn::Get()
{
    static DeviceStandIn standIn;
    return standIn;
}
