#pragma once

#include "base/DateTime.h"
#include "base/Loop.h"
#include "base/Owner.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <optional>
#include <type_traits>
#include <variant>

/// Results that come later. A function that returns a Task may wait with co_await. It runs at once, up to its first real wait; the
/// Task can then be forgotten, kept, stopped, and awaited from as many places as one likes.
///
///     Task<Picture> LoadPicture(std::string address)
///     {
///         const std::string bytes = co_await Download(address);
///         Task<Picture> decoding = OnWorker([bytes] { return Decode(bytes); });
///         co_return co_await decoding;
///     }
///
/// - A task of an Owner (a member function, or a function whose first parameter is one) ends with it, at the line where it waits:
///   tokens and guards among its locals let go. So does a task that is stopped. Who waits for it gets Cancelled.
/// - What a task throws goes to those who wait for it. If nobody ever does, the Journal gets it as an Error.
/// - A lambda with captures is never a coroutine: its captures are gone before the second half runs.
/// - Nothing that owns something is made by braces in one expression with co_await, neither a lambda with captures nor a record:
///   GCC 12 destroys it twice. AwaitedTemporariesTest looks for that; a line of its own before the co_await is the way out.
/// - Tasks belong to the thread on which they were started. From others, only a Promise may be set.
class Cancelled : public std::exception {
public:
    const char* what() const noexcept override { return "The task was stopped"; }
};

class Alarm;

/// What a task, its coroutine and those who wait for it have in common.
class TaskState : Belonging {
public:
    TaskState();
    ~TaskState() override;

    bool IsDone() const;
    void Stop();
    void Fail(std::exception_ptr exception);
    /// Remembers who waits; false when it is done meanwhile.
    bool Await(Alarm alarm);
    /// Throws what went wrong.
    void Check();

protected:
    enum class Status : uint8_t { Running, Done, Failed, Stopped };

    /// The first end counts; store keeps what came out. Those who wait go on in their order: at once if they may and live on this
    /// thread, else through their loops.
    template<class F> void End(Status how, bool atOnce, F store);
    bool IsShared() const { return holders.load(std::memory_order_acquire) > 1; }

private:
    friend Alarm;
    template<class S> friend class TaskHold;
    template<class T, class Handle, bool> friend class TaskPromise;

    static void Tell(std::vector<Alarm>& told, bool atOnce);
    void Start(std::coroutine_handle<> frame, Owner* owner, bool whileOn);
    void Continue();
    void OnOwnerGone() override { Stop(); }

    std::atomic<uint32_t> holders = 0;
    std::atomic<Status> status = Status::Running;
    bool isStopping = false; // at its next wait
    bool isTaken = false;    // somebody has heard of the failure
    uint32_t runs = 0;       // calls of Continue that have not come back
    uint32_t waits = 0;      // how often it went on; an alarm for an earlier wait is void
    std::coroutine_handle<> coroutine;
    std::shared_ptr<Loop> loop;
    std::exception_ptr error;
    std::mutex mutex; // for the end and the waiters
    std::vector<Alarm> waiters;
};

