#pragma once

#include "logic/data/SkinData.h"
#include "logic/data/TribeData.h"

#include <string>

class SubtractiveRandom;

/// Makes words out of the syllables of a tribe: the names of cities and computer players. It also thinks up names for matches.
namespace QuenLanguage {

/// The same arguments make the same word on every machine, unless the seed is 0. Length 0 leaves the length to chance.
std::string MakeWord(int32_t gameVersion, TribeData::Type tribe, SkinType skin, float length, int32_t seed);
bool IsWordAllowed(std::string_view word);
std::string MakeGameName(bool makeCrazyName = false, SubtractiveRandom* random = nullptr);

} // namespace QuenLanguage
