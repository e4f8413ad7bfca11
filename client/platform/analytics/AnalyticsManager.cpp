#include "client/platform/analytics/AnalyticsManager.h"

#include "base/Log.h"
#include "client/core/settings/SettingsUtils.h"
#include "stage/system/CrashKeys.h"

bool AnalyticsManager::IsAnalyticsEnabled() { return SettingsUtils::PrivacyConsent.Get(); }

void AnalyticsManager::SendEvent(std::string_view eventName, const AnalyticsParameters&)
{
    if (!IsAnalyticsEnabled()) return;
    Log::Verbose("sending event {0}", eventName);
}

void AnalyticsManager::SetCrashMetaData(std::string_view key, std::string_view data) { CrashKeys::Set(key, data); }
void AnalyticsManager::SetCrashMetaData(std::string_view key, int64_t number) { CrashKeys::Set(key, number); }
