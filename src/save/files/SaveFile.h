#pragma once

#include <atomic>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Talvo {

// The file of a section in the folder of one account. Whether it exists is looked up once and then remembered.
class SaveFile {
 public:
  explicit SaveFile(std::string path) : Path(std::move(path)) {}

  bool Exists();
  bool Write(std::span<const std::uint8_t> content);   // at once, with the folder
  bool Remove();
  void KeepFirst(std::vector<std::uint8_t> replaced);  // beside it, before another game takes its place
  bool Keep();                                         // at once
  void Refresh() { m_Known = Known::Nothing; }
  void SetAside(const std::string& reason);   // beside it, where no save ends what may still be rescued
  void RemoveKept();                          // what was replaced or set aside, or left behind by a killed program
  bool TakeSetAside() { return m_WasSetAside.exchange(false); }   // was it, since this was asked last?

  const std::string Path;

 private:
  enum class Known { Nothing, Exists, Missing };
  std::atomic<Known> m_Known = Known::Nothing;   // the disk's thread refreshes it while the menu asks
  std::atomic<bool> m_WasSetAside = false;
  std::vector<std::uint8_t> m_Replaced;          // until a newer game is in the file
};

}  // namespace Talvo
