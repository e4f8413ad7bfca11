/*
 * Builds two texts for a map tile: a header line that names it, and one piece of advice that
 * depends on who is looking. The advice starts in GetTileTip, which bundles match, rules, tile and
 * player into a short-lived TileAdvice and sends it down one of two ways, for a tile with a
 * building or for bare land. Both ways work as chains of early returns, so the order of the checks
 * decides which text wins. Where data is missing, the chain ends in an empty text and a logged
 * warning. The owner suffix serves the header and can be called by itself.
 */
#include "client/hud/actionbar/tips/TileTipGenerator.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/ResourceUtils.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/StringUtils.h"
#include "logic/commands/CommandValidation.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/GameLogicDataUtils.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/ResourceDataUtils.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

namespace {

// Returns the empty text itself, so that a check can log its reason and leave in a single
// statement.
std::string NoTileTip(std::string_view why)
{
    Log::Warning("Error getting TileTip: {0}", why);
    return {};
}

/// The advice for one tile, to one player. Who only watches reads what is so, but not what to do.
struct TileAdvice {
    using Type = ImprovementData::Type;

    // References, not copies: the struct must not outlive the call that fills it.
    const GameState& game;
    const GameLogicData& rules;
    const TileData& tile;
    SkinType skin;
    const PlayerState& player;
    bool isWatching;

    // Looks up each key in the tile's skin, so that a skin can word the same advice in its own
    // way.
    template<class... A> std::string Text(std::string_view key, const A&... arguments) const
    {
        return Localization::GetSkinned(skin, key, arguments...);
    }
    bool IsOwn() const { return tile.owner == player.Id; }
    // Somebody else's unit counts as hostile unless the player is at peace with its owner.
    bool IsEnemy(const UnitState& unit) const
    {
        return unit.owner != player.Id && !PlayerDiplomacyExtensions::HasPeaceWith(player, unit.owner);
    }
    bool CanEnter() const { return rules.HasUnlockedMovementOnTerrain(&player, tile.terrain); }

    /// Empty where no technology would let the player in.
    std::string HowToEnter() const
    {
        // The technology is looked up for the player's tribe, so two players may read different
        // names for the same terrain.
        const TechData* const tech = rules.GetRequiredTech(rules.TryGetData(player.tribe), tile.terrain);
        return tech ? Text("tooltip.tile.research", Text(tech->displayName())) : "";
    }

    // ---- Where something is built

    std::string ForBuilding(const ImprovementData& data, const UnitData* unitData, const UnitState* unit) const
    {
        // The caller passes the building's rules, but level, effects and age are read from the
        // tile's own state, so that has to exist before the reference below is taken.
        if (!tile.improvement) return NoTileTip("the building has no state");
        const ImprovementState& state = *tile.improvement;
        const bool isCity = data.type() == Type::City, isGrown = state.level >= data.maxLevel;
        const bool ages = ImprovementDataExtensions::HasAbility(&data, ImprovementAbility::Type::Patina);
        if (isCity && IsOwn() && !HasRulingCity()) return NoTileTip("no city rules the tile");
        // The growth rate is a divisor further down. This check keeps a rate of 0 from reaching
        // the modulo; a fully grown building never gets there and may have one.
        if (ages && !isGrown && data.growthRate == 0) return NoTileTip("the growth rate is 0");
        // A decomposing building says this and nothing else: work, level and advice are all passed
        // over.
        if (state.HasEffect(ImprovementEffect::decomposing)) return Text("actionbox.building.decomposing.info");
        if (data.type() == Type::LightHouse) return Discoverers();

        // From here on the sentences add up, facts first and advice last, and are joined at the
        // end.
        std::vector<std::string> parts;
        // A city has its own chain of advice and skips the line about earnings. For other
        // buildings the work is calculated only if the rules give them some, and a result of 0
        // adds no sentence.
        if (isCity)
            parts.push_back(ForCity(unitData, unit));
        else if (const int32_t earned = data.work > 0 ? TileDataExtensions::CalculateWork(tile, game) : 0; earned > 0)
            parts.push_back(Text("tooltip.tile.produces", ResourceUtils::GetResourceEntryText(WalletType::Currency, earned)));
        // The number is the ice still lacking for the next level. With 20 tiles to a level, level
        // 2 and 50 ice tiles on the map, it is 20 * 3 - 50 = 10. Who only watches gets the line
        // about the highest level, but not this count.
        if (data.type() == Type::IceBank && (isGrown || !isWatching))
            parts.push_back(
                isGrown ? Text("tooltip.tile.level.max")
                        : Text("tooltip.tile.level.vazorav", ActionUtils::GetIcebankTilesPerLevel(game) * (state.level + 1) -
                                                                 MapDataExtensions::CountIceTiles(game)));
        // Counts down to the next step of growth. With a rate of 3 and an age of 7, 7 % 3 = 1 and
        // 3 - 1 = 2 are left. At an age of 6 the remainder is 0, so a full 3 is shown.
        if (ages)
            parts.push_back(isGrown ? Text("tooltip.tile.level.max")
                                    : Text("tooltip.tile.level.next", data.growthRate - state.GetAge(game) % data.growthRate));
        // Everything gathered so far is fact; what follows is advice, which a spectator does not
        // get.
        if (isWatching) return LocalizationUtils::JoinSentences(parts);
        if (IsOwn() && TileDataExtensions::HasEmbarkImprovement(tile, game)) {
            // While the player cannot enter the terrain, the missing technology is all that
            // matters, so the sentences gathered before are dropped.
            if (!CanEnter()) parts.clear();
            parts.push_back(CanEnter() ? Text("tooltip.tile.sailing") : HowToEnter());
        }
        if (IsOwn() && ImprovementExtensions::IsMonument(state)) parts.push_back(Text("tooltip.tile.monuments"));
        // A technology that is still needed takes the place of the ruin's own tip. The tip itself
        // also needs a turn that is still to come for this player.
        if (data.type() == Type::Ruin) {
            const std::string way = CanEnter() ? "" : HowToEnter();
            const bool isInReach = way.empty() && GameStateUtils::MovesAgain(game, player.Id); // it takes a turn, too
            parts.push_back(isInReach ? Text("tooltip.tile.ruin") : way);
        }
        return LocalizationUtils::JoinSentences(parts);
    }

