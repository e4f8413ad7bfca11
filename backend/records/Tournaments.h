/*
 * Holds the records for tournaments, their players and the user's requests about them. A
 * TournamentViewModel gathers the game settings, the member lists and the user's own standing, and
 * a TournamentListViewModel carries several tournaments. Settings exist in two forms, and
 * FromExternalSettings leads from the service's form to the game's. Only the records derived from
 * IServerResponseData can be the type that a ServerResponse is made for.
 */
#pragma once

#include "backend/records/ClientGameVersion.h"
#include "backend/records/Enumerations.h"
#include "backend/records/MapPreset.h"
#include "backend/records/MapSize.h"
#include "backend/records/ServerResponse.h"
#include "base/DateTime.h"

/// Tournaments are run by the esports service; the backend mirrors them and knows the user's standing in each.

ENUMERATION(TournamentFormat, int32_t, Unknown = 0, SingleElimination = 1, RoundRobinSingleElimination = 2,
            RoundRobinX2SingleElimination = 3, DoubleElimination = 4, RoundRobinDoubleElimination = 5,
            RoundRobinX2DoubleElimination = 6, Swiss = 7, RoundRobinSwiss = 8, RoundRobinX2Swiss = 9, RoundRobin = 10);
// Unknown is 0, so a value-initialised state reads as Unknown and not as a real stage.
ENUMERATION(TournamentState, int32_t, Unknown = 0, Unpublished = 1, Published = 2, Starting = 3, Running = 4, Concluded = 5,
            Completed = 6, Cancelling = 7, Cancelled = 8, Closing = 9, Closed = 10);
/// Why a tournament was sent. Walkover: the user advanced without playing; GotoGameTimeout: the user came too late for a game.
ENUMERATION(TournamentUpdateReason, int32_t, Unknown = 0, CheckinOpen = 1, DataPushed = 2, Walkover = 3, GotoGameTimeout = 4);

// The esports service's own words for a game's settings
ENUMERATION(ExternalGameMode, int32_t, Glory = 0, Might = 1);
// ParseMapType uses these values as places in its table of presets. A new type needs an entry at
// the same place there, or it turns into Continents.
ENUMERATION(ExternalMapType, int32_t, Drylands = 0, Lakes = 1, Continents = 2, Archipelago = 3, WaterWorld = 4);
// ParseMapSize tests the range from Tiny to Massive and then adds 1, so the values must stay
// without gaps and in step with MapSize.
ENUMERATION(ExternalMapSize, int32_t, Tiny = 0, Small = 1, Normal = 2, Large = 3, Huge = 4, Massive = 5);

struct ExternalGameSettings {
    std::optional<int32_t> Version;
    // The braces give 0, so an untouched record means Glory, Drylands and Tiny. These differ from
    // Might, Continents and Normal, which the parsers choose for values they don't know.
    ExternalGameMode GameMode{};
    ExternalMapType MapType{};
    ExternalMapSize MapSize{};
    // Absent counts as false. When true, TimeLimit is ignored.
    std::optional<bool> LiveMode;
    std::optional<int32_t> TimeLimit;
    // Absent and empty come to the same: FromExternalSettings makes an empty list of both.
    std::optional<std::vector<int32_t>> BannedTribes;
    // Both permissions start as true here but as false in TournamentGameSettingsViewModel, so the
    // translation has to copy them explicitly.
    bool AllowMobilePlayers = true;
    bool AllowSteamPlayers = true;
    FIELDS_OF(ExternalGameSettings, Version, GameMode, MapType, MapSize, LiveMode, TimeLimit, BannedTribes, AllowMobilePlayers,
              AllowSteamPlayers);
};

/// The same in the game's words.
struct TournamentGameSettingsViewModel {
    // A width, not a MapSize: FromExternalSettings parses the size first and then asks
    // MapSizeExtensions for its width.
    int32_t MapWidth = 0; // in tiles
    ::MapPreset MapPreset{};
    ::GameMode GameMode{};
    std::optional<std::vector<int32_t>> DisabledTribes;
    // A plain number that is passed on as it came, not a value of the TimeLimit enumeration. 0
    // also stands for a limit that was not given.
    int32_t TimeLimit = 0; // -1 for a live game
    bool AllowSteamPlayers = false;
    bool AllowMobilePlayers = false;
    FIELDS_OF(TournamentGameSettingsViewModel, MapWidth, MapPreset, GameMode, DisabledTribes, TimeLimit, AllowSteamPlayers,
              AllowMobilePlayers);

