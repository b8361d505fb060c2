#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <string>

// Room on the disk for one test, which goes with it. The folder is made by whoever writes there first.
class ScratchFolder {
 public:
  ScratchFolder() = default;
  ScratchFolder(const ScratchFolder&) = delete;
  ~ScratchFolder() {
    std::error_code gone;
    std::filesystem::remove_all(path_, gone);
  }

  const std::filesystem::path& path() const { return path_; }

 private:
  static inline std::atomic<int> made_ = 0;
  const std::filesystem::path path_ = std::filesystem::path(testing::TempDir()) /
                                      ("ashmoor-test-" + std::to_string(getpid()) + "-" + std::to_string(++made_));
};
