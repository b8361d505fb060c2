#pragma once

#include <filesystem>

// Keeps a second copy of the game away from a saved game. The system lets go of it however the program ends.
class FolderLock {
 public:
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

  bool isHeldByAnother() const { return isHeldByAnother_; }

 private:
  int handle_;
  bool isHeldByAnother_;
};
