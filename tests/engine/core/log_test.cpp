#include "engine/core/log.h"

#include <gtest/gtest.h>

#include <vector>

// What the listener writes itself must not come back to it, or the run would never end.
TEST(Log, ListenerHearsEveryLineButItsOwn) {
  std::vector<std::string> heard;
  setLogListener([&](LogLevel, std::string_view line) {
    heard.emplace_back(line);
    logError("from the listener");
    throw std::runtime_error("meant to fail");
  });
  logInfo("wood {}", 3);
  setLogEnabled(false);
  logWarning("never written");
  setLogEnabled(true);
  logWarning("stone");
  setLogListener(nullptr);

  EXPECT_EQ(heard, (std::vector<std::string>{"wood 3", "stone"}));
}
