#pragma once

#include "base/Task.h"
#include "stage/core/Object.h"
#include "stage/motion/Ease.h"
#include "stage/motion/Path.h"

/// Values on their way. A tween starts by itself, belongs to what it moves and ends silently with it; it can be forgotten, kept,
/// awaited, or put into a Sequence:
///
///     MoveTo(object, {3, 0}, 0.5f);
///     ScaleTo(object, 1, 0.3f, Ease::OutBack).After(0.2f).Then([this] { Shine(); });
///     co_await FadeTo(*picture, 0, 1);
///     blink = FadeTo(*lamp, 0.5f, 1).Loop(Repeat::BackAndForth);
///
/// - The frame that makes a tween shows its start; the start is read when the delay is over.
/// - Stop leaves the value where it is and calls nothing; who waits for the tween gets Cancelled. Finish jumps to the end and calls
///   Then before it returns; an endless one just stops.
/// - A tween of length 0 ends with the next tweens' step.
enum class Repeat : uint8_t { Restart, BackAndForth };

class TweenState;

class Tween {
public:
    Tween() = default;

    /// Seconds before it starts.
    Tween& After(float seconds);
    /// For ever, unless the times are given.
    Tween& Loop(Repeat repeat = Repeat::Restart, int times = 0);
    Tween& Then(std::function<void()> call);
    /// Goes on at full speed whatever the stage does.
    Tween& Unscaled();

    bool IsRunning() const;
    void Stop();
    void Finish();
    Task<> Wait() const;
    Task<>::Awaiter operator co_await() const { return Wait().operator co_await(); }

protected:
    friend class Sequence;
    explicit Tween(std::shared_ptr<TweenState> state);

    std::shared_ptr<TweenState> state;
    friend Tween MakeTween(Owner&, float, Ease, std::function<std::function<void(float)>()>);
};

/// Everything that moves one target, and everything that moves at all.
void StopTweens(const Owner& target);
void FinishTweens(const Owner& target);
void StopAllTweens();
void FinishAllTweens();
bool IsMoving(const Owner& target);

// Places are those in the parent.
Tween MoveTo(Object& object, Vec2 place, float seconds, Ease ease = Ease::OutQuad);
Tween MoveBy(Object& object, Vec2 way, float seconds, Ease ease = Ease::OutQuad);
Tween ScaleTo(Object& object, Vec2 scale, float seconds, Ease ease = Ease::OutQuad);
inline Tween ScaleTo(Object& object, float scale, float seconds, Ease ease = Ease::OutQuad)
{
    return ScaleTo(object, Vec2{scale, scale}, seconds, std::move(ease));
}
Tween TurnBy(Object& object, float degrees, float seconds, Ease ease = Ease::OutQuad);
/// At an even pace, whatever the distances of the points; the path begins where the object is. It can face ahead: then its angle is
/// that of the way which lies before it.
Tween MoveAlong(Object& object, Path path, float seconds, Ease ease = Ease::OutQuad, bool facesAhead = false);

/// Begin is called when the delay is over. It reads the start and gives the function that shows a share of the way.
Tween MakeTween(Owner& target, float seconds, Ease ease, std::function<std::function<void(float share)>()> begin);

// In a template GCC 12 breaks down on Ease::OutQuad as a default, so these two say Easing.

/// Anything else: calls the setter with values between the two.
template<class T, class F> Tween Animate(Owner& owner, T from, T to, float seconds, F setter, Ease ease = Easing::OutQuad)
{
    return MakeTween(owner, seconds, std::move(ease), [=] { return [=](float share) { setter(Mix(from, to, share)); }; });
}

/// Of whatever has an alpha, or a tint with one.
template<class T> Tween FadeTo(T& target, float alpha, float seconds, Ease ease = Easing::OutQuad)
{
    return MakeTween(target, seconds, std::move(ease), [&target, alpha] {
        float from;
        if constexpr (requires { target.tint.a; })
            from = target.tint.a;
        else
            from = target.alpha;
        return [&target, from, alpha](float share) { target.SetAlpha(Mix(from, alpha, share)); };
    });
}

/// Calls the function later, by the same time that tweens go by. Stop cancels it.
Tween After(Owner& owner, float seconds, std::function<void()> call);
