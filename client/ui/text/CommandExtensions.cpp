/*
 * Picks the localized text for a command by its type and fills in names and numbers from the open
 * match. GetShortInfo derives its key from the command's id, GetInfo has fuller texts for building
 * and research and falls back on GetShortInfo for a few plain commands, and GetConfirmInfo words
 * the question before a command is carried out. Data that cannot be found mostly leads to an empty
 * text, so callers have to expect one.
 */
#include "client/ui/text/CommandExtensions.h"

#include "client/core/GameManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/TechUtils.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/commands/UnitCommand.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/BreakPeaceCommand.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

#include <set>

namespace {

std::string DescribeDisbanding(const DisbandCommand& command, const GameState& state)
{
    constexpr int32_t LAST_VERSION_THAT_DISBANDS_THE_PASSENGER = 98;
    const TileData* const tile = MapDataExtensions::GetTile(state.Map, command.Coordinates);
    if (!tile || !tile->unit) return {};
    const UnitState& unit = *tile->unit;
    const GameLogicData& data = state.GetGameLogicData();
    const UnitData* named = data.TryGetData(unit.type);
    if (!named) return {};
    // The text names the unit that the match's own version disbands. A vehicle with a passenger is
    // named after the passenger in version 98 and after itself in version 99. If the passenger's
    // type has no data, the vehicle's name stays.
    if (state.Version <= LAST_VERSION_THAT_DISBANDS_THE_PASSENGER && UnitDataExtensions::IsVehicle(*named) && unit.passengerUnit)
        if (const UnitData* const passenger = data.TryGetData(unit.passengerUnit->type)) named = passenger;
    // An owner who is not found still gives a text, with the default skin's name for the unit.
    const PlayerState* const owner = state.TryGetPlayer(unit.owner);
    return Localization::Get("action.info.disband",
                             Localization::GetSkinned(owner ? owner->GetVisualSkin() : SkinType::Default, named->displayName()));
}

std::string DescribeBuilding(const ImprovementData* improvement)
{
    if (!improvement) return {};
    const bool isConsumed = ImprovementDataExtensions::HasAbility(improvement, ImprovementAbility::Type::Consumed);
    std::string text =
        Localization::Get(isConsumed ? "action.info.do" : "action.info.build", Localization::Get(improvement->displayName()));
    // Rewards are added up first so that each kind is mentioned once: two rewards of 2 and 3
    // currency read as one of 5. Population is mentioned without its amount, and a sum of zero
    // adds nothing.
    Rewards sum;
    for (const Rewards& reward : improvement->rewards) {
        sum.population += reward.population;
        sum.currency += reward.currency;
    }
    if (sum.population > 0) text += LanguageUtils::CommaWithSpace() + Localization::Get("action.info.reward.population");
    if (sum.currency > 0)
        text += LanguageUtils::CommaWithSpace() + Localization::Get("action.info.reward.resources", sum.currency);
    return text;
}

std::string DescribeResearch(const ResearchCommand& command, const GameState& state)
{
    const GameLogicData& data = state.GetGameLogicData();
    const TechData* const tech = data.TryGetData(command.Type);
    const PlayerState* const player = state.TryGetPlayer(command.PlayerId);
    if (!tech) return {};
    // An unknown player does not empty the text; GetInfo then gets null for the tribe.
    return Localization::Get("action.info.research", Localization::Get(tech->displayName()),
                             TechUtils::GetInfo(*tech, player ? data.TryGetData(player->tribe) : nullptr));
}

} // namespace

