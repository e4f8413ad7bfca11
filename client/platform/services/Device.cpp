#include "client/platform/services/Device.h"

#include "client/core/settings/SystemManager.h"
#include "stage/system/Files.h"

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

void DeviceStandIn::ShareFile(const std::filesystem::path& file, const std::string& subject, const std::string& text)
{
    // The content is read now, so later changes to the file don't show in the record.
    shared.push_back({file.filename().string(), ReadFile(file), subject, text});
}
