/*
 * Looks up and counts a lobby's participators by their invitation state, with an absent list taken
 * as nobody.
 */
#include "backend/records/Lobby.h"

#include <algorithm>

static int32_t CountParticipators(const LobbyGameViewModel& lobby, PlayerInvitationState state)
{
    if (!lobby.Participators) return 0;
    const auto isInState = [&](const ParticipatorViewModel& participator) { return participator.InvitationState == state; };
    return static_cast<int32_t>(std::count_if(lobby.Participators->begin(), lobby.Participators->end(), isInState));
}

std::optional<PlayerInvitationState> LobbyGameViewModel::GetInvitationStateForPlayer(const Guid& user) const
{
    if (Participators)
        for (const ParticipatorViewModel& participator : *Participators)
            if (participator.UserId == user) return participator.InvitationState;
    // Nothing is unequal to Accepted, so LobbyHelpers::IsActionable is true for somebody who does
    // not take part.
    return {};
}

int32_t LobbyGameViewModel::GetAcceptedPlayersCount() const { return CountParticipators(*this, PlayerInvitationState::Accepted); }
int32_t LobbyGameViewModel::GetWaitingForPlayersCount() const
{
    return CountParticipators(*this, PlayerInvitationState::Invited);
}
