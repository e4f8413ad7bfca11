/*
 * Describes a technology by going through its unlocks one kind at a time. Names are gathered in a
 * list, and at the end of each kind the list is made into one sentence and emptied for the next.
 * Kinds without names add nothing, and the order of the blocks is the order of the sentences.
 */
#include "client/ui/text/TechUtils.h"

#include "client/core/GameManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"

std::string TechUtils::GetInfo(const TechData& data, const TribeData* tribe)
{
    // Looks up the tribe's own version in the open match; without a tribe the match is not
    // touched, so the common text needs none.
    const auto own = [&](const auto* common) {
        return tribe ? GameManager::GetGameState()->GetGameLogicData().GetOverride(common, tribe) : common;
    };
    std::string text;
    std::vector<std::string> names;
    const auto name = [&](const std::string& key) { names.push_back(Localization::Get(key)); };
    const auto say = [&](std::string_view key) { // of those named since the last sentence
        // The exchange hands over the names and leaves the list empty in one step. Otherwise the
        // next sentence would repeat them.
        if (!names.empty()) text += Localization::Get(key, "", LocalizationUtils::GetPrettyList(std::exchange(names, {})));
    };

    for (const ImprovementData* const improvement : data.improvementUnlocks)
        if (improvement) name(own(improvement)->displayName());
    say("technology.enables");
    for (const UnitData* const common : data.unitUnlocks) {
        const UnitData* const unit = own(common);
        // Upgrades are written at once, while names wait for the end of the loop, so all upgrade
        // sentences stand before the list of units. A hidden unit can still have its upgrade told,
        // but is not listed.
        if (unit && unit->upgradesFrom)
            text += Localization::Get("technology.upgrade", "", Localization::Get(unit->upgradesFrom->displayName()),
                                      Localization::Get(unit->displayName()));
        if (unit && !unit->hidden) name(unit->displayName());
    }
    say("technology.build");
    for (const auto& [terrain, amount] : data.movementUnlocks) name(TerrainDataExtensions::GetDisplayName(terrain));
    say("technology.move");
    for (const auto& [terrain, bonus] : data.defenceBonusUnlocks) name(TerrainDataExtensions::GetDisplayName(terrain));
    say("technology.defence.sentence");
    for (const TaskData* const task : data.taskUnlocks)
        if (task) name(task->displayName());
    say("technology.task");
    for (const PlayerAbility::Type ability : data.abilityUnlocks) name(PlayerAbilityExtensions::GetDisplayName(ability));
    say("technology.ability");
    return text;
}
