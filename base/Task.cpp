/*
 * Runs a coroutine from wait to wait and tells those who wait for it how it ended. Start and the
 * alarms that still count lead to Continue, which resumes the coroutine; the first Set, Fail or
 * Stop ends the state. Await and End share the mutex, so a waiter is either told or finds the task
 * done.
 */
#include "base/Task.h"

#include "base/Clock.h"
#include "base/Journal.h"
#include "base/ThrowPlace.h"

TaskState::TaskState() = default;

TaskState::~TaskState()
{
    if (status != Status::Failed || isTaken) return;
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        Journal::Write(Journal::Kind::Error, Format("A task failed and nobody waited for it: {0}", exception),
                       ThrowPlace(exception));
    } catch (...) {
        Journal::Error("A task failed and nobody waited for it");
    }
}

bool TaskState::IsDone() const { return status.load(std::memory_order_acquire) != Status::Running; }

void TaskState::Stop()
{
    if (IsDone()) return;
    // A coroutine must not be destroyed while it runs; Continue calls Stop again once it is
    // suspended.
    if (runs > 0) {
        isStopping = true;
        return;
    }
    const TaskHold keep(this);
    Leave();
    // Cleared first, so that a Stop called by a dying local does not destroy the frame again.
    if (const auto frame = std::exchange(coroutine, nullptr)) frame.destroy();
    End(Status::Stopped, false, [] {});
}

void TaskState::Fail(std::exception_ptr exception)
{
    Status how = Status::Failed;
    try {
        std::rethrow_exception(exception);
    } catch (const Cancelled&) {
        how = Status::Stopped;
    } catch (...) { // whatever it is, it is for those who wait
    }
    End(how, true, [&] {
        error = std::move(exception);
        isTaken = !waiters.empty(); // who has been stopped while waiting wants to hear of no failure
    });
}

bool TaskState::Await(Alarm alarm)
{
    const std::lock_guard lock(mutex);
    if (IsDone()) return false;
    waiters.push_back(std::move(alarm));
    return true;
}

void TaskState::Check()
{
    if (status == Status::Stopped) throw Cancelled();
    if (status != Status::Failed) return;
    isTaken = true;
    std::rethrow_exception(error);
}

void TaskState::Tell(std::vector<Alarm>& told, bool atOnce)
{
    for (Alarm& alarm : told)
        if (atOnce && alarm.IsOfThisThread())
            alarm.Ring();
        else
            std::move(alarm).RingLater();
}

void TaskState::Start(std::coroutine_handle<> frame, Owner* owner, bool whileOn)
{
    coroutine = frame;
    loop = Loop::CurrentShared();
    ++runs; // the owner may be gone already; then it ends at its first wait
    if (owner) BelongTo(*owner, whileOn);
    --runs;
    Continue();
}

void TaskState::Continue()
{
    const TaskHold keep(this);
    // An alarm made when this was 1 finds 2 once something has woken the coroutine, and then does
    // nothing.
    ++waits;
    ++runs;
    coroutine.resume();
    --runs;
    if (isStopping) Stop();
}

Task<> Wait(TimeSpan real)
{
    const Promise<> end;
    // If the loop drops this closure, the last copy of the promise goes with it and the wait ends
    // as stopped.
    Loop::Current().PostAt(Clock::Seconds() + real.TotalSeconds(), [end] { end.Set(); });
    return end.GetTask();
}
