#pragma once

#include "backend/records/Enumerations.h"
#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/kit/Validation.h"
#include "client/ui/widgets/AvatarView.h"
#include "stage/canvas/text/Label.h"

/// The player's face and best score of a week, and beside them the rank. It stands in the weekly popup and under the result of an
/// attempt; TopScoreAndRankController fills it.
class TopScoreAndRankView final : public Kind<TopScoreAndRankView>, public IValidatable {
public:
    Ref<AvatarView> avatarView;
    Ref<Label> topScoreHeader, topScoreText, rankHeader, rankText;
    Ref<Object> replayButton; // only a sign: the click is that of its area
    Ref<Image> rankBackground;
    Ref<Object> risingSign, fallingSign;
    Ref<UIButtonBase> topScoreClickArea, rankClickArea;
    FIELDS_OF(TopScoreAndRankView, avatarView, topScoreHeader, topScoreText, rankHeader, rankText, replayButton, rankBackground,
              risingSign, fallingSign, topScoreClickArea, rankClickArea)

    Box& rectTransform() const { return *object.Get<Box>(); }
    void SetActive(bool active) { object.SetActive(active); }
    Signal& OnScoreClickedSignal() { return topScoreClickArea->OnClickedSignal; }
    Signal& OnRankClickedSignal() { return rankClickArea->OnClickedSignal; }

    /// By a colour and by an arrow.
    void SetPromotionState(PromotionState state);

    /// A rank of −1 is none. One that got worse is shown without counting. While it is hidden, this waits.
    void AnimateCountUp(int32_t initialScore, int32_t targetScore, int32_t initialRank, int32_t targetRank,
                        PromotionState target);
    /// Score and rank are gone at once, and spring up one after the other. It may become a part of a longer sequence.
    Tween AnimateReveal();
    void AbortAnimations();

    bool Validate(ValidationTracker& tracker) override { return ::Validate::AllPublicVariablesNotNull(*this, tracker); }
    void OnEnabled() override;
    void OnDisabled() override { AbortAnimations(); }

private:
    std::function<void()> waitingCountUp;
    Tween animationSequence;
};
