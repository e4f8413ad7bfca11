#pragma once

#include "base/Loop.h"

#include <utility>

/// A callback that runs exactly once, however the thing ends: when it is called, or else from the loop of its thread when nobody
/// holds a copy any more. Whoever must not wait for ever hands one over.
class Completion {
public:
    Completion() = default;
    explicit Completion(std::function<void()> run) : call(std::make_shared<Call>(std::move(run))) {}

    void operator()() const
    {
        if (!call) return;
        if (const auto run = std::exchange(call->run, nullptr)) run();
    }

private:
    struct Call {
        std::function<void()> run;
        std::shared_ptr<Loop> home = Loop::CurrentShared();

        explicit Call(std::function<void()> run) : run(std::move(run)) {}
        ~Call()
        {
            if (run) home->Post(std::move(run));
        }
    };
    std::shared_ptr<Call> call;
};
