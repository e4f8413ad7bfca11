#include "client/core/app/Classes.h"

#include "client/input/Classes.h"
#include "client/mapview/Classes.h"

#include <mutex>

void KnowClient()
{
    static std::once_flag isKnown;
    std::call_once(isKnown, [] {
        KnowLevel();
        KnowInput();
    });
}
