/*
 * Brings work to the thread that is to do it. Posted work lies in a loop, under its mutex, until
 * Run takes out what is due and does it unlocked. Workers::Start queues a job for a pool that
 * grows on demand; a pool thread does it, then adds the delivery to the loop of the thread that
 * called Start.
 */
#include "base/Loop.h"

#include "base/Clock.h"
#include "base/Journal.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <thread>

struct Loop::OfThread {
    std::shared_ptr<Loop> loop = std::make_shared<Loop>();

    ~OfThread() { loop->Close(); }
};

const std::shared_ptr<Loop>& Loop::CurrentShared()
{
    thread_local const OfThread current;
    return current.loop;
}

void Loop::Post(std::function<void()> work) { Add({0, 0, std::move(work)}); }

void Loop::PostAt(double seconds, std::function<void()> work) { Add({seconds, 0, std::move(work)}); }

void Loop::Add(Work work)
{
    const std::lock_guard lock(mutex);
    if (isClosed) return;
    if (work.time == 0) return posted.push_back(std::move(work));
    const auto sooner = [](const Work& other, double time) { return other.time > time; };
    // The latest lies first, so that Run can pop from the back. Among equal times the new one goes
    // in front and so runs last: adding 5 to 9, 5, 2 gives 9, new 5, old 5, 2.
    waiting.insert(std::lower_bound(waiting.begin(), waiting.end(), work.time, sooner), std::move(work));
}

void Loop::Run()
{
    if (Clock::IsFrozen()) Workers::WaitForAll();
    const double now = Clock::Seconds();
    std::vector<Work> due;
    {
        const std::lock_guard lock(mutex);
        std::swap(due, posted);
        for (; !waiting.empty() && waiting.back().time <= now; waiting.pop_back()) due.push_back(std::move(waiting.back()));
    }
    // Jobs 0, 3, 0, 2 become 0, 0, 2, 3: ordinary work keeps its order and comes before the
    // results of workers.
    std::stable_sort(due.begin(), due.end(), [](const Work& a, const Work& b) { return a.job < b.job; });
    for (Work& work : due) {
        Journal::Guard(work.run);
        work.run = nullptr; // what it holds goes now, not when all are done
    }
}

void Loop::Close()
{
    // Declared before the lock and so destroyed after it: what the work holds may post here as it
    // goes, and would wait for ever on the held mutex.
    std::vector<Work> dropped, late;
    const std::lock_guard lock(mutex);
    isClosed = true;
    std::swap(dropped, posted);
    std::swap(late, waiting);
}

namespace {

class WorkerThreads {
public:
    struct Job {
        std::function<void()> work;
        std::function<void()> end;
    };

    ~WorkerThreads()
    {
        {
            const std::lock_guard lock(mutex);
            jobs.clear();
            isClosing = true;
        }
        changed.notify_all();
        for (std::thread& thread : threads) thread.join();
    }

    uint64_t NextNumber()
    {
        const std::lock_guard lock(mutex);
        return ++lastNumber;
    }
    void Add(Job job)
    {
        {
            const std::lock_guard lock(mutex);
            jobs.push_back(std::move(job));
            // With 2 threads, 1 busy and 1 job queued, none is added; 2 busy and 1 queued make 3,
            // so a third starts if MOST allows.
            if (busy + jobs.size() > threads.size() && threads.size() < MOST) threads.emplace_back([this] { Work(); });
        }
        changed.notify_one();
    }
    void WaitForAll()
    {
        std::unique_lock lock(mutex);
        idle.wait(lock, [this] { return jobs.empty() && busy == 0; });
    }

private:
    void Work()
    {
        std::unique_lock lock(mutex);
        for (;;) {
            changed.wait(lock, [this] { return isClosing || !jobs.empty(); });
            if (jobs.empty()) return;
            {
                // It counts as busy until its end has run and its captures are gone, so WaitForAll
                // does not come back before the result is in the loop.
                Job job = std::move(jobs.front());
                jobs.pop_front();
                ++busy;
                lock.unlock();
                Journal::Guard(job.work);
                job.end();
            }
            lock.lock();
            if (--busy == 0 && jobs.empty()) idle.notify_all();
        }
    }

    const size_t MOST = std::max(2u, std::thread::hardware_concurrency());

    std::mutex mutex;
    std::condition_variable changed, idle;
    std::deque<Job> jobs;
    size_t busy = 0;
    uint64_t lastNumber = 0;
    bool isClosing = false;
    std::vector<std::thread> threads;
};

WorkerThreads& Threads()
{
    static WorkerThreads threads;
    return threads;
}

} // namespace

void Workers::Start(std::function<void()> work, std::function<void()> deliver)
{
    const uint64_t number = Threads().NextNumber();
    // The loop is looked up here, on the calling thread; on the worker it would be the worker's
    // own.
    Threads().Add({std::move(work), [home = Loop::CurrentShared(), number, deliver = std::move(deliver)]() mutable {
                       home->Add({0, number, std::move(deliver)});
                   }});
}

void Workers::WaitForAll() { Threads().WaitForAll(); }
