/*
 * Answers which server and which web pages this build has, from a data file that is read once for
 * each asset folder. Pages and server address both start at GetSelectedBuildConfig.
 */
#include "client/core/settings/BuildConfig.h"

#include "base/Exceptions.h"
#include "base/Log.h"
#include "client/core/settings/SystemManager.h"
#include "stage/core/Template.h"
#include "stage/system/Files.h"

const URLs& URLs::Current()
{
    // Static, as the caller gets a reference: without a build file it goes to these empty
    // addresses.
    static const URLs none;
    const BuildConfig* const config = BuildConfigHelper::GetSelectedBuildConfig();
    return config ? config->urls : none;
}

const std::string& URLs::GetPrivacyPolicyURL()
{
    return SystemManager::IsAppleArcade() ? Current().PRIVACY_POLICY_ARCADE : Current().PRIVACY_POLICY;
}

std::string BuildConfig::GetServerURL() const
{
    switch (buildServerURL) {
    case BuildServerURL::Custom:
        return customServerURL;
    case BuildServerURL::Localhost:
        return "http://127.0.0.1:5111";
    case BuildServerURL::None:
    case BuildServerURL::Production: // those that are empty do not exist
    case BuildServerURL::Slot1:
    case BuildServerURL::Slot2:
    case BuildServerURL::Staging:
    case BuildServerURL::Testing:
        return "";
    }
    // Only a number that is no enumerator gets here.
    throw DerevuvoException("Not implemented");
}

const BuildConfig* BuildConfigHelper::GetSelectedBuildConfig()
{
    static std::filesystem::path from;
    static std::optional<BuildConfig> config;
    if (from != AssetFolder()) { // tests bring assets of their own
        const std::filesystem::path folder = AssetFolder();
        // Pointers that were handed out before end here, so do not keep them over a change of the
        // asset folder.
        config.reset();
        if (std::filesystem::exists(folder / "data/SelectedBuildConfig.stage"))
            config = ReadData<BuildConfig>("SelectedBuildConfig");
        else
            Log::Error("Could not find build config holder");
        // Set last and also for a missing file, so that error is logged once for each folder.
        from = folder;
    }
    return config ? &*config : nullptr;
}
