/*
 * Makes the name under which a player is shown; those who are neither bots nor local first pass
 * through the scrambler, which gets both platforms.
 */
#include "backend/client/names/QuenUsernameGenerator.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/StringUtils.h"
#include "logic/model/players/PlayerData.h"

std::string PlayerDataExtensions::GetPresentableName(const PlayerData& player, size_t maxLength)
{
    std::string name = player.GetNameInternal();
    const Platform own = QuennoriaBackendAdapter::GetCurrentPlatform();
    if (player.type != PlayerData::Type::Bot && player.type != PlayerData::Type::Local)
        name = QuenUsernameGenerator::ScrambleIfNeeded(name, own, player.profile.platform);
    // Cut last, so that maxLength counts the text as shown.
    return StringUtils::Truncate(PlainName(name), maxLength);
}
