/*
 * Writes the titles and advice for what the player has selected: a unit, a building or a bare
 * tile. Titles grow by suffixes, each of which brings its own leading space or is empty. For a
 * unit's tip, GetUnitTip chooses between advice on one's own and a warning about a foreign one,
 * and puts its growth before it. Longer texts on buildings come from BuildingUtils, those on tiles
 * from TileTipGenerator. Nearly all of it reads the open match without a check, so a match has to
 * be open.
 */
#include "client/hud/actionbar/tips/SelectionTips.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/hud/actionbar/tips/BuildingUtils.h"
#include "client/hud/actionbar/tips/TileTipGenerator.h"
#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/StringUtils.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

namespace {

// Must not be called before a match is open, as the pointer is followed unasked.
const GameState& OpenMatch() { return *GameManager::GetGameState(); }

/// " (frozen, poisoned)"; the keys are the prefix and the effects' names.
std::string EffectsSuffix(std::string_view prefix, const auto& effects)
{
    std::vector<std::string> words;
    for (const auto effect : effects) words.push_back(Localization::Get(Format("{0}{1}", prefix, effect)));
    // Without effects there are no brackets and no space, so it can be added to any name.
    return words.empty() ? "" : Format(" ({0})", StringUtils::Join(words, LanguageUtils::CommaWithSpace()));
}

// ---- Units

std::string NameWithPassenger(const UnitState& unit, SkinType skin)
{
    const std::string name = Localization::GetSkinned(skin, unit.GetUnitData().displayName());
    if (!unit.passengerUnit) return name;
    const UnitState& passenger = *unit.passengerUnit;
    const UnitData* const kind = OpenMatch().GetGameLogicData().TryGetData(passenger.type);
    if (!kind) return {};
    // The passenger's name is in the skin of the carrier's owner, like the carrier's own.
    const std::string carried = Localization::GetSkinned(skin, kind->displayName());
    if (!UnitDataExtensions::HasAbility(unit, UnitAbility::Type::Protect)) return Format("{0} ({1})", name, carried);
    // A carrier that protects its passenger also tells the passenger's health. It is rounded up,
    // so 4 tenths still show as 1 and not as 0.
    return Localization::Get("actionbox.unit.passenger", name, carried, (passenger.health + 9) / 10,
                             UnitDataExtensions::GetMaxHealth(passenger, OpenMatch()) / 10);
}

std::string PromotionSuffix(const UnitState& unit, const PlayerState* owner)
{
    // A veteran has nothing left to count, so this goes before the kills.
    if (unit.promotionLevel != 0) return Format(" ({0})", Localization::Get("actionbox.unit.veteran"));
    const UnitData& kind = unit.GetUnitData();
    const int32_t limit = kind.getPromotionLimit(owner, OpenMatch());
    // With a limit of 3, an ordinary unit shows its kills from the first one on, while one that
    // turns into another kind shows them even at 0. Vehicles only count in the second way, and
    // static units not at all.
    const bool isOnItsWay = (limit > 0 && !UnitDataExtensions::IsVehicle(kind) && unit.xp != 0) || kind.promotesTo;
    if (!isOnItsWay || UnitDataExtensions::HasAbility(unit, UnitAbility::Type::Static)) return {};
    return Format(" ({0})", Localization::Get("actionbox.unit.kills", unit.xp, limit));
}

/// Its key; empty when there is nothing to say.
std::string_view OwnUnitTip(const Unit& view, const CommandUtils::CommandList& commands)
{
    // The first case that fits wins, so the order below is the order of importance. The keys are
    // literals, and the views of them stay valid after the return.
    const UnitState& unit = *view.State();
    const bool isViewing = GameManager::IsPlayerViewing(unit.owner),
               movesAgain = GameStateUtils::MovesAgain(OpenMatch(), unit.owner);
    if (UnitDataExtensions::CanCapture(unit, OpenMatch(), *view.GetTile()->Data(), true, true)) {
        // Capturing now takes a unit that can still both move and attack, and its owner at the
        // screen. Otherwise the advice is for the next turn, if one comes; if not, the cases below
        // get their chance.
        if (unit.CanMove() && unit.CanAttack() && isViewing) return "tooltip.unit.city.capture";
        if (movesAgain) return "tooltip.unit.city.capture.next";
    }
    if (unit.IsDetectingHiddenUnits(OpenMatch())) return "tooltip.unit.detect";
    // Stands before the question of whose turn it is, so a unit with nothing left to do says so
    // during the turns of others too.
    if (commands.empty() && !unit.CanMove() && !view.CanAttackAnything()) return movesAgain ? "tooltip.unit.actions.none" : "";
    // Everything below calls on the player to act, which only makes sense for the one who is
    // viewing and whose turn it is.
    if (!isViewing || OpenMatch().CurrentPlayer() != unit.owner) return {};
    // Without an upgrade among the commands the inner call gives null, which the outer one answers
    // with false.
    if (SelectionTips::CannotUpgradeShipOutsideOfTerritory(
            SelectionTips::TryGetCommandIfTypeExists(CommandType::Upgrade, commands)))
        return "tooltip.unit.action.cannotupgrade";
    if (view.CanAttackAnything()) return "tooltip.unit.actions.attack";
    if (view.CanMoveAnywhere()) return "tooltip.unit.actions.move";
    // Neither attack nor move is left here, so the commands are all there is to point to.
    return commands.empty() ? "" : "tooltip.unit.action.selectaction";
}

std::string ForeignUnitTip(const Unit& view, const PlayerState& player)
{
    const TileData& tile = *view.GetTile()->Data();
    const uint8_t owner = view.State()->owner;
    // Intruder means that the tile is the player's own; a city counts below only on such a tile.
    const bool isIntruder = tile.owner == player.Id;
    std::vector<std::string> tips;
    const auto say = [&](std::string_view key) { tips.push_back(Localization::Get(key)); };
    const bool isInCity = isIntruder && tile.HasImprovement(ImprovementData::Type::City);
    if (isInCity) say("tooltip.unit.enemy.city");
    // Peace replaces the warning but not the sentence about the city: a friend standing in one
    // gives both, an enemy there gives the city and the war.
    if (PlayerDiplomacyExtensions::HasPeaceWith(player, owner))
        say("tooltip.unit.ally");
    else
        say(isInCity ? "tooltip.unit.enemy.city.war" : isIntruder ? "tooltip.unit.enemy.territory" : "tooltip.unit.enemy");
    if (PlayerDiplomacyExtensions::HasBrokenPeaceWith(player, owner)) say("tooltip.unit.enemy.brokenpeace");
    return LocalizationUtils::JoinSentences(tips);
}

/// Empty for those who do not grow into anything that the player knows.
std::string GrowthTip(const Unit& view, const PlayerState& player)
{
    const UnitData& kind = view.State()->GetUnitData();
    if (!UnitDataExtensions::HasAbility(kind, UnitAbility::Type::Grow)) return {};
    // Only upgrades that this player has unlocked count, and the first of them gives the name, in
    // the skin of the unit's owner.
    const auto upgrades = OpenMatch().GetGameLogicData().GetUnlockedUpgradesForUnit(&player, OpenMatch(), &kind);
    if (upgrades.empty()) return {};
    const PlayerState* const owner = view.Owner();
    const std::string name =
        Localization::GetSkinned(owner ? owner->GetVisualSkin() : SkinType::Default, upgrades.front()->displayName());
    // With a growth rate of 3, an age of 1 leaves 2 turns; an age of 3 or more gives 0 or less,
    // which means now.
    const int32_t turns = kind.growthRate - static_cast<int32_t>(UnitDataExtensions::GetAge(*view.State(), OpenMatch()));
    return Localization::Get(turns <= 0 ? "tooltip.unit.grow.now" : "tooltip.unit.grow.later", name, turns);
}

// ---- Buildings

bool IsOfType(const Building& building, ImprovementData::Type type) { return building.Data()->type() == type; }

std::string CityName(const Building& city)
{
    const PlayerState* const owner = city.Owner();
    std::string name = Localization::Get(owner ? "actionbox.city" : "actionbox.village");
    // The first level goes unsaid; the number appears from 2 on.
    if (city.Level() > 1) name = Format("{0} {1}", name, Localization::Get("actionbox.city.level", city.Level()));
    return owner ? Format("{0} {1}", name, RichTextExtension::GetLinkedTribeNameWithSpace(*owner, OpenMatch())) : name;
}

} // namespace

