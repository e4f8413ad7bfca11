/*
 * Lets rebels of the infiltrating player rise in a city. Execute works out how many come, pays the
 * player the city's production, marks the city as robbed and weighs the attack on its defender.
 * ChooseTiles finds and ranks the places, and TrainRebels pushes a TrainAction for each place
 * kept. RebellionRules turns the game version into flags that all these steps share, and versions
 * without robbery and attack take the shorter way through RebelV82.
 */
#include "logic/rules/city/InfiltrationRewardAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/BattleHelpers.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/rules/unit/TrainAction.h"

namespace {

/// The rules of rebellions have changed often.
struct RebellionRules {
    // Must stay the first member: the flags below are worked out from it in the order of
    // declaration, and callers give nothing but the version.
    int32_t version;
    bool keepToTheCitysLand = version >= VersionManager::DIPLOMACY_VERSION_2; // up to five, and the city earns nothing for a turn
    bool robAndAttack = version >= VersionManager::DIPLOMACY_VERSION_5;       // and like the city itself best
    bool attackFromNowhere = version >= VersionManager::REFACTOR_VERSION;
    bool hurtTheDefender = version >= VersionManager::NAVAL_1; // before, the attacker was on its side, and came before the rebels
    bool swimGladly = version >= VersionManager::NAVAL_1;
    bool areOfTheTribe = version >= VersionManager::NAVAL_1; // and come in the order of their tiles
};

} // namespace

/// How much rebels like a tile. The steps are added up in this order: the last digits decide between equal tiles.
static float RateTile(const GameState& gameState, const PlayerState& player, const TileData& tile)
{
    const RebellionRules rebels{gameState.Version};
    const XXHash random = gameState.RandomHash();
    // The key depends on the tile and the turn, so rating the same tile again in one turn gives
    // the same number.
    const uint32_t key = random.GetHash(tile.coordinates.x, tile.coordinates.y, gameState.CurrentTurn);
    // Small beside the steps of 0.5 and more, so it mainly decides between tiles that are
    // otherwise equal.
    float rating = random.Range(0.0f, 0.1f, key);
    // A land tile with a resource and a defence bonus reaches about 1.6 at most, so a city on
    // land, which starts from 2, still comes before it.
    if (rebels.robAndAttack && tile.HasImprovement(ImprovementData::Type::City)) rating += 2;
    if (tile.IsWater()) rating += rebels.swimGladly ? -0.1f : rebels.robAndAttack ? -1.6f : -1;
    if (tile.GetResource(gameState, player.Id)) rating += 0.5f;
    // Under the older rules an improvement cancels exactly what a resource adds.
    if (!rebels.robAndAttack && tile.improvement) rating -= 0.5f;
    if (PlayerExtensions::GetDefenceBonus(player, tile.terrain, gameState) > 1) rating += 1;
    return rating;
}

static std::vector<const TileData*> SortByRating(const GameState& gameState, const PlayerState& player,
                                                 std::vector<const TileData*> tiles)
{
    std::vector<float> ratings;
    // The sign is turned because the smallest key comes first: ratings of 1.5 and 0.5 become -1.5
    // and -0.5, and the better tile leads.
    for (const TileData* tile : tiles) ratings.push_back(-RateTile(gameState, player, *tile)); // the best first
    SortByKeys(std::span(ratings), std::span(tiles));
    return tiles;
}

/// Free tiles on which the player's rebels can stand, in the order of the map.
static std::vector<const TileData*> FindFreeTiles(const GameState& gameState, const PlayerState& player, const TileData& city,
                                                  int32_t radius, bool includeCity)
{
    std::vector<const TileData*> tiles;
    for (const TileData* tile : MapDataExtensions::GetArea(gameState.Map, city.coordinates, radius, true, includeCity))
        if (!tile->unit && tile->CanBeAccessedByPlayer(gameState, player)) tiles.push_back(tile);
    return tiles;
}

/// At first they came to the tiles around the city, whoever ruled them, and rather by land.
static std::vector<const TileData*> ChooseTilesV79(const GameState& gameState, const PlayerState& player, const TileData& city)
{
    std::vector<const TileData*> tiles = FindFreeTiles(gameState, player, city, 1, false);
    std::vector<const TileData*> chosen;
    // Two passes put all land before all water and keep the map order within each.
    for (const bool isWater : {false, true})
        std::copy_if(tiles.begin(), tiles.end(), std::back_inserter(chosen),
                     [isWater](const TileData* tile) { return tile->IsWater() == isWater; });
    return chosen;
}

