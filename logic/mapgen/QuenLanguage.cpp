#include "logic/mapgen/QuenLanguage.h"

#include "logic/NotBuilt.h"

namespace QuenLanguage {

std::string MakeWord(int32_t, TribeData::Type, SkinType, float, int32_t) { throw NotBuilt("QuenLanguage::MakeWord"); }

bool IsWordAllowed(std::string_view) { throw NotBuilt("QuenLanguage::IsWordAllowed"); }

std::string MakeGameName(bool, SubtractiveRandom*) { throw NotBuilt("QuenLanguage::MakeGameName"); }

} // namespace QuenLanguage
