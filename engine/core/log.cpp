#include "engine/core/log.h"

#include <cstdio>

#include "engine/core/per_run.h"

namespace {

PerRun<bool> enabled(true);
bool listening = false;
LogListener listener;

}  // namespace

void writeLog(LogLevel level, std::string_view line) {
  if (!enabled && level != LogLevel::Error) return;
  constexpr const char* kPrefixes[] = {"", "warning: ", "error: "};
  fmt::print(stderr, "{}{}\n", kPrefixes[static_cast<int>(level)], line);

  if (!listener || listening) return;
  listening = true;
  listener(level, line);
  listening = false;
}

void setLogEnabled(bool value) {
  enabled = value;
}

bool logEnabled() {
  return enabled;
}

void setLogListener(LogListener value) {
  listener = std::move(value);
}
