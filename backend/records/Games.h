/*
 * Describes games from the wait for opponents through play to the stored match, as records with
 * next to no logic. Those that derive from IServerResponseData can be the content of an answer;
 * participants, rankings and results are nested in them, while the messages at the end do without
 * that base. Each record names its members a second time in FIELDS_OF, so a change to a member has
 * to be made in both places. Optional members tell an absent value from a zero or an empty list.
 */
#pragma once

#include "backend/records/ClientGameVersion.h"
#include "backend/records/GameRequests.h"
#include "backend/records/ServerResponse.h"
#include "backend/records/TimerSettings.h"
#include "backend/records/Tournaments.h"

/// Online games as the backend describes them. Game states, summaries and avatars lie in these records as the bytes that the game
/// logic makes of them.

/// The game that a tournament of the esports service is played with.
struct GameContext {
    // Either identifier may be absent even when the context itself is there, so test each one
    // before use.
    std::optional<Guid> ExternalTournamentId;
    std::optional<Guid> ExternalMatchId;
    FIELDS_OF(GameContext, ExternalTournamentId, ExternalMatchId);
};

/// One game with everything that is needed to play it.
struct GameViewModel : IServerResponseData {
    Guid Id;
    std::optional<Guid> OwnerId;
    std::optional<DateTime> DateCreated;
    std::optional<DateTime> DateLastCommand;
    // Begins as 0, which is Unknown. A number without a name can also arrive from a newer server.
    GameSessionState State{};
    std::optional<std::string> GameSettingsJson; // the server's own notes
    std::optional<std::vector<uint8_t>> InitialGameStateData;
    std::optional<std::vector<uint8_t>> CurrentGameStateData; // absent: as it was created
    // The leading colons are needed because inside this record the plain name means the member,
    // not the type.
    std::optional<::TimerSettings> TimerSettings;
    std::optional<DateTime> DateCurrentTurnDeadline;
    std::optional<::GameContext> GameContext;
    FIELDS_OF(GameViewModel, Id, OwnerId, DateCreated, DateLastCommand, State, GameSettingsJson, InitialGameStateData,
              CurrentGameStateData, TimerSettings, DateCurrentTurnDeadline, GameContext);
};

/// Somebody who takes part in a game or lobby.
struct ParticipatorViewModel {
    Guid UserId;
    std::optional<std::string> Name;
    int32_t NumberOfFriends = 0;
    int32_t NumberOfMultiplayerGames = 0;
    std::optional<std::vector<ClientGameVersionViewModel>> GameVersion;
    int32_t MultiplayerRating = 0;
    // These moments are all optional: somebody who has only been invited may have no command or
    // turn yet.
    std::optional<DateTime> DateLastCommand;
    std::optional<DateTime> DateLastStartTurn;
    std::optional<DateTime> DateLastEndTurn;
    std::optional<DateTime> DateCurrentTurnDeadline;
    // These two are lengths of time, unlike the moments above, so they cannot be compared with the
    // deadline directly.
    std::optional<TimeSpan> TimeBank;
    std::optional<TimeSpan> LastConsumedTimeBank;
    PlayerInvitationState InvitationState{};
    int32_t SelectedTribe = 0; // 0 before the choice
    int32_t SelectedTribeSkin = 0;
    bool HasFailedParse = false; // by this participant's client
    std::optional<std::vector<uint8_t>> AvatarStateData;
    int32_t AutoSkipStrikeCount = 0;
    // Name is marked as required although its type lets it be absent, so code that fills in or
    // reads a record still has to allow for a missing one.
    FIELDS_OF(ParticipatorViewModel, UserId, Name | Required(), NumberOfFriends, NumberOfMultiplayerGames, GameVersion,
              MultiplayerRating, DateLastCommand, DateLastStartTurn, DateLastEndTurn, DateCurrentTurnDeadline, TimeBank,
              LastConsumedTimeBank, InvitationState, SelectedTribe, SelectedTribeSkin, HasFailedParse, AvatarStateData,
              AutoSkipStrikeCount);

    // Returns a reference into this record, so the result must not outlive it. HighscoreViewModel
    // offers the same call for its Username.
    const std::optional<std::string>& GetNameInternal() const { return Name; }
};

// One entry of a GameResultViewModel. Tribe and rank are single bytes here and end at 255, while a
// participant's SelectedTribe has 32 bits.
struct PlayerRankingViewModel {
    // May be absent, so it cannot serve as a key for the entries without a check.
    std::optional<Guid> QuennoriaUserId;
    uint8_t TribeType = 0;
    uint8_t Rank = 0;
    int32_t GameVersion = 0;
    uint32_t Score = 0;
    int32_t ResultingMultiplayerRating = 0;
    // Signed, since a match can also lower the rating.
    int32_t MultiplayerRatingChange = 0;
    FIELDS_OF(PlayerRankingViewModel, QuennoriaUserId, TribeType, Rank, GameVersion, Score, ResultingMultiplayerRating,
              MultiplayerRatingChange);
};

struct GameResultViewModel {
    // An absent list and an empty one are different values. A GameSummaryViewModel adds a further
    // case, as its whole Result may be absent.
    std::optional<std::vector<PlayerRankingViewModel>> PlayerRankings;
    FIELDS_OF(GameResultViewModel, PlayerRankings);
};