    static TournamentGameSettingsViewModel FromExternalSettings(const ExternalGameSettings& gameSettings);
    // What the service may add one day becomes Continents, Might and Normal.
    static ::MapPreset ParseMapType(ExternalMapType mapType);
    // The leading :: is needed because the field GameMode hides the type of that name inside this
    // struct. MapSize below needs none, as no field here is called so.
    static ::GameMode ParseGameMode(ExternalGameMode gameMode);
    static MapSize ParseMapSize(ExternalMapSize mapSize);
};

/// A pair without names of its own.
struct TournamentPlacement {
    // Either half can be absent without the other, so test each before reading it.
    std::optional<int32_t> Item1;
    std::optional<int32_t> Item2;
    FIELDS_OF(TournamentPlacement, Item1, Item2);
};

struct TournamentMemberViewModel : IServerResponseData {
    Guid QuennoriaUserId;
    Guid ChallengermodeUserId;
    bool IsConfirmed = false;
    std::optional<std::string> UserName; // unique
    std::optional<std::string> Alias;    // shown
    std::optional<int32_t> NumFriends;
    std::optional<int32_t> NumGames;
    std::optional<int32_t> NumMultiplayergames;
    std::optional<int32_t> MultiplayerRating;
    // Filled from the start, so has_value() is true even on a fresh record and doesn't prove that
    // a login date has arrived.
    std::optional<DateTime> LastLoginDate = DateTime(); // for older peers
    std::optional<std::vector<uint8_t>> AvatarStateData;
    std::optional<std::vector<ClientGameVersionViewModel>> GameVersions;
    TournamentPlacement Placement;
    FIELDS_OF(TournamentMemberViewModel, QuennoriaUserId, ChallengermodeUserId, IsConfirmed, UserName | Required(),
              Alias | Required(), NumFriends, NumGames, NumMultiplayergames, MultiplayerRating, LastLoginDate, AvatarStateData,
              GameVersions, Placement);

    // Returns the field itself, so the reference lasts no longer than the record, and the name in
    // it may be absent.
    const std::optional<std::string>& GetNameInternal() const { return Alias; }
    const std::optional<std::string>& GetUniqueNameInternal() const { return UserName; }
};

// Has the same data as TournamentMemberViewModel except for the placement. The two types are
// unrelated, so a field meant for both has to be added to each, and to each FIELDS_OF list.
struct TournamentTopMemberViewModel : IServerResponseData {
    Guid QuennoriaUserId;
    std::optional<std::string> UserName;
    std::optional<std::string> Alias;
    Guid ChallengermodeUserId;
    bool IsConfirmed = false;
    std::optional<int32_t> NumFriends;
    std::optional<int32_t> NumGames;
    std::optional<int32_t> NumMultiplayergames;
    std::optional<int32_t> MultiplayerRating;
    std::optional<std::vector<ClientGameVersionViewModel>> GameVersions;
    std::optional<DateTime> LastLoginDate = DateTime(); // for older peers
    std::optional<std::vector<uint8_t>> AvatarStateData;
    FIELDS_OF(TournamentTopMemberViewModel, QuennoriaUserId, UserName | Required(), Alias | Required(), ChallengermodeUserId,
              IsConfirmed, NumFriends, NumGames, NumMultiplayergames, MultiplayerRating, GameVersions, LastLoginDate,
              AvatarStateData);

    const std::optional<std::string>& GetNameInternal() const { return Alias; }
};

