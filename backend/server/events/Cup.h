#pragma once

#include "backend/server/events/Programme.h"

namespace Server {

/// Two who meet in a tournament.
struct Pair {
    std::optional<Guid> Upper, Lower; // none as long as it is not known who comes, and for a bye
    std::optional<Guid> Game;         // its lobby, and then its match
    bool HasBegun = false;
    std::optional<Guid> Winner;
    FIELDS_OF(Pair, Upper, Lower, Game, HasBegun, Winner);

    bool Has(const Guid& player) const { return Upper == player || Lower == player; }
    Guid OpponentOf(const Guid& player) const { return Upper == player ? Lower.value() : Upper.value(); }
};

/// A tournament as it is kept, and the arithmetic of its bracket: one against one, and who loses is out.
struct Cup {
    static constexpr size_t FINAL = 1;

    Guid Id;
    TournamentEntry Entry;
    std::optional<Guid> Queue; // that has made it
    bool IsListed = true;
    TournamentState State = TournamentState::Published;
    bool IsCheckinOpen = false;          // and that has been told
    std::optional<DateTime> MissedStart; // the announced one, if the server was away; the entry has later times then
    DateTime Created;
    std::optional<DateTime> Started, Ended;
    std::vector<Guid> Entrants;  // in the order of signing up
    std::vector<Guid> Confirmed; // in the order of confirming; from the start on only those who play, the best seed first
    std::vector<Pair> Pairs;     // the winners of 2n and 2n + 1 meet in n; 0 is not used
    FIELDS_OF(Cup, Id, Entry, Queue, IsListed, State, IsCheckinOpen, MissedStart, Created, Started, Ended, Entrants, Confirmed,
              Pairs);

    Guid Key() const { return Id; }

    /// Makes the pairs of the seeds: the best meets the worst, or nobody.
    void Draw();
    /// The winner moves on.
    void Decide(size_t pair, Guid winner);
    std::optional<size_t> FindPair(const Guid& game) const;
    TournamentPersonalViewModel StandingOf(const Guid& account) const;
};

} // namespace Server