std::string SelectionTips::GetUnitTitle(const Unit& view)
{
    const UnitState& unit = *view.State();
    const PlayerState* const owner = OpenMatch().TryGetPlayer(unit.owner);
    // Nature is a player in the match but has no tribe to name. Its skin is still used for the
    // unit's name.
    const bool hasTribe = owner && owner->Id != PlayerState::NATURE_PLAYER_ID;
    return Format("{0} {1}{2}", hasTribe ? RichTextExtension::GetLinkedTribeNameWithSpace(*owner, OpenMatch()) : "",
                  NameWithPassenger(unit, owner ? owner->GetVisualSkin() : SkinType::Default) +
                      EffectsSuffix("actionbox.unit.", unit.effects),
                  PromotionSuffix(unit, owner));
}

std::string SelectionTips::GetUnitTip(const Unit* unit, uint8_t playerId, const CommandUtils::CommandList& allAvailableCommands)
{
    if (!unit) return {};
    const PlayerState* const player = OpenMatch().TryGetPlayer(playerId);
    // An unknown player is logged and gets an empty tip, since both kinds of advice need one to
    // compare with.
    if (!player) {
        Log::Warning("Error getting UnitTip: {0}", Format("there is no player {0}", playerId));
        return {};
    }
    if (Seam<IMatchView>::Get().IsSpectating()) return GrowthTip(*unit, *player); // nobody there follows advice
    std::string tip;
    // Ownership is judged by the player who was passed; whether that one is viewing is left to
    // OwnUnitTip.
    if (unit->State()->owner != playerId)
        tip = ForeignUnitTip(*unit, *player);
    else if (const std::string_view key = OwnUnitTip(*unit, allAvailableCommands); !key.empty())
        tip = Localization::Get(key);
    // The growth is told for foreign units too, and comes first. Either text may be empty.
    return LocalizationUtils::JoinSentences({GrowthTip(*unit, *player), tip});
}

