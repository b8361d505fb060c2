/*
 * Puts quests into a certain state and watches what the characters and props of a scene make of
 * it. These act as the clock runs or when he comes home, so time is advanced before the outcome is
 * checked. Some quests are written here as JSON, the others are the game's own.
 */
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/quest_scenes/ritual_spawner.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

using enum ItemName;

class ShepherdTest : public HeroTest {
 protected:
  // A restart begins the quest anew even if he already has it.
  static void take(const char* quest) { playerJournal()->restart(QuestRuntime::findQuest(quest)); }
};

TEST_F(ShepherdTest, ARitualCallsSoManyAtATimeUntilItsNodeIsTrue) {
  content("quests/Feast.json", R"({ "nodes": [
    { "id": "Eat", "conditions": [{ "Message": { "message": "Full" } }] }, { "id": "Sleep", "next": [], "conditions": [{ "Manual": {} }] }] })");
  beginWith(R"({ "name": "Ritual", "position": [30, 0, 0], "QuestRottenPrayers3Controller": {
      "QuestID": "Feast", "Node": "Eat", "QuestName": "Feast", "KadavrSpawnPosition": "Hole", "Effects": "Smoke", "countSpawn": 2, "delay": 2,
      "SpawnEntryArray": [{ "Template": "templates/Enemies/Walker", "HeroLVL": 99 }] },
    "children": [{ "name": "Hole" }, { "name": "Smoke", "active": false }] })");
  const auto guests = [] {
    std::vector<EnemyCharacterController*> alive;
    // The dead may still stand about for a while, so only the living are counted.
    for (auto* enemy : findEvery<EnemyCharacterController>()) {
      if (!enemy->isDead()) alive.push_back(enemy);
    }
    return alive;
  };
  advance(5);
  EXPECT_EQ(guests().size(), 0u);
  take("Feast");
  // With a delay of 2, 9 seconds leave time for more than two guests, so 2 is the limit at one
  // time and not just as far as the ritual got.
  advance(9);
  EXPECT_EQ(guests().size(), 2u);
  EXPECT_TRUE(findObject("Smoke"));

  guests().front()->Die();
  EXPECT_EQ(guests().size(), 1u);
  advance(3);
  EXPECT_EQ(guests().size(), 2u);

  // A step that is taken back undone calls nobody, either.
  QuestRuntime::Node& step = *playerQuest("Feast")->node("Eat");
  step.setState(QuestRuntime::NodeState::Inactive);
  guests().front()->Die();
  advance(5);
  EXPECT_EQ(guests().size(), 1u);
  step.setState(QuestRuntime::NodeState::Active);
  advance(5);
  EXPECT_EQ(guests().size(), 2u);

  tellQuests(nullptr, "Full");
  // Full has made Eat true, and from then on the dead one is not replaced and the smoke is gone.
  guests().front()->Die();
  advance(5);
  EXPECT_EQ(guests().size(), 1u);
  EXPECT_FALSE(findObject("Smoke"));
}

TEST_F(ShepherdTest, WhoComesHomeWithoutBrewHearsOfTheFlocksStore) {
  beginWith(R"({ "name": "Home", "OptionalQuestController": {} })");
  take("Main_RiftGuardian");
  go("Flooded_Village");
  go(kBareScene);
  advance(7);
  EXPECT_TRUE(isQuestActive("Optional_InventoryControl"));
  EXPECT_FALSE(playerQuest("Optional_TopOfEvolution")) << "one errand is enough";
}

// Whoever has lost what a main quest needs is sent after more each time he comes home without it.
TEST_F(ShepherdTest, AnErrandForSuppliesComesAgainAsOftenAsHeRunsShort) {
  beginWith(R"({ "name": "Home", "OptionalQuestController": {} })");
  constexpr const char* kErrand = "Optional_ReturnOfValley";
  const auto comeHome = [this] {
    go("Flooded_Village");
    go(kBareScene);
    advance(7);
  };
  comeHome();
  EXPECT_FALSE(playerQuest(kErrand));

  take("Main_adv_Island_Alchemy_5");
  comeHome();
  EXPECT_TRUE(isQuestActive(kErrand));

  for (ItemName supply : {Trash_RatPoison, Resources_GasCanister, Resources_FlaskofDubiousLiquid}) give(supply);
  // The errand is ended by hand while he carries all three supplies, so it could come back only
  // for want of one.
  playerQuest(kErrand)->setState(QuestRuntime::QuestState::Successful, QuestRuntime::Inform::No);
  comeHome();
  EXPECT_FALSE(isQuestActive(kErrand));

  // What waits in the mail is not lost, but it does not stand for the rest.
  Inventory::RemoveItem(Resources_FlaskofDubiousLiquid, 1, false);
  Store::Instance->mailBoxData->NewMailItem(static_cast<int>(Resources_FlaskofDubiousLiquid), 1);
  comeHome();
  EXPECT_FALSE(isQuestActive(kErrand));
  // The flask in the mail still counts, so it is the missing canister that brings the errand back.
  Inventory::RemoveItem(Resources_GasCanister, 1, false);
  comeHome();
  EXPECT_TRUE(isQuestActive(kErrand));

  playerQuest(kErrand)->setState(QuestRuntime::QuestState::Successful, QuestRuntime::Inform::No);
  // The canister is still missing, but once the still is filled the supplies are no longer wanted.
  tellQuests(nullptr, "Still:Filled");
  comeHome();
  EXPECT_FALSE(isQuestActive(kErrand));
}

// Somebody may have called him away from the third one, and he goes on in his round.
TEST_F(ShepherdTest, ValvesThatAreTurnedTooEarlyStillCanAllBeShutAtOnce) {
  content("quests/Leak.json", R"({ "nodes": [
    { "id": "Valves", "conditions": [{ "Message": { "message": "Valves", "parameter": "Shut" } }] },
    { "id": "Rest", "next": [], "conditions": [{ "Manual": {} }] }] })");
  beginWith(R"({ "name": "Still", "StillPressure": { "QuestID": "Leak" },
    "children": [{ "name": "First steam" }, { "name": "Second steam" }, { "name": "Third steam" }] })");
  take("Leak");
  advance(1);
  // The empty name sends nothing and only lets 6 seconds go by, in place of the third valve. Two
  // whole rounds follow, and the turns made too early must not keep the later ones from counting
  // together. Rest becomes active through the message Valves with Shut, which has to come from the
  // scene.
  for (const char* valve : {"First", "Second", "", "First", "Second", "Third", "First", "Second", "Third"}) {
    if (*valve) tellQuests(nullptr, std::string("Valve:") + valve);
    advance(6);
  }
  EXPECT_TRUE(isNodeActive("Leak", "Rest"));
}

}  // namespace
