#pragma once

#include "tests/support/Allocations.h"

/// Makes a test program count what it allocates. Only one of its sources may include this; the others read Allocations.h.

void* operator new(size_t size) { return CountedMemory::Allocate(size); }
void* operator new[](size_t size) { return CountedMemory::Allocate(size); }
void* operator new(size_t size, const std::nothrow_t&) noexcept { return CountedMemory::Allocate(size); }
void* operator new[](size_t size, const std::nothrow_t&) noexcept { return CountedMemory::Allocate(size); }
void operator delete(void* memory) noexcept { CountedMemory::Release(memory); }
void operator delete[](void* memory) noexcept { CountedMemory::Release(memory); }
void operator delete(void* memory, size_t) noexcept { CountedMemory::Release(memory); }
void operator delete[](void* memory, size_t) noexcept { CountedMemory::Release(memory); }
