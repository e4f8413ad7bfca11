/*
 * Puts the initial score and rank on a view at the start and adds buttons that animate it.
 * AnimateCountUp passes the initial values along with the targets, so each press counts from the
 * same beginning, whatever an earlier press left on the view.
 */
#include "client/diagnostics/harnesses/weekly/TopScoreAndRankAnimationDebugController.h"

#include "client/competitive/weekly/TopScoreAndRankController.h"
#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/diagnostics/harnesses/Samples.h"

void TopScoreAndRankAnimationDebugController::OnStarted()
{
    const AvatarState avatar = Samples::Avatar();
    TopScoreAndRankController::SetTopScoreAndRank(*instanceToAnimate, initialScore, initialRank, &avatar, true,
                                                  PromotionState::None, false);
    PanelButton::Add(object, "Count up", [this] { AnimateCountUp(); });
    PanelButton::Add(object, "Reveal score", [this] { AnimateReveal(); });
    PanelButton::Add(object, "Abort score", [this] { AbortAnimation(); });
}

void TopScoreAndRankAnimationDebugController::AnimateCountUp()
{
    instanceToAnimate->AnimateCountUp(initialScore, targetScore, initialRank, targetRank, promotionState);
}
