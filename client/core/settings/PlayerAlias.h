#pragma once

#include "client/core/settings/Config.h"
#include "stage/system/Preferences.h"

/// The name that the player has given at this device.
namespace PlayerAlias {

inline std::string Get()
{
    const std::string alias = Preferences::GetText("playerAlias");
    return alias.empty() ? Config::playerName.Value() : alias;
}

inline void Set(const std::string& alias)
{
    Preferences::SetText("playerAlias", alias);
    Preferences::Save();
}

} // namespace PlayerAlias
