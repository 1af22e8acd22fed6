/*
 * Writes, deletes and sets aside the file of a section, and keeps the game that a new one
 * displaces. KeepFirst only holds those bytes in memory; Write and Remove call Keep to put them on
 * disk before they touch the file itself. After a write or a setting aside, Refresh makes the next
 * Exists look at the disk again.
 */
#include "save/files/SaveFile.h"

#include "platform/data/Files.h"
#include "platform/system/Log.h"

namespace Talvo {

constexpr const char *Replaced = ".replaced", *Damaged = ".damaged";

bool SaveFile::Exists() {
  if (m_Known == Known::Nothing) m_Known = Files::Exists(Path) ? Known::Exists : Known::Missing;
  return m_Known == Known::Exists;
}

bool SaveFile::Write(std::span<const std::uint8_t> content) {
  // The order matters: when the folder or the kept copy fails, && stops before the old file is
  // overwritten, and m_Replaced stays for another try.
  const bool isDone = Files::CreateFolders(Path.substr(0, Path.rfind('/'))) && Keep() && Files::Write(Path, content);
  if (isDone) m_Replaced.clear();
  Refresh();
  return isDone;
}

bool SaveFile::Remove() {
  if (!Keep()) Files::Rename(Path, Path + Replaced);   // a full disk has room for that
  return Files::Remove(Path);
}

// The first one stays: what came after it was only in memory.
void SaveFile::KeepFirst(std::vector<std::uint8_t> replaced) {
  if (m_Replaced.empty()) m_Replaced = std::move(replaced);
}

bool SaveFile::Keep() { return m_Replaced.empty() || Files::Write(Path + Replaced, m_Replaced); }

void SaveFile::SetAside(const std::string& reason) {
  Log::Error("Damaged save game " + Path + " is kept as " + Path + Damaged + ": " + reason);
  Files::Rename(Path, Path + Damaged);
  Refresh();
  m_WasSetAside = true;
}

void SaveFile::RemoveKept() {
  m_Replaced.clear();
  for (const char* ending : {Replaced, Damaged}) Files::Remove(Path + ending);
  Files::RemoveUnfinished(Path);
}

}  // namespace Talvo
