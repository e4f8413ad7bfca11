/*
 * Asks the server what is switched off, keeps the answer in memory and in the cache, and answers
 * questions about features from it. LoadVersionInformation fills versioningViewModel; as long as
 * that is empty, GetVersioningViewModel falls back on the cache. The questions with a feature in
 * their name pass a list to AreEnabled, which asks IsFeatureEnabled for one after the other.
 * hasFailed speaks of the last request only, so it can be true while an older answer is still held
 * and used.
 */
#include "client/core/storage/VersioningInfoHolder.h"

#include "backend/records/Platform.h"
#include "base/Log.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/CacheManager.h"
#include "logic/model/bytes/VersionManager.h"
#include "stage/core/Waits.h"
#include "stage/system/System.h"

#include <unicode/locid.h>

/// "pt-BR" is Portuguese.
static std::string EnglishNameOfLanguage(const std::string& code)
{
    icu::UnicodeString name;
    std::string text;
    icu::Locale(code.c_str()).getDisplayLanguage(icu::Locale::getEnglish(), name).toUTF8String(text);
    return text;
}

static VersioningBindingModel DescribeClient()
{
    std::vector<std::string> system = System::Current().Languages();
    // system[0] is read below whatever the setting says, so the list must not be empty.
    if (system.empty()) system = {"en"};
    const std::string language = SettingsUtils::Language.Get();
    VersioningBindingModel model;
    model.SemanticVersion = VersionManager::SemanticVersion().ToString();
    model.Platform = EnumText(SystemManager::IsSteam() ? Platform::Steam : Platform::Android);
    model.Language = language == "Automatic" ? system[0] : language;
    // This is a name and not a code, and it follows the system even when the player has chosen
    // another language: "fr-FR" gives "French".
    model.SystemLanguage = EnglishNameOfLanguage(system[0]);
    return model;
}

Task<> VersioningInfoHolder::LoadVersionInformation()
{
    try {
        // The request takes this by reference, so it has to live here until the answer has come.
        const VersioningBindingModel client = DescribeClient();
        Task<ServerResponse<VersioningViewModel>> asking = request(client);
        ServerResponse<VersioningViewModel> response = co_await asking;
        // A success without data counts as a failure, too. The model from before is then left as
        // it is.
        hasFailed = !response.Success || !response.Data;
        if (hasFailed) {
            Log::Warning("[StartupManager] Version information failed to load: {0} ({1})", response.ErrorMessage.value_or(""),
                         response.ErrorCode);
            co_return;
        }
        versioningViewModel = std::move(response.Data);
        CacheManager::CacheVersioningViewModel(*versioningViewModel);
        Log::Info("[StartupManager] Version information loaded");
        hasAnswer = true;
        TellInTheNextFrame();
    } catch (const std::exception& error) {
        Log::Warning("[StartupManager] Failed to load VersioningViewModel: {0}", error);
        hasFailed = true;
    }
}

Task<> VersioningInfoHolder::TellInTheNextFrame()
{
    // An answer and a new callback in the same frame share one call: the second finds isTelling
    // set and leaves.
    if (std::exchange(isTelling, true)) co_return;
    co_await NextFrame();
    isTelling = false;
    // Read only after the wait, so the callback set last is the one called. The copy keeps the
    // function alive if it replaces or clears onUpdated while it runs.
    if (const std::function<void()> called = onUpdated) called();
}

void VersioningInfoHolder::SetOnUpdated(std::function<void()> callback)
{
    onUpdated = std::move(callback);
    if (onUpdated && hasAnswer) TellInTheNextFrame();
}

const VersioningViewModel* VersioningInfoHolder::GetVersioningViewModel()
{
    // The flag is set by the first attempt, whether it finds something or not, so an empty cache
    // is not read again at each question.
    if (!versioningViewModel && !std::exchange(hasAttemptedVersioningCacheLoad, true))
        versioningViewModel = CacheManager::GetCachedVersioningViewModel();
    return versioningViewModel ? &*versioningViewModel : nullptr;
}

std::string VersioningInfoHolder::GetSystemMessage()
{
    const VersioningViewModel* const model = GetVersioningViewModel();
    return model ? model->SystemMessage.value_or("") : "";
}

bool VersioningInfoHolder::IsFeatureEnabled(VersionedFeature feature, std::string* message)
{
    if (message) message->clear();
    const VersioningViewModel* const model = GetVersioningViewModel();
    // A failed request opens Network alone. If the last answer has Network and Highscores off,
    // IsNetworkEnabled then depends on App only, while IsHighscoreEnabled still stops at
    // Highscores.
    if (!model || !model->VersionEnabledStatuses || (hasFailed && feature == VersionedFeature::Network)) return true;
    for (const VersionEnabledStatus& status : *model->VersionEnabledStatuses) {
        // The first entry for a feature decides; a second one would not be looked at. The message
        // is handed over for an enabled feature as well.
        if (status.Feature != feature) continue;
        if (message) *message = status.Message.value_or("");
        return status.Enabled;
    }
    return true;
}

bool VersioningInfoHolder::IsAnythingDisabled()
{
    const VersioningViewModel* const model = GetVersioningViewModel();
    // Goes by the statuses themselves, so a Network that is off counts here even after a failed
    // request, when IsFeatureEnabled lets it pass. An empty list means that nothing is disabled.
    return model && model->VersionEnabledStatuses &&
           !std::ranges::all_of(*model->VersionEnabledStatuses, &VersionEnabledStatus::Enabled);
}

bool VersioningInfoHolder::AreEnabled(std::initializer_list<VersionedFeature> features, std::string* message)
{
    // Stops at the first feature that is off, and the message is the one of that feature. The
    // order of the lists therefore matters: with Highscores and App both off, the player reads
    // about Highscores.
    return std::all_of(features.begin(), features.end(), [&](VersionedFeature f) { return IsFeatureEnabled(f, message); });
}

using enum VersionedFeature;

bool VersioningInfoHolder::IsAppEnabled(std::string* message) { return AreEnabled({App}, message); }
bool VersioningInfoHolder::IsNetworkEnabled(std::string* message) { return AreEnabled({Network, App}, message); }
bool VersioningInfoHolder::IsNewMultiplayerEnabled(std::string* message)
{
    return AreEnabled({NewMultiplayer, Network, App}, message);
}
bool VersioningInfoHolder::IsNewMatchmakingEnabled(std::string* message)
{
    return AreEnabled({NewMatchmaking, NewMultiplayer, Network, App}, message);
}
bool VersioningInfoHolder::IsHighscoreEnabled(std::string* message) { return AreEnabled({Highscores, Network, App}, message); }
bool VersioningInfoHolder::IsWeeklyChallengeEnabled(std::string* message)
{
    return AreEnabled({WeeklyChallenge, Network, App}, message);
}
