#include "base/Journal.h"

#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <thread>

namespace {

const std::thread::id MAIN_THREAD = std::this_thread::get_id();

void Print(const Journal::Entry& entry)
{
    std::fprintf(stderr, "%s: %s\n%s", EnumText(entry.kind).c_str(), entry.text.c_str(), entry.stack.c_str());
}

void Raise(const Event<const Journal::Entry&>& event, const Journal::Entry& entry)
{
    event.RaiseThrough(
        [](const auto& call) {
            try {
                call();
            } catch (const std::exception& exception) { // written to the journal it would come back for ever
                Print({Journal::Kind::Exception, exception.what(), {}});
            }
        },
        entry);
}

std::string NameOf(const std::exception& exception)
{
    int status = 0;
    char* name = abi::__cxa_demangle(typeid(exception).name(), nullptr, nullptr, &status);
    std::string text = status == 0 ? name : "Exception";
    std::free(name);
    return text;
}

} // namespace

void Journal::Write(Kind kind, std::string text, std::string stack)
{
    const Entry entry{kind, std::move(text), std::move(stack)};
    const bool isHeard = OnEntry.HasHandlers() || OnMainEntry.HasHandlers();
    if (!isHeard) Print(entry);
    Raise(OnEntry, entry);
    if (std::this_thread::get_id() == MAIN_THREAD) Raise(OnMainEntry, entry);
}

void Journal::Exception(const std::exception& exception)
{
    Write(Kind::Exception, NameOf(exception) + ": " + exception.what(), Stack());
}

std::string Journal::Stack()
{
    void* calls[64];
    const int count = backtrace(calls, 64);
    std::string text;
    for (int i = 1; i < count; ++i) { // the first is this function
        Dl_info place{};
        if (!dladdr(calls[i], &place) || !place.dli_fname) continue;
        int status = -1;
        char* name = place.dli_sname ? abi::__cxa_demangle(place.dli_sname, nullptr, nullptr, &status) : nullptr;
        const char* const known = status == 0 ? name : place.dli_sname ? place.dli_sname : "";
        const std::string_view file = place.dli_fname;
        const auto offset = static_cast<uint64_t>(static_cast<char*>(calls[i]) - static_cast<char*>(place.dli_fbase));
        text += Format("{0}+0x{1:x} {2}\n", file.substr(file.rfind('/') + 1), offset, known);
        std::free(name);
    }
    return text;
}
