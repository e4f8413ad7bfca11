/*
 * Hands each entry to its listeners or, when there are none, to the standard error stream, and
 * finds out where exceptions were thrown. For that it puts its own function before the library's
 * throw, which notes the object's address and the calls for the thread. ThrowPlace later gives
 * those calls out only if the caught object has that address; otherwise Exception falls back on
 * the stack of the moment.
 */
#include "base/Journal.h"

#include "base/CodePlace.h"
#include "base/ThrowPlace.h"

#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <thread>

namespace {

struct Calls {
    void* addresses[64];
    int count = 0;

    void Take() { count = backtrace(addresses, 64); }
};

/// By the time that somebody catches an exception, the place that threw it has gone. So each thread keeps that of its last one.
struct Throw {
    const void* exception = nullptr;
    Calls calls;
};
thread_local Throw lastThrow;

std::string TextOf(const Calls& calls)
{
    std::string text;
    for (int i = 1; i < calls.count; ++i) { // the first is whoever asks
        const CodePlace place = CodePlace::Of(calls.addresses[i]);
        if (place.file.empty()) continue;
        int status = -1;
        // A null name leaves status at -1, and Format writes nothing for a null pointer.
        char* name = place.name ? abi::__cxa_demangle(place.name, nullptr, nullptr, &status) : nullptr;
        text += Format("{0}+0x{1:x} {2}\n", place.file, place.offset, status == 0 ? name : place.name);
        std::free(name);
    }
    return text;
}

// Set while statics are initialised, so the thread that does this counts as the main one.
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
    // Asked first, as a throw on this thread while the text is made would overwrite the record.
    const std::string place = ThrowPlace(exception);
    Write(Kind::Exception, NameOf(exception) + ": " + exception.what(), place.empty() ? Stack() : place);
}

std::string ThrowPlace(const std::exception& exception)
{
    // The cast leads to the start of the whole object, the address that __cxa_throw was given,
    // even where std::exception is a base further inside.
    return dynamic_cast<const void*>(&exception) == lastThrow.exception ? TextOf(lastThrow.calls) : "";
}

std::string Journal::Stack()
{
    Calls calls;
    calls.Take();
    return TextOf(calls);
}

/// Every throw goes through this function of the compiler's library, and here it comes by first.
extern "C" void __cxxabiv1::__cxa_throw(void* exception, std::type_info* type, void (*destroy)(void*))
{
    // RTLD_NEXT finds the definition after this one; without it the function would call itself.
    static const auto goOn = reinterpret_cast<decltype(&__cxxabiv1::__cxa_throw)>(dlsym(RTLD_NEXT, "__cxa_throw"));
    lastThrow.exception = exception;
    lastThrow.calls.Take();
    goOn(exception, type, destroy);
    __builtin_unreachable();
}
