#pragma once

#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// The log of the whole run. Lines go to the console and to one replaceable listener. Start-up can switch it off for the
// rest of the run; errors are written all the same.
enum class LogLevel { Information, Warning, Error };

void writeLog(LogLevel level, std::string_view line);
void setLogEnabled(bool enabled);
bool logEnabled();

// Receives every line that is written. Lines written inside it do not come back to it.
using LogListener = std::function<void(LogLevel, std::string_view)>;
void setLogListener(LogListener listener);

// The end of the log, for whoever reads it inside the game: some dozens of lines, the newest last.
const std::vector<std::string>& lastLogLines();

template <class... Args>
void logInfo(fmt::format_string<Args...> format, Args&&... args) {
  writeLog(LogLevel::Information, fmt::format(format, std::forward<Args>(args)...));
}

template <class... Args>
void logWarning(fmt::format_string<Args...> format, Args&&... args) {
  writeLog(LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
}

template <class... Args>
void logError(fmt::format_string<Args...> format, Args&&... args) {
  writeLog(LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
}
