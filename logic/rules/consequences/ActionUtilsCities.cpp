/*
 * Raises the level of cities, compares their stored links to a capital with the roads as they lie,
 * and sets the level of embassies. City and embassy levels change at once, while scores and links
 * are left to pushed actions and are still the old ones when these functions return.
 */
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/rules/city/ChangeCityConnectionAction.h"
#include "logic/rules/city/ConnectCityAction.h"
#include "logic/rules/city/DisconnectCityAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreExtensions.h"

namespace ActionUtils {

void LevelUpCity(GameState& gameState, const PlayerState& player, TileData& cityTile)
{
    // Goes first, so that the score below is worked out from the city at its new level.
    ImprovementExtensions::LevelUp(*cityTile.improvement);
    PushAction<IncreaseScoreAction>(gameState, player.Id, ScoreExtensions::CalculateLevelUpScore(cityTile), cityTile.coordinates,
                                    0);
    EnableTask(gameState, player, TaskData::Type::Metropolis);
    gameState.AddPendingCommandTrigger({player.Id, 0, CommandTriggerType::CityLevelUp, cityTile.coordinates});
}

void UpdateCityConnections(GameState& gameState, const PlayerState& player)
{
    std::vector<TileData*> cities;
    MapDataExtensions::GetPlayerCityTiles(gameState.Map, player.Id, cities);
    std::vector<const TileData*> connected;
    MapDataExtensions::FindConnectedCities(gameState, player.Id, connected);

    for (const TileData* city : cities) {
        // 0 means that the city is linked to no capital. For player 1, a connected city with 0
        // gets a connect action, with 2 a change, and with 1 nothing. A city that is not connected
        // gets a disconnect action unless it has 0 already.
        const uint8_t capitalOwner = city->improvement->connectedToCapitalOfPlayer;
        if (!ArrayExtensions::Contains(connected, city)) {
            if (capitalOwner != 0) PushAction<DisconnectCityAction>(gameState, player.Id, city->coordinates);
        } else if (capitalOwner == 0)
            PushAction<ConnectCityAction>(gameState, player.Id, city->coordinates);
        else if (capitalOwner != player.Id)
            PushAction<ChangeCityConnectionAction>(gameState, player.Id, city->coordinates);
    }
}

void CalculateEmbassyLevel(GameState& gameState, const PlayerState& player, PlayerState& otherPlayer)
{
    // The level is written into the other player's relation to this player, not the reverse.
    // Without an active embassy the old level stays as it is.
    if (PlayerDiplomacyExtensions::HasActiveEmbassyWith(player, otherPlayer, gameState))
        PlayerDiplomacyExtensions::GetRelation(otherPlayer, player.Id).EmbassyLevel = 1;
}

} // namespace ActionUtils
