#pragma once
// Counts what a benchmark takes from the heap.

#include <benchmark/benchmark.h>

#include <cstddef>

extern std::size_t g_Allocations;

// Frames of the world as it stands, once it has settled.
void MeasureFrames(benchmark::State& state);