/// The best first. The city itself is free when its defender falls.
static std::vector<const TileData*> ChooseTiles(const GameState& gameState, const PlayerState& player, const TileData& city,
                                                bool isDefenderStanding)
{
    const RebellionRules rebels{gameState.Version};
    if (!rebels.keepToTheCitysLand) return ChooseTilesV79(gameState, player, city);
    // Under these rules the city joins the search like any other tile, so it is taken just when no
    // unit stands on it at that moment.
    const bool includeCity = rebels.robAndAttack && !rebels.hurtTheDefender;
    std::vector<const TileData*> tiles = FindFreeTiles(gameState, player, city, city.improvement->borderSize, includeCity);
    // The area goes by distance and can reach into the land of a neighbouring city, so those tiles
    // are dropped.
    std::erase_if(tiles, [&](const TileData* tile) { return tile->rulingCityCoordinates != city.coordinates; });
    // Added by hand because a defender who is about to fall still stands there, and FindFreeTiles
    // would leave the tile out. A city without a defender comes in this way too.
    if (rebels.hurtTheDefender && !isDefenderStanding) tiles.push_back(&city);
    return SortByRating(gameState, player, std::move(tiles));
}

static void TrainRebels(GameState& gameState, const PlayerState& player, const TileData& city, int32_t count,
                        std::vector<const TileData*> tiles)
{
    const GameLogicData& data = gameState.GetGameLogicData();
    const UnitData* rebel = data.TryGetData(UnitData::Type::Dagger);
    if (!rebel) return;
    // The lower bound keeps a negative count from turning into a huge size, and the upper one
    // keeps the list from being filled up with null pointers. A count of 5 with 2 tiles gives 2
    // rebels.
    tiles.resize(std::min<size_t>(tiles.size(), std::max(count, 0)));
    if (RebellionRules{gameState.Version}.areOfTheTribe) {
        // The tribe may have its own unit in place of the Dagger.
        rebel = data.GetOverride(rebel, data.TryGetData(player.tribe));
        // Turned round after the cut, as doing it before would keep the worst tiles. For A, B, C
        // the pushes are C, B, A, and A is trained first.
        std::reverse(tiles.begin(), tiles.end()); // what is pushed last runs first
    }
    for (const TileData* tile : tiles)
        PushAction<TrainAction>(gameState, player.Id, rebel->type(), tile->coordinates, 0, city.coordinates);
}

/// At first nobody was robbed of stars or hurt.
static void RebelV82(GameState& gameState, const PlayerState& player, TileData& city)
{
    const bool isFirst = !RebellionRules{gameState.Version}.keepToTheCitysLand;
    const int32_t level = ActionUtils::UpdateImprovementLevel(gameState, player.Id, city);
    if (!isFirst) city.improvement->AddEffect(ImprovementEffect::robbed);
    // At most 4 rebels under the first rules and 5 under the later ones. No attack is made here,
    // so the defender is passed as standing.
    TrainRebels(gameState, player, city, std::min(level, isFirst ? 4 : 5), ChooseTiles(gameState, player, city, true));
}

void InfiltrationRewardAction::Execute(GameState& gameState)
{
    constexpr int32_t MOST_REBELS = 5;
    TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!city || !city->improvement || !player) return;
    const RebellionRules rebels{gameState.Version};
    if (!rebels.robAndAttack) {
        if (Reward == CityReward::Rebellion) RebelV82(gameState, *player, *city);
        return;
    }

    // A city of level 3 gets up to 3 rebels, one of level 7 gets up to 5; too few free tiles lower
    // the number further.
    const int32_t count = std::min<int32_t>(city->improvement->level, MOST_REBELS);
    // The production is worked out here, before the robbed effect is set on the city.
    PushAction<IncreaseCurrencyAction>(gameState, PlayerId, Coordinates,
                                       TileDataExtensions::CalculateRawProduction(*city, gameState), 10);
    city->improvement->AddEffect(ImprovementEffect::robbed);

    const bool hasDefender = static_cast<bool>(city->unit);
    int32_t damage = 0;
    if (hasDefender) {
        const uint8_t side = rebels.hurtTheDefender ? PlayerId : city->unit->owner;
        const Held<UnitState> attacker = UnitDataExtensions::GetInfiltrationAttackUnitState(Coordinates, side, gameState);
        // Reckoned once and before anything is pushed, because both the choice of tiles and the
        // attack itself depend on the same number.
        damage = BattleHelpers::GetBattleResults(gameState, *attacker, *city->unit, true).attackDamage;
    }
    // Damage equal to the health is enough to fell the defender: 10 against 10 leaves nobody
    // standing, 9 against 10 does. An empty city counts as not standing.
    const bool isDefenderStanding = hasDefender && damage < city->unit->health;
    // Kept as a lambda because the version decides whether it is called before or after the rebels
    // are pushed.
    const auto attack = [&] {
        const WorldCoordinates origin = rebels.attackFromNowhere ? WorldCoordinates::NULL_COORDINATES : Coordinates;
        if (hasDefender) ActionUtils::PerformAttack(gameState, PlayerId, origin, Coordinates, damage);
    };

    if (!rebels.hurtTheDefender) attack();
    TrainRebels(gameState, *player, *city, count, ChooseTiles(gameState, *player, *city, isDefenderStanding));
    // The rebels' TrainActions are still waiting on the stack when this is called, so one of them
    // may be bound for the city tile that the defender is about to leave.
    if (rebels.hurtTheDefender) attack();
}

std::string InfiltrationRewardAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, Reward: {3})", Coordinates, Reward);
}
