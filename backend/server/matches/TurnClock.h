#pragma once

#include "backend/server/Call.h"

/// The time of a turn. Only the person on the move has a deadline. In a live match it is the bank and what the turn adds to it, and
/// what is left at the end is the new bank.
namespace Server::TurnClock {

inline constexpr TimeSpan FIRST_BANK = TimeSpan::FromSeconds(30);

/// That of OnTheMove.
void BeginTurn(Match& match, const GameState& state, DateTime now);
void EndTurn(Match& match, DateTime now);
std::optional<DateTime> DeadlineOf(const Match& match);
/// When a tournament goes on without who holds it up. None in other matches.
std::optional<DateTime> EndOfPatience(const Match& match);
/// The running turn begins again, as long as it was.
void Restart(Match& match, DateTime now);
/// It began at a time that is still to come: the clock has been set right since.
bool IsAhead(const Match& match, DateTime now);
/// For an hour a live match that was cut off stands still for who has not moved since: their turn has to begin again now and then.
/// Who is connected need not be there, for a game that was left open comes back by itself.
bool IsAwaited(const Match& match, DateTime now);
/// Nobody loses time because the server was away, or is kicked for it. A turn gets its time again only once, or a server that runs
/// in the evenings would never let go of who does not come.
void RestartMissedTurns(Service& service, DateTime now);

} // namespace Server::TurnClock
