/*
 * Spreads the parts of one job over threads that start with the first job and stay until the
 * program ends. Share publishes the job under the mutex, wakes the crew, works along and waits
 * until each thread has reported back. Indices come from one atomic counter, so whoever is quick
 * takes more.
 */
#include "platform/system/Workers.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

namespace platform {
namespace {

constexpr unsigned MostThreads = 8;

class Crew {
 public:
  static Crew& Get() {
    static Crew crew;
    return crew;
  }

  ~Crew() {
    {
      std::lock_guard lock(m_Mutex);
      m_Ends = true;
    }
    m_Begin.notify_all();
    for (std::thread& thread : m_Threads) thread.join();
  }

  void Share(int count, const std::function<void(int)>& part) {
    {
      std::lock_guard lock(m_Mutex);
      m_Part = &part;
      m_Count = count;
      m_Next = 0;
      // Each thread reports once a round, even if it found no index left. Otherwise a late one
      // could still read m_Part while the next job replaces it.
      m_Busy = m_Threads.size();
      ++m_Round;
    }
    m_Begin.notify_all();
    Work();
    std::unique_lock lock(m_Mutex);
    m_End.wait(lock, [this] { return m_Busy == 0; });
  }

 private:
  Crew() {
    // An unknown number of cores is reported as 0 and becomes 1: no thread starts and the caller
    // does everything. With 8 cores there are 7 threads beside it.
    const unsigned cores = std::clamp(std::thread::hardware_concurrency(), 1u, MostThreads);
    for (unsigned i = 1; i < cores; ++i) m_Threads.emplace_back([this] { Wait(); });
  }

  void Wait() {
    for (unsigned round = 0;;) {
      {
        std::unique_lock lock(m_Mutex);
        // The remembered round keeps a thread from taking the same job twice, and lets one that
        // was not yet asleep notice a new job.
        m_Begin.wait(lock, [&] { return m_Round != round || m_Ends; });
        if (m_Ends) return;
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

  std::vector<std::thread> m_Threads;   // beside the one that asks
  std::mutex m_Mutex;
  std::condition_variable m_Begin, m_End;
  const std::function<void(int)>* m_Part = nullptr;
  int m_Count = 0;
  std::atomic<int> m_Next = 0;
  std::size_t m_Busy = 0;
  unsigned m_Round = 0;
  bool m_Ends = false;
};

}  // namespace

void Workers::Share(int count, const std::function<void(int)>& part) { Crew::Get().Share(count, part); }

}  // namespace platform
