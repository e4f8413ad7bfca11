#pragma once

#include "base/Enumeration.h"

/// The enumerations that the game, its client and its backend share. They travel as their numbers, so a number never changes its
/// meaning, and one without a name is kept as it came: a newer peer may have sent it.

ENUMERATION(BotDifficulty, int32_t, Easy = 0, Normal = 1, Hard = 2, Crazy = 3, Frozen = 4);
/// None means any mode where a match is looked for.
ENUMERATION(GameMode, int32_t, None = 0, Perfection = 1, Domination = 2, Glory = 3, Might = 4, Custom = 5, Sandbox = 6,
            Tutorial = 7);
ENUMERATION(GameType, int32_t, SinglePlayer = 0, Multiplayer = 1, PassAndPlay = 2, Matchmaking = 3, Competitive = 4,
            WeeklyChallenge = 5);

/// Where the server has got to with an online game.
ENUMERATION(GameSessionState, int32_t, Unknown = 0, LegacyLobby = 1, LegacyReadyToStart = 2, Started = 3, Ended = 4);
/// A participant's standing in a game or lobby.
ENUMERATION(PlayerInvitationState, int32_t, Unknown = 0, Invited = 1, Accepted = 2, Declined = 3, Resigned = 4, Done = 5);
/// Why a game's state or summary was sent.
ENUMERATION(StateUpdateReason, int32_t, Unknown = 0, MetadataUpdated = 1, GameCreated = 2, InvitationResponse = 3,
            ValidPickTribe = 4, InvalidPickTribe = 5, ValidStartGame = 6, InvalidStartGame = 7, PlayerResigned = 8,
            PlayerKicked = 9, ValidCommand = 10, InvalidCommand = 11, SetParticipationStateToDone = 12, GameJoined = 13,
            ReplayFinished = 15, PlayerRemindedToPlay = 16, StateReset = 17, Reconnect = 18, LobbyGameStarted = 19,
            GameEnded = 20);
/// What a batch of commands has ended.
ENUMERATION(CommandResultEvent, int32_t, Unknown = 0, GameEnded = 2, PlayerTurnEnded = 3, WholeTurnEnded = 4);
ENUMERATION(SubscriptionType, int32_t, Game = 0, GameSummary = 1, Tournament = 5, OwnTournamentParticipation = 6);
ENUMERATION(GameDeleteReason, int32_t, Unknown = 0, CmCanceledGame = 1);
ENUMERATION(GameError, int32_t, None = 0, FailedToParse = 1, UnknownError = 2, GameVersionTooOld = 3);
ENUMERATION(StorageType, int32_t, Uncompressed = 0, LZ4Compressed = 1);

ENUMERATION(LobbyUpdatedReason, int32_t, Unknown = 0, Created = 1, Get = 2, UpdatedSettings = 3, ActivatedLinkInvitations = 4,
            PlayerRespondedToInvitation = 5, PlayerChangedTribe = 6, PlayerLeftDueToDisconnect = 7, Deleted = 8,
            PlayerLeftByRequest = 9, PlayersInvited = 10, PlayersKicked = 11, DeleteUser = 12);
ENUMERATION(MatchmakingUpdateReason, int32_t, Unknown = 0, PlayerJoined = 1, PlayerLeft = 2, GameDeleted = 4);
ENUMERATION(MatchmakingGameState, int32_t, None = 0, Started = 1);

/// Where a player is heading in the leagues of the weekly challenge.
ENUMERATION(PromotionState, int32_t, None = 0, Promote = 1, Demote = 2);
ENUMERATION(TournamentPersonalUpdatedReason, int32_t, Unknown = 0, Joined = 1, Confirmed = 2, MatchReady = 3);

/// A friendship as the signed-in user sees it.
ENUMERATION(FriendshipStatus, int32_t, None = 0, SentRequest = 1, ReceivedRequest = 2, Accepted = 3, Rejected = 4);
ENUMERATION(PlayerOnlineStatus, int32_t, Offline = 0, Online = 1, PlayingGame = 2);

/// What the service can turn off for clients that are too old.
ENUMERATION(VersionedFeature, int32_t, None = 0, App = 1, Network = 2, NewMultiplayer = 3, NewMatchmaking = 4, Highscores = 5,
            WeeklyChallenge = 6);
