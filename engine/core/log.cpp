#include "engine/core/log.h"

#include <cstdio>
#include <exception>

#include "engine/core/per_run.h"

namespace {

constexpr std::size_t kLinesKept = 40;

PerRun<bool> enabled(true);
bool listening = false;
PerRun<LogListener> listener;
std::vector<std::string> lastLines;

// A line that a full disk does not take is lost, and nothing else.
void printLogLine(std::string line) {
  line += '\n';
  std::fwrite(line.data(), 1, line.size(), stderr);
}

}  // namespace

void writeLog(LogLevel level, std::string_view line) {
  if (!enabled && level != LogLevel::Error) return;
  constexpr const char* kPrefixes[] = {"", "warning: ", "error: "};
  const std::string written = fmt::format("{}{}", kPrefixes[static_cast<int>(level)], line);
  printLogLine(written);
  if (lastLines.size() == kLinesKept) lastLines.erase(lastLines.begin());
  lastLines.push_back(written);

  if (!listener || listening) return;
  listening = true;
  try {
    listener(level, line);
  } catch (const std::exception& failure) {
    // Whoever wrote the line has nothing to do with that, and may itself be reporting a failure.
    printLogLine(fmt::format("error: the listener of the log: {}", failure.what()));
  }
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

const std::vector<std::string>& lastLogLines() {
  return lastLines;
}
