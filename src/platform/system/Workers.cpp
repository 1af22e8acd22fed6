#include "platform/system/Workers.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace platform {
namespace {

constexpr unsigned MostThreads = 8;

class Crew {
 public:
  static Crew& Get() {
    static auto& crew = *new Crew;   // its threads wait until the process ends
    return crew;
  }

  void Share(int count, const std::function<void(int)>& part) {
    {
      std::lock_guard lock(m_Mutex);
      m_Part = &part;
      m_Count = count;
      m_Next = 0;
      m_Busy = m_Threads;
      ++m_Round;
    }
    m_Begin.notify_all();
    Work();
    std::unique_lock lock(m_Mutex);
    m_End.wait(lock, [this] { return m_Busy == 0; });
  }

 private:
  Crew() : m_Threads(std::clamp(std::thread::hardware_concurrency(), 1u, MostThreads) - 1) {
    for (unsigned i = 0; i < m_Threads; ++i) std::thread([this] { Wait(); }).detach();
  }

  void Wait() {
    for (unsigned round = 0;;) {
      {
        std::unique_lock lock(m_Mutex);
        m_Begin.wait(lock, [&] { return m_Round != round; });
        round = m_Round;
      }
      Work();
      std::lock_guard lock(m_Mutex);
      if (--m_Busy == 0) m_End.notify_one();
    }
  }

  void Work() {
    for (int i; (i = m_Next++) < m_Count;) (*m_Part)(i);
  }

  const unsigned m_Threads;   // beside the one that asks
  std::mutex m_Mutex;
  std::condition_variable m_Begin, m_End;
  const std::function<void(int)>* m_Part = nullptr;
  int m_Count = 0;
  std::atomic<int> m_Next = 0;
  unsigned m_Busy = 0, m_Round = 0;
};

}  // namespace

void Workers::Share(int count, const std::function<void(int)>& part) { Crew::Get().Share(count, part); }

}  // namespace platform
