#pragma once
// Files on the disk. Paths are UTF-8 with "/" between their pieces. May be used from any thread.

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform::Files {

// Where the player's own files live. Set it at the start, before other threads read it.
const std::string& PersistentFolder();
void SetPersistentFolder(const std::string& folder);

// None when the file is missing or cannot be read to its end.
std::optional<std::vector<std::uint8_t>> ReadBytes(const std::string& path);
std::optional<std::string> ReadText(const std::string& path);

// Replaces the whole file or, on any failure, leaves the old one as it was: no moment, not even a power cut, leaves a
// part of it. The folder must exist.
bool Write(const std::string& path, std::span<const std::uint8_t> bytes);
bool Write(const std::string& path, std::string_view text);

std::string SafeName(std::string_view text);   // for a file or folder: no text leads out of its folder

bool Exists(const std::string& path);          // a file or folder
bool CreateFolders(const std::string& path);   // with all missing parents; true when they exist already
bool Remove(const std::string& path);          // a file or empty folder; true when there is none
void RemoveUnfinished(const std::string& path);   // what a killed program left beside it; Remove does so too
bool Rename(const std::string& from, const std::string& to);   // replaces a file at `to`

// Keeps every other program out that asks for the same folder. The system ends it with the program, however that ends.
class FolderLock {
 public:
  explicit FolderLock(const std::string& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;
  bool IsOfOther() const { return m_IsOfOther; }   // another program has it. Where nobody can lock, nobody does

 private:
  int m_File;
  bool m_IsOfOther;
};

}  // namespace platform::Files
