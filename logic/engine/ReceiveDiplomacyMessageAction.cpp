/*
 * IsValid and Execute throw NotBuilt, while ToString works: Text fills {0} and {1}, then SenderId
 * goes to {2} and MessageType to {3}.
 */
#include "logic/engine/ReceiveDiplomacyMessageAction.h"

#include "logic/NotBuilt.h"

bool ReceiveDiplomacyMessageAction::IsValid(const GameState&) const { throw NotBuilt("ReceiveDiplomacyMessageAction::IsValid"); }

void ReceiveDiplomacyMessageAction::Execute(GameState&) { throw NotBuilt("ReceiveDiplomacyMessageAction::Execute"); }

std::string ReceiveDiplomacyMessageAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, SenderId: {2}, MessageType {3})", SenderId, MessageType);
}
