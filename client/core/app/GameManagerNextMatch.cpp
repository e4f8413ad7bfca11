// What many screens share: the next match, the people at this device, what waits for the player and what is offered.

#include "client/core/GameManager.h"

#include "client/core/VisitedSettings.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/core/storage/Paths.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/platform/NativeHelpers.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/players/HotseatProfilesState.h"
#include "stage/core/Frame.h"
#include "stage/system/Chance.h"
#include "stage/system/Files.h"

// Holds what screens outside a match share: settings and tribe for the next one, hotseat profiles,
// counters, checks of what may be offered, and the speed of the game. While visitedSettings is
// filled it stands in front of the instance's own settings, and PreliminaryGameSettings decides
// which of the two a caller gets. Hotseat profiles are loaded or drawn at first use and stay in
// memory from then on. The checks build on each other, from CanBeAuthenticated up to
// CanCreateMultiplayerGame. SetTimeScale and FollowPaceOfMatch each change one factor of the
// speed, and ApplyTimeScale multiplies them.
static std::optional<GameSettings> visitedSettings;

// Callers may write through the reference. During a visit they change the visited settings, and
// the reference must not be kept beyond VisitedSettings::End, which empties them. The instance's
// own settings are created with defaults at first use.
GameSettings& GameManager::PreliminaryGameSettings()
{
    if (visitedSettings) return *visitedSettings;
    if (!instance->settings) instance->settings = std::make_unique<GameSettings>();
    return *instance->settings;
}

void GameManager::SetPreliminaryGameSettings(const GameSettings& settings)
{
    GameSettings prepared = settings; // it may be the visited ones
    // The visit must end before the assignment. Otherwise PreliminaryGameSettings would still
    // return the visited settings, and the new ones would be stored there and lost with them.
    VisitedSettings::End();
    PreliminaryGameSettings() = std::move(prepared);
}

// Beginning again during a visit replaces the visited settings without passing through End, so the
// skins of the earlier ones are not carried over.
void VisitedSettings::Begin(GameSettings ofLobby) { visitedSettings = std::move(ofLobby); }
bool VisitedSettings::AreInForce() { return visitedSettings.has_value(); }

void VisitedSettings::End()
{
    // Emptied first, so that PreliminaryGameSettings below returns the instance's own settings and
    // not the visited ones.
    const std::optional<GameSettings> visited = std::exchange(visitedSettings, std::nullopt);
    if (!visited || !GameManager::Instance()) return;
    GameSettings& prepared = GameManager::PreliminaryGameSettings();
    // Of everything changed during the visit, the selected skins alone are kept, and only if the
    // player's own settings are for multiplayer.
    if (prepared.gameType == GameType::Multiplayer) prepared.selectedSkins = visited->selectedSkins;
}

// Without a chosen tribe each call draws anew and stores nothing, so two calls may differ. Keep
// the result if it is needed twice.
TribeData::Type GameManager::StartingTribe()
{
    if (instance->startingTribe) return *instance->startingTribe;
    return GameStateUtils::GetRandomPickableTribe(VersionManager::GAME_VERSION, PreliminaryGameSettings());
}

void GameManager::SetStartingTribe(TribeData::Type tribe) { instance->startingTribe = tribe; }
TribeData::Type GameManager::StartingTribeMix() { return instance->startingTribeMix; }
void GameManager::SetStartingTribeMix(TribeData::Type tribe) { instance->startingTribeMix = tribe; }
SkinType GameManager::StartingSkin() { return instance->startingSkin; }
void GameManager::SetStartingSkin(SkinType skin) { instance->startingSkin = skin; }

int32_t GameManager::GetMaxOpponents()
{
    const GameState* const state = GetGameState();
    // A running match answers by the version it was made with, which may allow another number than
    // the current one.
    return GameStateUtils::GetMaxOpponents(state ? state->Version : VersionManager::GAME_VERSION);
}

// ---- The people at this device

HotseatProfilesState& GameManager::GetHotseatProfilesState()
{
    // A reference to the member itself, so what TryLoadHotseatProfilesState puts there is seen
    // through it below.
    std::unique_ptr<HotseatProfilesState>& profiles = instance->hotseatProfilesState;
    if (profiles) return *profiles;
    const auto drawSeed = [] { return Chance::Below(std::numeric_limits<int32_t>::max()); };
    if (!TryLoadHotseatProfilesState())
        profiles = std::make_unique<HotseatProfilesState>(
            HotseatProfilesState::CreateRandom(VersionManager::AVATAR_VERSION, drawSeed()));
    // Fills up a list that is too short and leaves those present untouched. With 3 saved players
    // and a PLAYER_COUNT of 5, indices 3 and 4 would be drawn.
    for (auto i = static_cast<int32_t>(profiles->players.size()); i < HotseatProfilesState::PLAYER_COUNT; ++i)
        profiles->players.push_back(
            HotseatProfilesState::CreateRandomPlayerProfileState(i, VersionManager::AVATAR_VERSION, drawSeed()));
    // Who has played with a face keeps it. A file that cannot be read is left alone until somebody saves a profile.
    if (std::error_code error; !std::filesystem::exists(Paths::GetHotseatProfilesStatePath(), error)) SaveHotseatProfilesState();
    return *profiles;
}

// On failure the profiles in memory stay as they were, and the caller decides what replaces them.
bool GameManager::TryLoadHotseatProfilesState()
{
    auto read = DiskSerializationHelpers::FromDisk<HotseatProfilesState>(Paths::GetHotseatProfilesStatePath());
    if (read) instance->hotseatProfilesState = std::make_unique<HotseatProfilesState>(std::move(*read));
    return read.has_value();
}

