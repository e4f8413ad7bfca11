/*
 * Holds all tweens in one list and moves them once a frame. StepAll leads to GoTo, which begins
 * the tween, turns its passes, shows the value and arrives at the end. Parts are skipped here
 * because their sequence calls GoTo itself.
 */
#include "stage/motion/TweenState.h"

#include "base/Journal.h"
#include "stage/core/Frame.h"

void TweenState::Start(std::shared_ptr<TweenState> state, Owner& target)
{
    state->target = &target;
    state->born = Frame::Number();
    all.push_back(state);
    state->BelongTo(target);
}

void TweenState::StepAll()
{
    // The count is fixed beforehand, so tweens that callbacks add wait for the next step.
    for (size_t i = 0, count = all.size(); i < count; ++i) {
        const auto state = all[i];
        if (state->isOver || state->isPart || (state->born == Frame::Number() && state->WholeLength() > 0)) continue;
        const float step = state->isUnscaled ? Frame::UnscaledStep() : Frame::Step();
        Journal::Guard([&] { state->GoTo(state->time + step); });
    }
    if (std::exchange(areSomeOver, false)) std::erase_if(all, [](const auto& state) { return state->isOver; });
}

void TweenState::GoTo(double to)
{
    if (isOver) return;
    time = to;
    double at = to - delay;
    if (at < 0 && !hasBegun) return;
    if (!std::exchange(hasBegun, true)) Begin();

    const bool hasArrived = to >= WholeLength() - Frame::SAME;
    int now = length > 0 ? static_cast<int>(std::max(0.0, at) / length) : 0;
    if (hasArrived) now = std::max(1, times) - 1;
    at = hasArrived ? length : std::clamp(at - now * length, 0.0, length);
    // With length 2 and three times, time 4.5 is pass 2 at 0.5, after two turns. A long leap makes
    // at most 100 turns.
    for (pass = std::clamp(pass, now - 100, now); pass < now; ++pass) Turn(IsBackwards());
    Show(IsBackwards() ? length - at : at);
    if (!hasArrived)
        isAtEnd = false;
    else if (!std::exchange(isAtEnd, true))
        Arrive();
}

void TweenState::Arrive()
{
    if (!isPart) {
        Leave();
        isOver = areSomeOver = true;
        StopParts();
    }
    const auto told = std::exchange(end, std::nullopt);
    // A part keeps its call, since a repeated sequence arrives there again.
    const auto call = isPart ? then : std::exchange(then, nullptr);
    if (call) Journal::Guard(call);
    if (told) told->Set();
}

void TweenState::Rewind()
{
    isAtEnd = false;
    pass = 0;
    time = 0;
    if (hasBegun && !isOver) Show(0);
}

void TweenState::Stop()
{
    if (isOver) return;
    Leave();
    isOver = areSomeOver = true;
    StopParts();
    then = nullptr;
    end.reset(); // who waits hears that it was stopped
}

void TweenState::Finish()
{
    // An endless tween has no end to jump to.
    if (WholeLength() < std::numeric_limits<double>::infinity())
        GoTo(WholeLength());
    else
        Stop();
}

Task<> TweenState::Wait()
{
    if (!IsRunning()) {
        const Promise<> over;
        if (isAtEnd) over.Set();
        return over.GetTask();
    }
    if (!end) end.emplace();
    return end->GetTask();
}
