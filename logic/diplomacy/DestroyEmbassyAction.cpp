/*
 * Closes an embassy by clearing its level in the relation that the host keeps.
 */
#include "logic/diplomacy/DestroyEmbassyAction.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"

bool DestroyEmbassyAction::IsValid(const GameState& gameState) const
{
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    const PlayerState* opponent = gameState.TryGetPlayer(OpponentId);
    // Both players must exist and the embassy must stand.
    return player && opponent && PlayerDiplomacyExtensions::HasEmbassyWith(*player, *opponent);
}

void DestroyEmbassyAction::Execute(GameState& gameState)
{
    // The host's relation towards the guest is the one that EstablishEmbassyAction writes; the
    // guest's own is left alone.
    if (PlayerState* opponent = gameState.TryGetPlayer(OpponentId))
        PlayerDiplomacyExtensions::GetRelation(*opponent, PlayerId).EmbassyLevel = 0;
}

std::string DestroyEmbassyAction::ToString() const { return Text("{0} (PlayerId: {1}, OpponentId: {2})", OpponentId); }
