/*
 * Finds the name to show for whoever plays a tribe, first from the client's player data and else
 * from the match state, and marks players run by the computer.
 */
#include "client/hud/players/RulerName.h"

#include "base/Format.h"
#include "client/core/GameManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/StringUtils.h"
#include "logic/model/players/PlayerState.h"

std::string RulerName(const PlayerState& player)
{
    const PlayerData* const data = GameManager::Client()->TryGetPlayerData(player.Id);
    // Without client data the name from the match is cut to the display length before Plain treats
    // it, so the limit counts the stored name.
    const std::string name =
        data ? PlayerDataExtensions::GetPresentableName(*data)
             : RichTextExtension::Plain(StringUtils::Truncate(PlayerDataExtensions::NameOrNone(player.UserName),
                                                              PlayerDataExtensions::DISPLAY_USERNAME_LENGTH));
    return player.AutoPlay ? Format("{0} ({1})", name, Localization::Get("gamestatus.ruled.bot")) : name;
}
