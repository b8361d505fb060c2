#pragma once

#include <sys/resource.h>

#include <csignal>

// While one lives, no file takes another byte from this process. Nor does the one with the test's own output, so a test
// says what it has found afterwards.
class FullDisk {
 public:
  FullDisk() : handler_(std::signal(SIGXFSZ, SIG_IGN)) {
    getrlimit(RLIMIT_FSIZE, &room_);
    const rlimit none{0, room_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
  }
  FullDisk(const FullDisk&) = delete;
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &room_);
    std::signal(SIGXFSZ, handler_);
  }

 private:
  rlimit room_{};
  void (*handler_)(int);
};
