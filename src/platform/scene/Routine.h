#pragma once
// Work that goes on over several frames, written as a coroutine:
//
//   Routine Blink::Run() {
//     m_Renderer->SetEnabled(false);
//     co_await Seconds(0.5f);
//     m_Renderer->SetEnabled(true);
//   }
//   RoutineHandle running = StartRoutine(*this, Run());
//
// The first stretch runs at once. A routine ends with its owner or when its owner's object is deactivated, not when the
// owner is merely disabled.

#include <coroutine>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <utility>

namespace platform {

class Component;

class Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  Routine(Routine&& other) noexcept : m_Handle(std::exchange(other.m_Handle, {})) {}
  Routine& operator=(Routine&& other) noexcept { std::swap(m_Handle, other.m_Handle); return *this; }
  ~Routine() { if (m_Handle) m_Handle.destroy(); }

  // co_await another routine: goes on when that one has ended.
  bool await_ready() const noexcept { return !m_Handle; }
  Handle await_suspend(Handle outer) noexcept;
  void await_resume() const;   // passes on an exception of the inner routine

 private:
  friend class RoutineRunner;
  explicit Routine(Handle handle) : m_Handle(handle) {}
  Handle m_Handle;
};

// What a running routine waits for.
struct RoutineWait {
  enum class Kind : std::uint8_t { NextFrame, ScaledSeconds, RealSeconds, EndOfFrame, Operation };
  Kind kind = Kind::NextFrame;
  float seconds = 0;
  std::shared_ptr<class AsyncOperation> operation;

  bool await_ready() const noexcept;
  void await_suspend(Routine::Handle handle) noexcept;
  void await_resume() const noexcept {}
};
inline RoutineWait NextFrame() { return {}; }
inline RoutineWait Seconds(float seconds) { return {RoutineWait::Kind::ScaledSeconds, seconds, {}}; }
inline RoutineWait RealSeconds(float seconds) { return {RoutineWait::Kind::RealSeconds, seconds, {}}; }
inline RoutineWait EndOfFrame() { return {RoutineWait::Kind::EndOfFrame, 0, {}}; }
// An operation that is done already does not wait.
inline RoutineWait Until(std::shared_ptr<AsyncOperation> operation) {
  return {RoutineWait::Kind::Operation, 0, std::move(operation)};
}

// Short routines come and go all the time: what one leaves is kept for the next.
struct RoutineMemory {
  static void* operator new(std::size_t size);
  static void operator delete(void* memory, std::size_t size) noexcept;
};

struct Routine::promise_type : RoutineMemory {
  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  struct FinalAwaiter {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(Handle handle) noexcept;
    void await_resume() noexcept {}
  };
  FinalAwaiter final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();

  struct Run* run = nullptr;      // the running routine that this is part of
  Handle outer;                   // waits for this one
  std::exception_ptr error;
};

// Names a running routine; a handle whose routine has ended is none.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit operator bool() const;     // still running
  void Stop();                        // also from inside the routine: it ends at its next wait
  friend bool operator==(const RoutineHandle&, const RoutineHandle&) = default;

 private:
  friend class RoutineRunner;
  std::uint64_t m_Id = 0;
};

RoutineHandle StartRoutine(Component& owner, Routine routine);
void StopRoutines(Component& owner);

// Something that the platform does in the background: loading a scene, a bundle, an asset.
class AsyncOperation {
 public:
  virtual ~AsyncOperation() = default;
  virtual bool IsDone() const = 0;
  virtual float Progress() const { return IsDone() ? 1.0f : 0.0f; }
};

}  // namespace platform
