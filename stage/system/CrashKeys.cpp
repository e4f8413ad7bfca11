/*
 * Keeps named lines in a fixed table that a signal handler can read without taking a lock. Writers
 * take turns under a mutex, and readers go no further than the atomic count, which rises after a
 * new entry is complete. Entries are never removed or moved, so an index below the count stays
 * good.
 */
#include "stage/system/CrashKeys.h"

#include <algorithm>
#include <atomic>
#include <charconv>
#include <cstring>
#include <mutex>

namespace {

struct CrashKey {
    char key[CrashKeys::LONGEST_KEY + 1];
    char value[CrashKeys::LONGEST_VALUE + 1]; // its last byte is never written, so it always ends
};

CrashKey crashKeys[CrashKeys::MOST];
std::atomic<int> crashKeyCount = 0;
std::mutex crashKeyWriter; // readers never wait

void Write(char* place, std::string_view text, size_t longest)
{
    const size_t length = std::min(text.size(), longest);
    std::memcpy(place, text.data(), length);
    place[length] = '\0';
}

} // namespace

int CrashKeys::Count() { return crashKeyCount.load(std::memory_order_acquire); }
const char* CrashKeys::KeyAt(int index) { return crashKeys[index].key; }
const char* CrashKeys::ValueAt(int index) { return crashKeys[index].value; }

void CrashKeys::Set(std::string_view key, std::string_view value)
{
    // Cut before the search, so that a key of 60 characters finds the entry stored under its first
    // 47.
    key = key.substr(0, LONGEST_KEY);
    const std::lock_guard lock(crashKeyWriter);
    const int count = Count();
    const auto found = std::find_if(crashKeys, crashKeys + count, [&](const CrashKey& entry) { return entry.key == key; });
    if (found != crashKeys + count) return Write(found->value, value, LONGEST_VALUE);
    // A full table still takes new values for the keys it has, since the search comes first.
    if (count == MOST) return;
    Write(crashKeys[count].key, key, LONGEST_KEY);
    Write(crashKeys[count].value, value, LONGEST_VALUE);
    crashKeyCount.store(count + 1, std::memory_order_release);
}

void CrashKeys::Set(std::string_view key, int64_t number)
{
    // The longest, -9223372036854775808, has 20 characters.
    char text[24];
    Set(key, std::string_view(text, std::to_chars(text, text + sizeof text, number).ptr - text));
}

const char* CrashKeys::Get(std::string_view key)
{
    for (int i = 0; i < Count(); ++i)
        if (KeyAt(i) == key) return ValueAt(i);
    return nullptr;
}
