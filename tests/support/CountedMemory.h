#pragma once

#include <atomic>
#include <cstdlib>
#include <malloc.h>
#include <new>

/// Makes a test program count what it allocates. Only one of its sources may include this.
struct CountedMemory {
    static inline std::atomic<size_t> allocations, used, mostUsed;

    static void* Allocate(size_t size)
    {
        void* memory = std::malloc(size);
        if (!memory) throw std::bad_alloc();
        ++allocations;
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

void* operator new(size_t size) { return CountedMemory::Allocate(size); }
void* operator new[](size_t size) { return CountedMemory::Allocate(size); }
void* operator new(size_t size, const std::nothrow_t&) noexcept { return CountedMemory::Allocate(size); }
void* operator new[](size_t size, const std::nothrow_t&) noexcept { return CountedMemory::Allocate(size); }
void operator delete(void* memory) noexcept { CountedMemory::Release(memory); }
void operator delete[](void* memory) noexcept { CountedMemory::Release(memory); }
void operator delete(void* memory, size_t) noexcept { CountedMemory::Release(memory); }
void operator delete[](void* memory, size_t) noexcept { CountedMemory::Release(memory); }
