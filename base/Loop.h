#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <vector>

/// Where a thread finds what others want it to do. The main thread runs its loop once a frame, a test by hand.
class Loop {
public:
    /// That of the calling thread.
    static Loop& Current() { return *CurrentShared(); }
    /// The same, for those who may want to post when the thread has ended: their work is then dropped.
    static const std::shared_ptr<Loop>& CurrentShared();

    /// To be done in the next Run; from every thread.
    void Post(std::function<void()> work);
    /// To be done in the first Run after the Clock shows these Seconds; from every thread.
    void PostAt(double seconds, std::function<void()> work);
    /// Does what was there when it began. On a frozen clock it waits for the workers first, so that every run of a program goes
    /// the same way. What throws is written to the Journal and disturbs nobody else.
    void Run();

private:
    friend class Workers;
    struct Work {
        double time;  // when it is due; 0 is at once
        uint64_t job; // of a worker, whose results come in the order of the jobs; 0 for everything else
        std::function<void()> run;
    };
    struct OfThread;

    void Add(Work work);
    void Close();

    std::mutex mutex;
    std::vector<Work> posted;
    std::vector<Work> waiting; // for their time, the next one last
    bool isClosed = false;
};

/// The threads that compute while the others go on. They are started when there is something to do.
class Workers {
public:
    /// Runs the work on a worker, then hands deliver to the loop of the caller.
    static void Start(std::function<void()> work, std::function<void()> deliver);
    /// Comes back when none of them has anything to do.
    static void WaitForAll();
};
