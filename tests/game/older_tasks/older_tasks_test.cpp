#include "engine/storage/stored_settings.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/inventory_manager.h"
#include "game/liveops/older_tasks/daily_tasks_old.h"
#include "tests/game/store/store_test.h"

namespace {

class OlderTasksTest : public StoreTest {
 protected:
  OlderTasksTest() { hasNewDays = true; }

  static DailyTasksOld& tasks() { return *DailyTasksOld::Instance; }
  void comeBack(int seconds, const std::string& stored = "") {
    restart([&] {
      if (!stored.empty()) storedSettings().setText("DailyTasks", stored);
    });
    run().dice = Random(++seed_);
    later(seconds);
    beginWith();
  }

  int seed_ = 1;
};

TEST_F(OlderTasksTest, ThreeComeEachDayAndNoDayComesTwice) {
  beginWith();
  const std::vector<DailyTask> first = tasks().taskList();
  ASSERT_EQ(tasks().NumberTasks(), 3);
  EXPECT_TRUE(first[0].index < first[1].index && first[1].index < first[2].index);
  comeBack(23 * kHour);
  EXPECT_EQ(tasks().taskList(), first);
  comeBack(2 * kHour);
  const std::vector<DailyTask> second = tasks().taskList();
  EXPECT_NE(second, first);

  comeBack(-5 * kWholeDay);
  EXPECT_NEAR(tasks().totalTime(), kWholeDay, kMinute);
  comeBack(5 * kWholeDay);
  EXPECT_EQ(tasks().taskList(), second);

  comeBack(0, "<DailyTasks><Tasks><task>");
  EXPECT_EQ(tasks().NumberTasks(), 3);
  EXPECT_NE(storedSettings().getText("DailyTasks.unreadable1"), "");
}

TEST_F(OlderTasksTest, NobodyIsAskedForWhatIsFarAboveHim) {
  beginWith();
  const auto highestTier = [](int level) {
    game().SaveLVL(level, true);
    int tier = 0;
    for (int day = 0; day < 60; ++day) {
      tasks().GenDailyTasksList();
      EXPECT_EQ(tasks().NumberTasks(), 3);
      for (const DailyTask& task : tasks().taskList()) {
        EXPECT_GT(task.count, 0);
        tier = std::max(tier, Corvane::Inventory::tierOf(*ItemManager::database()->item(int64_t{task.itemID})));
      }
    }
    return tier;
  };
  EXPECT_LE(highestTier(1), 1);
  EXPECT_LE(highestTier(12), 2);
  EXPECT_GE(highestTier(50), 4);
}

TEST_F(OlderTasksTest, EachPaysOnceForWhatIsInTheBagOrForItsAdvert) {
  using enum DailyTaskStatus;
  constexpr int kEggs = static_cast<int>(ItemName::Food_Eggs);
  beginWith();
  comeBack(0, dailyTasksToXml({{1, "", DailyTaskType::CollectItems, 99999, 1, 0, Agree, 5},
                               {2, "", DailyTaskType::CollectItems, kEggs, 1, 0, Agree, 5},
                               {3, "", DailyTaskType::Video, 0, 1, 0, Agree, 7}}));
  ASSERT_EQ(tasks().NumberTasks(), 2) << "the unknown item is dropped";
  const float before = game().gold();
  EXPECT_FALSE(tasks().GetReward(0));
  EXPECT_FALSE(tasks().GetReward(1));
  InventoryManager::AddItem(ItemName::Food_Eggs);
  EXPECT_TRUE(tasks().GetReward(0));
  EXPECT_FALSE(tasks().GetReward(0));
  EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Food_Eggs, false), 1u);

  tasks().watchAdvertFor(1);
  advance(6);
  comeBack(0);
  EXPECT_EQ(tasks().NumberTasks(), 0);
  EXPECT_EQ(game().gold(), before + 12);
}

}  // namespace
