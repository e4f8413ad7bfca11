/*
 * Joins two descriptions of the same players: the server's participators, found by account id, and
 * the seats in the match's own summary. The helpers for seats accept a missing player or missing
 * data and answer with a neutral value. Two more functions count and word what a matchmaking
 * search still lacks.
 */
#include "client/multiplayer/matches/rows/Participants.h"

#include "client/ui/text/Localization.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/players/PlayerDataUtils.h"

// The pointer leads into the vector that was passed, so it is good only while that vector lives
// and is not changed.
const ParticipatorViewModel* GetParticipatorFromUserId(const std::optional<std::vector<ParticipatorViewModel>>& participants,
                                                       const std::optional<Guid>& userId)
{
    if (!participants || !userId) return nullptr;
    const auto found = std::ranges::find(*participants, *userId, &ParticipatorViewModel::UserId);
    return found == participants->end() ? nullptr : &*found;
}

PlayerInvitationState InvitationStateOf(const GameSummaryViewModel& summary, const GamePlayerSummary* player)
{
    const ParticipatorViewModel* const account =
        player ? GetParticipatorFromUserId(summary.Participators, player->QuennoriaId) : nullptr;
    return account ? account->InvitationState : PlayerInvitationState::Unknown;
}

// Either source is enough: the server's resignation or the summary's death. A null player is not
// out.
bool IsOut(const GameSummaryViewModel& summary, const GamePlayerSummary* player)
{
    return InvitationStateOf(summary, player) == PlayerInvitationState::Resigned || (player && player->IsDead);
}

PlayerData SeatOf(const GameSummaryViewModel& summary, const GameStateSummary& state, const GamePlayerSummary& player)
{
    // A constant with a lasting address lets the choice below yield a reference, so the
    // participators are not copied for it.
    static const std::vector<ParticipatorViewModel> NOBODY;
    return PlayerDataUtils::GetPlayerData(player, summary.Participators ? *summary.Participators : NOBODY, state.GameType);
}

std::string NameOf(const GameSummaryViewModel& summary, const GameStateSummary& state, const GamePlayerSummary* player)
{
    return player ? PlayerDataExtensions::GetPresentableName(SeatOf(summary, state, *player)) : "";
}

std::optional<GameStateSummary> DecodedStateOf(const GameSummaryViewModel& summary, int32_t* version)
{
    if (!summary.GameSummaryData) return std::nullopt;
    return SerializationHelpers::FromByteArray<GameStateSummary>(*summary.GameSummaryData, version);
}

int32_t MissingPlayersOf(const MatchmakingGameSummaryViewModel& search)
{
    const auto present = static_cast<int32_t>(search.Participators ? search.Participators->size() : 0);
    // At least one opponent is assumed, and the searcher is added: 3 opponents with 2 present
    // leave 3 + 1 - 2 = 2. A surplus gives 0.
    return std::max(std::max<int32_t>(search.OpponentCount, 1) + 1 - present, 0);
}

std::string DescribeSearch(const MatchmakingGameSummaryViewModel& search)
{
    const int32_t missing = MissingPlayersOf(search);
    return Localization::Get("matchmakinggameinfo.waitingforplayers", missing,
                             Localization::Get(missing < 2 ? "misc.player" : "misc.players"));
}
