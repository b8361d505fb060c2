/*
 * Checks that a repeatable quest node which hands out a thing tops him up to one load instead of
 * adding a load each time, and that materials in a workbench still count as owned. Sending Found
 * with Kit lets the node run on the next frame, and the bag is then counted. What he has put into
 * a box must count too, or emptying the bag would earn him a new load.
 */
#include "game/quests/belongings.h"
#include "quest_runtime/journal.h"
#include "tests/game/crafting/workshop_test.h"

namespace {

class SuppliesTest : public WorkshopTest {};

TEST_F(SuppliesTest, NobodyLacksWhatAQuestGivesAgainAndNobodyPilesItUp) {
  using QuestRuntime::Journal;
  constexpr int kLoad = 2;
  if (!Journal::find(QuestRuntime::kPlayer)) createObject("Journal").add<Journal>().listen();
  content("quests/Heal.json", R"({ "start": ["Kit", "Rest"], "nodes": [
    { "id": "Kit", "repeat": true, "next": [], "conditions": [{ "Message": { "message": "Found", "parameter": "Kit" } }],
      "actions": { "true": [{ "Item": { "item": "Heal_Bandages", "amount": 2 } }] } },
    { "id": "Rest", "next": [], "conditions": [{ "Manual": {} }] }] })");
  Journal::find(QuestRuntime::kPlayer)
      ->add(loadAsset<QuestRuntime::Quest>("quests/Heal"))
      ->setState(QuestRuntime::QuestState::Active);
  const auto search = [this] {
    QuestRuntime::send(bag, "Found", "Kit");
    frame();
    return inBag(Heal_Bandages);
  };
  carry(Heal_Bandages, 5);
  EXPECT_EQ(search(), 5u + kLoad) << "the first load is his, whatever he has";
  // Seven less six leaves one, so the next search adds one to make two, and the two after it add
  // nothing.
  Inventory::RemoveItem(Heal_Bandages, 6, false);
  for (int searches = 0; searches < 3; ++searches) EXPECT_EQ(search(), kLoad) << "what he lacks of it";

  Box& box = *findObject("FirstBox")->find<Box>();
  for (int visits = 0; visits < 10; ++visits) {
    const uint32_t found = search();
    Inventory::RemoveItem(Heal_Bandages, found, false);
    if (found > 0) put(box, Heal_Bandages, found);
  }
  uint32_t hoard = 0;
  for (const auto& stack : box.items()) hoard += stack ? stack->currentStackSize : 0;
  // Ten full loads would make 20 in the box, and at most 6 may gather there.
  EXPECT_LE(hoard, 3u * kLoad);
  box.SetItems({});
  for (int wounds = 0; wounds < 5; ++wounds) {
    EXPECT_EQ(search(), kLoad) << "whoever has none gets some";
    Inventory::RemoveItem(Heal_Bandages, kLoad, false);
  }
}

// Or he would fill a crate again by laying its parts into a bench.
TEST_F(SuppliesTest, WhatLiesInABenchIsHisToo) {
  Object& bench = setUp(Furniture_StoneWorkbench);
  use(bench);
  feed(Resources_Limestone, 5);
  closeWindows();
  playAgain();
  EXPECT_EQ(countOwned(Resources_Limestone), 5);
}

}  // namespace
