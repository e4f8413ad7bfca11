#include "client/ui/screens/ScalingUtils.h"

#include "client/core/settings/SystemManager.h"

float ScalingUtils::GetDPI() { return SystemManager::IsMobile() ? 320 : 96; }
