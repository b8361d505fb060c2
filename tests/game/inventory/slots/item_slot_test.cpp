/*
 * Plays the inventory through simulated mouse and touch input and checks where the items end up.
 * The fixture opens the windows, give puts items into the bag, and click, tap and drag aim at
 * objects found by name and let frames pass between the steps of a gesture. Objects are counted
 * from 1 and slots from 0, so "Inventory 4" is itemAt(3). Some tests call slots, buttons or
 * windows directly where the gesture itself is not in question.
 */
#include <functional>

#include "engine/animation/animator.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/canvas.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/items/item_scavenger.h"
#include "game/inventory/slots/item_animation.h"
#include "game/inventory/windows/box_ui.h"
#include "game/inventory/windows/info_box.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/game/inventory/bag_test.h"

namespace {

using Corvane::Inventory::InfoBox;
using Corvane::Inventory::ItemAnimation;
using Corvane::Inventory::ItemScavenger;

// Taps and drags as the player makes them.
class ItemSlotTest : public BagTest {
 protected:
  ItemSlotTest() { open(); }

  // Tests that have closed the inventory call this again to go on.
  void open() {
    windowNamed("Character").Show();
    windowNamed("Inventory").Show();
    advance(0.1);
  }

  Item& give(ItemName kind, uint32_t amount = 1) {
    Item& item = ItemManager::database()->item(kind)->CreateCopy();
    item.currentStackSize = amount;
    // A fatal assertion can't stand in a function that returns a value, so a refused item is
    // reported and the test runs on.
    EXPECT_TRUE(Inventory::AddItem(&item));
    advance(0.05);
    return item;
  }

  static Vector2 placeOf(const std::string& name) {
    const Object* object = findObject(name);
    // The exception fails the test and names the object, where going on would dereference null.
    // The name may also be a path, as for the buttons of the dialogs.
    if (!object) throw std::runtime_error("there is no " + name);
    return rectangleOf(*object)->worldArea().centre();
  }

  void click(const std::string& name) {
    // Moving, pressing and releasing get a frame apiece, so that the widgets see them one after
    // the other and the press lands on the new place.
    input().moveMouse(placeOf(name));
    frame();
    input().pressMouse(MouseButton::Left);
    frame();
    input().releaseMouse(MouseButton::Left);
    frame();
  }

  // Tests of fast clicking call click themselves, because the wait here would part their clicks.
  void tap(const std::string& name) {
    click(name);
    advance(0.5);  // the next one is another tap, not a double one
  }

  void drag(Vector2 from, Vector2 to, MouseButton button = MouseButton::Left,
            const std::function<void()>& meanwhile = {}) {
    input().moveMouse(from);
    frame();
    input().pressMouse(button);
    frame();
    // The pointer travels in three steps, so that the widgets see a movement with the button held
    // and not a single jump.
    for (const float part : {0.3f, 0.7f, 1.0f}) {
      input().moveMouse(lerp(from, to, part));
      frame();
    }
    // This runs while the item still hangs on the pointer over the target, and the frame after it
    // lets the windows take in the change before the release.
    if (meanwhile) meanwhile();
    frame();
    input().releaseMouse(button);
    advance(0.1);
  }
  void drag(const std::string& from, const std::string& to) { drag(placeOf(from), placeOf(to)); }

