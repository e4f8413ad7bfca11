#pragma once

#include "stage/motion/Tween.h"

/// Tweens that play one after the other or together. It is a tween itself: it can be delayed, repeated, awaited, stopped, and stand
/// in another sequence.
///
///     Sequence(object)
///         .Append(ScaleTo(object, 1.5f, 2, Ease::InOutSine)).Join(TurnBy(object, 100, 2, Ease::Linear))
///         .Call([this] { ShowText(); })
///         .Pause(0.3f)
///         .Append(ScaleTo(object, 1, 0.5f));
///
/// A part that is stopped, or whose target goes, leaves the rest running. Stopping the sequence stops all its parts.
class Sequence : public Tween {
public:
    explicit Sequence(Owner& owner);

    /// Behind everything that is there.
    Sequence& Append(const Tween& part);
    /// Together with the part that was appended last.
    Sequence& Join(const Tween& part);
    Sequence& Insert(double at, const Tween& part);
    Sequence& Pause(float seconds);
    Sequence& Call(std::function<void()> call);

private:
    class State;
    State& GetState() const;
};
