#include "save/files/SaveFile.h"

#include "platform/data/Files.h"
#include "platform/system/Log.h"

namespace Talvo {

bool SaveFile::Exists() {
  if (m_Known == Known::Nothing) m_Known = Files::Exists(Path) ? Known::Exists : Known::Missing;
  return m_Known == Known::Exists;
}

bool SaveFile::Write(std::span<const std::uint8_t> content) {
  const bool isDone = Files::CreateFolders(Path.substr(0, Path.rfind('/'))) && Files::Write(Path, content);
  Refresh();
  return isDone;
}

void SaveFile::SetAside(const std::string& reason) {
  Log::Error("Damaged save game " + Path + " is kept as " + Path + ".damaged: " + reason);
  Files::Rename(Path, Path + ".damaged");
  Refresh();
  m_WasSetAside = true;
}

}  // namespace Talvo