  static Item* worn(EquipmentName place) { return Inventory::GetCurrentEquippableItem(place, 0); }
  // The index counts from 0, so pocket(2) is "Skillbar 3".
  Item* pocket(int index) { return Inventory::GetCurrentSkillbarItem(index); }
};

TEST_F(ItemSlotTest, TheFirstTapChoosesAndTheNextOneUses) {
  GameManager::Instance->SaveHP(40, true);
  give(ItemName::Heal_Bandages, 3);
  tap("Inventory 1");
  EXPECT_EQ(bag->itemAt(0)->currentStackSize, 3u);
  EXPECT_TRUE(window->chooseButton->interactive());
  tap("Inventory 1");
  EXPECT_EQ(bag->itemAt(0)->currentStackSize, 2u);
  // The cooldown of the last use has to run out before the button can use another one.
  advance(1);
  tap("chooseButton");
  EXPECT_EQ(bag->itemAt(0)->currentStackSize, 1u);
}

TEST_F(ItemSlotTest, FastClicksChangeHisClothesOnceButFeedHimOn) {
  give(ItemName::Clothes_TShirt).Use();
  const Item& jacket = give(ItemName::Clothes_LeatherJacket);
  const Item& berries = give(ItemName::CollectiveFood_Berries, 10);
  GameManager::Instance->SaveHunger(20, true);
  // Four clicks follow each other too quickly for separate taps. The half second at the end keeps
  // the next burst apart from this one.
  const auto clickFast = [this](const char* place) {
    for (int clicks = 0; clicks < 4; ++clicks) {
      click(place);
      advance(0.27);
    }
    advance(0.5);
  };
  tap("Inventory 1");
  clickFast("Inventory 1");
  // Every counted click would exchange jacket and shirt, and four exchanges would end with the
  // shirt on again. The jacket stays on because the burst counts once.
  EXPECT_EQ(worn(EquipmentName::Body), &jacket);
  clickFast("chooseButton");
  EXPECT_NE(worn(EquipmentName::Body), &jacket) << "a later click means it";
  tap("Inventory 2");
  clickFast("chooseButton");
  // Fewer than 9 of the 10 means that at least two of the four clicks fed him, so food isn't held
  // to one use a burst.
  EXPECT_LT(berries.currentStackSize, 9u);
}

TEST_F(ItemSlotTest, ACooldownEndsAndDoesNotComeBackInTheNextScene) {
  GameManager::Instance->SaveHP(40, true);
  const Item& bandages = give(ItemName::Heal_Bandages, 3);
  tap("Inventory 1");
  const float used = time().sinceSceneLoad();
  tap("Inventory 1");
  ASSERT_EQ(bandages.currentStackSize, 2u);
  EXPECT_TRUE(bandages.isInCooldown2());
  content("scenes/Next.json", "[]");
  scenes().load("Next");
  // The scene clock starts anew with the scene. After this wait it shows about what it showed when
  // the cooldown was last seen running, so a starting time carried over from the old scene would
  // make the cooldown seem to run again.
  advance(used + 0.6);
  EXPECT_FALSE(bandages.isInCooldown2());
}

TEST_F(ItemSlotTest, APressTellsAboutTheItemAndNeitherUsesNorCoversIt) {
  give(ItemName::Heal_Bandages, 3);
  const Vector2 place = placeOf("Inventory 1");
  input().moveMouse(place);
  frame();
  input().pressMouse(MouseButton::Left);
  // Holding for 0.7 seconds makes this a press and not a tap, and the release after it must not
  // count as a tap either.
  advance(0.7);
  input().releaseMouse(MouseButton::Left);
  advance(0.1);
  EXPECT_TRUE(InfoBox::Instance->window().isVisible());
  const Area panel = rectangleOf(InfoBox::Instance->object())->worldArea();
  // The overlap of panel and slot must have practically no width. The hundredth allows for
  // rounding.
  EXPECT_LE(panel.cut(bag->Item(0).item() ? rectangleOf(*findObject("Inventory 1"))->worldArea() : Area()).size().x,
            0.01f);
  EXPECT_EQ(bag->itemAt(0)->currentStackSize, 3u);

  advance(InfoBox::TIMER_SHOW);
  EXPECT_FALSE(InfoBox::Instance->window().isVisible());
}

TEST_F(ItemSlotTest, ThingsAreWornWhereTheyBelong) {
  Item& shirt = give(ItemName::Clothes_TShirt);
  // A shirt doesn't go on the head, so the drag ends with the shirt back in its slot.
  drag("Inventory 1", "UI_Item_Head");
  EXPECT_EQ(bag->itemAt(0), &shirt);
  drag("Inventory 1", "UI_Item_Body");
  EXPECT_EQ(worn(EquipmentName::Body), &shirt);
  EXPECT_GT(window->statOfPlayer(window->statArmor)->currentValue(), 0);
  drag("UI_Item_Body", "Inventory 4");
  EXPECT_EQ(bag->itemAt(3), &shirt);
  EXPECT_EQ(window->statOfPlayer(window->statArmor)->currentValue(), 0);
}

TEST_F(ItemSlotTest, OnlyPlacesWhereAThingBelongsLightUp) {
  give(ItemName::Clothes_TShirt);
  give(ItemName::Heal_Bandages);
  give(ItemName::Food_CannedMeat);
  const auto lit = [this](const std::string& from) {
    std::string places;
    input().moveMouse(placeOf(from));
    frame();
    input().pressMouse(MouseButton::Left);
    frame();
    // The short move is enough to start a drag. The borders are read while the button is still
    // down, because they are lit for the time of the drag.
    input().moveMouse(placeOf(from) + Vector2{40, 40});
    frame();
    for (const char* place : {"UI_Item_Head", "UI_Item_Body", "Skillbar 1", "Skillbar 3"}) {
      if (findObject(place)->child("border")->find<Image>()->isEnabled()) places += std::string(place) + " ";
    }
    input().releaseMouse(MouseButton::Left);
    advance(0.1);
    return places;
  };
  // The shirt has one place on the body, bandages may go into both pockets asked about, and canned
  // meat into the first but not the third.
  EXPECT_EQ(lit("Inventory 1"), "UI_Item_Body ");
  EXPECT_EQ(lit("Inventory 2"), "Skillbar 1 Skillbar 3 ");
  EXPECT_EQ(lit("Inventory 3"), "Skillbar 1 ");
}

TEST_F(ItemSlotTest, ButtonsAreNotForWhatHasLeftTheChosenSlot) {
  give(ItemName::Heal_Bandages);
  GameManager::Instance->SaveHP(40, true);
  tap("Inventory 1");
  EXPECT_TRUE(window->dropButton->interactive());
  tap("chooseButton");
  // The only bandage has been used up, so the chosen slot is empty and its buttons have nothing to
  // act on.
  ASSERT_FALSE(bag->itemAt(0));
  EXPECT_FALSE(window->dropButton->interactive());
  EXPECT_FALSE(window->chooseButton->interactive());
}

TEST_F(ItemSlotTest, OnlyMedicineGoesIntoTheThirdPocket) {
  give(ItemName::Food_CannedMeat, 2);
  give(ItemName::Heal_Bandages, 2);
  drag("Inventory 1", "Skillbar 3");
  EXPECT_FALSE(pocket(2));
  EXPECT_EQ(Inventory::langDatabase().collectionFull.message(),
            localisation().textOrTerm("Inventory/OnlyMedicine_Label"));
  drag("Inventory 2", "Skillbar 3");
  ASSERT_TRUE(pocket(2));
  EXPECT_TRUE(pocket(2)->Is(ItemName::Heal_Bandages));
  // The pocket is taken now, and an exchange would bring food into it as well, so the bandages
  // have to stay.
  drag("Inventory 1", "Skillbar 3");
  EXPECT_TRUE(pocket(2)->Is(ItemName::Heal_Bandages));

  // Nor does a part of what is in another pocket.
  Inventory::RemoveAllCurrentEquippableItems(false);
  drag("Inventory 1", "Skillbar 1");
  give(ItemName::Food_Bananas);
  drag("Inventory 1", "Skillbar 2");
  // Canned meat and bananas fill the first two pockets, and the free third one takes no food. The
  // two cans therefore can't be parted, and the dialog doesn't even open.
  tap("Skillbar 1");
  tap("separateButton");
  EXPECT_FALSE(windowNamed("UnstackDialog").isVisible());
  EXPECT_FALSE(pocket(2));
}

TEST_F(ItemSlotTest, ADragBesideAllSlotsChangesNothingWhileAWindowIsOpen) {
  Item& wood = give(ItemName::Resources_Wood, 5);
  drag(placeOf("Inventory 1"), {5, 5});
  EXPECT_EQ(bag->itemAt(0), &wood);
  // The item staying in its slot is not enough: a drag left unfinished would disturb the next
  // gesture.
  EXPECT_FALSE(Framework::Inventory::UI::InventoryUIDragUtility::isDraggingItem());
}

TEST_F(ItemSlotTest, WhatComesIntoTheSlotOfADraggedThingStaysThere) {
  const auto sort = [this] { window->SortButton(); };
  // The rope moves into the slot that the wood has just left, so the slot under the drag is
  // filled, but with another item.
  const auto exchange = [this] {
    Inventory::RemoveItem(ItemName::Resources_Wood, 1, false);
    give(ItemName::Resources_Rope);
  };
  // Without the backpack the bag goes back to its own slots, and the fifteenth, from which the
  // drag started, is gone.
  const auto loseBag = [this] {
    Inventory::RemoveAllCurrentEquippableItems(false);
    advance(0.1);
  };
  const std::tuple<const char*, std::string, std::function<void()>> deeds[] = {
      {"sorted", "Inventory 1", sort}, {"exchanged", "Inventory 1", exchange}, {"lost", "Inventory 15", loseBag}};
  for (const auto& [what, from, deed] : deeds) {
    // The deeds leave other items behind and one of them takes the backpack off, so every round
    // starts from an empty survivor.
    Inventory::RemoveAllItemsInventory(false);
    Inventory::RemoveAllCurrentEquippableItems(false);
    give(ItemName::Clothes_RegularBackpack).Use();
    advance(0.1);
    ASSERT_EQ(bag->collectionSize(), 20u);
    Item& wood = give(ItemName::Resources_Wood);
    give(ItemName::Clothes_TShirt);
    if (from != "Inventory 1") drag("Inventory 1", from);
    ASSERT_EQ(findObject(from)->find<Slot>()->item(), &wood);
    drag(placeOf(from), placeOf("Inventory 9"), MouseButton::Left, deed);
    // Whatever became of the source slot, the release must bring nothing into "Inventory 9",
    // neither the old wood nor the newcomer.
    EXPECT_FALSE(bag->itemAt(8)) << what;
    EXPECT_FALSE(Framework::Inventory::UI::InventoryUIDragUtility::isDraggingItem()) << what;
  }
}

TEST_F(ItemSlotTest, ASmallerBagIsPutOnOnlyWhenItHoldsAllThatHeCarries) {
  give(ItemName::Clothes_MilitaryBackpack).Use();
  advance(0.1);
  give(ItemName::Clothes_RegularBackpack);
  while (bag->FindFirstEmptySlot() >= 0) give(ItemName::Weapons_KitchenKnife);
  // This tap makes the choice, so that the tap on the same slot in the loop is already a use.
  tap("Inventory 1");
  for (const char* way : {"Inventory 1", "chooseButton"}) {
    tap(way);
    EXPECT_TRUE(worn(EquipmentName::Bag)->Is(ItemName::Clothes_MilitaryBackpack)) << way;
    EXPECT_EQ(Inventory::langDatabase().collectionFull.message(),
              localisation().textOrTerm("Inventory/BagTooSmall_Label"));
  }
  // Twenty things are left after this. The smaller bag leaves its slot to the larger one, so the
  // number stays the same and just fills the 20 slots.
  Inventory::RemoveItem(ItemName::Weapons_KitchenKnife, 5, false);
  tap("chooseButton");
  EXPECT_TRUE(worn(EquipmentName::Bag)->Is(ItemName::Clothes_RegularBackpack));
  EXPECT_EQ(bag->collectionSize(), 20u);
  EXPECT_EQ(Inventory::GetItemInventory().size(), 20u);
}

TEST_F(ItemSlotTest, WhatAQuestGivesOnceIsNeverThrownAway) {
  const Item& card = give(ItemName::Resources_KeyCard);
  bag->Item(0).TriggerDrop(true);
  // The card isn't even asked about: no dialog opens, and it keeps its slot.
  EXPECT_FALSE(Inventory::instance->confirmationDialog->window().isVisible());
  EXPECT_EQ(bag->itemAt(0), &card);
}

TEST_F(ItemSlotTest, AStackIsPartedByTheButtonOrWithTheOtherMouseButton) {
  give(ItemName::Resources_Wood, 10);
  tap("Inventory 1");
  tap("separateButton");
  // The dialog starts at half the stack, 5 of 10. One more makes 6, and 4 stay behind.
  tap("UnstackDialog/Sheet/plusButton");
  tap("UnstackDialog/Sheet/yesButton");
  EXPECT_EQ(bag->itemAt(0)->currentStackSize, 4u);
  ASSERT_TRUE(bag->itemAt(1));
  EXPECT_EQ(bag->itemAt(1)->currentStackSize, 6u);

  drag(placeOf("Inventory 2"), placeOf("Inventory 5"), MouseButton::Right);
  // Nothing is changed in the dialog this time, so half of the six goes over.
  tap("UnstackDialog/Sheet/yesButton");
  ASSERT_TRUE(bag->itemAt(4));
  EXPECT_EQ(bag->itemAt(4)->currentStackSize, 3u);

  // Slots 1, 2 and 5 are taken, so the bananas come into the third, which is the target of the
  // next drag.
  give(ItemName::Food_Bananas);
  drag(placeOf("Inventory 1"), placeOf("Inventory 3"), MouseButton::Right);
  EXPECT_FALSE(windowNamed("UnstackDialog").isVisible()) << "no log goes among the bananas";
}

TEST_F(ItemSlotTest, WhatIsThrownAwayHasBeenAskedFor) {
  give(ItemName::Resources_Wood, 10);
  tap("Inventory 1");
  tap("dropButton");
  // The question must give both the amount and the item's name, so that the player knows what he
  // would lose.
  const std::string question = Inventory::instance->confirmationDialog->description->text();
  EXPECT_TRUE(question.find("10") != std::string::npos &&
              question.find(bag->itemAt(0)->nameLocalize()) != std::string::npos)
      << question;
  tap("ConfirmationDialog/Sheet/noButton");
  EXPECT_TRUE(bag->itemAt(0));
  // The item isn't tapped again: saying no leaves it chosen and the button ready.
  tap("dropButton");
  tap("ConfirmationDialog/Sheet/yesButton");
  EXPECT_FALSE(bag->itemAt(0));
}

TEST_F(ItemSlotTest, TheChoiceGoesWithItsItemAndEndsWithTheBag) {
  GameManager::Instance->SaveHP(40, true);
  const Item& bandages = give(ItemName::Heal_Bandages, 3);
  give(ItemName::Resources_Wood, 10);
  drag("Inventory 1", "Inventory 7");
  tap("Inventory 7");
  tap("sortButton");
  // If sorting had left the bandages in the seventh slot, the next step could not show that the
  // choice went with them.
  ASSERT_NE(bandages.index, 6u);
  tap("chooseButton");
  EXPECT_EQ(bandages.currentStackSize, 2u);

  advance(1);
  window->CloseButton();
  open();
  tap("Inventory " + std::to_string(bandages.index + 1));
  // One tap on a chosen item would have used it. The stack stays at 2 because closing ended the
  // choice and this tap makes a new one.
  EXPECT_EQ(bandages.currentStackSize, 2u);
}

TEST_F(ItemSlotTest, UsedCreditsShowAtOnce) {
  give(ItemName::Resources_Credit, 70);
  tap("Inventory 1");
  tap("Inventory 1");
  // One use turns the whole stack of 70 into credits, and the text follows without the window
  // being opened again.
  EXPECT_EQ(window->credit->text(), "70");
}

TEST_F(ItemSlotTest, SeparatingKeepsWhatLiesAboveAFullStack) {
  Item& wood = give(ItemName::Resources_Wood);
  // The stack is made three times as large as the limit. Parting it must not cut either piece down
  // to maxStackSize, so the total is compared and not the share of each slot.
  const uint32_t all = wood.currentStackSize = 3 * wood.maxStackSize;
  tap("Inventory 1");
  tap("separateButton");
  Inventory::instance->unstackDialog->yesButton->tap();
  EXPECT_TRUE(bag->itemAt(1));
  EXPECT_EQ(bag->GetItemCount(wood.ID()), all);
}

TEST_F(ItemSlotTest, OneTapSendsAThingIntoAnOpenChestAndTakeAllUsesTheBackpackFoundThere) {
  auto& chest = createObject("Chest").add<BoxTrigger>();
  chest.BoxSize = 20;
  chest.AddItem(static_cast<uint32_t>(ItemName::Clothes_RegularBackpack), 1, 0);
  // With the backpack these are twelve things, more than the ten slots of the bare bag, so taking
  // all can work only if the backpack is put on.
  for (int piece = 0; piece < 11; ++piece) chest.AddItem(static_cast<uint32_t>(ItemName::Weapons_KitchenKnife), 1, 0);
  Item& bandages = give(ItemName::Heal_Bandages);
  // The stack lies two above its limit, so the way into the chest and back must carry the surplus
  // too. The number is noted here because the item may not outlast the move.
  const uint32_t all = bandages.currentStackSize = bandages.maxStackSize + 2, id = bandages.ID();
  chest.OnTriggerUsed(nullptr);
  advance(0.3);
  tap("Inventory 1");
  EXPECT_EQ(BoxUI::Instance->GetItemCount(id), all);

  tap("takeAllButton");
  EXPECT_TRUE(BoxUI::Instance->isEmpty());
  EXPECT_EQ(bag->GetItemCount(id), all);
  const auto& putOn = Inventory::langDatabase().itemPutOn;
  // A knife went into the empty hand on the way, and the message has to name it, since the player
  // didn't put it on himself.
  EXPECT_NE(putOn.message().find(worn(EquipmentName::Weapon)->nameLocalize()), std::string::npos);

  // Its slots are needed now.
  window->CloseButton();
  open();
  tap("UI_Item_Bag");
  tap("dropButton");
  EXPECT_FALSE(Inventory::instance->confirmationDialog->window().isVisible());
  EXPECT_TRUE(worn(EquipmentName::Bag));
}

TEST_F(ItemSlotTest, FingersDoTheSame) {
  input().setTouchScreen(true);
  Item& shirt = give(ItemName::Clothes_TShirt);
  const Vector2 from = placeOf("Inventory 1"), to = placeOf("UI_Item_Body");
  input().beginTouch(0, from);
  // A finger held still for 0.7 seconds opens the panel, as a held mouse button does, and leaves
  // the shirt where it is.
  advance(0.7);
  input().endTouch(0);
  advance(0.1);
  EXPECT_TRUE(InfoBox::Instance->window().isVisible());
  EXPECT_EQ(bag->itemAt(0), &shirt);
  // A touch beside everything closes the panel before the drag begins.
  input().beginTouch(0, {5, 5});
  frame();
  input().endTouch(0);
  advance(0.1);
  EXPECT_FALSE(InfoBox::Instance->window().isVisible());

  input().beginTouch(0, from);
  frame();
  for (const float part : {0.3f, 0.7f, 1.0f}) {
    input().moveTouch(0, lerp(from, to, part));
    frame();
  }
  input().endTouch(0);
  advance(0.1);
  EXPECT_EQ(worn(EquipmentName::Body), &shirt);
}

TEST_F(ItemSlotTest, AFingerWipesToTheLowerRowsOfAFullBag) {
  input().setTouchScreen(true);
  give(ItemName::Clothes_TacticalBackpack).Use();
  while (bag->GetEmptySlotsCount()) give(ItemName::Clothes_TShirt);
  const Item* first = bag->itemAt(0);
  // The wipe begins on a slot with a shirt in it, so it could also be taken for the drag of an
  // item.
  const Vector2 from = placeOf("Inventory 8"), before = placeOf("Inventory 1");
  input().beginTouch(0, from);
  frame();
  for (const float way : {20.0f, 50.0f, 80.0f}) {
    input().moveTouch(0, from + Vector2{0, way});
    frame();
  }
  // The rows must follow the finger for more than 40 of its 80, which leaves room for the stretch
  // before the wipe is recognised.
  EXPECT_GT(placeOf("Inventory 1").y, before.y + 40);
  input().endTouch(0);
  EXPECT_EQ(bag->itemAt(0), first);
}

// Fuel may fill up a stack, but one piece always stays where it is.
TEST_F(ItemSlotTest, AStackFillsUpAnotherByWhatFits) {
  Item& wood = give(ItemName::Resources_Wood, 1);
  const uint32_t most = wood.maxStackSize;
  auto& slot = *findObject("Inventory 1")->find<Slot>();
  Item& second = wood.CreateCopy();
  bag->SetItem(1, &second);
  struct Case {
    uint32_t source, target;
    bool possible;
  };
  // Adding means filling the target and keeping a rest. 7 onto a stack with 4 free leaves 3. 3
  // onto the same would leave nothing, and a full stack takes nothing. A full stack onto a single
  // piece would merely exchange the two amounts.
  for (const Case& one :
       {Case{7, most - 4, true}, Case{3, most - 4, false}, Case{3, most, false}, Case{most, 1, false}}) {
    SCOPED_TRACE(one.source);
    wood.currentStackSize = one.source;
    second.currentStackSize = one.target;
    EXPECT_EQ(slot.CanMergeAddSlots(bag, 0, bag, 1), one.possible);
  }

  Object& bench = createObject("Bench");
  needRectangle(bench);
  auto& generatorWindow = bench.add<UIWindow>();
  auto& generator = bench.add<CraftingWindowLayout>();
  CraftingWindowLayout::Instance = &generator;
  // The rule for fuel needs a generator whose window is open and which lists wood among its fuel,
  // so all of that is set up first.
  generator.generator = true;
  generator.fuelItems.emplace_back(ItemManager::database()->item(ItemName::Resources_Wood));
  generatorWindow.Show();
  wood.currentStackSize = 5;
  second.currentStackSize = most - 2;
  // Two of the five fit, which leaves 3. The next move goes to an empty slot and takes two of
  // those, and the last piece then refuses to move at all.
  EXPECT_TRUE(slot.SwapOrMergeSlot(bag, 0, bag, 1, true));
  EXPECT_EQ(wood.currentStackSize, 3u);
  EXPECT_TRUE(slot.SwapOrMergeSlot(bag, 0, bag, 2, true));
  EXPECT_EQ(wood.currentStackSize, 1u);
  EXPECT_EQ(bag->itemAt(2)->currentStackSize, 2u);
  EXPECT_FALSE(slot.SwapOrMergeSlot(bag, 0, bag, 3, true));
}

TEST_F(ItemSlotTest, LootIsPickedUpWithATapWhenItFits) {
  content(
      "templates/LootSlot.json",
      R"({ "template": "parts/SlotFace", "ItemCollectionSlotLoot": { "cooldownVisualizer": { "imageFill": "cooldown" } } })");
  content("templates/Loot.json", R"({ "name": "Loot", "place": { "right": 0, "bottom": 0, "width": 300, "height": 130 },
    "Canvas": { "ownOrder": true, "order": 200 }, "Row": {},
    "ItemCollectionContainer": { "collectionName": "Loot", "slotTemplate": "templates/LootSlot", "_initialCollectionSize": 2 } })");
  // The templates are written before this line because they are loaded by name here.
  auto& loot = *instantiate(*loadTemplate("Loot"), Inventory::instance->uiRoot).find<ItemCollectionBase>();
  for (const auto& [slot, kind] : {std::pair(0u, ItemName::Heal_Bandages), {1u, ItemName::Clothes_TShirt}})
    loot.SetItem(slot, &ItemManager::database()->item(kind)->CreateCopy(), true);
  advance(0.1);

