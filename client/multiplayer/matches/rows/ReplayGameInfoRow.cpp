/*
 * Shows an ended or ongoing match in a list row, with its winner and a star for favourites.
 * SetData keeps the view model and decodes the summary inside it for the texts and the face; Open
 * and the star's handler use the kept model later. The star changes before the server answers.
 * Until then its button is disabled, which SetData takes as the sign to leave the star as it is.
 */
#include "client/multiplayer/matches/rows/ReplayGameInfoRow.h"

#include "client/core/GameManager.h"
#include "client/input/InputManager.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/online/signin/AccountManager.h"
#include "client/session/replay/ReplaysManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/players/PlayerDataUtils.h"

namespace {

/// Null unless the match has a result. A computer player is the last one without an account.
const GamePlayerSummary* FindWinner(const GameSummaryViewModel& summary, const GameStateSummary& state)
{
    if (!summary.Result || !summary.Result->PlayerRankings || summary.Result->PlayerRankings->empty()) return nullptr;
    // The lowest Rank is the winner's; on a tie the first entry in the list counts.
    const PlayerRankingViewModel& first =
        *std::ranges::min_element(*summary.Result->PlayerRankings, {}, &PlayerRankingViewModel::Rank);
    const GamePlayerSummary* winner = nullptr;
    for (const GamePlayerSummary& player : state.PlayerSummaries) {
        // A missing id counts as the empty one on both sides, so a winner without an account
        // matches each seat without one.
        if (player.QuennoriaId.value_or(Guid()) != first.QuennoriaUserId.value_or(Guid())) continue;
        // Among those, the tribe tells which one it was.
        const auto hasTribe = [&](const GamePlayerSummary& one) {
            return static_cast<uint8_t>(one.TribeType) == first.TribeType;
        };
        // A later match replaces the held one until the tribe fits. With matching seats of tribes
        // 4, 7 and 5 and a winning tribe of 7, the second stays. If no tribe fits, the last match
        // is returned.
        if (!winner || hasTribe(player) || !hasTribe(*winner)) winner = &player;
    }
    return winner;
}

std::string DescribeReplay(const GameSummaryViewModel& summary, const GameStateSummary& state)
{
    const std::string day = summary.DateEnded ? LocalizationUtils::GetDayString(*summary.DateEnded) : "";
    // A date of ending is enough, whatever State says. The state alone is enough, too, but then
    // the day in the sentence is empty.
    const bool hasEnded = summary.DateEnded || summary.State == GameSessionState::Ended;
    const std::string when = hasEnded ? Localization::Get("replay.ended", day) : Localization::Get("replay.ongoing");
    const GamePlayerSummary* const winner = FindWinner(summary, state);
    if (!winner) return when;
    const PlayerData data = PlayerDataUtils::GetPlayerData(
        *winner, summary.Participators.value_or(std::vector<ParticipatorViewModel>()), state.GameType);
    return when + '\n' + Localization::Get("replay.winner", PlayerDataExtensions::GetPresentableName(data));
}

} // namespace

void ReplayGameInfoRow::OnCreated()
{
    MatchRow::OnCreated();
    favoriteButton->OnClickedSignal.Add(*this, [this] { OnFavoriteButtonClickedAsync(); });
}

void ReplayGameInfoRow::SetData(const GameSummaryViewModel& summary, bool isFavorite)
{
    summaryViewModel = summary;
    favorite = isFavorite;
    if (favoriteButton->ButtonEnabled()) ShowStar(favorite); // else the player's wish is on its way
    labelIcon->SetActive(summary.GameContext && summary.GameContext->ExternalMatchId);
    const std::optional<GameStateSummary> state =
        summary.GameSummaryData ? SerializationHelpers::FromByteArray<GameStateSummary>(*summary.GameSummaryData) : std::nullopt;
    // Absent data and data that yields no state end here alike, as everything below reads the
    // state.
    if (!state) {
        SetTexts(Localization::Get("gameinfo.nodata.title"), Localization::Get("gameinfo.nodata"));
        return LoadFaceIcon();
    }
    SetTexts(PlainName(state->GameName), DescribeReplay(summary, *state));
    const auto own =
        std::ranges::find(state->PlayerSummaries, AccountManager::PlayerAccountId(), &GamePlayerSummary::QuennoriaId);
    own == state->PlayerSummaries.end() ? LoadFaceIcon() : LoadFaceIcon(own->TribeType, own->SkinType);
}

void ReplayGameInfoRow::Open()
{
    GameInfoPopup& popup = PopupManager::GetGameInfoPopup();
    popup.SetData(summaryViewModel, true);
    popup.Show(InputManager::GetInputPosition());
}

Task<> ReplayGameInfoRow::OnFavoriteButtonClickedAsync()
{
    // The member favorite keeps its old value until the server agrees, so that the second ShowStar
    // either confirms the new star or puts the old one back.
    const bool wanted = !favorite;
    favoriteButton->SetButtonEnabled(false);
    ShowStar(wanted);
    const std::optional<ErrorCode> error =
        co_await GameManager::GetReplaysManager().SetCachedFavoriteReplay(summaryViewModel, wanted);
    favoriteButton->SetButtonEnabled(true);
    if (!error) favorite = wanted;
    ShowStar(favorite);
    if (error) co_return NetworkUtils::ShowLoaderError(*error, 2);
    // The function is copied out before the call, because dropping the row would destroy the
    // member while it runs.
    if (const std::function<void()> tell = OnFavoritedAction) tell(); // the list may drop this row
}
