/*
 * Takes an exclusive flock on the folder itself without waiting; only a refusal with EWOULDBLOCK
 * counts as held by another.
 */
#include "engine/storage/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

FolderLock::FolderLock(const std::filesystem::path& folder)
    : handle_(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)),
      isHeldByAnother_(handle_ >= 0 && flock(handle_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {}

FolderLock::~FolderLock() {
  if (handle_ >= 0) close(handle_);
}
