#pragma once

#include <string_view>

#include "engine/core/enumeration.h"
#include "engine/core/log.h"
#include "engine/core/per_run.h"

namespace Framework::General {

ENUM(LogType, LogVerbose, Log, Warning, Error)

// What the inventory has to say to its makers. Whatever weighs less than the least level is left out.
class FrameworkLogger {
 public:
  static inline PerRun<LogType> minimalLogType = LogType::Log;

  static void LogVerbose(std::string_view message) { write(LogType::LogVerbose, message); }
  static void Log(std::string_view message) { write(LogType::Log, message); }
  static void LogWarning(std::string_view message) { write(LogType::Warning, message); }
  static void LogError(std::string_view message) { write(LogType::Error, message); }

 private:
  static void write(LogType level, std::string_view message) {
    if (level < minimalLogType) return;
    if (level == LogType::Error) return logError("{}", message);
    if (level == LogType::Warning) return logWarning("{}", message);
    logInfo("{}", message);
  }
};

}  // namespace Framework::General
