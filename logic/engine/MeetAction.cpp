/*
 * IsValid and Execute throw NotBuilt; the text form adds the other player and the Coordinates to
 * the first player.
 */
#include "logic/engine/MeetAction.h"

#include "logic/NotBuilt.h"

bool MeetAction::IsValid(const GameState&) const { throw NotBuilt("MeetAction::IsValid"); }

void MeetAction::Execute(GameState&) { throw NotBuilt("MeetAction::Execute"); }

std::string MeetAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, OtherPlayerId: {2}, Coordinates: {3})", OtherPlayerId, Coordinates);
}