  tap("Loot 1");
  EXPECT_EQ(Inventory::GetItemCount(ItemName::Heal_Bandages, false), 1u);
  EXPECT_FALSE(loot.itemAt(0));
  // The slot itself leaves the screen with its item, while the slot beside it can still be tapped.
  EXPECT_FALSE(findObject("Loot 1"));

  while (Inventory::GetCountEmptySlotsInventory() > 0) give(ItemName::Clothes_TShirt);
  tap("Loot 2");
  // The bag is full by now, so the tap has to leave the shirt in the loot.
  EXPECT_TRUE(loot.itemAt(1));
}

TEST_F(ItemSlotTest, HowMuchGoesToTheScavengerIsChosenPieceByPiece) {
  content("templates/Offer.json", R"({ "template": "parts/ItemCollectionSlot", "ItemScavenger": {},
    "children": [{ "name": "plusButton", "button": "+" }, { "name": "minusButton", "button": "-" }] })");
  auto& offer = *place<ItemScavenger>("Offer");
  auto& slot = *offer.object().find<Slot>();
  Item& bandages = ItemManager::database()->item(ItemName::Heal_Bandages)->CreateCopy();
  bandages.currentStackSize = 2;
  bandages.maxStackSize = 4;
  slot.SetItem(&bandages);
  frame();

  Toggle& choice = *slot.toggle;
  choice.setOn(true);
  for (int more = 0; more < 3; ++more) offer.plusButton->tap();
  // Three taps bring the offer to 4, which is maxStackSize here and more than the stack of 2, and
  // the price is that of four pieces.
  EXPECT_EQ(slot.amountText->text(), "4");
  EXPECT_EQ(offer.shopPrice, bandages.Coins() * 4);
  for (int less = 0; less < 3; ++less) offer.minusButton->tap();
  // Going down as often ends the choice by itself: the toggle goes off, the plus button disappears
  // and the price returns to 0.
  EXPECT_FALSE(choice.isOn());
  EXPECT_FALSE(offer.plusButton->object().active());
  EXPECT_EQ(offer.shopPrice, 0);
}

