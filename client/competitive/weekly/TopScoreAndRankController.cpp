/*
 * Writes the score, rank, avatar and promotion state into a view that it does not keep, and
 * explains the player's rank in a dialog. The three filling functions differ only in what they
 * hand to PopulateViewInternal, which sets all these parts anew, so a view can be filled again
 * without leftovers. A click on the rank leads to ShowRankInfoPopup, which reads the model at that
 * moment and not the values that the view was filled with.
 */
#include "client/competitive/weekly/TopScoreAndRankController.h"

#include "client/competitive/weekly/TopScoreAndRankView.h"
#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "client/core/GameManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/text/LocalizationUtils.h"

#include <cmath>

namespace TopScoreAndRankController {

Color GetRankColor(PromotionState state)
{
    if (state == PromotionState::Promote) return ColorConstants::green;
    return state == PromotionState::Demote ? ColorConstants::yellow : ColorConstants::darkGray;
}

static void PopulateViewInternal(TopScoreAndRankView& view, std::string score, std::string rank, const AvatarState* avatar,
                                 PromotionState state, bool clickableRank, bool showReplayButton)
{
    view.topScoreHeader->SetText(Localization::Get("weeklychallenge.yourbest"));
    view.rankHeader->SetText(Localization::Get("weeklychallenge.rank"));
    view.topScoreText->SetText(std::move(score));
    view.rankText->SetText(std::move(rank));
    view.replayButton->SetActive(showReplayButton);
    view.SetPromotionState(state);
    view.avatarView->object.SetActive(avatar);
    view.avatarView->SetState(avatar);
    // Cleared first, because a view may be filled many times and each Add would otherwise open one
    // more popup per click.
    view.OnRankClickedSignal().Clear();
    if (clickableRank) view.OnRankClickedSignal().Add(view, std::function(ShowRankInfoPopup));
}

void SetupEmpty(TopScoreAndRankView& view)
{
    PopulateViewInternal(view, "", "", AccountManager::GetAvatarState(), PromotionState::None, false, false);
    // The other two filling functions leave the listeners of the score alone; only here are they
    // removed.
    view.OnScoreClickedSignal().Clear();
}

void SetNoScore(TopScoreAndRankView& view, const AvatarState* avatar, bool clickableRank)
{
    PopulateViewInternal(view, "-", "-", avatar, PromotionState::None, clickableRank, false);
}

// An invalid entry keeps its score and its replay sign; only the rank gives way to a word.
void SetTopScoreAndRank(TopScoreAndRankView& view, int32_t score, int32_t rank, const AvatarState* avatar, bool isValidEntry,
                        PromotionState state, bool clickableRank)
{
    PopulateViewInternal(view, LocalizationUtils::FormatNumber(score),
                         isValidEntry ? LocalizationUtils::FormatNumber(rank) : Localization::Get("weeklychallenge.invalid"),
                         avatar, state, clickableRank, true);
}

// Under the default rounding mode 0.125 becomes 12.5 and then 12, while 0.375 becomes 37.5 and
// then 38.
std::string FloatAsPercent(float fraction) { return LocalizationUtils::FormatPercent(std::lrint(fraction * 100)); }

void ShowRankInfoPopup()
{
    WeeklyChallengeModel& model = GameManager::GetWeeklyChallengeModel();
    const auto& leagues = model.GetStartupData().leagues;
    WeeklyChallengeModel::Week week;
    // An outdated copy is good enough here; only a missing week or missing leagues end it.
    if (model.TryGetCachedDataCurrentWeek(week) == WeeklyChallengeModel::CacheStatus::NoCache || !week || !leagues) return;
    // Searched from the back, so the last one would win if two leagues had the same id.
    const auto league = std::ranges::find(leagues->rbegin(), leagues->rend(), week->LeagueId, &LeagueViewModel::Id);
    if (league == leagues->rend()) return;

    const bool falls = week->PromotionState == PromotionState::Demote;
    // The order decides: a falling player reads "demote" even in a league with a promotion rate of
    // 0, and in such a league nobody else reads "promote" or "stay".
    const char* const fate = falls                                             ? "demote"
                             : league->PromotionRate == 0                      ? "highest"
                             : week->PromotionState == PromotionState::Promote ? "promote"
                                                                               : "stay";
    const std::string share = FloatAsPercent(falls ? league->DemotionRate : league->PromotionRate);
    Dialogs::Tell(Localization::Get(Format("weeklychallenge.promotion.{0}.title", fate)),
                  Localization::Get(Format("weeklychallenge.promotion.{0}.text", fate), share));
}

} // namespace TopScoreAndRankController
