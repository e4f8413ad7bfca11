#pragma once

#include "base/Guid.h"

/// What a library wraps around the records that belong together. Our loggers write their lines without it.
template<class S> struct LogScope {
    S State;
    Guid Id = Guid::New();
};
