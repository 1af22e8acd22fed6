#pragma once
// Counts what a benchmark takes from the heap.

#include <cstddef>

extern std::size_t g_Allocations;
