/*
 * Animates a player's score and rank, and marks the promotion state by tint and signs. A view runs
 * one animation at a time: AnimateCountUp and AnimateReveal both begin with AbortAnimations, which
 * also forgets a count that is still waiting. A count asked for while the view is off is stored
 * and started by OnEnabled.
 */
#include "client/competitive/weekly/TopScoreAndRankView.h"

#include "client/competitive/weekly/TopScoreAndRankController.h"
#include "client/ui/text/LocalizationUtils.h"
#include "stage/motion/Sequence.h"

namespace {

Tween CountOn(Label& label, int32_t from, int32_t to, Ease ease)
{
    const auto write = [&label](float value) { label.SetText(LocalizationUtils::FormatNumber(value)); };
    return Animate(label, static_cast<float>(from), static_cast<float>(to), 1.5f, write, std::move(ease));
}

// Shrinks to 0.9 in 0.1 s and springs back in 0.8 s, so each bounce takes 0.9 s.
void AppendBounce(Sequence& sequence, Object& area)
{
    sequence.Append(ScaleTo(area, 0.9f, 0.1f)).Append(ScaleTo(area, 1, 0.8f, Ease::OutElastic));
}

} // namespace

void TopScoreAndRankView::SetPromotionState(PromotionState state)
{
    rankBackground->SetTint(TopScoreAndRankController::GetRankColor(state));
    risingSign->SetActive(state == PromotionState::Promote);
    fallingSign->SetActive(state == PromotionState::Demote);
}

void TopScoreAndRankView::AnimateCountUp(int32_t initialScore, int32_t targetScore, int32_t initialRank, int32_t targetRank,
                                         PromotionState target)
{
    AbortAnimations();
    replayButton->SetActive(false);
    if (!IsOn()) {
        // Everything is captured by value, since the call may happen long after the caller has
        // returned.
        waitingCountUp = [=, this] { AnimateCountUp(initialScore, targetScore, initialRank, targetRank, target); };
        return;
    }
    // From 12 to 8 it counts down from 12. From 5 to 9 it starts at 9, so there is nothing to
    // count. From −1 to 40 it also starts at 40, but a dash stands there until the call below
    // writes the rank.
    const int32_t startRank = std::max(initialRank, targetRank);
    rankText->SetText(initialRank == -1 ? "-" : LocalizationUtils::FormatNumber(startRank));
    topScoreText->SetText(LocalizationUtils::FormatNumber(initialScore));

    Sequence sequence(*this);
    if (initialScore != targetScore) sequence.Append(CountOn(*topScoreText, initialScore, targetScore, Ease::OutQuad));
    AppendBounce(sequence, topScoreClickArea->object);
    if (startRank != targetRank) sequence.Append(CountOn(*rankText, startRank, targetRank, Ease::OutSine));
    sequence.Call([=, this] {
        SetPromotionState(target);
        rankText->SetText(LocalizationUtils::FormatNumber(targetRank));
    });
    AppendBounce(sequence, rankClickArea->object);
    animationSequence = sequence;
}

Tween TopScoreAndRankView::AnimateReveal()
{
    AbortAnimations();
    Sequence sequence(*this);
    // Each area waits 0.3 s and grows for 0.2 s, so the whole takes one second.
    for (Object* const area : {&topScoreClickArea->object, &rankClickArea->object}) {
        area->SetScale(0);
        sequence.Pause(0.3f).Append(ScaleTo(*area, 1, 0.2f, Ease::OutBack));
    }
    return animationSequence = sequence;
}

void TopScoreAndRankView::AbortAnimations()
{
    waitingCountUp = nullptr;
    std::exchange(animationSequence, {}).Stop();
    // A stopped animation may leave an area at scale 0 or 0.9, so both are put back to full size.
    for (const Ref<UIButtonBase>& area : {topScoreClickArea, rankClickArea})
        if (area) area->object.SetScale(1);
}

void TopScoreAndRankView::OnEnabled()
{
    // The member is emptied before the call, because AnimateCountUp resets it and would otherwise
    // destroy the function that is running.
    if (const std::function<void()> countUp = std::exchange(waitingCountUp, nullptr)) countUp();
}
