/*
 * Finds, in one pass over a match summary, the local player's seat and the seat whose turn it is.
 */
#include "client/online/lists/GameSummaryUtils.h"

#include "client/online/signin/AccountManager.h"
#include "logic/model/GameStateSummary.h"

// Compares by Id when both are there; if just one is null, the pointers differ and the answer is
// no.
bool PlayerSummaries::IsLocalPlayerCurrent() const { return Local && Current ? Local->Id == Current->Id : Local == Current; }

PlayerSummaries GameSummaryUtils::GetPlayerSummaries(const GameStateSummary& summary)
{
    const Guid account = AccountManager::PlayerAccountId(); // computer players have the empty one
    PlayerSummaries found;
    for (const GamePlayerSummary& player : summary.PlayerSummaries) {
        if (player.TribeType == TribeData::Type::Nature) continue;
        if (!account.IsEmpty() && player.QuennoriaId == account) found.Local = &player;
        if (player.Id == summary.CurrentPlayer) found.Current = &player;
    }
    return found;
}
