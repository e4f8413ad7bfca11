#pragma once

#include "backend/records/Games.h"
#include "backend/records/Highscores.h"
#include "backend/records/Lobby.h"
#include "backend/records/Users.h"
#include "backend/server/events/Records.h"
#include "backend/server/store/Table.h"
#include "backend/server/weekly/Leagues.h"

namespace Server {

// What is kept is mostly what clients are shown. Of participators only their part in the game is: names, faces and ratings are
// taken from their accounts whenever they are shown.

using Participators = std::vector<ParticipatorViewModel>;

inline constexpr int32_t LIVE = -1; // as a time limit

struct Account {
    QuennoriaUserViewModel User;
    SmallMap<std::string, FriendshipStatus> Friends; // by their ids
    std::vector<Guid> Games;                         // in its list, until it is done with them
    std::vector<Guid> RecentGames, SavedGames;       // the newest first
    SmallMap<int32_t, TribeRatingViewModel> TribeRatings;
    int32_t League = Leagues::ENTRY;
    std::optional<DateTime> LastSeenWeeklyChallenge, LastWeeklyChallengeEntry;
    std::optional<Guid> Pass; // by which events know it
    FIELDS_OF(Account, User, Friends, Games, RecentGames, SavedGames, TribeRatings, League, LastSeenWeeklyChallenge,
              LastWeeklyChallengeEntry, Pass);

    Guid Key() const { return User.QuennoriaId; }
};

struct Lobby {
    LobbyGameViewModel View;
    int32_t Version = 0;
    std::vector<Guid> HadAccepted; // before the settings changed
    bool HasTimeAgain = false;     // as the server was away when it ran out
    FIELDS_OF(Lobby, View, Version, HadAccepted, HasTimeAgain);

    Guid Key() const { return View.Id; }
};

/// A game of the matchmaking. It lasts until its lobby starts.
struct Search {
    MatchmakingGameSummaryViewModel View;
    SubmitMatchmakingBindingModel Wish; // what all who are in it want
    bool IsOfLadder = false;
    SmallMap<std::string, SubmitMatchmakingBindingModel> Wishes; // of each, by their ids
    FIELDS_OF(Search, View, Wish, IsOfLadder, Wishes);

    int64_t Key() const { return View.Id; }
};

/// All that lists, rights and clocks need to know of a match. Its state lies elsewhere (matches/States.h).
struct Match {
    GameSummaryViewModel View;
    std::optional<Guid> OnTheMove;
    uint32_t Turn = 0;
    std::vector<Guid> Out;           // who has resigned or is defeated
    std::optional<Guid> Season;      // of the ladder, for which it counts
    std::optional<DateTime> Resumed; // when its running turn, or a live match, got time again, as the server had been away
    FIELDS_OF(Match, View, OnTheMove, Turn, Out, Season, Resumed);

    Guid Key() const { return View.GameId; }
    bool IsGathering() const { return View.State < GameSessionState::Started; }
    bool IsRunning() const { return View.State == GameSessionState::Started; }
    bool HasEnded() const { return View.State == GameSessionState::Ended; }
};

/// Everything that outlasts a restart.
struct Store {
    explicit Store(const std::filesystem::path& file);

    void Commit();
    /// In memory too.
    void Rollback();

    Database database;
    Table<Guid, Account> accounts;
    Table<Guid, Lobby> lobbies;
    Table<int64_t, Search> searches;
    Table<Guid, Match> matches; // ended ones are in memory only for a while
    Table<int64_t, Programme> programme;
    Table<Guid, Cup> cups; // those that are no longer listed are read when somebody asks, and so are seasons
    Table<Guid, Queue> queues;
    Table<Guid, Season> seasons;
};

/// Of a lobby, a search or a match; null when the user is not listed.
template<class Record> auto* FindParticipator(Record& record, const Guid& user)
{
    auto& all = *record.View.Participators;
    const auto found = std::ranges::find(all, user, &ParticipatorViewModel::UserId);
    return found == all.end() ? nullptr : &*found;
}

template<class Record> void RemoveParticipator(Record& record, Guid user)
{
    std::erase_if(*record.View.Participators, [&](const ParticipatorViewModel& one) { return one.UserId == user; });
}

template<class Record> std::vector<Guid> IdsOf(const Record& record)
{
    std::vector<Guid> ids;
    for (const ParticipatorViewModel& one : *record.View.Participators) ids.push_back(one.UserId);
    return ids;
}

/// Invited or accepted.
inline bool TakesPart(const ParticipatorViewModel* one)
{
    return one &&
           (one->InvitationState == PlayerInvitationState::Invited || one->InvitationState == PlayerInvitationState::Accepted);
}
inline bool HasAccepted(const ParticipatorViewModel* one)
{
    return one && one->InvitationState == PlayerInvitationState::Accepted;
}

inline bool Contains(const std::vector<Guid>& ids, const Guid& id) { return std::ranges::find(ids, id) != ids.end(); }

} // namespace Server
