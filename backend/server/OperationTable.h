#pragma once

#include "backend/server/Dispatcher.h"

namespace Server {

/// An operation as the line finds it. No handler is reached in any other way.
struct Operation {
    bool needsToken = true;
    bool readsToken = true;
    bool isUpload = false; // may be larger than other requests
    bool hasArgument = true;
    bool givesAllMatches = false; // with their states
    /// Reads the argument, which is null where there is none, and tells the job what to do. Throws a JsonError.
    std::function<void(Job&, const ParsedJson* argument)> prepare;
};

/// Null when there is none.
const Operation* FindHubOperation(std::string_view name);
const Operation* FindHttpOperation(HttpVerb verb, std::string_view path);

} // namespace Server