/// Keeps a state alive.
template<class S> class TaskHold {
public:
    TaskHold() = default;
    explicit TaskHold(S* state) : state(state)
    {
        if (state) state->holders.fetch_add(1, std::memory_order_relaxed);
    }
    TaskHold(const TaskHold& other) : TaskHold(other.state) {}
    TaskHold(TaskHold&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
    TaskHold& operator=(TaskHold other) noexcept
    {
        std::swap(state, other.state);
        return *this;
    }
    ~TaskHold()
    {
        if (state && state->holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete state;
    }
    S* operator->() const { return state; }
    explicit operator bool() const { return state; }

private:
    S* state = nullptr;
};

/// Wakes a waiting coroutine, unless it has been stopped or woken before. Whoever writes a new thing to wait for makes one in its
/// await_suspend and rings it when the time has come.
class Alarm {
public:
    template<class P> explicit Alarm(std::coroutine_handle<P> waiting) : state(&waiting.promise().GetState()), wait(state->waits)
    {}

    /// Goes on with it here and now, on the thread on which it lives.
    void Ring() const
    {
        if (!state->IsDone() && state->waits == wait) state->Continue();
    }
    /// Goes on with it when its thread runs its loop; from every thread, which keeps nothing of it.
    void RingLater() &&
    {
        const std::shared_ptr<Loop> loop = state->loop;
        loop->Post([alarm = std::move(*this)] { alarm.Ring(); });
    }
    bool IsOfThisThread() const { return state->loop == Loop::CurrentShared(); }

private:
    TaskHold<TaskState> state;
    uint32_t wait;
};

template<class F> void TaskState::End(Status how, bool atOnce, F store)
{
    std::vector<Alarm> told;
    {
        const std::lock_guard lock(mutex);
        if (IsDone()) return;
        store();
        status.store(how, std::memory_order_release);
        told.swap(waiters);
    }
    Tell(told, atOnce);
}

template<class T> using ResultOrNothing = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

template<class T> class ResultState : public TaskState {
public:
    template<class... V> void Set(V&&... value)
    {
        End(Status::Done, true, [&] { result.emplace(std::forward<V>(value)...); });
    }
    T Take()
    {
        Check();
        if constexpr (!std::is_void_v<T>) {
            if constexpr (std::copy_constructible<T>)
                if (IsShared()) return *result;
            return std::move(*result);
        }
    }

private:
    std::optional<ResultOrNothing<T>> result;
};

template<class T, class Handle, bool WHILE_ON = false> class TaskPromise;

template<class T = void> class Task {
public:
    using promise_type = TaskPromise<T, Task>;

    /// None: nothing to wait for.
    Task() = default;
    explicit Task(TaskHold<ResultState<T>> state) : state(std::move(state)) {}

    bool IsDone() const { return !state || state->IsDone(); }
    void Stop()
    {
        if (const auto held = state) held->Stop();
    }

    struct Awaiter {
        TaskHold<ResultState<T>> state;

        bool await_ready() const { return !state || state->IsDone(); }
        template<class P> bool await_suspend(std::coroutine_handle<P> waiting) { return state->Await(Alarm(waiting)); }
        T await_resume()
        {
            if (!state) throw Cancelled();
            return state->Take();
        }
    };
    Awaiter operator co_await() const& { return {state}; }
    Awaiter operator co_await() && { return {std::move(state)}; }

private:
    TaskHold<ResultState<T>> state;
};

/// A task that ends already when its object or component is switched off. Started while that is off, it ends at its first wait.
class Routine : public Task<> {
public:
    using promise_type = TaskPromise<void, Routine, true>;
    using Task<>::Task;
};

/// The other end of a task that is no coroutine; from every thread. Only the first Set, Fail or Stop counts. When the last copy
/// goes without any, the task is stopped.
template<class T = void> class Promise {
public:
    Task<T> GetTask() const { return Task<T>(source->state); }
    template<class... V> void Set(V&&... value) const { source->state->Set(std::forward<V>(value)...); }
    void Fail(std::exception_ptr exception) const { source->state->Fail(std::move(exception)); }

private:
    struct Source {
        TaskHold<ResultState<T>> state{new ResultState<T>};
        ~Source() { state->Stop(); }
    };
    std::shared_ptr<Source> source = std::make_shared<Source>();
};

/// By the Clock: real time, whatever speed the stage runs at.
Task<> Wait(TimeSpan real);

/// Done when all of them are.
template<class... A> Task<> Together(A... all) { (co_await std::move(all), ...); }

/// Does the work on another thread and gives its result on this one.
template<class F> auto OnWorker(F work)
{
    using Result = std::invoke_result_t<F&>;
    struct Job {
        F work;
        Promise<Result> promise;
        std::optional<ResultOrNothing<Result>> result;
        std::exception_ptr error;
    };
    const auto job = std::make_shared<Job>(Job{std::move(work), {}, {}, {}});
    Workers::Start(
        [job] {
            try {
                if constexpr (std::is_void_v<Result>) {
                    job->work();
                    job->result.emplace();
                } else
                    job->result.emplace(job->work());
            } catch (...) {
                job->error = std::current_exception();
            }
        },
        [job] {
            if (job->result)
                job->promise.Set(std::move(*job->result));
            else
                job->promise.Fail(job->error);
        });
    return job->promise.GetTask();
}

// ---- How a coroutine becomes a task.

template<class F>
concept Callable = requires
{
    &F::operator();
};

/// The owner of a coroutine is its first parameter, which is *this for a member function.
inline Owner* FindOwner() { return nullptr; }
template<class First, class... Rest> Owner* FindOwner(First& first, Rest&... rest)
{
    using F = std::remove_const_t<First>;
    if constexpr (std::derived_from<F, Owner>)
        return const_cast<F*>(&first);
    else if constexpr (Callable<F>) {
        static_assert(std::is_empty_v<F>, "A lambda with captures is never a coroutine: give it parameters.");
        return FindOwner(rest...);
    } else
        return nullptr;
}

template<class T> struct TaskResult {
    std::optional<T> result;
    template<class V = T> void return_value(V&& value) { result.emplace(std::forward<V>(value)); }
};
template<> struct TaskResult<void> {
    std::optional<std::monostate> result;
    void return_void() { result.emplace(); }
};

template<class T, class Handle, bool WHILE_ON> class TaskPromise : public TaskResult<T> {
public:
    template<class... A> explicit TaskPromise(A&... parameters) : owner(FindOwner(parameters...)) {}

    TaskState& GetState() { return *state.operator->(); }
    Handle get_return_object() { return Handle(state); }
    void unhandled_exception() { error = std::current_exception(); }

    struct First { // runs from inside the call, but under the same eyes as later
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<TaskPromise> coroutine) const
        {
            const auto state = coroutine.promise().state;
            state->Start(coroutine, coroutine.promise().owner, WHILE_ON);
        }
        void await_resume() const noexcept {}
    };
    First initial_suspend() { return {}; }

    struct Last { // the coroutine is gone before those who wait for it go on
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<TaskPromise> coroutine) const noexcept
        {
            const auto state = std::move(coroutine.promise().state);
            const std::exception_ptr error = std::move(coroutine.promise().error);
            auto result = std::move(coroutine.promise().result);
            state->coroutine = nullptr;
            state->Leave();
            coroutine.destroy();
            if (error)
                state->Fail(error);
            else
                state->Set(std::move(*result));
        }
        void await_resume() const noexcept {}
    };
    Last final_suspend() noexcept { return {}; }

private:
    TaskHold<ResultState<T>> state{new ResultState<T>};
    Owner* owner;
    std::exception_ptr error;
};
