/*
 * Works a crate through its trigger, the box window and the survivor's inventory, and checks what
 * the crate holds afterwards. The fixture wires window, crate and survivor together; a test then
 * fills the crate with AddItem, brings the survivor within range, calls Use and goes on through
 * BoxUI::Instance and the static Inventory. Distance gates all of this, because Use from 10 away
 * has no effect. The table test at the end needs neither window nor range and hands the crate
 * straight to a generator.
 */
#include "game/world/boxes/box_trigger.h"

#include <gmock/gmock.h>

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/loot_generator_settings.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/world/boxes/loot_generators.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/inventory/survivor.h"

namespace {

using Framework::General::TriggerRangeHandler;
using testing::ElementsAre;
using enum ItemName;

// A crate, the window for crates, and the survivor a few steps away.
class BoxTriggerTest : public SurvivorTest {
 protected:
  BoxTriggerTest() {
    createObject("Box").add<BoxUI>();
    Object& object = createObject("Crate");
    // The crate stays inactive until its range handler is assigned, so whatever its components do
    // on activation finds them already connected.
    object.setActive(false);
    box = &object.add<BoxTrigger>();
    trigger = &object.add<TriggerBase>();
    trigger->rangeHandler = &createObject("Range", &object).add<TriggerRangeHandler>();
    trigger->rangeHandler->useRange = 2;
    object.setActive(true);

    Object& hero = player->object();
    hero.add<Body>().isKinematic = true;
    hero.add<SphereCollider>().isArea = true;
    walkTo(10);
  }

  void walkTo(float distance) {
    player->object().setPosition({distance, 0, 0});
    // The time that passes lets the trigger notice the new distance before the next call. With a
    // range of 2, a distance of 1 is within reach and 10 is not.
    advance(0.1);
  }

  size_t filled() const {
    // Slots can be empty, so the size of items() would count too many.
    return static_cast<size_t>(
        std::count_if(box->items().begin(), box->items().end(), [](const auto& item) { return item; }));
  }

