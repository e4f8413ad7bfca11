#pragma once

#include "backend/records/Tournaments.h"

struct LobbyGameViewModel;

namespace Notices {
/// That it is time to confirm, or that a round was won or lost without a match; unless its own popup says so.
void TellOfTournament(const TournamentViewModel& tournament, TournamentUpdateReason reason);
/// The popup of its tournament or queue is open and leads there, so the lobby's own need not come.
bool IsLedTo(const LobbyGameViewModel& lobby);
/// Calls to a tournament's lobby whoever is in a match meanwhile, where no lobby opens by itself.
void CallFromMatch(const LobbyGameViewModel& lobby);
} // namespace Notices
