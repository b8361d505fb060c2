#include "game/quests/controller/quests_controller.h"

#include <gmock/gmock.h>

#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_record.h"
#include "game/locations/location_manager.h"
#include "game/quests/player_journal.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/quest_values.h"
#include "quest_runtime/library.h"
#include "tests/location_test.h"

namespace {

using namespace std::chrono_literals;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;
using testing::ElementsAre;

// A story of the test's own, in which every quest waits for the message "Done" with its name.
class QuestsControllerTest : public LocationTest {
 protected:
  QuestsControllerTest() {
    hasStory = true;
    for (const char* id : {"First", "Lesson", "Main1", "Main2", "Side", "Crash", "Gift"}) write(id);
    content("quests/databases.json", R"({ "Story": ["Crash", "Gift"] })");
    content("templates/quests/Quests.json", R"({ "PlayerJournal": {}, "MrsGiverControl": {}, "TimeScaleForMessage": {},
      "QuestsController": { "questDatabase": "Story",
        "startingQuestsNewHomeList": [{ "quest": "quests/First" }, { "quest": "quests/Lesson", "trainingOnly": true }],
        "mainQuestsList": [{ "quest": "quests/Main1", "flagNotSpawnBoss": true }, { "quest": "quests/Main2", "heroLVL": 3, "startAfterQuest": "quests/Main1" }],
        "sideQuestsOnHomeList": [{ "quest": "quests/Side", "stopAfterQuest": "quests/Main2" }],
        "scenesNameEventList": [
          { "questID": "Crash", "nameScene": "Event_DroneHunt", "mapKey": "HumanitarianAidEvent", "weight": 10, "addTimeForSpawnBoss": 90 },
          { "questID": "Gift", "nameScene": "Event_SeaGifts", "mapKey": "None", "weight": 10, "heroLVL": 50 }] } })");
    for (const char* scene : {"Home", "LevelJungleEasy"})
      content(std::string("scenes/") + scene + ".json", R"([{ "template": "kit/BareFloor" }])");
  }

  void write(const std::string& id, const std::string& actions = "") {
    content("quests/" + id + ".json",
            R"({ "nodes": [{ "id": "Wait", "ends": "successful", "actions": { "active": [)" + actions +
                R"(] }, "conditions": [{ "Message": { "message": "Done", "parameter": ")" + id + R"(" } }] }] })");
  }
  static QuestsController& quests() { return *QuestsController::Instance; }
  static void finish(const char* id) { QuestRuntime::send(nullptr, "Done", id); }
  static std::vector<std::string> active() {
    std::vector<std::string> ids;
    for (const Quest* quest : quests().questJournal->quests()) {
      if (quest->state() == QuestState::Active) ids.push_back(quest->id);
    }
    return ids;
  }
  static void wait(std::chrono::minutes away) { time().setWall(time().wall() + away); }
};

TEST_F(QuestsControllerTest, TheStoryGoesOnAtHomeOneQuestAtATime) {
  begin("Home");
  EXPECT_THAT(active(), ElementsAre("First"));
  EXPECT_FALSE(quests().CheckRunQuest(SceneName::Home));
  finish("First");
  QuestRuntime::send(nullptr, "TrainingNeed", "NO");
  advance(2.1);
  EXPECT_THAT(active(), ElementsAre("Main1"));
  EXPECT_EQ(quests().GetTimeNotSpawnBoss(), -1);

  restart();
  begin("Home");
  EXPECT_THAT(active(), ElementsAre("Main1", "Side"));
  finish("Main1");
  quests().CheckRunQuest();
  EXPECT_THAT(active(), ElementsAre("Side")) << "he is too young for the next";
  GameManager::Instance->SetLVL(3);
  EXPECT_FALSE(quests().CheckRunQuest(SceneName::LevelJungleEasy));
  quests().CheckRunQuest();
  EXPECT_THAT(active(), ElementsAre("Side", "Main2"));

  // What has failed comes again.
  quests().GetActualQuest("Main2")->setState(QuestState::Failed);
  quests().CheckRunQuest();
  EXPECT_THAT(active(), ElementsAre("Side", "Main2"));
  EXPECT_FALSE(PlayerJournal::mayAbandonYet(*quests().GetActualQuest("Main2")));
  wait(31min);
  EXPECT_TRUE(PlayerJournal::mayAbandonYet(*quests().GetActualQuest("Main2")));
}