  Ref<BoxTrigger> box;
  Ref<TriggerBase> trigger;
};

TEST_F(BoxTriggerTest, SurvivorReachesIntoACrateOnlyWhileHeStandsByIt) {
  trigger->Use();
  EXPECT_FALSE(trigger->isUsed());
  walkTo(1);
  trigger->Use();
  EXPECT_TRUE(trigger->isUsed());
  // Nobody calls UnUse here: walking off has to end the use by itself.
  walkTo(10);
  EXPECT_FALSE(trigger->isUsed());
}

TEST_F(BoxTriggerTest, WhatIsTakenAndGivenChangesTheCrateAtOnce) {
  for (int more = 0; more < 30; ++more) box->AddItem(static_cast<uint32_t>(Weapons_Bat), 1, 0);
  walkTo(1);
  std::vector<uint32_t> taken;
  box->OnBoxedItem.add([&](Item*, uint32_t id, uint32_t, uint32_t) { taken.push_back(id); });
  trigger->Use();
  EXPECT_EQ(BoxUI::Instance->collectionSize(), 30u);  // nothing is cut off
  Inventory::AddItemAndRemove(BoxUI::Instance->itemAt(3));
  EXPECT_EQ(filled(), 29u);
  EXPECT_THAT(taken, ElementsAre(static_cast<uint32_t>(Weapons_Bat)));

  // The bag has to hold the wood before it can be looked up and given. Thirty bats less one plus
  // the wood makes 30 again.
  Inventory::AddItem(make(Resources_Wood, 5));
  BoxUI::Instance->AddItemAndRemove(Inventory::FindItemInventory(Resources_Wood));
  EXPECT_TRUE(box->ExistItem(static_cast<uint32_t>(Resources_Wood)));
  // Ending the use clears the window but must leave the crate's own contents alone.
  trigger->UnUse();
  EXPECT_EQ(filled(), 30u);
  EXPECT_TRUE(BoxUI::Instance->isEmpty());
}

TEST_F(BoxTriggerTest, TakingAllPutsOnWhatCanBeWornAndLeavesWhatDoesNotFit) {
  int emptied = 0;
  box->OnEmpty.add([&] { ++emptied; });
  box->AddItem(static_cast<uint32_t>(Clothes_Hoodie), 1, 0);
  // Ten fill the bag. A pocket takes only what he uses from there, and no mirror.
  for (int more = 0; more < 11; ++more) box->AddItem(static_cast<uint32_t>(Resources_Mirror), 20, 0);
  box->AddItem(static_cast<uint32_t>(Food_WaterBottle), 1, 0);
  box->AddItem(static_cast<uint32_t>(Heal_Bandages), 5, 0);
  walkTo(1);
  trigger->Use();
  BoxUI::Instance->TakeAll();
  EXPECT_TRUE(Inventory::GetCurrentEquippableItem(EquipmentName::Body, 0));
  EXPECT_TRUE(pockets->itemAt(0) && pockets->itemAt(0)->Is(Food_WaterBottle));
  EXPECT_TRUE(pockets->itemAt(2) && pockets->itemAt(2)->Is(Heal_Bandages));
  // Of 14 stacks the hoodie is worn, ten mirrors fill the bag, and bottle and bandages go to the
  // pockets. The eleventh mirror stays, so OnEmpty must keep quiet.
  EXPECT_EQ(filled(), 1u);
  EXPECT_EQ(emptied, 0);
  Inventory::RemoveItem(Resources_Mirror, 20, false);
  BoxUI::Instance->TakeAll();
  EXPECT_EQ(emptied, 1);
  BoxUI::Instance->GiveAll();
  // Only the ten stacks in the bag go back; what he wears and has in his pockets stays with him.
  EXPECT_EQ(filled(), 10u);
  EXPECT_EQ(Inventory::GetItemCount(Resources_Mirror, false), 0u);
}

TEST_F(BoxTriggerTest, WhatAQuestGivesOnceGoesIntoHisOwnBoxesAlone) {
  Inventory::AddItem(make(Resources_KeyCard));
  Inventory::AddItem(make(Resources_Rope));
  for (const bool isHis : {false, true}) {
    // The rope goes in during the first round, but the key card stays with him until the crate has
    // this component. It is never taken off again, so the false round has to come first.
    if (isHis) box->object().add<ObjectSaverLoader>();
    walkTo(1);
    trigger->Use();
    BoxUI::Instance->GiveAll();
    EXPECT_EQ(Inventory::GetItemCount(Resources_KeyCard, false), isHis ? 0u : 1u);
    EXPECT_EQ(Inventory::GetItemCount(Resources_Rope, false), 0u);
    trigger->UnUse();
  }
}

TEST_F(BoxTriggerTest, ArrowsPointAtACrateUntilTheQuestsThingIsTaken) {
  content("quests/Errand.json", R"({ "nodes": [{ "id": "Wait", "next": [], "conditions": [{ "Manual": {} }] }] })");
  auto& journal = createObject("Journal").add<QuestRuntime::Journal>();
  // The tag holds the item's number as text. Quest, tag and giver must all be in place before the
  // crate is asked to search.
  journal.restart(QuestRuntime::findQuest("Errand"))
      ->setTag("itemID", std::to_string(static_cast<int>(Resources_Mirror)));
  createObject("Adventurer").add<AdventurerGiverController>().questsList.emplace_back().questID = "Errand";
  box->AddItem(static_cast<uint32_t>(Resources_Mirror), 1, 0);
  box->SearchingForQuestItem();
  EXPECT_TRUE(box->object().descendant("MarkArrowsQuest"));
  walkTo(1);
  trigger->Use();
  BoxUI::Instance->TakeAll();
  frame();
  EXPECT_FALSE(box->object().descendant("MarkArrowsQuest"));
}

TEST_F(BoxTriggerTest, AnOlderTableDrawsNothingTwiceAndReplacesWhatLayThere) {
  LootGeneratorSettings table;
  table.IsNewTable = false;
  table.CellChanceArray = {{.numberCells = 5}};
  const auto id = [](ItemName item) { return static_cast<uint32_t>(item); };
  table.ItemIds = {{.itemId = id(Resources_Rope), .minStackSize = 3, .maxStackSize = 3},
                   {.itemId = id(Weapons_Machete), .durabilityMinPercent = 25, .durabilityMaxPercent = 25},
                   {.itemId = id(Resources_Nails), .probabilityWeight = 0}};
  box->AddItem(id(Resources_Wood), 1, 0);
  ExternalLootGenerator::GenerateLoot(&table, *box);
  // Five cells are asked for, but only two entries have any weight, so two slots fill. The wood is
  // gone and the nails, at weight 0, are never drawn.
  EXPECT_EQ(filled(), 2u);
  // The result is dereferenced at once, so the kind asked for must lie in the crate.
  const auto found = [&](ItemName kind) -> InventoryItemBase& {
    return **std::ranges::find_if(box->items(), [&](const auto& item) { return item && item->Is(kind); });
  };
  EXPECT_EQ(found(Resources_Rope).currentStackSize, 3u);
  EXPECT_NEAR(found(Weapons_Machete).DurabilityPercentage(), 0.25f, 0.05f);
  // This generator answers with amounts by item id. Rope has equal bounds and gives exactly 3; the
  // machete, with no stack size set, gives 1.
  EXPECT_EQ(GroupBaseLootGenerator::GenerateLoot(table),
            (std::map<uint32_t, uint32_t>{{id(Resources_Rope), 3}, {id(Weapons_Machete), 1}}));
}

}  // namespace
