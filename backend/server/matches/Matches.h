#pragma once

#include "backend/server/Call.h"

/// Matches as they are listed, fetched, followed and put away. What changes their state is in Moves.h.
namespace Server::Matches {

/// All participators but those who are done: a summary would put the match back into their lists.
Connections::Audience AudienceOf(Call& call, const Match& match);
void TellSummary(Call& call, const Match& match, StateUpdateReason reason);
/// Takes it from one player's list.
void Unlist(Call& call, const Guid& game, const Guid& user, GameDeleteReason reason = GameDeleteReason::Unknown);
/// With its states, and from the lists of all who have it there.
void Delete(Call& call, Guid game, GameDeleteReason reason = GameDeleteReason::Unknown);

GameViewModel GetGame(Call& call, const Guid& game);
GameSummaryViewModel GetSummary(Call& call, const Guid& game);

GameListingViewModel GetListing(Call& call);
std::vector<GameViewModel> GetGames(Call& call);
std::vector<GameViewModel> GetOwnedGames(Call& call);
std::vector<GameSummaryViewModel> GetSummaries(Call& call);
std::vector<GameSummaryViewModel> GetOwnedSummaries(Call& call);
std::vector<GameSummaryViewModel> GetRecent(Call& call, const RecentGamesBindingModel& request);
std::vector<GameSummaryViewModel> GetSaved(Call& call);

void Save(Call& call, const SaveGameBindingModel& request);
void SetDone(Call& call, const Guid& game);
void SetFailedParse(Call& call, const SetParticipationHasFailedParseBindingModel& request);

void Subscribe(Call& call, const SubscribeToGameBindingModel& request);
void Unsubscribe(Call& call, const UnsubscribeToGameBindingModel& request);

} // namespace Server::Matches
