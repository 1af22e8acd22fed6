/*
 * Counts each call of the global operator new and reports how many fall on an average frame of the
 * world.
 */
#include "Allocations.h"

#include <cstdlib>
#include <new>

#include "platform/World.h"

std::size_t g_Allocations = 0;

void* operator new(std::size_t size) {
  ++g_Allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

void MeasureFrames(benchmark::State& state) {
  // These frames are neither timed nor counted, so what start-up allocates stays out of the
  // figure.
  for (int i = 0; i < 300; ++i) platform::World::Frame(0.02f);
  std::size_t before = g_Allocations;
  for (auto _ : state) platform::World::Frame(0.02f);
  state.counters["allocations/frame"] =
      static_cast<double>(g_Allocations - before) / static_cast<double>(state.iterations());
}
