/*
 * Checks that a series file turns its rows into quests by filling the $names of a pattern from the
 * columns. A row that lacks a value yields a fault with its line, while the rows around it still
 * become quests.
 */
#include "quest_runtime/quest_series.h"

#include <gmock/gmock.h>

#include "tests/quest_runtime/quest_test.h"

namespace {

using QuestSeriesTest = QuestTest;

TEST_F(QuestSeriesTest, EachRowIsAQuestAndAFaultyRowCostsOnlyItself) {
  write("patterns/Gather",
        R"("id": "$id", "title": "$who/$id_$amount", "counters": [{ "name": "Got", "max": "$amount" }],
    "nodes": [{ "id": "A", "ends": "failed" }])");
  // The row "Figs" has no amount and stands on the third line, hence the 3 in the fault.
  write("Harvest", R"("who": "Owen", "columns": ["id", "amount"], "series": [
    { "patterns": ["Gather"], "who": "Jill", "rows": [["Nuts", 3]] },
    { "patterns": ["Gather"], "rows": [["Figs"],
      ["Logs", 12]] }])");

  ASSERT_TRUE(QuestRuntime::findQuest("Nuts") && QuestRuntime::findQuest("Logs"));
  // The "who" of a series goes before that of the file, so this one says Jill and "Logs" says
  // Owen.
  EXPECT_EQ(QuestRuntime::findQuest("Nuts")->title.term, "Jill/Nuts_3");
  EXPECT_EQ(QuestRuntime::findQuest("Logs")->title.term, "Owen/Logs_12");
  // "$amount" stands in quotes in the pattern and still arrives as a number.
  EXPECT_EQ(QuestRuntime::findQuest("Logs")->counter("Got")->max, 12);
  EXPECT_FALSE(QuestRuntime::findQuest("Figs"));
  EXPECT_THAT(std::exchange(contentFaults(), {}),
              testing::Contains("quests/Harvest.json:3: nothing says what $amount is"));
}

}  // namespace
