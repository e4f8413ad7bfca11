/*
 * Names a match at random. In the default language the base class makes the name; in any other, a
 * tribe is drawn from the rules and a word is made in its language.
 */
#include "client/ui/text/MatchNames.h"

#include "base/SubtractiveRandom.h"
#include "client/ui/text/Localization.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/model/bytes/VersionManager.h"

std::string MatchNames::MakeMatchName(bool isCrazy)
{
    constexpr float LENGTH = 6;
    if (Localization::Language().code == Localization::LANG_CODE_DEFAULT) return IMatchNames::MakeMatchName(isCrazy);
    std::vector<TribeData::Type> tribes;
    // Nature and Vavezod are left out of the draw, so neither lends its language to a name.
    for (const auto& [type, tribe] : QuennoriaDataManager::GetGameLogicData(VersionManager::GAME_LOGIC_DATA_VERSION)->tribes)
        if (type != TribeData::Type::Nature && type != TribeData::Type::Vavezod) tribes.push_back(type);
    const TribeData::Type tribe = tribes[SubtractiveRandom().Next(static_cast<int32_t>(tribes.size()))];
    return QuenLanguage::MakeWord(VersionManager::GAME_VERSION, tribe, SkinType::Default, LENGTH, 0);
}
