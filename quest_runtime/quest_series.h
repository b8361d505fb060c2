#pragma once

#include <memory>
#include <string>
#include <vector>

#include "quest_runtime/quest.h"

struct ContentValue;

namespace QuestRuntime {

// Quests that differ only in names and numbers: one file with a row for each. A row is written into a pattern, which is
// a quest file of its own folder with "$names" for its columns.
class QuestSeries : public Asset {
 public:
  static constexpr const char* kPatterns = "quests/patterns/";

  static bool isOne(const ContentValue& file);
  // A faulty quest is left out; what and where is among the content faults.
  static std::unique_ptr<QuestSeries> read(const std::string& file, const ContentValue& from);

  const std::vector<std::unique_ptr<Quest>>& quests() const { return quests_; }  // in the order of the rows

 private:
  std::vector<std::unique_ptr<Quest>> quests_;
};

// Those with a file of their own, then those of series.
std::vector<Quest*> questsBelow(const std::string& folder);

}  // namespace QuestRuntime
