/*
 * Counts allocations, bytes in use and their peak around malloc and free, in atomics that threads
 * can share.
 */
#pragma once

#include <atomic>
#include <cstdlib>
#include <malloc.h>
#include <new>

/// What the program has allocated, once one of its sources includes CountedMemory.h.
struct CountedMemory {
    static inline std::atomic<size_t> allocations, used, mostUsed;

    static void* Allocate(size_t size)
    {
        void* memory = std::malloc(size);
        if (!memory) throw std::bad_alloc();
        ++allocations;
        // The usable size may exceed the request; Release subtracts the same measure, so the count
        // balances.
        const size_t now = used += malloc_usable_size(memory);
        if (now > mostUsed) mostUsed = now;
        return memory;
    }
    static void Release(void* memory)
    {
        if (memory) used -= malloc_usable_size(memory);
        std::free(memory);
    }
};
