/*
 * Runs jobs one at a time as transactions on the store: the handler runs, the store commits, the
 * answer leaves, and then the work kept for afterwards is done. A handler with long work throws
 * Postponed; the work then goes to the Line, and the job later runs again from its beginning.
 * Meanwhile the subject has an entry in busy, where other jobs about it wait in order.
 */
#include "backend/server/Dispatcher.h"

#include "backend/server/line/sockets/Line.h"
#include "backend/server/weekly/Weeks.h"
#include "base/Clock.h"
#include "base/Log.h"

namespace Server {

void Dispatcher::Start(const std::shared_ptr<Job>& job)
{
    const auto found = busy.find(job->subject);
    if (found == busy.end()) return Attempt(job);
    // Else one connection after another could each leave a large request behind, without end.
    std::erase_if(found->second, [](const auto& other) { return other->call.connection && !other->call.connection->socket; });
    found->second.push_back(job);
}

void Dispatcher::DoChore(const Guid& subject, std::function<void(Call&)> chore)
{
    constexpr double PAUSE_AFTER_FAILURE = 10;
    if (busy.contains(subject) || Line::RealTime() < nextTry[subject]) return;
    // Set before the chore runs and erased only after its commit. A chore that fails at second 100
    // is thus not tried again before second 110.
    nextTry[subject] = Line::RealTime() + PAUSE_AFTER_FAILURE;
    const auto job = std::make_shared<Job>(Call{.service = service, .received = Clock::UtcNow()}, subject);
    job->run = [this, subject, chore = std::move(chore)](Call& call) {
        chore(call);
        call.Afterwards([this, subject] { nextTry.erase(subject); });
        return std::string();
    };
    job->answer = [](const auto&...) {};
    Attempt(job);
}

std::string Dispatcher::Refusal(ErrorCode code, const std::string& sentence, JsonNames names)
{
    return ToJson(ServerResponse<ResponseViewModel>(code, sentence, std::nullopt), names);
}

void Dispatcher::Attempt(const std::shared_ptr<Job>& job)
{
    Call& call = job->call;
    // Taken anew for each run, while received keeps the time of arrival.
    call.now = Clock::UtcNow();
    const double start = Line::ProcessorTime();
    std::optional<std::string> envelope;
    try {
        try {
            // Comes before the handler, so that its checks already find a finished week closed.
            Weeks::CloseWhatIsOver(service, call.now);
            envelope = job->run(call);
            service.store.Commit();
        } catch (...) {
            // Nothing was committed, so pushes and other work must not get out. This holds for a
            // postponed job too: its next run collects them again.
            call.afterwards.clear();
            service.store.Rollback();
            throw;
        }
    } catch (Call::Postponed& postponed) {
        job->processorSeconds += Line::ProcessorTime() - start;
        // No answer yet; the second run gives it.
        return Postpone(job, postponed);
    } catch (const CallError&) {
        envelope.reset();
    } catch (const ServerException& refusal) {
        envelope = Refusal(refusal.ErrorCode, refusal.what(), job->names);
    } catch (const std::exception& error) {
        Log::Exception(error);
        envelope = Refusal(ErrorCode::InternalServerError, "The server could not do that. Please try again.", job->names);
    }
    job->processorSeconds += Line::ProcessorTime() - start;
    job->answer(*job, std::move(envelope));
    for (const auto& work : std::exchange(call.afterwards, {})) work();
    service.store.Rollback(); // they only read
}

void Dispatcher::Postpone(const std::shared_ptr<Job>& job, Call::Postponed& postponed)
{
    // An exception in the work is kept in the future and thrown again by Call::Compute in the next
    // run, where Attempt turns it into a refusal.
    const auto task = std::make_shared<std::packaged_task<std::any()>>(std::move(postponed.work));
    job->call.computed = task->get_future();
    job->call.computedFrom = postponed.input;
    // Creates the empty entry that marks the subject as busy.
    busy[job->subject];
    const auto compute = [task, job] {
        const double start = Line::ProcessorTime();
        (*task)();
        job->processorSeconds += Line::ProcessorTime() - start;
    };
    const auto goOn = [this, job] {
        // Taken out before the job runs again, because it may be postponed once more and make a
        // new entry. Start then lines the waiting jobs up behind it in their old order.
        const auto waiting = busy.extract(job->subject);
        Attempt(job);
        for (const std::shared_ptr<Job>& next : waiting.mapped()) Start(next);
    };
    line.Compute(compute, goOn, job->isUpload);
}

} // namespace Server
