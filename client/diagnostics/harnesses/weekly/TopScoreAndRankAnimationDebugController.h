#pragma once

#include "backend/records/Enumerations.h"
#include "client/competitive/weekly/TopScoreAndRankView.h"

/// Lets a score and a rank count up, or spring up, as often as one likes.
class TopScoreAndRankAnimationDebugController final : public Kind<TopScoreAndRankAnimationDebugController> {
public:
    Ref<TopScoreAndRankView> instanceToAnimate;
    int32_t initialScore = 0, targetScore = 0, initialRank = 0, targetRank = 0;
    PromotionState promotionState{};
    FIELDS_OF(TopScoreAndRankAnimationDebugController, instanceToAnimate, initialScore, targetScore, initialRank, targetRank,
              promotionState)

    void AnimateCountUp();
    void AnimateReveal() { instanceToAnimate->AnimateReveal(); }
    void AbortAnimation() { instanceToAnimate->AbortAnimations(); }

    void OnStarted() override;
};
