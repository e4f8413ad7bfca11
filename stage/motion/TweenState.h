#pragma once

#include "stage/motion/Tween.h"

#include <limits>
#include <memory>

/// What runs behind a Tween or a Sequence. Its time counts from the moment in which it was made and includes the delay.
class TweenState : public Belonging {
public:
    /// Puts it among those that run.
    static void Start(std::shared_ptr<TweenState> state, Owner& target);
    /// The fourth step of a frame.
    static void StepAll();
    /// For those of a target, or for all of them.
    template<class F> static void ForEach(const Owner* target, F call)
    {
        for (size_t i = 0, count = all.size(); i < count; ++i)
            if (const auto state = all[i]; !state->isOver && (!target || state->target == target)) call(*state);
    }

    double delay = 0;
    double length = 0; // of one pass
    int times = 1;     // 0 is for ever
    Repeat repeat = Repeat::Restart;
    bool isUnscaled = false;
    bool isPart = false; // of a sequence, which plays it
    std::function<void()> then;

    double WholeLength() const
    {
        if (length <= 0) return delay; // nothing can be repeated in no time
        return times > 0 ? delay + length * times : std::numeric_limits<double>::infinity();
    }
    bool IsRunning() const { return !isOver && !isAtEnd; }
    bool HasBegun() const { return hasBegun; }

    /// Shows what is to be seen at a time. A sequence may go there in any order.
    void GoTo(double time);
    /// Back to the start of a part that is to be played again.
    void Rewind();
    void Stop();
    void Finish();
    Task<> Wait();

protected:
    virtual void Begin() = 0;
    /// From 0 to the length, which may be 0.
    virtual void Show(double time) = 0;
    /// One pass is over and another one begins.
    virtual void Turn(bool /*wasBackwards*/) {}
    virtual void StopParts() {}

private:
    void OnOwnerGone() override { Stop(); }
    void Arrive();
    bool IsBackwards() const { return repeat == Repeat::BackAndForth && pass % 2 == 1; }

    const Owner* target = nullptr;
    int64_t born = 0;
    double time = 0; // may run for days
    int pass = 0;
    bool hasBegun = false;
    bool isAtEnd = false;
    bool isOver = false;
    std::optional<Promise<>> end; // made when somebody waits

    static inline std::vector<std::shared_ptr<TweenState>> all; // in the order in which they were made
    static inline bool areSomeOver = false;
};
