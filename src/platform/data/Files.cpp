/*
 * Reads files whole and replaces them in one step, so that a reader meets either the old content
 * or the new. A write fills a neighbour whose name ends in ".new", syncs it, renames it over the
 * target and then syncs the folder, in that order. File system failures come back as false or an
 * empty optional. The persistent folder is shared state that nothing here guards.
 */
#include "platform/data/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cctype>
#include <cerrno>
#include <cstdio>
#include <filesystem>

namespace platform::Files {

static std::string s_PersistentFolder = ".";

const std::string& PersistentFolder() { return s_PersistentFolder; }
void SetPersistentFolder(const std::string& folder) { s_PersistentFolder = folder; }

template <class Bytes>
static std::optional<Bytes> Read(const std::string& path) {
  std::FILE* file = std::fopen(path.c_str(), "rb");
  if (!file) return {};
  Bytes bytes;
  std::size_t size = 0, got = 0;
  // Reads until a round brings nothing, so no size is needed beforehand. A file of 100000 bytes
  // comes as 65536, 34464 and 0, and the last resize cuts off the spare room.
  do {
    bytes.resize(size + 65536);
    got = std::fread(bytes.data() + size, 1, bytes.size() - size, file);
    size += got;
  } while (got > 0);
  bytes.resize(size);
  // Asked before fclose ends the stream; without it a read broken off halfway would pass for a
  // shorter file.
  bool failed = std::ferror(file);
  std::fclose(file);
  if (failed) return {};
  return bytes;
}
std::optional<std::vector<std::uint8_t>> ReadBytes(const std::string& path) {
  return Read<std::vector<std::uint8_t>>(path);
}
std::optional<std::string> ReadText(const std::string& path) { return Read<std::string>(path); }

// Always the same name, so that what a killed program left behind is used up by the next write.
static std::string UnfinishedOf(const std::string& path) { return path + ".new"; }

static bool WriteAll(int file, std::span<const std::uint8_t> bytes) {
  while (!bytes.empty()) {
    // One call may take just a part of the bytes, so the span shrinks by what was written. A
    // signal that interrupts the call only means trying again.
    ssize_t written = write(file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    bytes = bytes.subspan(static_cast<std::size_t>(written));
  }
  return fsync(file) == 0 || errno == EINVAL;   // some files cannot, and need not
}

// Makes a rename in the folder last. Some file systems cannot, and need not.
static bool SyncFolder(const std::string& path) {
  std::string folder = std::filesystem::path(path).parent_path().string();
  int file = open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (file < 0) return false;
  bool done = fsync(file) == 0 || errno == EINVAL;
  close(file);
  return done;
}

bool Write(const std::string& path, std::span<const std::uint8_t> bytes) {
  std::error_code error;
  if (std::filesystem::is_other(path, error)) {   // a device is written to, not replaced
    int device = open(path.c_str(), O_WRONLY | O_CLOEXEC);
    bool done = device >= 0 && WriteAll(device, bytes);
    return close(device) == 0 && done;
  }
  std::string temporary = UnfinishedOf(path);
  int file = open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return false;
  bool done = WriteAll(file, bytes);
  // Close stands first, so it runs after a failed write too, and its own error counts. The rename
  // must wait for both.
  done = close(file) == 0 && done;
  if (!done || !Rename(temporary, path)) {
    unlink(temporary.c_str());
    return false;
  }
  return SyncFolder(path);
}
bool Write(const std::string& path, std::string_view text) {
  return Write(path, std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()));
}

// Letters, digits, "-" and "_" stay, and other bytes become "%" and two hex digits: "a/b" gives
// "a%2Fb" and ".." gives "%2E%2E". An empty text gives "0", as a file needs some name.
std::string SafeName(std::string_view text) {
  std::string name;
  for (unsigned char c : text) {
    char escaped[4];
    std::snprintf(escaped, sizeof escaped, "%%%02X", c);
    if (std::isalnum(c) || c == '-' || c == '_') name += static_cast<char>(c);
    else name += escaped;
  }
  return name.empty() ? "0" : name;
}

bool Exists(const std::string& path) {
  std::error_code error;
  return std::filesystem::exists(path, error);
}

bool CreateFolders(const std::string& path) {
  std::error_code error;
  std::filesystem::create_directories(path, error);
  // Asks for the result itself, because create_directories also returns false when the folder was
  // there before.
  return std::filesystem::is_directory(path, error);
}

void RemoveUnfinished(const std::string& path) { unlink(UnfinishedOf(path).c_str()); }

bool Remove(const std::string& path) {
  RemoveUnfinished(path);
  std::error_code error;
  std::filesystem::remove(path, error);
  return !error;
}

bool Rename(const std::string& from, const std::string& to) { return std::rename(from.c_str(), to.c_str()) == 0; }

// The lock hangs on the open file, so m_File stays open as long as the object lives and must be
// set before m_IsOfOther. Only EWOULDBLOCK means that somebody else holds it; a file that cannot
// be opened or locked counts as free. O_CLOEXEC keeps started programs from inheriting the lock
// and holding it longer.
FolderLock::FolderLock(const std::string& folder)
    : m_File(open((folder + "/Lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)),
      m_IsOfOther(m_File >= 0 && flock(m_File, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {}
FolderLock::~FolderLock() {
  if (m_File >= 0) close(m_File);
}

}  // namespace platform::Files
