/*
 * IsValid and Execute throw NotBuilt, so only the text form gives a result, with OpponentId in
 * place {2}.
 */
#include "logic/engine/DestroyEmbassyAction.h"

#include "logic/NotBuilt.h"

bool DestroyEmbassyAction::IsValid(const GameState&) const { throw NotBuilt("DestroyEmbassyAction::IsValid"); }

void DestroyEmbassyAction::Execute(GameState&) { throw NotBuilt("DestroyEmbassyAction::Execute"); }

std::string DestroyEmbassyAction::ToString() const { return Text("{0} (PlayerId: {1}, OpponentId: {2})", OpponentId); }
