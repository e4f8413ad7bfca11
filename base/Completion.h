#pragma once

#include "base/Loop.h"

#include <utility>

/// A callback that runs exactly once, however the thing ends: when it is called, or else from the loop of its thread when nobody
/// holds a copy any more. Whoever must not wait for ever hands one over.
class Completion {
public:
    Completion() = default;
    /// Whoever has to know that it was never called gives a second function, which then runs in the place of the first.
    explicit Completion(std::function<void()> run, std::function<void()> ifDropped = {})
        : call(std::make_shared<Call>(std::move(run), std::move(ifDropped)))
    {}

    void operator()() const
    {
        if (!call) return;
        if (const auto run = std::exchange(call->run, nullptr)) run();
    }

private:
    struct Call {
        std::function<void()> run, ifDropped;
        std::shared_ptr<Loop> home = Loop::CurrentShared();

        Call(std::function<void()> run, std::function<void()> ifDropped) : run(std::move(run)), ifDropped(std::move(ifDropped)) {}
        ~Call()
        {
            if (run) home->Post(std::move(ifDropped ? ifDropped : run));
        }
    };
    std::shared_ptr<Call> call;
};
