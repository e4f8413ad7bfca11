/*
 * Builds the keys of texts from the kind of a thing and the name of its enumeration value. The
 * functions look up no text and need no loaded tables, only a type. Because the name becomes part
 * of the key, renaming a value or changing a pattern has to go together with the entries of the
 * texts.
 */
#include "logic/data/GameLogicData.h"

#include "base/Format.h"
#include "base/Sort.h"

// The keys under which the texts of definitions and abilities are found.

std::string TribeData::displayName() const { return Format("tribes.{0}", EnumExtensions::GetName(type())); }
std::string TribeData::description() const { return Format("tribes.{0}.info", EnumExtensions::GetName(type())); }
std::string TribeData::description2() const { return Format("tribes.{0}.info2", EnumExtensions::GetName(type())); }
std::string UnitData::displayName() const { return Format("unit.names.{0}", EnumExtensions::GetName(type())); }
std::string TechData::displayName() const { return Format("technology.names.{0}", EnumExtensions::GetName(type())); }
std::string ImprovementData::displayName() const { return Format("building.names.{0}", EnumExtensions::GetName(type())); }
std::string ResourceData::displayName() const { return Format("resource.names.{0}", EnumExtensions::GetName(type())); }
// Passes on to the function by type, so that callers with a definition and callers with only a
// type get the same key.
std::string TerrainData::displayName() const { return TerrainDataExtensions::GetDisplayName(type()); }
std::string TaskData::displayName() const { return Format("quenplayer.task.{0}.title", EnumExtensions::GetName(type())); }
std::string TaskData::description() const { return Format("quenplayer.task.{0}.description", EnumExtensions::GetName(type())); }

std::string TerrainDataExtensions::GetDisplayName(TerrainData::Type terrain)
{
    return Format("terrain.{0}", EnumExtensions::GetName(terrain));
}

std::string ImprovementAbilityExtensions::GetDescriptionKey(ImprovementAbility::Type ability)
{
    return Format("building.ability.{0}", EnumExtensions::GetName(ability));
}

std::string PlayerAbilityExtensions::GetDisplayName(PlayerAbility::Type ability)
{
    return Format("player.abilities.{0}", EnumExtensions::GetName(ability));
}

std::string PlayerAbilityExtensions::GetDescription(PlayerAbility::Type ability)
{
    return Format("tooltip.ability.{0}", EnumExtensions::GetName(ability));
}

// One key for all skins, which is why it takes no skin.
std::string SkinTypeExtensions::GetSkinNameKey() { return "TribeSkins/skinName"; }

std::string SkinTypeExtensions::GetLocalizationKey(SkinType skin)
{
    return Format("TribeSkins/tribeskins.{0}", EnumExtensions::GetName(skin));
}

// Extends the key of the name, so a change of that pattern moves the descriptions as well.
std::string SkinTypeExtensions::GetLocalizationDescriptionKey(SkinType skin) { return GetLocalizationKey(skin) + ".description"; }

std::vector<SkinType> SkinTypeExtensions::GetAllSkinsTypes()
{
    std::vector<SkinType> skins;
    for (const EnumNames::Entry& entry : NamesOf<SkinType>().Entries()) skins.push_back(static_cast<SkinType>(entry.value));
    // Compared as unsigned, so negative values come last: -1 counts as 4294967295 and stands
    // behind 0 and 1.
    Sort(std::span(skins), [](SkinType a, SkinType b) { return static_cast<uint32_t>(a) < static_cast<uint32_t>(b); });
    return skins;
}
