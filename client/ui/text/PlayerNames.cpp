/*
 * Turns players and tribes from the game's data into names for the screen. A player's name is
 * translated if it is the default one, scrambled if the platforms ask for it, stripped of tags and
 * then cut; a tribe's name is looked up by its key, or put together from two.
 */
#include "client/ui/text/PlayerNames.h"

#include "backend/client/names/QuenUsernameGenerator.h"
#include "base/EnumCache.h"
#include "client/core/settings/Config.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/StringUtils.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/players/PlayerData.h"

std::string PlayerDataExtensions::NameOrNone(std::string_view name)
{
    return name == Config::playerName.defaultValue ? Localization::Get("name.none") : std::string(name);
}

std::string PlayerDataExtensions::GetPresentableName(const PlayerData& player, size_t maxLength)
{
    std::string name = NameOrNone(player.GetNameInternal());
    const Platform own = QuennoriaBackendAdapter::GetCurrentPlatform();
    // The names of bots and local players skip the scrambling.
    if (player.type != PlayerData::Type::Bot && player.type != PlayerData::Type::Local)
        name = QuenUsernameGenerator::ScrambleIfNeeded(name, own, player.profile.platform);
    // Cleaning comes before cutting, so that marks which are dropped use up none of the length.
    return StringUtils::Truncate(PlainName(name), maxLength);
}

std::string ClientPlayerExtensions::GetLocalizedTribeName(const PlayerState* player, const GameState& state)
{
    const GameLogicData& data = state.GetGameLogicData();
    // Without a player, or with a tribe that the rules do not know, the result is empty.
    const TribeData* const tribe = player ? data.TryGetData(player->tribe) : nullptr;
    if (!tribe) return {};
    const TribeData* const mix = data.TryGetData(player->tribeMix);
    return mix ? TribeExtensions::GetMixedTribeName(*tribe, *mix) : Localization::Get(tribe->displayName());
}

std::string TribeExtensions::GetMixedTribeName(const TribeData& tribe, const TribeData& mixTribe)
{
    // At most 4 units from the front and 3 from the end: "Abcdef" mixed into "Uvwxyz" gives
    // "Abcdxyz".
    return StringUtils::Truncate(Localization::Get(mixTribe.displayName()), 4) +
           StringUtils::TruncateFront(Localization::Get(tribe.displayName()), 3);
}

std::optional<TribeData::Type> TribeExtensions::GetType(std::string_view name)
{
    return EnumCache<TribeData::Type>::TryGetType(name);
}