std::string CommandExtensions::GetShortInfo(const CommandBase* command)
{
    if (!command) return {};
    const GameState* const state = GameManager::GetGameState();
    const std::string key = "action.info." + command->Id();
    // Serves commands whose text names a type. It is generic because building and upgrading may
    // carry different types. Without a match or a definition it gives an empty text, not a
    // sentence with a gap.
    const auto about = [&](auto type) {
        const auto* const definition = state ? state->GetGameLogicData().TryGetData(type) : nullptr;
        return definition ? Localization::Get(key, Localization::Get(definition->displayName())) : "";
    };
    if (const auto* const build = dynamic_cast<const BuildCommand*>(command)) return about(build->Type);
    if (const auto* const upgrade = dynamic_cast<const UpgradeCommand*>(command)) return about(upgrade->Type);
    const auto* const disband = dynamic_cast<const DisbandCommand*>(command);
    // Other commands need no name, so their text is there even without an open match.
    if (!disband) return Localization::Get(key);
    return state ? DescribeDisbanding(*disband, *state) : "";
}

std::string CommandExtensions::GetInfo(const CommandBase* command)
{
    const GameState* const state = GameManager::GetGameState();
    if (!command || !state) return {};
    const GameLogicData& data = state->GetGameLogicData();
    // The casts below are static and unchecked: they rely on GetCommandType telling the command's
    // real class. A new case that casts has to keep to that pairing.
    switch (command->GetCommandType()) {
    case CommandType::Build:
        return DescribeBuilding(data.TryGetData(static_cast<const BuildCommand*>(command)->Type));
    case CommandType::Research:
        return DescribeResearch(static_cast<const ResearchCommand&>(*command), *state);
    case CommandType::Capture:
        return Localization::Get("action.info.capture2");
    // These four share the text of their button.
    case CommandType::Attack:
    case CommandType::Train:
    case CommandType::Move:
    case CommandType::EndTurn:
        return GetShortInfo(command);
    default:
        return {};
    }
}

/// Those on the land of the other, each with all that follows it.
static int32_t CountUnitsLostWithPeace(const GameState& state, const BreakPeaceCommand& breach)
{
    // Holds ids, so a unit reached both from its own tile and through the one ahead of it counts
    // once. With a chain 1, 2, 3 whose second part is met first, 2 and 3 go in; later 1 goes in
    // and the walk stops at 2, for a total of 3. The failed insertion also ends a chain that would
    // run in a circle.
    std::set<uint32_t> lost;
    for (const TileData& tile : state.Map.tiles) {
        // Just the unit that starts the walk has to stand on the opponent's land; its followers
        // count wherever they are.
        const bool isGuest = tile.owner == breach.OpponentId && tile.unit && tile.unit->owner == breach.PlayerId;
        for (const UnitState* part = isGuest ? tile.unit.TryGet() : nullptr; part && lost.insert(part->id).second;)
            part = part->HasFollower() ? state.TryGetUnit(part->follower) : nullptr;
    }
    return static_cast<int32_t>(lost.size());
}

std::string CommandExtensions::GetConfirmInfo(const CommandBase* command)
{
    if (!command) return {};
    const GameState* const state = GameManager::GetGameState();
    if (command->GetCommandType() == CommandType::PeaceTreaty) return Localization::Get("actionbox.confirm.info.peacetreaty");
    if (state && command->GetCommandType() == CommandType::EstablishEmbassy) {
        const int32_t income = state->GetGameLogicData().GetDiplomacyData().embassyIncome;
        // The text takes the income and its double, so an income of 2 passes 2 and 4. Without an
        // open match, this command gets the general question further down.
        return Localization::Get("actionbox.confirm.info.establishembassy", income, 2 * income);
    }
    const auto* const breach = dynamic_cast<const BreakPeaceCommand*>(command);
    if (!breach) return Localization::Get("actionbox.confirm.info");
    // Without a match the count is 0, and the question appears without the sentence on lost units.
    const int32_t lost = state ? CountUnitsLostWithPeace(*state, *breach) : 0;
    const std::string text = Localization::Get("actionbox.confirm.info.breakpeace");
    if (lost == 0) return text;
    return LocalizationUtils::JoinSentences({text, Localization::Get("actionbox.confirm.info.breakpeace.disband", lost)});
}
