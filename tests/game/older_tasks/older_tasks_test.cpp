/*
 * Tests the daily tasks: when a new list appears, whether the tasks can be done at the hero's
 * level, and how they pay. comeBack ends the game and begins it again at another time, which shows
 * what was stored and what is drawn anew. DayOut and isMadeAt work out independently what a hero
 * can gather or craft, and the tasks drawn by the game are held against them.
 */
#include "engine/content/content.h"
#include "engine/storage/stored_settings.h"
#include "game/core/names/tier.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/crafting/table/item_sources.h"
#include "game/inventory/inventory_manager.h"
#include "game/liveops/older_tasks/daily_tasks_old.h"
#include "game/locations/loot_generator_settings.h"
#include "tests/game/store/store_test.h"

namespace {

using Corvane::Inventory::ItemSource;

class OlderTasksTest : public StoreTest {
 protected:
  OlderTasksTest() { hasNewDays = true; }

  static DailyTasksOld& tasks() { return *DailyTasksOld::Instance; }
  // The stored text goes in during the restart and the clock is moved before the scene begins, so
  // that the new run starts with both. Each return gets a new seed; a list that stays the same
  // must therefore come from storage and not from the same dice.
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
  // Strictly rising indexes also rule out the same task twice.
  EXPECT_TRUE(first[0].index < first[1].index && first[1].index < first[2].index);
  comeBack(23 * kHour);
  EXPECT_EQ(tasks().taskList(), first);
  // Together with the 23 hours before, this makes 25, so a new day has begun.
  comeBack(2 * kHour);
  const std::vector<DailyTask> second = tasks().taskList();
  EXPECT_NE(second, first);

  // Setting the clock back five days and then forward again must neither bring a fresh list nor
  // lose the current one.
  comeBack(-5 * kWholeDay);
  EXPECT_NEAR(tasks().totalTime(), kWholeDay, kMinute);
  comeBack(5 * kWholeDay);
  EXPECT_EQ(tasks().taskList(), second);

  // Text that breaks off is replaced by three new tasks, but it is kept under a key of its own and
  // not thrown away.
  comeBack(0, "<DailyTasks><Tasks><task>");
  EXPECT_EQ(tasks().NumberTasks(), 3);
  EXPECT_NE(storedSettings().getText("DailyTasks.unreadable1"), "");
}

// What a day of gathering and searching brings somebody of that level, on average.
class DayOut {
 public:
  // Adds up the finds from all everyday sources open at that level. Sources with loot tables are
  // searched by chance; what comes from placed templates is entered as plenty without a search.
  explicit DayOut(int level) {
    for (const ItemSource& source : readTable<std::vector<ItemSource>>("inventory/sources")) {
      if (level < source.level || !source.everyDay) continue;
      for (const std::string& path : source.loot) search(*loadAsset<LootGeneratorSettings>(path));
      for (const InventoryItemBase* item : ItemManager::database()->items) {
        // The list of items has empty entries, so the pointer is tested before its sources are
        // asked for.
        const auto from = item ? Corvane::Inventory::sourcesOf(*item) : std::vector<const ItemSource*>();
        const auto isThis = [&](const ItemSource* one) { return one->name == source.name; };
        if (!source.templates.empty() && std::ranges::any_of(from, isThis)) found_[item->ID()] = kPlenty;
      }
    }
  }

  bool brings(int64_t item, int amount) const {
    const auto found = found_.find(item);
    // The finds cover 20 days, so the amount is multiplied before comparing: a task for 3 needs at
    // least 60 found in 500 boxes of a table.
    return found != found_.end() && found->second >= amount * kDays;
  }

 private:
  static constexpr int kPlenty = 10'000, kBoxesADay = 25, kDays = 20;

  void search(const LootGeneratorSettings& table) {
    for (int box = 0; box < kBoxesADay * kDays; ++box) {
      for (const auto& item : table.GetLootID()) found_[item->ID()] += static_cast<int>(item->currentStackSize);
    }
  }

  std::map<int64_t, int> found_;
};

// A recipe counts if some category has it, its level is reached and it is not marked as a mere
// finding.
bool isMadeAt(int level, int64_t item) {
  return std::ranges::any_of(ItemManager::database()->craftingCategories, [&](const auto& category) {
    const auto* recipe = Corvane::Inventory::blueprintMaking(category->ID, static_cast<int>(item));
    return recipe && !recipe->isFinding && recipe->accessLevel <= level;
  });
}

TEST_F(OlderTasksTest, EachDaysTasksCanBeDoneThatDay) {
  beginWith();
  std::set<int64_t> asked;
  int highestTier = 0;
  for (const int level : {1, 2, 4, 7, 12, 20, 35, 50}) {
    game().SaveLVL(level, true);
    frame();
    // Built once for each level, since it searches 500 boxes for each loot table; the 60 draws of
    // tasks below share it.
    const DayOut day(level);
    for (int days = 0; days < 60; ++days) {
      tasks().GenDailyTasksList();
      EXPECT_EQ(tasks().NumberTasks(), 3);
      for (const DailyTask& task : tasks().taskList()) {
        asked.insert(task.itemID);
        EXPECT_TRUE(isMadeAt(level, task.itemID) || day.brings(task.itemID, task.count))
            << task.count << " " << textOf(static_cast<ItemName>(task.itemID)) << " at level " << level;
        const int tier = Corvane::Inventory::tierOf(*ItemManager::database()->item(int64_t{task.itemID}));
        EXPECT_LE(tier, tiersReachedAt(level));
        highestTier = std::max(highestTier, tier);
      }
    }
  }
  // Without these two limits a generator that kept asking for the same few simple things would
  // pass as well.
  EXPECT_GE(highestTier, 4);
  EXPECT_GE(asked.size(), 30u);
}

TEST_F(OlderTasksTest, EachPaysOnceForWhatIsInTheBagOrForItsAdvert) {
  using enum DailyTaskStatus;
  constexpr int kEggs = static_cast<int>(ItemName::Food_Eggs);
  beginWith();
  // The first task names an item that does not exist and is dropped. The eggs thus move to index 0
  // and the advert to index 1.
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
  // The egg has to be shown, not handed in, so it is still in the bag after the reward.
  EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Food_Eggs, false), 1u);

  tasks().watchAdvertFor(1);
  advance(6);
  // After the restart on the same day both finished tasks are gone, and the gold from both, 5 and
  // 7, is still there.
  comeBack(0);
  EXPECT_EQ(tasks().NumberTasks(), 0);
  EXPECT_EQ(game().gold(), before + 12);
}

}  // namespace
