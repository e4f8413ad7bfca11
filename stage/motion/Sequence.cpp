/*
 * Plays several tweens on one timeline. Each part is taken out of the common step and kept with
 * its start, and the sequence's own GoTo leads through Show to a GoTo of the parts, in times
 * counted from their starts. Parts of one pass are rewound before the next begins, unless it plays
 * backwards.
 */
#include "stage/motion/Sequence.h"

#include "stage/motion/TweenState.h"

class Sequence::State : public TweenState {
public:
    struct Part {
        double start;
        std::shared_ptr<TweenState> tween;
        double End() const { return start + tween->WholeLength(); }
    };

    Owner* owner = nullptr;
    double lastStart = 0;

    void Add(double start, std::shared_ptr<TweenState> tween)
    {
        tween->isPart = true;
        // A part that loops for ever makes the sequence endless too.
        length = std::max(length, start + tween->WholeLength());
        const auto behind =
            std::upper_bound(parts.begin(), parts.end(), start, [](double time, const Part& part) { return time < part.start; });
        parts.insert(behind, {start, std::move(tween)});
    }

protected:
    void Begin() override {}
    void Show(double time) override
    {
        if (time < shown) {
            // Backwards the latest part goes first, so that of two that move the same value the
            // earlier one has the last word.
            for (size_t i = parts.size(); i-- > 0;)
                if (parts[i].tween->HasBegun() && time < parts[i].End()) parts[i].tween->GoTo(time - parts[i].start);
            shown = time;
            return;
        }
        do { // not over the next start or end, so that everything happens in its order
            // From 1.5 to 2.5, with one part ending and another starting at 2, this stops at 2
            // first and then goes on to 2.5.
            double next = time;
            for (const Part& part : parts)
                for (const double edge : {part.start, part.End()})
                    if (edge > shown && edge < next) next = edge;
            for (size_t i = 0; i < parts.size() && parts[i].start <= next; ++i)
                if (parts[i].tween->IsRunning()) parts[i].tween->GoTo(next - parts[i].start);
            shown = next;
        } while (shown < time);
    }
    void Turn(bool wasBackwards) override
    {
        Show(wasBackwards ? 0 : length);
        if (repeat == Repeat::BackAndForth && !wasBackwards) return;
        for (size_t i = parts.size(); i-- > 0;) parts[i].tween->Rewind();
        shown = 0;
    }
    void StopParts() override
    {
        // The list is empty before the first part stops, so nothing that this sets off can disturb
        // the loop.
        for (const Part& part : std::exchange(parts, {})) part.tween->Stop();
    }

private:
    std::vector<Part> parts; // by their start
    double shown = 0;
};

Sequence::Sequence(Owner& owner) : Tween(std::make_shared<State>())
{
    GetState().owner = &owner;
    TweenState::Start(state, owner);
}

Sequence::State& Sequence::GetState() const { return static_cast<State&>(*state); }

Sequence& Sequence::Append(const Tween& part)
{
    GetState().lastStart = GetState().length;
    return Join(part);
}

Sequence& Sequence::Join(const Tween& part) { return Insert(GetState().lastStart, part); }

Sequence& Sequence::Insert(double at, const Tween& part)
{
    if (part.state) GetState().Add(at, part.state);
    return *this;
}

Sequence& Sequence::Pause(float seconds)
{
    // Only the length grows: after a part of 2 seconds and a pause of 0.3 the next Append starts
    // at 2.3, but a Join still starts at 0.
    GetState().length += seconds;
    return *this;
}

Sequence& Sequence::Call(std::function<void()> call) { return Append(::After(*GetState().owner, 0, std::move(call))); }
