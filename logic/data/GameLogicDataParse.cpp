/*
 * Fills a rules instance from its text, then gathers the climates of tribes with the Spread
 * ability, which needs the tribes to be read first.
 */
#include "logic/data/DefinitionReader.h"
#include "logic/data/GameLogicData.h"

#include <algorithm>

void GameLogicData::Parse(std::string_view text, std::vector<TextFault>* faults)
{
    DefinitionReader(*this, faults).Read(text);
    for (const auto& [type, tribe] : tribes) {
        const auto& abilities = tribe.tribeAbilities;
        if (std::find(abilities.begin(), abilities.end(), TribeAbility::Type::Spread) != abilities.end())
            spreadingClimates.insert(tribe.climate);
    }
}
