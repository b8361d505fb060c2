/*
 * Asks a lone task what a message is worth, then runs whole task sets inside a started game, where
 * told messages move progress and pay gold. Tests that tell messages or read the stored document
 * call play() first, since it starts the game that answers them. The rest covers a clock moved
 * back and forth and the countdown label, which needs only its page.
 */
#include <set>

#include "engine/content/content.h"
#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"
#include "engine/widgets/label.h"
#include "game/liveops/tasks/daily_tasks_ui.h"
#include "tests/game/seasons/new_days_test.h"

using GameTasks::TaskTemplate;
using GameTasks::TaskType;

TEST_F(NewDaysTest, ATaskCountsItsOwnMessageAndNoOther) {
  const struct {
    TaskType kind;
    std::optional<ItemName> item;
    const char* target;
    const char* message;
    // The number in a message does not count for every kind: wood, crafts, sales and deliveries
    // take it over, while a kill ending in 7 is worth 1. A building put into the backpack is worth
    // -1.
    int worth;
  } cases[] = {{TaskType::MinedResources, ItemName::Resources_Wood, "", "GetResourceID:48:3", 3},
               {TaskType::MinedResources, ItemName::Resources_Wood, "", "GetResourceID:49:3", 0},
               {TaskType::CraftItems, ItemName::Resources_Rope, "", "Craft:Resources_Rope:2", 2},
               {TaskType::CraftItems, ItemName::Resources_Rope, "", "CreateItem:Resources_Rope:2", 0},
               {TaskType::KillEnemy, {}, "", "EnemyDeadForQuest:Wolf:7", 1},
               {TaskType::KillEnemy, {}, "Boar", "EnemyDeadForQuest:Wolf:", 0},
               {TaskType::KillEnemy, {}, "", "EnemyDead:Wolf:Home", 0},
               {TaskType::BuildingInVillage, {}, "BattlepassVillage", "BuildingCreated:BattlepassVillage:706", 1},
               {TaskType::BuildingInVillage, {}, "BattlepassVillage", "BuildingCreated:Home:706", 0},
               {TaskType::BuildingInVillage, {}, "BattlepassVillage", "BuildingPutInBackpack:BattlepassVillage:9", -1},
               {TaskType::SaleToJill, {}, "", "SaleToJill:Sale:12", 12},
               {TaskType::ArenaChallenge, {}, "", "ArenaEndStage", 1},
               {TaskType::ChristmasDeliveryFood, ItemName::Food_Jerky, "", "DailyTaskDelivery:5:4", 4}};
  for (const auto& [kind, item, target, message, worth] : cases) {
    TaskTemplate written;
    written.item = item;
    written.target = target;
    const auto task = GameTasks::BaseGameTask::make(written, kind, Tier::T1);
    EXPECT_EQ(task->worthOf(QuestRuntime::composite(message)), worth) << message;
  }
}

TEST_F(NewDaysTest, EveryTaskOfTheContentCanBeDoneAndHasItsWords) {
  play();
  const auto daily = readTable<std::vector<TaskTemplate>>("daily/tasks");
  std::vector<TaskTemplate> all = daily;
  for (const BattlePassConfig* config : loadAssets<BattlePassConfig>("seasons")) {
    for (const auto* list : {&config->mainLine, &config->dailyTasks, &config->premiumDailyTasks})
      all.insert(all.end(), list->begin(), list->end());
  }
  for (const TaskTemplate& written : all) {
    GameTasks::TaskSet one;
    one.addFirst(written, Tier::T6);
    const GameTasks::BaseGameTask& task = **one.begin();
    // carryOut itself expects the task to be finished at the end, so a task that no counted
    // message can complete fails here.
    carryOut(task);
    // Text that still begins with "BattlePass/" is taken for a key without words.
    EXPECT_FALSE(task.title().starts_with("BattlePass/") || task.title().ends_with(' ')) << task.title();
    EXPECT_FALSE(!written.reward.empty() && task.description().starts_with("BattlePass/")) << task.id;
    EXPECT_FALSE(task.icon().empty()) << task.id;
  }
  // The daily table must hold enough tasks to fill a day of three at each of these levels' tiers.
  for (const int level : kFirstLevelOfTiers) {
    GameTasks::TaskSet day;
    day.draw(daily, tierOfLevel(level), 3);
    EXPECT_EQ(day.records().size(), 3u) << level;
  }
}

TEST_F(NewDaysTest, TasksComeBackFromTheirDocumentAndAnUnknownOneIsDropped) {
  play();
  const std::string rope = R"({"id":"Rope","taskType":3,"tier":-1,"amountCurrent":%,"state":%})";
  const auto document = [](const std::string& tasks) { return R"({"dailyTaskSaveDataList":[)" + tasks + "]}"; };
  // Both % marks take the same digit, so this task returns with amount 1 and state 1.
  const std::string half = replaced(rope, "%", "1");
  restart([&] { storedSettings().setText("DailyTasksSave", document(R"({"id":"Gone"},)" + half)); });
  play();
  const float before = game().gold();
  // Five more than the stored 1 would make 6, but the amount stops at 2. The second message finds
  // the task done and adds nothing to the 4 gold.
  tell("Craft:Resources_Rope:5");
  tell("Craft:Resources_Rope:5");
  EXPECT_EQ(game().gold(), before + 4);
  EXPECT_EQ(PlayerPrefsExtend::GetString("DailyTasksSave"), document(replaced(rope, "%", "2")));
}

TEST_F(NewDaysTest, AClockThatIsSetToAndFroPaysNoDayTwice) {
  play();
  // After the jump to 7/20, the return to 5/6 pays nothing, yet 5/7 pays again. 7/20 itself stays
  // paid, although earlier dates came in between.
  const struct {
    int month, day;
    bool pays;
  } days[] = {{5, 4, true},  {5, 3, false}, {5, 4, false}, {5, 5, true},  {7, 20, true},
              {5, 6, false}, {5, 7, true},  {5, 5, false}, {5, 7, false}, {7, 20, false}};
  for (const auto& [month, day, pays] : days) {
    goToDay(2026, month, day);
    // Gold is compared before take(), so the calendar's reward cannot mix with the tasks' 12.
    const float before = game().gold();
    carryOutAll(dailyTasks());
    EXPECT_EQ(game().gold() - before, pays ? 12 : 0) << month << "/" << day;
    EXPECT_EQ(calendar().take(), pays) << month << "/" << day;
  }
}

TEST_F(NewDaysTest, TheCountdownOfTheTasksRunsOutAndGoes) {
  Object& page = instantiate(*loadTemplate("daily/TasksPage"));
  auto& group = *page.findBelow<DailyTasks::DailyTasksGroupButtonUI>();
  const Label& time = *group.timerPanel->findBelow<Label>();
  // 3661.5 seconds are 1 hour, 1 minute and 1 second, with the half dropped.
  group.StartTimer(3661.5);
  frame();
  EXPECT_EQ(time.text(), "01:01:01 ");
  // The text empties once the 0.2 seconds are over, but the object goes only during the second
  // wait.
  group.StartTimer(0.2);
  advance(0.7);
  EXPECT_TRUE(group.object().active() && time.text().empty());
  advance(0.7);
  EXPECT_FALSE(group.object().active());
}
