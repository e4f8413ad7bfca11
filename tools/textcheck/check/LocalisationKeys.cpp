#include "tools/textcheck/check/LocalisationKeys.h"

#include "base/Format.h"

std::set<std::string> LocalisationKeys(const GameLogicData& data)
{
    std::set<std::string> keys;
    ForEachField(data, [&](const auto&, const auto& table) {
        if constexpr (requires { table.begin()->second.displayName(); })
            for (const auto& [type, definition] : table) {
                keys.insert(definition.displayName());
                if constexpr (requires { definition.description(); }) keys.insert(definition.description());
                if constexpr (requires { definition.description2(); }) keys.insert(definition.description2());
            }
    });
    for (const auto& [type, unit] : data.units)
        for (const UnitAbility::Type ability : unit.unitAbilities) {
            const bool isMovement = UnitAbiliyExtensions::IsMovementAbility(ability);
            keys.insert(Format("unit.abilities.{0}{1}", ability, isMovement ? ".lowercase" : ""));
            keys.insert(Format("tooltip.ability.{0}", ability));
        }
    for (const auto& [type, improvement] : data.improvements)
        for (const ImprovementAbility::Type ability : improvement.improvementAbilities) {
            using enum ImprovementAbility::Type; // some have no words of their own
            if (ability == Network)
                keys.insert(ImprovementAbilityExtensions::GetDescriptionKey(ability));
            else if (ability != Expand && ability != Consumed && ability != Picky && ability != Discrete)
                keys.insert(Format("building.ability.{0}", ability));
        }
    for (const auto& [type, tech] : data.tech)
        for (const PlayerAbility::Type ability : tech.abilityUnlocks) {
            keys.insert(PlayerAbilityExtensions::GetDisplayName(ability));
            keys.insert(PlayerAbilityExtensions::GetDescription(ability));
        }
    for (const auto& [skin, _] : data.skinData) {
        keys.insert(SkinTypeExtensions::GetSkinNameKey());
        keys.insert(SkinTypeExtensions::GetLocalizationKey(skin));
    }
    for (const std::string_view key : {"unit.names.santa", "building.names.lighthouse.north", "building.names.lighthouse.east",
                                       "building.names.lighthouse.south", "building.names.lighthouse.west"})
        keys.emplace(key);
    return keys;
}
