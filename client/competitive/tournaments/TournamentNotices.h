#pragma once

#include "backend/records/Tournaments.h"

class PopupBase;
struct LobbyGameViewModel;

namespace Notices {
/// That it is time to confirm, or that a round was won or lost without a match; unless its own popup says so.
void TellOfTournament(const TournamentViewModel& tournament, TournamentUpdateReason reason);
/// The open popup of its tournament or queue, which leads there, so the lobby's own need not come; or null.
PopupBase* FindWayTo(const LobbyGameViewModel& lobby);
} // namespace Notices
