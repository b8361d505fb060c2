#pragma once

#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

// Puts the device somewhere else in the world, and in the end back to where this machine is.
class TimeZone {
 public:
  explicit TimeZone(const char* name) { travelTo(name); }
  TimeZone(const TimeZone&) = delete;
  ~TimeZone() { travelTo(home_ ? home_->c_str() : nullptr); }

  void travelTo(const char* name) {
    name ? setenv("TZ", name, 1) : unsetenv("TZ");
    tzset();
  }

 private:
  const std::optional<std::string> home_ =
      std::getenv("TZ") ? std::optional<std::string>(std::getenv("TZ")) : std::nullopt;
};
