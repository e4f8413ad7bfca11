#pragma once

#include "backend/records/Games.h"

struct GamePlayerSummary;
struct GameStateSummary;
struct PlayerData;

// A match tells of its seats twice: the server of the accounts that take part, the match's own summary of its players.

/// The first with that id. Null for no id, and for nobody.
const ParticipatorViewModel* GetParticipatorFromUserId(const std::optional<std::vector<ParticipatorViewModel>>& participants,
                                                       const std::optional<Guid>& userId);
/// Unknown for no player, and for one without an account.
PlayerInvitationState InvitationStateOf(const GameSummaryViewModel& summary, const GamePlayerSummary* player);
/// Has fallen, or has left the match.
bool IsOut(const GameSummaryViewModel& summary, const GamePlayerSummary* player);
/// Both in one.
PlayerData SeatOf(const GameSummaryViewModel& summary, const GameStateSummary& state, const GamePlayerSummary& player);
/// As it may be shown; empty for no player.
std::string NameOf(const GameSummaryViewModel& summary, const GameStateSummary& state, const GamePlayerSummary* player);
/// None when it is missing or cannot be read.
std::optional<GameStateSummary> DecodedStateOf(const GameSummaryViewModel& summary, int32_t* version = nullptr);

/// How many a search still lacks.
int32_t MissingPlayersOf(const MatchmakingGameSummaryViewModel& search);
/// The same as a sentence.
std::string DescribeSearch(const MatchmakingGameSummaryViewModel& search);
