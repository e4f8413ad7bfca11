#pragma once

#include <cstdint>
#include <fstream>
#include <string>

/// What the system has counted for this thread: "wchar" are the bytes written, "syscr" the reads. −1 where it counts nothing.
inline int64_t CountOfThread(const std::string& what)
{
    std::ifstream counters("/proc/thread-self/io");
    std::string name;
    for (int64_t count = 0; counters >> name >> count;)
        if (name == what + ':') return count;
    return -1;
}