/// The signed-in user's standing in one tournament; a new one is that of somebody who takes no part.
struct TournamentPersonalViewModel {
    bool HasSignedUp = false;
    bool HasConfirmed = false;
    bool OnWaitingList = false;
    bool MatchRunning = false;
    // Absent rather than an empty Guid when there is no lobby; the same goes for the match.
    std::optional<Guid> CurrentLobbyId;
    std::optional<Guid> CurrentMatchId;
    bool WaitingForNextMatch = false;
    bool PariticipationComplete = false; // spelled so by all peers, like the next
    std::optional<int32_t> BestPlacment;
    std::optional<int32_t> WorstPlacement;
    FIELDS_OF(TournamentPersonalViewModel, HasSignedUp, HasConfirmed, OnWaitingList, MatchRunning, CurrentLobbyId, CurrentMatchId,
              WaitingForNextMatch, PariticipationComplete, BestPlacment, WorstPlacement);

    // Relies on the defaults above: each flag is false, and the identifiers and placements are
    // absent. A field added with another default would change what None means.
    static TournamentPersonalViewModel None() { return {}; }
};

struct TournamentViewModel : IServerResponseData {
    Guid Id;
    std::optional<std::string> Name;
    std::optional<std::string> Description;
    std::optional<std::string> ContactUrl;
    std::optional<std::string> CustomPrizeText;
    std::optional<TournamentGameSettingsViewModel> GameSettings;
    DateTime DateCreated;
    // The planned and the actual times are separate and each may be absent, while DateCreated
    // always holds some value.
    std::optional<DateTime> ScheduledStartTime;
    std::optional<DateTime> StartTime;
    std::optional<DateTime> EndTime;
    std::optional<DateTime> ReadyTime; // from here on the players confirm that they are there
    // Absent on a fresh record, whereas TopMembers starts as a present, empty list. Code that
    // reads both must test this one first.
    std::optional<std::vector<TournamentMemberViewModel>> Members;
    std::optional<std::string> OverviewUrl;
    std::optional<std::string> JoinUrl;
    int32_t AvailableSlots = 0;
    int32_t TotalSlots = 0;
    int32_t NumberRegistered = 0;
    ::TournamentFormat TournamentFormat{};
    TournamentState State{};
    int32_t PlayersPerLineup = 0;
    std::optional<std::string> HostName;
    bool HasVerifiedHost = false;
    bool OfficialTournament = false;
    std::optional<std::string> LogoUrl;
    std::optional<std::vector<TournamentTopMemberViewModel>> TopMembers =
        std::vector<TournamentTopMemberViewModel>(); // for older peers
    // Absent is not the same as None(), which is a present record with nothing set.
    std::optional<TournamentPersonalViewModel> PersonalViewModel;
    int32_t MinimumGameVersion = 0;
    FIELDS_OF(TournamentViewModel, Id, Name, Description, ContactUrl, CustomPrizeText, GameSettings, DateCreated,
              ScheduledStartTime, StartTime, EndTime, ReadyTime, Members, OverviewUrl, JoinUrl, AvailableSlots, TotalSlots,
              NumberRegistered, TournamentFormat, State, PlayersPerLineup, HostName, HasVerifiedHost, OfficialTournament, LogoUrl,
              TopMembers, PersonalViewModel, MinimumGameVersion);

    // Without a name the text is just "Tournament: ".
    std::string ToString() const { return "Tournament: " + Name.value_or(""); }
};

struct TournamentListViewModel : IServerResponseData {
    // A missing list and an empty one are different values, so check for presence before going
    // through it.
    std::optional<std::vector<TournamentViewModel>> Tournaments;
    FIELDS_OF(TournamentListViewModel, Tournaments);
};

/// The tournaments that are open to the platform.
struct GetTournamentListBindingModel {
    ::Platform Platform{};
    FIELDS_OF(GetTournamentListBindingModel, Platform);
};

// Signing up, confirming and leaving carry the same single field, but as separate types they don't
// convert into each other.
struct SignupTournamentBindingModel {
    Guid TournamentId;
    FIELDS_OF(SignupTournamentBindingModel, TournamentId);
};

struct ConfirmTournamentBindingModel {
    Guid TournamentId;
    FIELDS_OF(ConfirmTournamentBindingModel, TournamentId);
};

struct LeaveTournamentBindingModel {
    Guid TournamentId;
    FIELDS_OF(LeaveTournamentBindingModel, TournamentId);
};
