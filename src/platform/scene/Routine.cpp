/*
 * Runs coroutines in stretches, each started routine being held by a Run in one list. Start runs
 * the first stretch at once; a wait then notes in the Run what it waits for, and Continue resumes
 * the innermost coroutine when that has come. A routine that awaits another passes its Run on to
 * it and gets control back when the inner one ends. Stopping only sets a mark, and Continue
 * destroys the marked ones after its pass.
 */
#include "platform/scene/Routine.h"

#include <algorithm>
#include <array>
#include <new>
#include <vector>

#include "platform/scene/RoutineRunner.h"
#include "platform/scene/Runtime.h"
#include "platform/system/Clock.h"

namespace platform {

// One started routine with all that it waits for inside.
struct Run : RoutineMemory {
  std::uint64_t id;
  Component* owner;
  Routine routine;
  Routine::Handle current;     // the innermost one
  RoutineWait wait;
  double due = 0;              // for waits of seconds
  std::uint64_t since = 0;     // frame in which the wait began
  bool running = false, stopped = false;
};

namespace {
// Each Run has its own allocation because promises point to it, and the list may grow while a
// routine runs.
std::vector<std::unique_ptr<Run>>& Runs() {
  static auto* runs = new std::vector<std::unique_ptr<Run>>;
  return *runs;
}
std::uint64_t s_NextId = 1;

Run* FindRun(std::uint64_t id) {
  for (auto& run : Runs())
    if (run->id == id && !run->stopped) return run.get();
  return nullptr;
}
}  // namespace

namespace {
constexpr std::size_t SizeStep = 64;                    // memory is handed out in multiples of it
struct FreeMemory { FreeMemory* next; };
std::array<FreeMemory*, 16> s_Free;                     // by size; larger ones are not kept
}  // namespace

void* RoutineMemory::operator new(std::size_t size) {
  // Rounds up to whole steps: 100 bytes take 2 steps, or 128 bytes. The full step is allocated
  // even the first time, so that a freed block fits any request of the same number of steps.
  const std::size_t steps = (size + SizeStep - 1) / SizeStep;
  if (steps >= s_Free.size() || !s_Free[steps]) return ::operator new(steps * SizeStep);
  return std::exchange(s_Free[steps], s_Free[steps]->next);
}
void RoutineMemory::operator delete(void* memory, std::size_t size) noexcept {
  const std::size_t steps = (size + SizeStep - 1) / SizeStep;
  if (steps >= s_Free.size()) return ::operator delete(memory);
  // The freed block itself holds the link to the next one, so the list needs no memory of its own.
  s_Free[steps] = new (memory) FreeMemory{s_Free[steps]};
}

Routine::Handle Routine::await_suspend(Handle outer) noexcept {
  promise_type& inner = m_Handle.promise();
  inner.outer = outer;
  inner.run = outer.promise().run;
  inner.run->current = m_Handle;
  return m_Handle;
}

void Routine::await_resume() const {
  if (m_Handle && m_Handle.promise().error) std::rethrow_exception(m_Handle.promise().error);
}

std::coroutine_handle<> Routine::promise_type::FinalAwaiter::await_suspend(Handle handle) noexcept {
  promise_type& promise = handle.promise();
  // Without an outer routine, control returns to RoutineRunner::Resume. The finished frame stays
  // until its Routine is destroyed, so done() and the error can still be read.
  if (!promise.outer) return std::noop_coroutine();
  promise.run->current = promise.outer;
  return promise.outer;
}

void Routine::promise_type::unhandled_exception() { error = std::current_exception(); }

bool RoutineWait::await_ready() const noexcept { return kind == Kind::Operation && (!operation || operation->IsDone()); }

void RoutineWait::await_suspend(Routine::Handle handle) noexcept {
  Run& run = *handle.promise().run;
  run.wait = *this;
  run.since = Clock::FrameCount();
  if (kind == Kind::ScaledSeconds) run.due = Clock::Time() + seconds;
  if (kind == Kind::RealSeconds) run.due = Clock::UnscaledTime() + seconds;
}

void RoutineRunner::Resume(Run& run) {
  run.running = true;
  run.current.resume();
  run.running = false;
  // Asks the outermost routine, since an inner one that ends merely goes on in its outer one.
  if (!run.routine.m_Handle.done()) return;
  run.stopped = true;
  if (std::exception_ptr error = run.routine.m_Handle.promise().error)
    Guarded("a routine", *run.owner, [&] { std::rethrow_exception(error); });
}

void RoutineRunner::Continue(bool endOfFrame) {
  auto& runs = Runs();
  // The bound is taken first, so routines started during this pass are left for a later one.
  // Indexing survives the list growing.
  for (std::size_t i = 0, n = runs.size(); i < n; ++i) {
    Run& run = *runs[i];
    // `stopped` must be tested before the owner is touched, because the owner of a stopped routine
    // may be gone already.
    if (run.stopped || run.running || run.owner->IsDoomed() ||
        (run.wait.kind == RoutineWait::Kind::EndOfFrame) != endOfFrame)
      continue;
    bool due = true;
    switch (run.wait.kind) {
      // A wait begun in this frame does not end in it: even Seconds(0) begun in frame 10 goes on
      // in frame 11 at the earliest.
      case RoutineWait::Kind::NextFrame: due = run.since < Clock::FrameCount(); break;
      case RoutineWait::Kind::ScaledSeconds: due = Clock::Time() >= run.due && run.since < Clock::FrameCount(); break;
      case RoutineWait::Kind::RealSeconds: due = Clock::UnscaledTime() >= run.due && run.since < Clock::FrameCount(); break;
      case RoutineWait::Kind::Operation: due = run.wait.operation->IsDone(); break;
      case RoutineWait::Kind::EndOfFrame: break;
    }
    if (due) Resume(run);
  }
  std::erase_if(runs, [](const std::unique_ptr<Run>& run) { return run->stopped && !run->running; });
}

RoutineHandle RoutineRunner::Start(Component& owner, Routine routine) {
  RoutineHandle handle;
  handle.m_Id = s_NextId++;
  Runs().push_back(std::unique_ptr<Run>(new Run{{}, handle.m_Id, &owner, std::move(routine), {}, {}}));
  Run& run = *Runs().back();
  run.current = run.routine.m_Handle;
  // Must be set before the first resume, as each wait finds its Run through the promise.
  run.routine.m_Handle.promise().run = &run;
  Resume(run);
  return handle;
}

void RoutineRunner::Reset() { Runs().clear(); }

RoutineHandle::operator bool() const { return m_Id && FindRun(m_Id); }

void RoutineHandle::Stop() {
  if (Run* run = m_Id ? FindRun(m_Id) : nullptr) run->stopped = true;
  m_Id = 0;
}

RoutineHandle StartRoutine(Component& owner, Routine routine) { return RoutineRunner::Start(owner, std::move(routine)); }

void StopRoutines(Component& owner) {
  for (auto& run : Runs())
    if (run->owner == &owner) run->stopped = true;
}

}  // namespace platform
