/*
 * Settles the game's data folder, and reads and writes whole text files. dataFolder() picks a
 * place on first use and passes it through setDataFolder(). A write goes to a temporary file
 * beside the target, which takes the target's name only after its bytes were synced.
 */
#include "engine/storage/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>

#include "engine/core/log.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kUtf8Mark = "\xEF\xBB\xBF";
constexpr const char* kFolderName = "ashmoor";
constexpr std::size_t kBytesAtOnce = 32768;

fs::path usualDataFolder() {
  // A variable that is set but empty is passed over like one that is missing.
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return fs::path(data) / kFolderName;
  if (const char* home = std::getenv("HOME"); home && *home) return fs::path(home) / ".local/share" / kFolderName;
  return fs::temp_directory_path() / kFolderName;
}

fs::path& chosenFolder() {
  static fs::path folder;
  return folder;
}

bool writeAll(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    // One call may take only part of the bytes: after 3000 of 5000, the next round writes the last
    // 2000.
    const ssize_t written = ::write(file, bytes.data(), bytes.size());
    if (written < 0) return false;
    bytes.remove_prefix(written);
  }
  return true;
}

}  // namespace

const fs::path& dataFolder() {
  if (chosenFolder().empty()) setDataFolder(usualDataFolder());
  return chosenFolder();
}

void setDataFolder(fs::path folder) {
  std::error_code failure;
  fs::create_directories(folder, failure);
  // The settings hold the id that is all the game server knows a player by.
  if (!failure) fs::permissions(folder, fs::perms::owner_all, failure);
  if (failure) logError("the data folder {} can't be made his own: {}", folder.string(), failure.message());
  chosenFolder() = std::move(folder);
}

std::int64_t freeSpace() {
  return static_cast<std::int64_t>(fs::space(dataFolder()).available);
}

std::optional<std::string> readTextFile(const fs::path& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) return {};
  std::string content;
  char part[kBytesAtOnce];
  // The last read comes up short and sets the fail state, so the loop goes by the count and still
  // keeps that part.
  while (stream.read(part, sizeof part), stream.gcount() > 0)
    content.append(part, static_cast<std::size_t>(stream.gcount()));
  if (stream.bad()) return {};  // a folder, or a broken disk
  if (content.starts_with(kUtf8Mark)) content.erase(0, kUtf8Mark.size());
  return content;
}

bool writeTextFile(const fs::path& file, std::string_view text, Utf8Mark mark) {
  std::error_code noFolder;  // then the file can't be opened either
  fs::create_directories(file.parent_path(), noFolder);
  fs::path temporary = file;
  temporary += ".new";
  const int handle = ::open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  // Each step runs only if the one before it worked. The sync must come before the rename, or a
  // power cut could leave the new name on contents that never reached the disk.
  bool written = handle >= 0 && (mark == Utf8Mark::No || writeAll(handle, kUtf8Mark)) && writeAll(handle, text) &&
                 ::fsync(handle) == 0 && ::rename(temporary.c_str(), file.c_str()) == 0;
  // Logged before close() and unlink(), since either may change errno.
  if (!written) logError("{} was not written: {}", file.string(), std::strerror(errno));
  if (handle >= 0) ::close(handle);
  if (!written) ::unlink(temporary.c_str());
  return written;
}