TEST_F(QuestsControllerTest, EventsTakeTurnsAndRunOut) {
  begin("LevelJungleEasy");
  const auto comes = [] { return quests().CheckRuntEventQuests(SceneName::MapScene); };
  ASSERT_TRUE(comes());
  EXPECT_THAT(active(), ElementsAre("Crash"));
  EXPECT_EQ(quests().GetActualQuest("Crash")->tag("Tier"), "T1");
  EXPECT_EQ(quests().GetTimeNotSpawnBoss(), 90);
  EXPECT_TRUE(quests().CheckQuestLockLocation(SceneName::Event_DroneHunt));

  restart();
  wait(29min);
  begin("LevelJungleEasy");
  EXPECT_NEAR(quests().GetTimeLeft("Crash"), 45, 15);
  EXPECT_FALSE(comes());
  wait(2min);
  quests().CheckScenesActivity();
  EXPECT_THAT(active(), ElementsAre());

  // Nothing is left to draw, so the weights come back; the same event still waits for its four hours.
  wait(10min);
  EXPECT_FALSE(comes());
  EXPECT_FALSE(comes());
  wait(200min);
  EXPECT_TRUE(comes());
  EXPECT_EQ(quests().questJournal->quests().size(), 1u);
}

TEST_F(QuestsControllerTest, AQuestHoldsItsScenesUntilItEndsEvenIfTheListIsDamaged) {
  write("First", R"({ "BlockClearSaveSceneQuestAction": { "scenes": ["LevelJungleEasy"] } })");
  begin("Home");
  EXPECT_THAT(PlayerPrefsExtend::GetString("BlockedSaveSeneQuestList"),
              testing::HasSubstr("<Data_DictionaryOfSceneNameListOfString"));
  for (const bool damages : {false, true}) {
    restart([&] {
      if (damages) storedSettings().setText("BlockedSaveSeneQuestList", "<Data_Dict");
    });
    begin("Home");
    EXPECT_TRUE(LocationManager::CheckSceneUncleared(SceneName::LevelJungleEasy)) << damages;
  }
  finish("First");
  EXPECT_FALSE(LocationManager::CheckSceneUncleared(SceneName::LevelJungleEasy));
}

TEST_F(QuestsControllerTest, TextsCountWhatHeCarries) {
  begin("Home");
  Framework::Inventory::InventoryManager::AddItem(Corvane::Inventory::ItemRecord{.ID = 48, .amount = 3}.create());
  const std::string wood = textOf(Framework::Inventory::ItemName(48));
  const std::string text =
      "{InventoryItemHomeCount_" + wood + "}/5, {InventoryItemCount_Nothing} InventoryItemIcon_" + wood;
  Quest& quest = *quests().GetActualQuest("First");
  QuestUtilities::UpdateTagItemInventory(quest, text);
  EXPECT_EQ(filled(text, quest), "3/5, {InventoryItemCount_Nothing} InventoryItemIcon_" + wood);
  const auto shown = QuestUtilities::GetQuestItemsListToDisplayInJournal(text);
  ASSERT_EQ(shown.size(), 2u);
  EXPECT_EQ(std::tuple(shown[0].owned, shown[0].needed, shown[1].owned, shown[1].item), std::tuple(3, 5, -1, 48u));
}

TEST_F(QuestsControllerTest, TheWorldWaitsForAllWhoPauseItAndForNobodyWhoIsGone) {
  begin("Home");
  Object &first = createObject("First"), &second = createObject("Second");
  for (Object* holder : {&first, &first, &second}) QuestRuntime::send(holder, "Pause Player");
  QuestRuntime::send(&first, "Unpause Player");
  EXPECT_EQ(time().scale(), 0.01f);
  destroy(&second);
  advance(3.1);
  EXPECT_EQ(time().scale(), 1);
}

TEST_F(QuestsControllerTest, AQuestBringsSomebodyAndSendsHimOnHisRound) {
  content("templates/Guard.json",
          R"({ "template": "Enemies/QuestNpc", "Quest_NpcController": { "questID": "Side", "npcName": "Guard" } })");
  write("Side", R"({ "InstantiateResourceNpcQuestAction": { "resourcePath": "Guard", "m_locationTransform": "Gate" } },
    { "SetNpcPatrolPointsQuestAction": { "npc": "Guard", "startPatrolling": true, "points": ["Well"] } })");
  beginWith(R"({ "name": "Gate", "position": [5, 0, 0] }, { "name": "Well", "position": [5, 0, 6] })");
  quests().AddQuest(QuestRuntime::findQuest("Side"));
  advance(15);
  EXPECT_NEAR(findObject("Guard(Clone)")->position().z, 6, 1.5);
}

}  // namespace