/// One line in the user's list of games.
struct GameSummaryViewModel : IServerResponseData {
    Guid GameId;
    // Has the same type as the Id of MatchmakingGameSummaryViewModel, a 64-bit number, and cannot
    // stand in for GameId, which is a Guid.
    std::optional<int64_t> MatchmakingGameId;
    std::optional<Guid> OwnerId;
    std::optional<DateTime> DateCreated;
    std::optional<DateTime> DateLastCommand;
    std::optional<DateTime> DateLastEndTurn;
    std::optional<DateTime> DateEnded;
    int32_t TimeLimit = 0; // minutes for a turn
    GameSessionState State{};
    std::optional<std::vector<ParticipatorViewModel>> Participators;
    std::optional<GameResultViewModel> Result; // once the game has ended
    std::optional<std::vector<uint8_t>> GameSummaryData;
    std::optional<DateTime> ReminderSent;
    std::optional<::GameContext> GameContext;
    FIELDS_OF(GameSummaryViewModel, GameId, MatchmakingGameId, OwnerId, DateCreated, DateLastCommand, DateLastEndTurn, DateEnded,
              TimeLimit, State, Participators, Result, GameSummaryData, ReminderSent, GameContext);
};

/// A game that still waits for opponents.
struct MatchmakingGameSummaryViewModel : IServerResponseData {
    int64_t Id = 0;
    std::optional<DateTime> DateCreated;
    std::optional<DateTime> DateModified;
    std::optional<std::string> Name;
    ::MapPreset MapPreset{};
    int32_t MapSize = 0; // in tiles
    // Sixteen bits wide as in SubmitMatchmakingBindingModel, where -1 stands for any number.
    int16_t OpponentCount = 0;
    ::GameMode GameMode{};
    bool WithPickedTribe = false;
    std::optional<Guid> LobbyId;
    std::optional<std::vector<ParticipatorViewModel>> Participators;
    FIELDS_OF(MatchmakingGameSummaryViewModel, Id, DateCreated, DateModified, Name, MapPreset, MapSize, OpponentCount, GameMode,
              WithPickedTribe, LobbyId, Participators);
};

// What has come of a search for opponents. The summary is optional, so read IsWaitingForOpponents
// itself and don't deduce it from the summary's presence.
struct MatchmakingSubmissionViewModel : IServerResponseData {
    std::optional<std::string> GameName;
    bool IsWaitingForOpponents = false;
    std::optional<::MatchmakingGameSummaryViewModel> MatchmakingGameSummaryViewModel;
    FIELDS_OF(MatchmakingSubmissionViewModel, GameName, IsWaitingForOpponents, MatchmakingGameSummaryViewModel);
};

// Games and searches for opponents come in separate lists, since the two kinds have different
// records and identifiers.
struct GameListingViewModel : IServerResponseData {
    // Both lists begin with a small letter, unlike the other members here. FIELDS_OF takes the
    // names as they stand, so a new spelling would change the fields too.
    std::optional<std::vector<GameSummaryViewModel>> gameSummaries;
    std::optional<std::vector<MatchmakingGameSummaryViewModel>> matchmakingGameSummaries;
    FIELDS_OF(GameListingViewModel, gameSummaries, matchmakingGameSummaries);
};

/// A stored match.
struct GameDataViewModel : IServerResponseData {
    Guid Id;
    std::optional<DateTime> DateCreated;
    std::optional<std::vector<uint8_t>> InitialGameStateData;
    std::optional<std::vector<uint8_t>> CurrentGameStateData;
    FIELDS_OF(GameDataViewModel, Id, DateCreated, InitialGameStateData, CurrentGameStateData);
};

struct PublicGameSummary {
    std::optional<std::string> Name;
    uint32_t CurrentTurn = 0;
    FIELDS_OF(PublicGameSummary, Name, CurrentTurn);
};

struct HealthCheckViewModel : IServerResponseData {
    std::optional<std::string> GitHash; // of the running service
    FIELDS_OF(HealthCheckViewModel, GitHash);
};

// ---- What the backend sends when something happens in a game

/// The state has been replaced.
struct GameStateViewModel {
    Guid GameId;
    std::optional<std::vector<uint8_t>> SerializedGameState;
    std::optional<std::vector<QuennoriaCommandViewModel>> ExecutedCommands; // to show how it came about
    FIELDS_OF(GameStateViewModel, GameId, SerializedGameState, ExecutedCommands);
};

// Carries commands without a state, so the receiver needs a state to apply them to. CommandIndex
// shows whether they follow on: after 12 known commands the next one has index 12, and -1 means
// that the place is not known.
struct CommandArrayViewModel {
    Guid GameId;
    std::optional<std::vector<QuennoriaCommandViewModel>> Commands;
    FIELDS_OF(CommandArrayViewModel, GameId, Commands);
};

// Covers both leaving and being thrown out: Kicked tells which it was. Resignee is the one who
// left in either case, while KickerId may be absent.
struct PlayerResignedViewModel {
    std::optional<GameSummaryViewModel> GameSummary;
    std::optional<Guid> KickerId;
    Guid Resignee;
    bool Kicked = false;
    FIELDS_OF(PlayerResignedViewModel, GameSummary, KickerId, Resignee, Kicked);
};

struct PlayerSkippedViewModel {
    Guid GameId;
    Guid SkippedUserId;
    std::optional<Guid> SkippedBy;
    int32_t SkipCount = 0;
    int32_t MaxSkipCount = 0;
    // Equality of SkipTurnBindingModel ignores whether the clock or a person asked; here the
    // difference is kept.
    bool WasAutoSkip = false;
    FIELDS_OF(PlayerSkippedViewModel, GameId, SkippedUserId, SkippedBy, SkipCount, MaxSkipCount, WasAutoSkip);
};

// The new personal view may be absent, so a receiver can count only on the tournament's identifier
// and the reason, which may be Unknown.
struct TournamentPersonalUpdatedViewModel {
    Guid TournamentId;
    std::optional<TournamentPersonalViewModel> PersonalUpdatedViewModel;
    TournamentPersonalUpdatedReason Reason{};
    FIELDS_OF(TournamentPersonalUpdatedViewModel, TournamentId, PersonalUpdatedViewModel, Reason);
};
