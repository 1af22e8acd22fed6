#pragma once

#include <atomic>
#include <cstdint>
#include <span>
#include <string>

namespace Talvo {

// The file of a section in the folder of one account. Whether it exists is looked up once and then remembered.
class SaveFile {
 public:
  explicit SaveFile(std::string path) : Path(std::move(path)) {}

  bool Exists();
  bool Write(std::span<const std::uint8_t> content);   // at once, with the folder
  void Refresh() { m_Known = Known::Nothing; }
  void SetAside(const std::string& reason);   // beside it, where no save ends what may still be rescued
  bool TakeSetAside() { return m_WasSetAside.exchange(false); }   // was it, since this was asked last?

  const std::string Path;

 private:
  enum class Known { Nothing, Exists, Missing };
  std::atomic<Known> m_Known = Known::Nothing;   // the disk's thread refreshes it while the menu asks
  std::atomic<bool> m_WasSetAside = false;
};

}  // namespace Talvo
