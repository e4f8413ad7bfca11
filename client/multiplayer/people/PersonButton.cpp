// How a PlayerButton shows somebody whom the server knows: with the sign of his device before the name.

#include "client/assets/SpriteData.h"
#include "client/online/lists/FriendUtils.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/PlayerNames.h"

// The first case that fits chooses the picture: dead, robot, head of the tribe, avatar. So
// showAsDead wins for a computer player, too. showAsBot changes the picture only, as the text
// below goes by the real type.
void PlayerButton::SetFriendData(const PlayerData& player, bool showAsDead, bool showAsBot)
{
    using SpriteData::SpecialFaceIcon;
    friendData = player;
    const bool isBot = player.type == PlayerData::Type::Bot, isSomebody = player.type != PlayerData::Type::None;
    if (showAsDead)
        ShowIcon({SpriteData::GetHeadSpriteAddress(SpecialFaceIcon::dead)});
    else if (showAsBot || isBot)
        ShowIcon({SpriteData::GetHeadSpriteAddress(SpecialFaceIcon::robot)});
    else if (isSomebody && !player.profile.avatarState && player.knownTribe)
        ShowIcon({SpriteData::GetHeadSpriteAddress(player.tribe)});
    else
        ShowAvatar(isSomebody ? player.profile.avatarState.TryGet() : nullptr);
    // A computer player is worded by his difficulty and gets no device sign.
    ShowPlayer(
        isBot
            ? Localization::Get("friendlist.bot", Localization::Get(GameModeUtils::GetDifficultyName(player.botDifficulty)))
            : FriendUtils::GetSpriteStringForFriendWithFormat(player, "{0} ") + PlayerDataExtensions::GetPresentableName(player));
}

void PlayerButton::SetPlayerData(const Guid& playerId, std::string_view name, const AvatarState* avatar)
{
    ShowAvatar(avatar);
    // PlainName is applied to the name alone, because the sign before it brings a size tag that
    // has to stay markup. friendData is not set on this path.
    ShowPlayer(FriendUtils::GetSpriteStringForFriendIdWithFormat(playerId, "<size=80%>{0}</size> ") + PlainName(name));
}
