/*
 * Asks the dynamic linker which loaded file holds a call; the result points into the linker's
 * strings.
 */
#include "base/CodePlace.h"

#include <dlfcn.h>

CodePlace CodePlace::Of(const void* address)
{
    const char* const call = static_cast<const char*>(address) - 1; // what follows it may belong to another line
    Dl_info place{};
    if (!dladdr(call, &place) || !place.dli_fname) return {};
    const std::string_view path = place.dli_fname;
    // Without a slash, npos + 1 is 0, which keeps the whole path.
    return {path.substr(path.rfind('/') + 1), static_cast<uint64_t>(call - static_cast<const char*>(place.dli_fbase)),
            place.dli_sname};
}
