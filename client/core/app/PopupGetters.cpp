/*
 * Hands out popups to the rest of the client, looked up through GetPopup by type and name.
 * Overloads that take data fetch the popup, fill it in and return the reference; showing it is
 * left to the caller. The tribe popup chooses between two names by the kind of screen. The last
 * part differs: it offers to connect a tournament account, starts the connection if the player
 * accepts, and reports the outcome through a callback.
 */
#include "client/competitive/account/PassPopups.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/competitive/weekly/WeeklyChallengePopup.h"
#include "client/core/GameManager.h"
#include "client/core/settings/SystemManager.h"
#include "client/hud/actionbar/UnitPopup.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/hud/rewards/IconRewardPopup.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/hud/techtree/TechPopup.h"
#include "client/mapview/units/Unit.h"
#include "client/menus/tribes/SelectTribePopup.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/multiplayer/people/friends/FriendInfoPopup.h"
#include "client/multiplayer/people/friends/InvitePopup.h"
#include "client/multiplayer/people/friends/SearchPopups.h"
#include "client/multiplayer/people/friends/SharePopup.h"
#include "client/multiplayer/people/profile/AvatarPopups.h"
#include "client/session/replay/SelectViewmodePopup.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/SpecialPopups.h"
#include "client/ui/screens/UICanvasScalerHelper.h"

// ---- For everybody

BasicPopup& PopupManager::GetBasicPopup() { return GetPopup<BasicPopup>("basicPopup"); }
// The string has to match the name under which the popup is registered, and the type has to fit
// it. The name is what tells popups of one type apart: BasicPopup is fetched under "basicPopup",
// "moreGameInfoPopup" and "moreTournamentInfoPopup".
IconPopup& PopupManager::GetIconPopup() { return GetPopup<IconPopup>("iconPopup"); }
WhatsNewPopup& PopupManager::GetWhatsNewPopup() { return GetPopup<WhatsNewPopup>("whatsNewPopup"); }
DebugInfoPopup& PopupManager::GetDebugInfoPopup() { return GetPopup<DebugInfoPopup>("debugInfoPopup"); }

// Sets header, description and buttons, empty ones included, so nothing of an earlier text in
// these three is kept. Anything else is as GetPopup returned it.
BasicPopup& PopupManager::GetBasicPopup(const BasicPopupData& data)
{
    BasicPopup& popup = GetBasicPopup();
    popup.SetHeader(data.header);
    popup.SetDescription(data.description);
    popup.SetButtonData(data.buttonData);
    return popup;
}

IconPopup& PopupManager::GetIconPopup(const IconPopupData& data)
{
    IconPopup& popup = GetIconPopup();
    popup.SetHeader(data.header);
    popup.SetDescription(data.description);
    // The sprite wins when both pictures are given. With neither, no picture is set here. An
    // iconContent must carry a Box, because the result of Get is dereferenced.
    if (data.sprite)
        popup.SetSprite(data.sprite);
    else if (data.iconContent)
        popup.SetIconContent(*data.iconContent->Get<Box>());
    // Passed on whatever its value, zero included. A float holds whole numbers exactly up to
    // 16,777,216, far beyond what a price label needs.
    popup.SetCost(static_cast<float>(data.cost));
    popup.SetButtonData(data.buttonData);
    return popup;
}

// ---- About the match on the map

UnitPopup& PopupManager::GetUnitPopup() { return GetPopup<UnitPopup>("unitPopup"); }
DiplomacyPopup& PopupManager::GetDiplomacyPopup() { return GetPopup<DiplomacyPopup>("diplomacyPopup"); }
RewardPopup& PopupManager::GetRewardPopup() { return GetPopup<RewardPopup>("rewardPopup"); }
IconRewardPopup& PopupManager::GetIconRewardPopup() { return GetPopup<IconRewardPopup>("iconRewardPopup"); }
TechPopup& PopupManager::GetTechPopup() { return GetPopup<TechPopup>("techPopup"); }
PlayerInfoPopup& PopupManager::GetPlayerInfoPopup() { return GetPopup<PlayerInfoPopup>("playerInfoPopup"); }
// The name is shorter than the type here, so a search for "selectViewmodePopup" will not find it.
SelectViewmodePopup& PopupManager::GetSelectViewmodePopup() { return GetPopup<SelectViewmodePopup>("viewmodePopup"); }

// Unlike the two pictures of the icon popup, the two sources are not alternatives. With both
// given, unitData is set first and unit second, so the unit has the last word on whatever both
// setters write. With neither, just the buttons change.
UnitPopup& PopupManager::GetUnitPopup(const UnitPopupData& data)
{
    UnitPopup& popup = GetUnitPopup();
    if (data.unitData) popup.SetUnitData(data.unitData);
    if (data.unit) popup.SetUnit(data.unit.Get());
    popup.SetButtonData(data.buttonData);
    return popup;
}

// ---- About matches in the menus

