#include "logic/ai/OpinionManager.h"

// So far nobody has an opinion of anybody.

void OpinionManager::UpdateOpinions(const GameState&, const PlayerState&) { IsInitiated = true; }

float OpinionManager::GetOpinion(uint8_t) const { return 0; }

std::vector<std::pair<OpinionManager::Type, float>> OpinionManager::GetReasons(uint8_t) const { return {}; }
