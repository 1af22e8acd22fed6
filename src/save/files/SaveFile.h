#pragma once

#include <atomic>
#include <string>

namespace Talvo {

// The file of a section in the folder of one account. Whether it exists is looked up once and then remembered.
class SaveFile {
 public:
  explicit SaveFile(std::string path) : Path(std::move(path)) {}

  bool Exists();
  std::string Folder() const { return Path.substr(0, Path.rfind('/')); }
  void Refresh() { m_Known = Known::Nothing; }
  void SetAside(const std::string& reason);   // beside it, where no save ends what may still be rescued

  const std::string Path;

 private:
  enum class Known { Nothing, Exists, Missing };
  std::atomic<Known> m_Known = Known::Nothing;   // the disk's thread refreshes it while the menu asks
};

}  // namespace Talvo
