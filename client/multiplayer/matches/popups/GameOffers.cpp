/*
 * Derives the buttons of a match popup from the state of the match, the standing of the local
 * player in it and whether it is shown as a replay.
 */
#include "client/multiplayer/matches/popups/GameOffers.h"

#include "client/core/settings/SystemManager.h"
#include "client/multiplayer/matches/rows/Participants.h"
#include "client/online/lists/GameSummaryUtils.h"
#include "client/online/lists/Participators.h"
#include "client/online/signin/AccountManager.h"
#include "logic/model/GameStateSummary.h"

GameOffers GameOffers::Of(const GameSummaryViewModel& summary, const GameStateSummary& state, bool isReplay)
{
    const GamePlayerSummary* const own = GameSummaryUtils::GetPlayerSummaries(state).Local;
    const PlayerInvitationState standing = InvitationStateOf(summary, own);
    const bool isHere = state.GameType == GameType::PassAndPlay;
    const bool isStranger = !isHere && !own && !FindParticipatorIn(summary, AccountManager::PlayerAccountId()); // came by a link
    const bool isRunning = summary.State == GameSessionState::Started, hasEnded = summary.State == GameSessionState::Ended;

    GameOffers offers{.share = isReplay && hasEnded && !SystemManager::IsSwitch(), .timer = !isReplay && !isHere};
    // An ended match, or one at this device, can be opened without a seat. A running online one
    // needs a seat, and having declined leaves its button disabled.
    if (hasEnded || isHere)
        offers.open = Opening::Offered;
    else if (isRunning && own && !isReplay)
        offers.open = standing == PlayerInvitationState::Declined ? Opening::Disabled : Opening::Offered;
    // Replays, strangers and matches that are neither running nor ended keep Hidden. Of the rest,
    // only a running online match in which the player is still taking part is resigned; the others
    // are deleted.
    if (!isReplay && !isStranger && (isRunning || hasEnded))
        offers.leave = isHere || hasEnded || IsOut(summary, own) ? Leaving::Delete : Leaving::Resign;
    return offers;
}
