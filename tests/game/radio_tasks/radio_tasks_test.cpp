/*
 * Tests the radio's task list, from accepting a task to its reward, across restarts, damaged saves
 * and the passing of time. AgreeQuest takes a task on by its place in the list; things found,
 * kills and crafting messages then move it along, and status, blueprint number or list show the
 * result. The adventurer's offers come one at a time through currentOffer, while the raiders'
 * tasks form a set that leads to a deal once it is done. The stored RaiderStatus tells how far
 * that has gone.
 */
#include <gmock/gmock.h>

#include "engine/core/calendar.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_name.h"
#include "game/locations/location_settings.h"
#include "game/npcs/exchanges/barter.h"
#include "game/quests/belongings.h"
#include "game/quests/radio/quest_list.h"
#include "game/quests/radio/quest_old.h"
#include "game/quests/radio/task_words.h"
#include "game/ui/popups/exit_game.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/location_test.h"

namespace {

using testing::ElementsAre;

class RadioTasksTest : public LocationTest {
 protected:
  // Places in the list.
  static constexpr int kRustyStock = 10, kSecondRustyStock = 11, kClearPinery = 20, kRunners = 23, kKits = 24,
                       kHelpAdventurer = 28, kBones = 35, kCoordinates = 38, kShare = 39;

  RadioTasksTest() { beginWith(); }

  static QuestOld& radio() { return *QuestOld::Instance; }
  static const TaskQuestOld& task(int place) { return radio().taskList().at(place); }
  static std::vector<int> listed() {
    std::vector<int> places;
    for (const TaskQuestOld& each : radio().taskList()) {
      if (each.isListed()) places.push_back(each.place);
    }
    return places;
  }
  // Counts boxes, not pieces: one holding three of the thing still counts once.
  int inBoxes(ItemName item) {
    advance(2);  // until the place has told that it is filled
    return std::ranges::count_if(findEvery<BoxTrigger>(),
                                 [&](const BoxTrigger* box) { return box->ExistItem(static_cast<uint32_t>(item)); });
  }
  static void press(const std::string& name) { QuestInit::Instance->object().descendant(name)->find<Button>()->tap(); }

  // The save is changed between the two runs, and the clock is moved before beginWith, so that
  // play begins at the later time.
  void comeBackAfter(std::chrono::hours away, const std::function<void()>& meanwhile = {}) {
    restart(meanwhile);
    run().clock.setWall(run().clock.wall() + away);
    beginWith();
  }

