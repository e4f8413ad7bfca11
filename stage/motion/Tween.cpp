/*
 * Builds the tweens that code asks for and hands out light handles to their shared states.
 * MakeTween wraps a function that reads the start and returns another that shows a share of the
 * way; the usual tweens differ only in these two. The handle's setters write straight into the
 * state, which is already registered by then.
 */
#include "stage/motion/TweenState.h"

namespace {

using Shower = std::function<void(float share)>;

class ValueTween : public TweenState {
public:
    ValueTween(Ease ease, std::function<Shower()> begin) : ease(std::move(ease)), begin(std::move(begin)) {}

protected:
    void Begin() override { show = begin(); }
    // Without a length there is nothing to divide by, so it shows the end at once.
    void Show(double time) override { show(length > 0 ? ease(static_cast<float>(time / length)) : 1); }

private:
    Ease ease;
    std::function<Shower()> begin;
    Shower show;
};

} // namespace

Tween MakeTween(Owner& target, float seconds, Ease ease, std::function<Shower()> begin)
{
    const auto state = std::make_shared<ValueTween>(std::move(ease), std::move(begin));
    state->length = std::max(0.0f, seconds);
    TweenState::Start(state, target);
    return Tween(state);
}

Tween::Tween(std::shared_ptr<TweenState> state) : state(std::move(state)) {}

Tween& Tween::After(float seconds)
{
    state->delay = std::max(0.0f, seconds);
    return *this;
}

Tween& Tween::Loop(Repeat repeat, int times)
{
    state->repeat = repeat;
    state->times = times;
    return *this;
}

Tween& Tween::Then(std::function<void()> call)
{
    state->then = std::move(call);
    return *this;
}

Tween& Tween::Unscaled()
{
    state->isUnscaled = true;
    return *this;
}

bool Tween::IsRunning() const { return state && state->IsRunning(); }

void Tween::Stop()
{
    // The copy keeps the state alive while it stops, even if something that runs meanwhile assigns
    // to this handle. Finish does the same for the sake of its callbacks.
    if (const auto held = state) held->Stop();
}

void Tween::Finish()
{
    if (const auto held = state) held->Finish();
}

Task<> Tween::Wait() const { return state ? state->Wait() : Task<>(); }

void StopTweens(const Owner& target)
{
    // A target of null, as in StopAllTweens below, matches every tween that is not over.
    TweenState::ForEach(&target, [](TweenState& state) { state.Stop(); });
}
void FinishTweens(const Owner& target)
{
    TweenState::ForEach(&target, [](TweenState& state) { state.Finish(); });
}
void StopAllTweens()
{
    TweenState::ForEach(nullptr, [](TweenState& state) { state.Stop(); });
}
void FinishAllTweens()
{
    TweenState::ForEach(nullptr, [](TweenState& state) { state.Finish(); });
}

bool IsMoving(const Owner& target)
{
    bool isMoving = false;
    TweenState::ForEach(&target, [&](const TweenState& state) { isMoving |= state.IsRunning(); });
    return isMoving;
}

// ---- The usual ones

Tween MoveTo(Object& object, Vec2 place, float seconds, Ease ease)
{
    // The outer function runs when the delay is over, so the start is where the object stands
    // then. The object is held by reference, which holds good because the tween stops when its
    // owner goes.
    return MakeTween(object, seconds, std::move(ease), [&object, place] {
        return [&object, from = object.position, place](float share) { object.SetPosition(Mix(from, place, share)); };
    });
}

Tween MoveBy(Object& object, Vec2 way, float seconds, Ease ease)
{
    return MakeTween(object, seconds, std::move(ease), [&object, way] {
        // Each share is reckoned from the kept start, not added to the last position, so shares
        // may come in any order and no rounding piles up.
        return [&object, from = object.position, way](float share) { object.SetPosition(from + way * share); };
    });
}

Tween ScaleTo(Object& object, Vec2 scale, float seconds, Ease ease)
{
    return MakeTween(object, seconds, std::move(ease), [&object, scale] {
        return [&object, from = object.scale, scale](float share) { object.SetScale(Mix(from, scale, share)); };
    });
}

Tween TurnBy(Object& object, float degrees, float seconds, Ease ease)
{
    return MakeTween(object, seconds, std::move(ease), [&object, degrees] {
        return [&object, from = object.angle, degrees](float share) { object.SetAngle(from + degrees * share); };
    });
}

Tween MoveAlong(Object& object, Path path, float seconds, Ease ease, bool facesAhead)
{
    return MakeTween(object, seconds, std::move(ease), [&object, path = std::move(path), facesAhead]() mutable {
        // The path is completed with the object's place before it is copied into the function that
        // shows it.
        path.StartAt(object.position);
        return [&object, path, facesAhead](float share) {
            constexpr float AHEAD = 0.01f; // of the whole way
            object.SetPosition(path.At(share));
            // At share 0.5 it looks from 0.5 to 0.51. Near the end it keeps to the stretch from
            // 0.99 to 1, as there is nothing ahead to look at.
            const float near = std::min(share, 1 - AHEAD);
            if (facesAhead) object.SetAngle((path.At(near + AHEAD) - path.At(near)).Angle());
        };
    });
}

Tween After(Owner& owner, float seconds, std::function<void()> call)
{
    return MakeTween(owner, seconds, Ease::Linear, [] { return [](float) {}; }).Then(std::move(call));
}