std::string SelectionTips::GetBuildingName(const Building& building, const PlayerState& viewer)
{
    // Returns early because CityName names the tribe itself and needs no owner suffix.
    if (IsOfType(building, ImprovementData::Type::City)) return CityName(building);
    const ImprovementData& data = *building.Data();
    const TileData& tile = *building.GetTile()->Data();
    std::string name = Localization::GetSkinned(building.GetVisualSkinType(), data.displayName());
    if (data.maxLevel > 0) {
        // Patina is counted from 1 for the reader. At level 0 of 4 such a building shows 1 of 5,
        // any other 0 of 4.
        const int32_t first = ImprovementDataExtensions::HasAbility(&data, ImprovementAbility::Type::Patina) ? 1 : 0;
        name = Format("{0} {1}", name,
                      Localization::Get("actionbox.building.level", building.Level() + first, data.maxLevel + first));
    }
    if (IsOfType(building, ImprovementData::Type::LightHouse)) {
        constexpr const char* CORNERS[] = {".south", ".east", ".west", ".north"};
        // A coordinate above 0 tells the far side of the map: x adds 1 to the index and y adds 2.
        // So (0, 0) gives .south, x alone .east, y alone .west and both .north. This takes for
        // granted that lighthouses stand in the corners. The new name replaces the old one
        // together with any level.
        name = Localization::Get(data.displayName() + CORNERS[(tile.coordinates.x > 0) + 2 * (tile.coordinates.y > 0)]);
    }
    return name + TileTipGenerator::GetOwnerSuffix(tile.owner, SkinType::Default, viewer, OpenMatch());
}

std::string SelectionTips::GetBuildingTitle(const Building& building, const PlayerState& viewer)
{
    std::string title = GetBuildingName(building, viewer);
    // Cities, and buildings without a state, keep the bare name; the effects below are read from
    // the state.
    if (IsOfType(building, ImprovementData::Type::City) || !building.State()) return title;
    const TileData& tile = *building.GetTile()->Data();
    title += EffectsSuffix("actionbox.building.", building.State()->effects);
    if (tile.hasRoad) title += Format(", {0}", Localization::Get("actionbox.tile.roads"));
    if (TileDataExtensions::IsImprovementDoubled(OpenMatch(), tile))
        title += Format(" ({0})", Localization::Get("actionbox.tile.doubled"));
    return title;
}

std::string SelectionTips::GetBuildingInfo(const Building& building, const PlayerState& viewer)
{
    if (IsOfType(building, ImprovementData::Type::LightHouse)) return Localization::Get("tooltip.tile.lighthouse");
    // The text is in the skin of the viewer, whereas the name above uses that of the building.
    return BuildingUtils::GetInfo(viewer.GetVisualSkin(), *building.Data(), building.State(), building.Owner(),
                                  building.GetTile()->Data());
}

std::string SelectionTips::GetTileTip(const Tile* tile, const PlayerState& playerState)
{
    if (!tile || !tile->Data()) return {};
    const Building* const building = tile->GetImprovement();
    const UnitState* const unit = tile->Data()->GetUnit(OpenMatch(), playerState.Id);
    // Null for the building or the unit says that there is none on the tile; the kind of the unit
    // is passed only along with its state.
    return TileTipGenerator::GetTileTip(*tile->Data(), tile->GetVisualSkinTypeForTile(), playerState,
                                        building ? building->Data() : nullptr, unit ? &unit->GetUnitData() : nullptr, unit);
}

const CommandBase* SelectionTips::TryGetCommandIfTypeExists(CommandType commandType, const CommandUtils::CommandList& commands)
{
    // Gives the first command of this type. It still belongs to the list, so the pointer must not
    // outlive that.
    const auto found = std::ranges::find(commands, commandType, &CommandBase::GetCommandType);
    return found == commands.end() ? nullptr : found->get();
}

bool SelectionTips::CannotUpgradeShipOutsideOfTerritory(const CommandBase* command)
{
    std::string_view error;
    // The order matters: IsValid fills in the error that is compared after it. An upgrade that
    // fails for another reason, or does not fail, gives false, and so does null.
    return command && command->GetCommandType() == CommandType::Upgrade && !command->IsValid(OpenMatch(), error) &&
           error == CommandBase::VALIDATION_ERROR_OUTSIDE_TERRITORY;
}
