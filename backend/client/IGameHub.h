#pragma once

#include "backend/records/Operations.h"
#include "base/Task.h"

/// An envelope that is on its way.
template<class T> using PendingResponse = Task<ServerResponse<T>>;
template<class T> using PendingResponseList = Task<ServerResponseList<T>>;

/// What a client can ask of the hub: a function for each of its rows in Operations.h.
class IGameHub {
public:
    virtual ~IGameHub() = default;

#define ROW(NAME, ARGUMENT, RESULT) virtual Task<RESULT> NAME(ARGUMENT) = 0;
    HUB_OPERATIONS(ROW)
#undef ROW
};
