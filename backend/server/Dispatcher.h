#pragma once

#include "backend/server/Call.h"

namespace Server {

class Line;

/// A call with what it is to do.
struct Job {
    Call call;
    Guid subject;                          // the match or lobby; jobs about the same one run in their order
    std::function<std::string(Call&)> run; // gives the answer's JSON
    JsonNames names = JsonNames::Declared;
    bool isUpload = false;
    double processorSeconds = 0; // that it has taken so far, on whatever thread
    /// Gets the envelope; none where the call is to end with an error.
    std::function<void(const Job&, std::optional<std::string>)> answer;
};

/// Thrown by a handler that wants no envelope but an error of the hub.
struct CallError {};

/// Runs every job as one transaction: commit, then the answer, then the pushes.
class Dispatcher {
public:
    Dispatcher(Service& service, Line& line) : service(service), line(line) {}

    void Start(const std::shared_ptr<Job>& job);
    /// Something of the server's own. It is left out while its subject is busy, and for a while after it has failed.
    void DoChore(const Guid& subject, std::function<void(Call&)> chore);

    static std::string Refusal(ErrorCode code, const std::string& sentence, JsonNames names);

private:
    void Attempt(const std::shared_ptr<Job>& job);
    void Postpone(const std::shared_ptr<Job>& job, Call::Postponed& postponed);

    Service& service;
    Line& line;
    std::map<Guid, std::vector<std::shared_ptr<Job>>> busy; // and who waits for each
    std::map<Guid, double> nextTry;                         // of chores
};

} // namespace Server