  // Takes an offer through all its steps. The frame lets the game notice the thing, after which
  // GetBlueprint names the recipe that uses it; removing the piece by hand stands for laying it
  // in, so it cannot serve a later offer.
  void finishOffer() {
    const TaskQuestOld& offer = *radio().currentOffer();
    const ItemName wanted = offer.item->index;
    radio().AgreeQuest(offer.place);
    InventoryManager::AddItem(wanted);
    frame();
    const auto* recipe = Corvane::Inventory::blueprintNumbered(BlueprintCategory::Quest, radio().GetBlueprint());
    ASSERT_TRUE(recipe && recipe->requiredItems.front().item->Is(wanted)) << offer.place;
    InventoryManager::RemoveItem(wanted, 1, false);
    radio().QuestFinish();
  }
};

TEST_F(RadioTasksTest, ThingLiesOnlyInItsPlaceAndFindingItUnlocksTheNextTask) {
  radio().AgreeQuest(kRustyStock);
  go("Pinery");
  EXPECT_EQ(inBoxes(ItemName::Resources_RustyButt), 0);
  go("Far_forest");
  EXPECT_EQ(inBoxes(ItemName::Resources_RustyButt), 1);
  EXPECT_EQ(radio().GetBlueprint(), -1);
  EXPECT_EQ(task(kSecondRustyStock).status, QuestStatus::Out);

  InventoryManager::AddItem(ItemName::Resources_RustyButt);
  frame();
  comeBackAfter(std::chrono::hours(1));
  EXPECT_EQ(radio().GetBlueprint(), 187);
  EXPECT_EQ(task(kSecondRustyStock).status, QuestStatus::In);
}

// "Take all" puts medicine there, and so does he.
TEST_F(RadioTasksTest, WhatLiesInAPocketIsFoundAsWell) {
  radio().AgreeQuest(kRustyStock);
  InventoryItemBase& stock = ItemManager::database()->item(ItemName::Resources_RustyButt)->CreateCopy();
  ASSERT_TRUE(placesAtHand().back()->AddItem(&stock));
  frame();
  EXPECT_EQ(radio().GetBlueprint(), 187);
}

TEST_F(RadioTasksTest, AdventurerGivesAllTwentyAndThenBeginsAgain) {
  std::set<int> given;
  std::optional<ItemName> last;
  for (int round = 0; round < QuestOld::kAdventurerTasks; ++round) {
    const TaskQuestOld& offer = *radio().currentOffer();
    given.insert(offer.place);
    // While plenty is left, two offers in a row must not want the same thing. From the seventh
    // round on this may happen, but each of the twenty places still comes just once.
    EXPECT_FALSE(round < 6 && last == offer.item->index) << "he has enough to choose from";
    last = offer.item->index;
    finishOffer();
  }
  EXPECT_EQ(given.size(), 20u);
  EXPECT_EQ(task(kRustyStock).status, QuestStatus::In);
  EXPECT_EQ(task(kSecondRustyStock).status, QuestStatus::Out);
}

TEST_F(RadioTasksTest, AcceptedTaskKeepsItsDrawForAWeek) {
  radio().AgreeQuest(0);
  const std::string goal = TaskWords::goal(task(0));
  // 167 hours leave the task an hour to live; two more make 169 and pass the week's 168.
  comeBackAfter(std::chrono::hours(7 * 24 - 1));
  EXPECT_THAT(listed(), ElementsAre(0));
  EXPECT_EQ(TaskWords::goal(task(0)), goal);
  comeBackAfter(std::chrono::hours(2));
  EXPECT_THAT(listed(), ElementsAre());
}

TEST_F(RadioTasksTest, DamagedTaskCostsItselfAlone) {
  for (const int place : {0, 2, 5, kRustyStock, kBones}) radio().AgreeQuest(place);
  comeBackAfter(std::chrono::hours(1), [] {
    // A bad thing, scene or status drops tasks 0, 2 and 5. A bad time does not drop task 10, task
    // 35 is untouched, and the stored index 400 must still yield an offer.
    PlayerPrefsExtend::SetInt("QuestItem_0", 99999);
    PlayerPrefsExtend::SetString("QuestScene_2", "Level02");
    PlayerPrefsExtend::SetInt("QuestStatus_5", 17);
    PlayerPrefsExtend::SetString("QuestTime_10", "soon");
    PlayerPrefsExtend::SetInt("QuestCurrentIndex", 400);
  });
  EXPECT_THAT(listed(), ElementsAre(kRustyStock, kBones));
  EXPECT_TRUE(radio().currentOffer());
}

TEST_F(RadioTasksTest, RaidersAskLessOfWhomTheyKnow) {
  using enum QuestGroup;
  // At reputation 9 the whole mix is given. At 10 one draw picks a group by thirds: 0.32 gives one
  // red, 0.34 two yellow, 0.67 three green.
  const std::tuple<int, double, std::vector<QuestGroup>> cases[] = {{9, 0, {Red, Yellow, Green, Green, Green}},
                                                                    {10, 0.32, {Red}},
                                                                    {10, 0.34, {Yellow, Yellow}},
                                                                    {10, 0.67, {Green, Green, Green}}};
  for (const auto& [reputation, drawn, expected] : cases) {
    radio().ClearQuestsRaiders();
    GameManager::Instance->SetReputation(reputation);
    draws({drawn});
    radio().GenerateRaidersStartedQuests();
    std::vector<QuestGroup> groups;
    for (const int place : listed()) groups.push_back(task(place).row().group);
    EXPECT_THAT(groups, testing::UnorderedElementsAreArray(expected));
  }
}

TEST_F(RadioTasksTest, RaidersSetIsDoneByDeedsAndLeadsToTheirDeal) {
  for (const int place : {kClearPinery, kRunners, kKits, kHelpAdventurer}) radio().AgreeQuest(place);
  for (const char* dead : {"Runner", "Walker", "Runner"}) radio().RaiderQuestKillFinish(dead);
  QuestRuntime::sendComposite(nullptr, "Craft:Heal_FirstAidKit:4");
  comeBackAfter(std::chrono::hours(1));
  EXPECT_EQ(TaskWords::line(task(kRunners)), "Kill runners - 2/5");
  EXPECT_EQ(task(kClearPinery).status, QuestStatus::Agree) << "an empty place elsewhere is not the pine wood";

  // Three more kills make five, and the one kit adds to the four from before the restart. With two
  // of the adventurer's offers done as well, only the pine wood is left.
  for (int kills = 0; kills < 3; ++kills) radio().RaiderQuestKillFinish("Runner");
  QuestRuntime::sendComposite(nullptr, "Craft:Heal_FirstAidKit:1");
  finishOffer();
  finishOffer();
  EXPECT_EQ(radio().NumberQuests(), 1);

  go("Pinery");
  // Walks a copy, so the loop holds even if a death changes the list. The status may turn 20 only
  // with the last enemy.
  for (const auto& character : std::vector(LocationSettings::Instance->EnemyBaseControllers)) {
    auto* enemy = dynamic_cast<EnemyCharacterController*>(character.get());
    if (!enemy) continue;
    EXPECT_NE(PlayerPrefsExtend::GetInt("RaiderStatus"), 20);
    enemy->Die();
  }
  EXPECT_EQ(PlayerPrefsExtend::GetInt("RaiderStatus"), 20);
  EXPECT_THAT(listed(), ElementsAre(kCoordinates));
  radio().RaidersCloseCoordOpenShare();
  EXPECT_THAT(listed(), ElementsAre(kShare));
  radio().RaidersShare();
  EXPECT_FALSE(radio().listButton->active());

  // Taken again, the task starts from nothing instead of its old five kills.
  radio().AgreeQuest(kRunners);
  EXPECT_EQ(task(kRunners).progress(), 0);
}

TEST_F(RadioTasksTest, ThingsAreHandedOverOnlyBeforeTheRaiderAndSkippingIsPaidOnce) {
  for (const int place : {kBones, kBones + 1, kBones + 2}) radio().AgreeQuest(place);
  for (int bones = 0; bones < 4; ++bones) InventoryManager::AddItem(ItemName::Resources_AnimalBones);
  radio().OpenListWnd();
  press("buttonComplete");
  EXPECT_EQ(task(kBones).status, QuestStatus::Agree);
  MenuExit::closeAllWindows();

  // Opened this way, the list allows handing over; three of the four bones go.
  radio().openListForRaider();
  press("buttonComplete");
  EXPECT_EQ(task(kBones).status, QuestStatus::Success);
  EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Resources_AnimalBones, false), 1u);

  GameManager::Instance->SaveGold(29);
  // The finished first task costs nothing, the second costs 15 of the 29, its repeat nothing more,
  // and the third stays open with 14 left.
  for (const int place : {kBones, kBones + 1, kBones + 1, kBones + 2}) radio().RaiderQuestSkip(place, true);
  EXPECT_EQ(GameManager::Instance->gold(), 14);
  EXPECT_EQ(radio().NumberQuests(), 1);

  radio().RaidersQuestsReject();
  EXPECT_THAT(listed(), ElementsAre());
  EXPECT_EQ(PlayerPrefsExtend::GetInt("RaiderStatus"), 70);
}

TEST_F(RadioTasksTest, DeadlineOfAWrongClockIsCutShort) {
  radio().AgreeQuest(0);
  task(0).setDeadline(trustedLocalNow() + TimeSpan::ofDays(10));
  radio().OpenListWnd();
  // A deadline ten days off is cut to three and a half. A moment of play may already turn 12h into
  // 11h, so both are accepted.
  EXPECT_THAT(findFirst<QuestItem>()->timer->text(), testing::AnyOf("3d 12h", "3d 11h"));
}

TEST_F(RadioTasksTest, EveryTaskIsToldInFull) {
  radio().currentOffer();
  for (const TaskQuestOld& each : radio().taskList()) {
    // No brace may remain, so each placeholder was filled, and the plus demands at least one
    // character.
    for (const std::string& words : {TaskWords::line(each), TaskWords::story(each)})
      EXPECT_THAT(words, testing::MatchesRegex("[^{}]+")) << each.place;
  }
}

}  // namespace