    bool HasRulingCity() const
    {
        // The tile's stored coordinates must lead to a tile that exists and has something built on
        // it; either one missing counts as no ruling city.
        const TileData* const city = MapDataExtensions::GetTile(game.Map, tile.rulingCityCoordinates);
        return city && city->improvement;
    }

    std::string ForCity(const UnitData* unitData, const UnitState* unit) const
    {
        // The robbed state comes before the check for spectators, since it is a fact about the
        // city that they may read too.
        if (tile.improvement->HasEffect(ImprovementEffect::robbed)) return Text("tooltip.tile.riot");
        if (isWatching) return {};
        if (!IsOwn()) {
            if (PlayerDiplomacyExtensions::HasPeaceWith(player, tile.owner)) return Text("tooltip.unit.ally");
            if (!GameStateUtils::MovesAgain(game, player.Id)) return {}; // it takes a turn to capture it
            // A city of nobody counts as besieged by whatever unit is seen in it; an owned one
            // only by a unit of another owner. This picks the wording alone, between a capture
            // that is under way and a hint on how to begin one.
            const bool isBesieged = unitData && unit && (tile.owner == 0 || unit->owner != tile.owner);
            const std::string tip = Text(isBesieged ? "tooltip.tile.capture" : "tooltip.tile.capture.tip");
            const bool isInside = unit && unit->owner == player.Id; // since the peace, and need not wait
            // The warning about a broken peace is added for a player whose unit is not in the city
            // yet.
            if (isInside || !PlayerDiplomacyExtensions::HasBrokenPeaceWith(player, tile.owner)) return tip;
            return LocalizationUtils::JoinSentences({tip, Text("tooltip.unit.enemy.brokenpeace")});
        }
        // For the player's own city the most pressing obstacle comes first: no room for another
        // unit, then no connection, then a unit standing in it. Advice to train one is left for an
        // empty city, and only if training is not blocked.
        if (!CommandValidation::CanCitySupportUnit(game, tile.coordinates)) return Text("tooltip.tile.limit");
        if (!tile.IsConnected()) return Text("tooltip.tile.road");
        if (unitData) return unit && IsEnemy(*unit) ? Text("tooltip.tile.capture.enemy") : "";
        return player.blockTrainUnits ? "" : Text("tooltip.tile.choose_unit");
    }

    std::string Discoverers() const
    {
        std::vector<std::string> tribes;
        // Ids that the match does not know are skipped, so the list can be shorter than the tile's
        // explorers.
        for (const uint8_t id : tile.explorers)
            if (const PlayerState* const explorer = game.TryGetPlayer(id))
                tribes.push_back(ClientPlayerExtensions::GetLocalizedTribeName(explorer, game));
        return Format("{0}\n", Text("tooltip.tile.lighthouse.discovered_by")) +
               StringUtils::Join(tribes, LanguageUtils::CommaWithSpace());
    }

    // ---- Where nothing is

    std::string ForLand() const
    {
        if (isWatching) return tile.HasEffect(TileData::EffectType::Flooded) ? Text("tooltip.tile.flooded") : "";
        // A resource for which neither search below finds an improvement does not end the method;
        // the tile's effects and terrain get their say instead.
        if (const ResourceState* const resource = tile.GetResource(game, player.Id)) {
            const auto findIn = [&](const std::vector<const ImprovementData*>& improvements) {
                return GameLogicDataUtils::TryGetImprovementRequiredForResource(improvements, resource->type);
            };
            // Improvements the player already has are searched first, so advice to research is
            // given only when none of them fits the resource.
            if (const ImprovementData* const known = findIn(rules.GetUnlockedImprovements(&player)))
                return Text(HowToUse(*known));
            if (const ImprovementData* const next = findIn(rules.GetUnlockableImprovements(&player))) {
                const TechData* const tech = rules.GetRequiredTech(rules.TryGetData(player.tribe), next->type());
                if (!tech) return NoTileTip(Format("no technology unlocks {0}", next->type()));
                return Text("tooltip.tile.extract.research", Text(tech->displayName()));
            }
        }
        if (tile.HasEffect(TileData::EffectType::Tentacle)) return Text("tooltip.tile.tentacle");
        if (tile.HasEffect(TileData::EffectType::Flooded)) return Text("tooltip.tile.flooded");
        return CanEnter() ? "" : HowToEnter();
    }

