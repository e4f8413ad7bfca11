#pragma once

#include <cstdint>
#include <string_view>

/// A place in the program's code, in the form that tells the line: addr2line -e FILE OFFSET.
struct CodePlace {
    std::string_view file;      // the program or one of its libraries; empty when nobody knows
    uint64_t offset = 0;        // of the call in it
    const char* name = nullptr; // of the function, as the compiler writes it; null when the file does not say

    /// Of an address to which a call returns. Allocates nothing.
    static CodePlace Of(const void* address);
};
