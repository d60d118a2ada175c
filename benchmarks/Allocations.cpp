/*
 * Replaces the program's global operator new and delete, so that each call of new raises the
 * counter behind Allocations::Count.
 */
#include "Allocations.h"

#include <cstdlib>
#include <new>

namespace {
int64_t s_count = 0;
}

int64_t Allocations::Count() { return s_count; }

void* operator new(size_t size) {
    ++s_count;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
