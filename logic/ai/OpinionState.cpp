#include "logic/ai/OpinionState.h"

#include "logic/NotBuilt.h"

void OpinionState::AddOpinion(float, OpinionType) { throw NotBuilt("OpinionState::AddOpinion"); }

float OpinionState::GetOpinion(OpinionType) const { throw NotBuilt("OpinionState::GetOpinion"); }

void OpinionState::Clear() { throw NotBuilt("OpinionState::Clear"); }