TEST_F(ItemSlotTest, WhatWasMadeLightsUpOneAfterTheOther) {
  // The clip itself calls PlayNextItem at its end, 0.2 seconds in, so the chain runs at the pace
  // of the animation.
  content("animations/light.json", R"({ "class": "StateMachine", "flags": { "HighlightPlay": false },
    "clips": { "Light": { "length": 0.2, "calls": [{ "at": 0.2, "call": "PlayNextItem" }] } },
    "layers": [{ "states": { "Dark": { "next": [{ "to": "Light", "when": "HighlightPlay" }] },
      "Light": { "next": [{ "to": "Dark", "when": "!HighlightPlay" }] } } }] })");
  content("templates/Made.json", R"({ "template": "parts/ItemCollectionSlot",
    "children": [{ "name": "Light", "ItemAnimation": {}, "Animator": { "machine": "animations/light" } }] })");
  std::vector<Slot*> slots;
  for (const uint32_t amount : {2u, 3u}) {
    slots.push_back(place<Slot>("Made"));
    Item& made = ItemManager::database()->item(ItemName::Heal_Bandages)->CreateCopy();
    made.currentStackSize = amount;
    slots.back()->SetItem(&made);
  }
  const auto link = [&](size_t slot) { return slots[slot]->object().findBelow<ItemAnimation>(); };
  // Only the first animation is started by hand, and this link is what starts the second. The
  // second has no link and ends the chain.
  link(0)->nextHighlight = link(1);
  link(0)->object().find<Animator>()->setFlag("HighlightPlay", true);
  advance(0.3);
  EXPECT_EQ(slots[0]->amountText->text(), "2");
  // At 0.3 seconds the first clip is over and the second is halfway through, so its amount is
  // still hidden. It shows once its own clip ends at about 0.4.
  EXPECT_FALSE(slots[1]->amountText->object().active());
  advance(0.3);
  EXPECT_EQ(slots[1]->amountText->text(), "3");
  // The button towards the furniture is there once the last item in the chain has been shown.
  EXPECT_TRUE(CraftingWindowStandard::Instance->craftToFurniture->active());
}

}  // namespace