void GameManager::SaveHotseatProfilesState()
{
    const auto& profiles = instance->hotseatProfilesState;
    if (!profiles) return;
    const std::filesystem::path file = Paths::GetHotseatProfilesStatePath();
    // The old file is read before it is overwritten. A readable one is replaced, one from a newer
    // version is left alone and nothing is saved, and any other is set aside first.
    if (!DiskSerializationHelpers::FromDisk<HotseatProfilesState>(file)) {
        if (DiskSerializationHelpers::IsNewer(file))
            return Log::Warning("The people in {0} are those of a newer version", file.string());
        SetAside(file);
    }
    DiskSerializationHelpers::ToDisk(*profiles, file, VersionManager::GAME_VERSION);
}

// ---- What waits for the player

int32_t GameManager::ActionableGamesCount() { return instance->actionableGamesCount; }

// Use this instead of the field, since the badge on the app icon has to show the same number.
void GameManager::SetActionableGamesCount(int32_t count)
{
    instance->actionableGamesCount = count;
    NativeHelpers::SetIconBadgeNumber(count);
}

int32_t GameManager::UnreadNewsCount() { return instance->unreadNewsCount; }

void GameManager::SetUnreadNewsCount(int32_t count)
{
    // No news at all means none unfiltered either. Another count leaves the unfiltered one as it
    // is, so that has to be set separately.
    if (count == 0) SetUnreadNewsCountUnfiltered(0);
    instance->unreadNewsCount = count;
}

int32_t GameManager::UnreadNewsCountUnfiltered() { return instance->unreadNewsCountUnfiltered; }
void GameManager::SetUnreadNewsCountUnfiltered(int32_t count) { instance->unreadNewsCountUnfiltered = count; }

// ---- What is offered

bool GameManager::IsMultiplayerEnabled()
{
    // Every condition has to hold. The cached online membership matters on a Switch alone;
    // elsewhere the last part is true by itself.
    return SystemManager::IsOnlineMultiplayerSupported() && SettingsUtils::HasServerConsent.Get() && AreNotificationsEnabled() &&
           CanBeAuthenticated() && !NativeHelpers::IsMultiplayerRestricted() &&
           (!SystemManager::IsSwitch() || QuennoriaBackendAdapter::HasNintendoSwitchOnlineCached());
}

bool GameManager::CanCreateMultiplayerGame()
{
    // Stricter than being enabled: the network must be switched on and the connection must exist
    // now. The backend is null when no address is configured for it.
    return IsMultiplayerEnabled() && IsNetworkEnabled() && instance->backend && instance->backend->IsConnected();
}

bool GameManager::IsNetworkEnabled() { return GetVersioningInfoHolder().IsNetworkEnabled(); }

bool GameManager::IsWeeklyChallengeEnabled()
{
    // Asks for neither notifications nor an account, unlike multiplayer.
    return SettingsUtils::HasServerConsent.Get() && GetVersioningInfoHolder().IsWeeklyChallengeEnabled();
}

bool GameManager::CanBeAuthenticated()
{
    // On these devices a cached social login is required. On others the answer is yes without
    // looking for one.
    const bool needsAccountOfDevice = SystemManager::IsMobile() || SystemManager::IsSwitch() || SystemManager::IsTesla();
    return !needsAccountOfDevice || QuennoriaBackendAdapter::HasSocialLoginCached();
}

bool GameManager::AreNotificationsEnabled()
{
    return SystemManager::IsMobile() ? NativeHelpers::AreNotificationsEnabled() : instance->steamNotificationsEnabled;
}

bool GameManager::HasSuccessfullyCheckedSteamNotifications() { return instance->hasSuccessfullyCheckedSteamNotifications; }

// On a computer the game shows its notices itself, and nobody can forbid that.
void GameManager::RefreshSteamNotificationStatus()
{
    instance->steamNotificationsEnabled = instance->hasSuccessfullyCheckedSteamNotifications = true;
}

const XXHash& GameManager::GetDeterminsticRNG()
{
    // Created at the first call with a fixed seed and shared by all callers, so the seed is the
    // same in every run.
    static const XXHash random(1234567);
    return random;
}

float GameManager::TimeScale() { return Frame::Speed(); }

void GameManager::SetTimeScale(float scale)
{
    if (!instance) return;
    // A negative scale becomes 0, which stops time and does not run it backwards.
    instance->timeScale = std::max(scale, 0.0f);
    instance->ApplyTimeScale();
}

// The longest step grows with the speed, so a fast game is not held back by the limit. A scale of
// 2 at a pace of 1.5 gives speed 3 and three times the default step. At speed 0 the default step
// stays, as a step of 0 would be no usable limit.
void GameManager::ApplyTimeScale() const
{
    const float scale = timeScale * pace;
    Frame::SetSpeed(scale);
    Frame::SetLongestStep(defaultMaximumDelta * (scale > 0 ? scale : 1));
}

void GameManager::FollowPaceOfMatch()
{
    const ClientActionManager* const pump = client ? client->ActionManager() : nullptr;
    // Without a loaded level or an action manager the pace falls back to 1, so a fast match does
    // not speed up the menu.
    const float wanted = pump && isLevelLoaded ? pump->Pace() : 1;
    // The exchange stores the new pace and returns the old one, and the speed is applied on a
    // change only: from 1 to 2 it is, from 2 to 2 it is not.
    if (std::exchange(pace, wanted) != wanted) ApplyTimeScale();
}
