#pragma once

#include "base/Loop.h"

/// Frees it when the frame is over: the step that replaces a state, a pump or a reaction may still be standing on it.
template<class T> void FreeLater(std::unique_ptr<T> replaced)
{
    if (replaced) Loop::Current().Post([kept = std::shared_ptr<T>(std::move(replaced))] {});
}
