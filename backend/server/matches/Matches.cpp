/*
 * Answers what a player asks about matches and keeps the lists in their account: fetching,
 * listing, saving, following and putting away. The lists of ids live in the accounts and the
 * matches in the store, so a list may name a match that is gone; the list functions filter such
 * ids out and build one view for each that is left. Game views join the stored match with its
 * position from service.states, while summaries come from the match alone. Whatever takes a match
 * out of a list also tells that player's connections.
 */
#include "backend/server/matches/Matches.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/accounts/Presence.h"
#include "backend/server/matches/TurnClock.h"
#include "base/Log.h"
#include "logic/model/GameState.h"

#include <SQLiteCpp/Exception.h>

namespace Server::Matches {

Connections::Audience AudienceOf(Call& call, const Match& match)
{
    std::vector<Guid> accounts;
    for (const ParticipatorViewModel& one : *match.View.Participators)
        if (one.InvitationState != PlayerInvitationState::Done) accounts.push_back(one.UserId);
    return call.connections.Of(accounts);
}

void TellSummary(Call& call, const Match& match, StateUpdateReason reason)
{
    call.Push(AudienceOf(call, match), Callbacks::OnGameSummaryUpdated, Accounts::Shown(call.store, match), reason);
}

// The account's list is changed before the recount, so that the recount no longer meets this match
// there.
void Unlist(Call& call, const Guid& game, const Guid& user, GameDeleteReason reason)
{
    std::erase(call.store.accounts.Change(user).Games, game);
    call.Push(call.connections.Of({user}), Callbacks::OnGameDeleted, game, reason);
    Presence::Recount(call, {user});
}

// The id is taken by value, so it stays good while the lists and the match that hold it are
// changed. Players go first, because their ids are read from the match that is removed afterwards.
void Delete(Call& call, Guid game, GameDeleteReason reason)
{
    for (const Guid& user : IdsOf(call.store.matches.At(game))) {
        const Account* const account = call.store.accounts.Find(user);
        // Who has lost their account or has already put the match away is not told again.
        if (!account || !Contains(account->Games, game)) continue;
        Unlist(call, game, user, reason);
        call.Afterwards([&call, user] { Presence::TellStatus(call.service, user); });
    }
    call.store.matches.Remove(game);
    call.service.states.Erase(game);
    call.Afterwards([&call, game] { call.service.states.LetGo(game); });
}

// The position must belong to the match: its bytes are sent as the current state, and its settings
// give the timers.
static GameViewModel ViewOf(Call& call, const Match& match, const Position& position)
{
    const GameSettings& settings = position.state->Settings;
    // A live match takes its base time in seconds from the game's settings. Otherwise the time
    // limit itself counts, in minutes: 1440 is one day.
    const TimeSpan baseTime = match.View.TimeLimit == LIVE ? TimeSpan::FromSeconds(settings.BaseTimeSeconds)
                                                           : TimeSpan::FromMinutes(match.View.TimeLimit);
    return {.Id = match.Key(),
            .OwnerId = match.View.OwnerId,
            .DateCreated = match.View.DateCreated,
            .DateLastCommand = match.View.DateLastCommand,
            .State = match.View.State,
            .InitialGameStateData = call.service.states.LoadInitial(match.Key()),
            .CurrentGameStateData = position.bytes,
            .TimerSettings = TimerSettings{baseTime, settings.UseDynamicTimers, settings.UseTimeBanks, false, baseTime},
            .DateCurrentTurnDeadline = TurnClock::DeadlineOf(match),
            .GameContext = match.View.GameContext};
}

GameViewModel GetGame(Call& call, const Guid& game)
{
    return ViewOf(call, call.store.matches.At(game), *call.service.states.Load(game));
}

GameSummaryViewModel GetSummary(Call& call, const Guid& game) { return Accounts::Shown(call.store, call.store.matches.At(game)); }

// ---- Lists

static const Account& Own(Call& call) { return Accounts::Require(call, call.caller); }

// A match without owner drops out too, for an empty owner equals no caller.
static std::vector<Guid> Owned(Call& call)
{
    std::vector<Guid> games = call.store.matches.WithoutGone(Own(call).Games);
    std::erase_if(games, [&](const Guid& game) { return call.store.matches.At(game).View.OwnerId != call.caller; });
    return games;
}

/// Without those that cannot be read any more.
template<class View> static std::vector<View> Each(Call& call, const std::vector<Guid>& games, View (*get)(Call&, const Guid&))
{
    std::vector<View> views;
    // The try stands inside the loop, so one match that cannot be read is logged and skipped while
    // the others are still listed.
    for (const Guid& game : call.store.matches.WithoutGone(games)) try {
            // The SQLite handler has to stay first, since its exceptions are std::exceptions too
            // and the general handler would swallow them.
            views.push_back(get(call, game));
        } catch (const SQLite::Exception&) {
            throw; // else all would seem to be gone
        } catch (const std::exception& error) {
            Log::Exception(error);
        }
    return views;
}

// Searches are not in the account's lists, so all of them are looked through for the caller.
GameListingViewModel GetListing(Call& call)
{
    GameListingViewModel listing{.gameSummaries = GetSummaries(call)};
    auto& searches = listing.matchmakingGameSummaries.emplace();
    for (const auto& [id, search] : call.store.searches.InMemory())
        if (FindParticipator(search, call.caller)) searches.push_back(Accounts::Shown(call.store, search));
    return listing;
}

// The lists of full games use Peek for each position, where GetGame for a single match uses Load.
static GameViewModel PeekAtGame(Call& call, const Guid& game)
{
    return ViewOf(call, call.store.matches.At(game), *call.service.states.Peek(game));
}

std::vector<GameViewModel> GetGames(Call& call) { return Each(call, Own(call).Games, PeekAtGame); }
std::vector<GameViewModel> GetOwnedGames(Call& call) { return Each(call, Owned(call), PeekAtGame); }
std::vector<GameSummaryViewModel> GetSummaries(Call& call) { return Each(call, Own(call).Games, GetSummary); }
std::vector<GameSummaryViewModel> GetOwnedSummaries(Call& call) { return Each(call, Owned(call), GetSummary); }
std::vector<GameSummaryViewModel> GetSaved(Call& call) { return Each(call, Own(call).SavedGames, GetSummary); }

std::vector<GameSummaryViewModel> GetRecent(Call& call, const RecentGamesBindingModel& request)
{
    // Matches that are gone are dropped before the cut, so they take no place from the others.
    // With 10 left and a limit of 4 the first 4 are shown; a negative limit counts as 0.
    std::vector<Guid> games = call.store.matches.WithoutGone(Own(call).RecentGames);
    games.resize(std::min<size_t>(games.size(), std::max(request.Limit, 0)));
    return Each(call, games, GetSummary);
}

// ---- The caller's own part

void Save(Call& call, const SaveGameBindingModel& request)
{
    constexpr size_t MAX_SAVED = 30;
    std::vector<Guid>& saved = call.store.accounts.Change(call.caller).SavedGames;
    // Erasing comes first for both ways. It makes saving again move the replay to the front
    // instead of listing it twice, and it frees a place: with 30 saved, one of them can be saved
    // again, while a new one is refused and the list stays as it was.
    std::erase(saved, request.GameId);
    if (!request.Save) return;
    if (saved.size() >= MAX_SAVED) Refuse(ErrorCode::FavouriteLimitReached, "You cannot keep more replays. Let one go first.");
    saved.insert(saved.begin(), request.GameId);
}

// The seat stays in the match and is only marked, which makes AudienceOf pass this player over
// from now on. The caller must be a participator, as the result of the search is dereferenced at
// once.
void SetDone(Call& call, const Guid& game)
{
    FindParticipator(call.store.matches.Change(game), call.caller)->InvitationState = PlayerInvitationState::Done;
    std::erase(call.store.accounts.Change(call.caller).Games, game);
    call.Push(call.connections.Of({call.caller}), Callbacks::OnGameDeleted, game, GameDeleteReason::Unknown);
}

void SetFailedParse(Call& call, const SetParticipationHasFailedParseBindingModel& request)
{
    FindParticipator(call.store.matches.Change(request.GameId), call.caller)->HasFailedParse = request.HasFailedParse;
}

static void Follow(Call& call, const Guid& game, SubscriptionType type, bool isWanted)
{
    if (type != SubscriptionType::Game) return; // summaries come unasked
    call.Subscribe(Topic::Commands, game, isWanted);
    // Put off until afterwards, so that the status is told with the new subscription in place.
    call.Afterwards([&call] { Presence::TellStatus(call.service, call.caller); });
}

void Subscribe(Call& call, const SubscribeToGameBindingModel& request)
{
    Follow(call, request.GameId, request.SubscriptionType, true);
}

void Unsubscribe(Call& call, const UnsubscribeToGameBindingModel& request)
{
    Follow(call, request.GameId, request.SubscriptionType, false);
}

} // namespace Server::Matches
