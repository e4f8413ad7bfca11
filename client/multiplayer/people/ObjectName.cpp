/*
 * Names the object of a player by his kind: computer player, place at this device, or anybody
 * else.
 */
#include "client/multiplayer/people/ObjectName.h"

#include "base/EnumCache.h"
#include "base/Format.h"
#include "client/core/GameManager.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/players/HotseatProfilesState.h"
#include "logic/model/players/PlayerData.h"

std::string ObjectNameOf(const PlayerData& player)
{
    if (player.type == PlayerData::Type::Bot) return std::string(EnumText(player.botDifficulty));
    if (player.type != PlayerData::Type::Local) return PlayerDataExtensions::GetPresentableName(player);
    const std::vector<PlayerProfileState>& places = GameManager::GetHotseatProfilesState().players;
    // Counts from 0, so the first place is "Person0". An id that is not found gives the number of
    // places.
    return Format("Person{0}", std::ranges::find(places, player.profile.id, &PlayerProfileState::id) - places.begin());
}