    std::string_view HowToUse(const ImprovementData& improvement) const
    {
        // This ability is asked about before ownership, because such an improvement gets its own
        // tip on foreign ground as well.
        if (ImprovementDataExtensions::HasAbility(&improvement, ImprovementAbility::Type::Freelance))
            return "tooltip.tile.freelance";
        if (!IsOwn()) return "tooltip.tile.outside";
        const UnitState* const unit = tile.GetUnit(game, player.Id);
        // Being blocked outranks the reward: the lines below say what the player would gain, which
        // is no help while an enemy stands there.
        if (unit && IsEnemy(*unit)) return "tooltip.tile.blocked";
        // Population is named before a unit, and stars are the answer when the improvement gives
        // neither.
        if (ResourceDataUtils::GetPopulationReward(improvement) != 0) return "tooltip.tile.extract.upgrade";
        if (ImprovementExtensions::CreatesUnit(improvement) != UnitData::Type::None) return "tooltip.tile.extract.convert";
        return "tooltip.tile.extract.stars";
    }
};

} // namespace

std::string TileTipGenerator::GetTileTipHeader(const TileData& tileData, SkinType skin, const PlayerState& playerState,
                                               const GameState& gameState, const GameLogicData& gameLogicData)
{
    const auto text = [&](const std::string& key) { return Localization::GetSkinned(skin, key); };
    const TerrainData* const terrain = gameLogicData.TryGetData(tileData.terrain);
    if (!terrain) return NoTileTip("the rules do not know the terrain");
    std::string title = text(terrain->displayName());
    // The resource is added only if the rules know it and this player may see it, so the header
    // does not give away a hidden one.
    const ResourceData* const resource = tileData.resource ? gameLogicData.TryGetData(tileData.resource->type) : nullptr;
    if (resource && gameLogicData.IsResourceVisibleToPlayer(resource->type(), &playerState))
        title += LanguageUtils::CommaWithSpace() + text(resource->displayName());
    if (tileData.hasRoad) title += LanguageUtils::CommaWithSpace() + text("actionbox.tile.roads");
    title += GetOwnerSuffix(tileData.owner, skin, playerState, gameState);

    std::vector<std::string> effects;
    bool hasSeenSwamp = false; // the first one is only a look
    // The exchange returns false for the first Swamped entry, which is left out, and true for
    // later ones. Two entries therefore print the effect once, and a single one prints nothing.
    for (const TileData::EffectType effect : tileData.effects)
        if (effect != TileData::EffectType::Swamped || std::exchange(hasSeenSwamp, true))
            effects.push_back(text(Format("tile.effect.{0}", effect)));
    return effects.empty() ? title : Format("{0} ({1})", title, StringUtils::Join(effects, LanguageUtils::CommaWithSpace()));
}

std::string TileTipGenerator::GetTileTip(const TileData& tileData, SkinType tileSkin, const PlayerState& playerState,
                                         const ImprovementData* improvement, const UnitData* unitData, const UnitState* unitState)
{
    const GameState* const game = GameManager::GetGameState();
    if (!game) return NoTileTip("there is no match");
    const TileAdvice advice{
        *game, game->GetGameLogicData(), tileData, tileSkin, playerState, Seam<IMatchView>::Get().IsSpectating()};
    // Comes before both ways of advice, so that nothing about an unexplored tile shows through its
    // tip.
    if (!tileData.GetExplored(playerState.Id)) return advice.isWatching ? "" : advice.Text("tooltip.tile.explore");
    return improvement ? advice.ForBuilding(*improvement, unitData, unitState) : advice.ForLand();
}

std::string TileTipGenerator::GetOwnerSuffix(uint8_t ownerId, SkinType skin, const PlayerState& playerState,
                                             const GameState& gameState)
{
    // Id 0 stands for nobody.
    if (ownerId == 0 || ownerId == playerState.Id) return {};
    // An unmet owner gets a neutral text: the tile is shown as taken, but not by whom.
    if (!PlayerExtensions::KnowsPlayer(playerState, ownerId))
        return Format(" ({0})", Localization::GetSkinned(skin, "gamestatus.unknown.tribe"));
    const PlayerState* const owner = gameState.TryGetPlayer(ownerId);
    // The suffix brings its own leading space, so callers can append it directly to a name.
    return owner ? " " + RichTextExtension::GetLinkedTribeNameWithSpace(*owner, gameState) : "";
}