BasicPopup& PopupManager::GetMoreGameInfoPopup() { return GetPopup<BasicPopup>("moreGameInfoPopup"); }
GameInfoPopup& PopupManager::GetGameInfoPopup() { return GetPopup<GameInfoPopup>("gameInfoPopup"); }
LobbyPopup& PopupManager::GetLobbyPopup() { return GetPopup<LobbyPopup>("lobbyPopup"); }

SelectTribePopup& PopupManager::GetSelectTribePopup()
{
    // A small mobile screen gets the fullscreen variant, while a big mobile screen or a desktop
    // gets the ordinary one, unless forceBigScreenPopups overrules both tests. The choice is made
    // anew at each call, so a changed setting counts from the next one. The setting is read
    // through instance, which must exist by then.
    const bool fillsScreen =
        instance->forceBigScreenPopups || (SystemManager::IsMobile() && !UICanvasScalerHelper::IsBigScreen());
    // Both names must lead to a SelectTribePopup, since callers get the same type and cannot tell
    // which variant they hold.
    return GetPopup<SelectTribePopup>(fillsScreen ? "selectTribePopupFullscreen" : "selectTribePopup");
}

// ---- About people

FriendInfoPopup& PopupManager::GetFriendInfoPopup() { return GetPopup<FriendInfoPopup>("friendInfoPopup"); }
SearchFriendPopup& PopupManager::GetSearchFriendPopup() { return GetPopup<SearchFriendPopup>("searchFriendPopup"); }
SearchFriendCodePopup& PopupManager::GetSearchFriendCodePopup()
{
    return GetPopup<SearchFriendCodePopup>("searchFriendCodePopup");
}
InvitePopup& PopupManager::GetInvitePopup() { return GetPopup<InvitePopup>("invitePopup"); }
UpdateAvatarPopup& PopupManager::GetUpdateAvatarPopup() { return GetPopup<UpdateAvatarPopup>("updateAvatarPopup"); }
UpdateHotseatPlayerPopup& PopupManager::GetUpdateHotseatPlayerPopup()
{
    return GetPopup<UpdateHotseatPlayerPopup>("updateHotseatPlayerPopup");
}

// Goes through the getter without data, so the name stands in one place.
FriendInfoPopup& PopupManager::GetFriendInfoPopup(const PlayerData& player)
{
    FriendInfoPopup& popup = GetFriendInfoPopup();
    popup.SetData(player);
    return popup;
}

// There is no getter without an id, so callers of this one cannot forget to say which match is
// shared.
SharePopup& PopupManager::GetSharePopup(const Guid& gameId)
{
    SharePopup& popup = GetPopup<SharePopup>("sharePopup");
    popup.SetData(gameId);
    return popup;
}

// ---- About tournaments and the week

WeeklyChallengePopup& PopupManager::GetWeeklyChallengePopup() { return GetPopup<WeeklyChallengePopup>("wc"); }
BasicPopup& PopupManager::GetMoreTournamentInfoPopup() { return GetPopup<BasicPopup>("moreTournamentInfoPopup"); }
TournamentInfoPopup& PopupManager::GetTournamentInfoPopup() { return GetPopup<TournamentInfoPopup>("tournamentInfoPopup"); }
TournamentMatchmakingInfoPopup& PopupManager::GetTournamentMatchmakingInfoPopup()
{
    return GetPopup<TournamentMatchmakingInfoPopup>("tournamentMatchmakingInfoPopup");
}
ChallengermodeConnectPopup& PopupManager::GetChallengermodeConnectPopup()
{
    return GetPopup<ChallengermodeConnectPopup>("challengermodeConnectPopup");
}
ChallengermodeAccountPopup& PopupManager::GetChallengermodeAccountPopup()
{
    return GetPopup<ChallengermodeAccountPopup>("challengermodeAccountPopup");
}

// Takes its arguments by value, because nobody awaits the task and the caller's own copies may be
// gone before the connection is made. The callback runs after the answer and gets it unchanged.
static Task<> FetchPass(std::optional<Guid> tournamentId, std::function<void(bool)> onComplete)
{
    const bool isOpen = co_await GameManager::GetTournamentManager().ConnectChallengermodeAccount(false, tournamentId);
    onComplete(isOpen);
}

// The callback hears false when the player declines, and the result of the connection when the
// player accepts. The method itself returns as soon as the offer is made.
void PopupManager::ShowAccountConnectionPopup(std::function<void(bool)> onComplete, const std::optional<Guid>& tournamentId)
{
    // Calling an empty std::function throws, so a missing callback becomes one that does nothing,
    // and the code below need not ask.
    if (!onComplete) onComplete = [](bool) {};
    // Both lambdas copy what they use, tournamentId included, which is a reference here and may
    // not outlive this call.
    GetChallengermodeConnectPopup().Offer([=] { FetchPass(tournamentId, onComplete); }, [=] { onComplete(false); });
}
