/*
 * Drags items with a simulated mouse between the bag and a second window, and checks which moves
 * each kind of window lets through. A test first calls open(), which builds the window, its
 * collection and its slots, then fills slots with put() and moves things with drag(). Slots are
 * found by name, the collection name plus a number from 1, whereas itemAt() and put() count from
 * 0. Most refusals are followed by a drag that succeeds, which shows that the rule stopped the
 * earlier one and not a missed slot.
 */
#include "engine/widgets/controls/pointer.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/crafting/production/home_materials.h"
#include "game/inventory/slots/item_collection_slot_trader.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/npcs/exchanges/trader_ui_c.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/npcs/followers/npc_ui.h"
#include "game/npcs/shops/cap_ui.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/mechanisms/stand_ui.h"
#include "tests/game/inventory/bag_test.h"

namespace {

using Corvane::Inventory::CapUI;
using Corvane::Inventory::ItemCollectionSlotTrader;
using Corvane::Inventory::NpcUI;
using Corvane::Inventory::StandUI;
using Corvane::Inventory::TraderUIC;

// Windows of others, each with a collection beside the bag.
class WindowRulesTest : public BagTest {
 protected:
  // The bag is shown and given time before a test starts, since drag() aims at the rectangles of
  // its slots.
  WindowRulesTest() {
    windowNamed("Inventory").Show();
    advance(0.1);
  }

  // Builds a window of the given kind with its own collection. Instance is set by hand, before the
  // sheet is shown, so that code which looks the window up finds this one. Slots come from an
  // inactive template, so each is switched on here and placed by hand: 150 apart at a width of
  // 120, which leaves a gap of 30 and no overlap to confuse the pointer.
  template <class Window, class SlotKind = Slot, class Things = ItemCollectionBase>
  Window& open(const std::string& collectionName, uint32_t slots = 2) {
    Object& body = createObject(collectionName, Inventory::instance->uiRoot);
    needRectangle(body);
    auto& sheet = body.add<UIWindow>();
    auto& content = body.add<Window>();
    Window::Instance = &content;
    other = &createObject("Things", Inventory::instance->uiRoot).add<Things>();
    other->collectionName = collectionName;
    Object& shape = createObject("Shape");
    makeImage(shape);
    shape.add<SlotKind>();
    shape.setActive(false);
    other->slotTemplate = &shape;
    other->AddSlots(slots);
    for (uint32_t slot = 0; slot < slots; ++slot) {
      Object& place = *findObject(collectionName + " " + std::to_string(slot + 1), Inactive::Include);
      place.setActive(true);
      needRectangle(place).setOffset({-800 + 150 * static_cast<float>(slot), 0});
    }
    sheet.Show();
    advance(0.1);
    return content;
  }
  static void makeImage(Object& object) {
    needRectangle(object).setSize({120, 120});
    object.add<Image>();
  }

  // Puts a fresh copy of the database item into the slot, so changing its amount leaves the
  // database entry alone. The returned pointer lets a test check that this very item has moved,
  // not just one of its kind.
  Item* put(ItemCollectionBase& into, uint32_t slot, ItemName kind, uint32_t amount = 1) {
    Item& item = ItemManager::database()->item(kind)->CreateCopy();
    item.currentStackSize = amount;
    into.SetItem(slot, &item, true);
    return &item;
  }

  static Vector2 placeOf(const std::string& name) { return rectangleOf(*findObject(name))->worldArea().centre(); }
  // Both places are read before the pointer moves. Press, each step of the way and release fall
  // into frames of their own, so the widgets see a drag and not a jump; the short wait at the end
  // lets the drop take effect.
  void drag(const std::string& from, const std::string& to) {
    const Vector2 start = placeOf(from), end = placeOf(to);
    input().moveMouse(start);
    frame();
    input().pressMouse(MouseButton::Left);
    frame();
    for (const float part : {0.4f, 1.0f}) {
      input().moveMouse(lerp(start, end, part));
      frame();
    }
    input().releaseMouse(MouseButton::Left);
    advance(0.1);
  }

  // Filled by open(), which a test must call before using it.
  Ref<ItemCollectionBase> other;
};

TEST_F(WindowRulesTest, ATraderOnlyTakesWhatHeWants) {
  auto& trader = open<TraderUIC, ItemCollectionSlotTrader>("Wanted");
  // Entry 1 belongs to "Wanted 2"; "Wanted 1" has no wish. So rope is refused by the second slot
  // and wood by the first, and wood fits the second alone.
  trader.currentBlueprintItems[1] = {static_cast<uint32_t>(ItemName::Resources_Wood), 5, ""};
  Item* const wood = put(*bag, 0, ItemName::Resources_Wood, 3);
  put(*bag, 1, ItemName::Resources_Rope, 3);
  drag("Inventory 2", "Wanted 2");
  drag("Inventory 1", "Wanted 1");
  EXPECT_TRUE(other->isEmpty());
  drag("Inventory 1", "Wanted 2");
  EXPECT_EQ(other->itemAt(1), wood);
  // "Inventory 2" holds the rope, and a swap would bring it into the trader's slot, so nothing may
  // move. Onto the empty fifth slot the wood can go back.
  drag("Wanted 2", "Inventory 2");
  EXPECT_EQ(other->itemAt(1), wood);
  drag("Wanted 2", "Inventory 5");
  EXPECT_EQ(bag->itemAt(4), wood);
}

TEST_F(WindowRulesTest, AShopDoesNotGiveByDragging) {
  open<CapUI>("Goods");
  put(*bag, 0, ItemName::Resources_Wood);
  put(*other, 0, ItemName::Resources_Rope);
  // Neither direction across the windows may work, while moves inside one window do, as the last
  // two drags show.
  drag("Inventory 1", "Goods 2");
  drag("Goods 1", "Inventory 3");
  EXPECT_TRUE(bag->itemAt(0));
  EXPECT_TRUE(other->itemAt(0));
  drag("Goods 1", "Goods 2");
  drag("Inventory 1", "Inventory 4");
  EXPECT_TRUE(other->itemAt(1));
  EXPECT_TRUE(bag->itemAt(3));
}

TEST_F(WindowRulesTest, AStandTakesWhatItAccepts) {
  open<StandUI>("Stand").standType = Corvane::Inventory::StandType::Armor;
  Item* const shirt = put(*bag, 0, ItemName::Clothes_TShirt);
  put(*bag, 1, ItemName::Resources_Wood);
  drag("Inventory 2", "Stand 2");
  drag("Inventory 1", "Stand 1");  // where the head is
  EXPECT_TRUE(other->isEmpty());
  drag("Inventory 1", "Stand 2");
  EXPECT_EQ(other->itemAt(1), shirt);
  // Wood lies in "Inventory 2", and a swap would put it on the stand. "Inventory 1" has been empty
  // since the shirt left it.
  drag("Stand 2", "Inventory 2");
  EXPECT_EQ(other->itemAt(1), shirt);
  drag("Stand 2", "Inventory 1");
  EXPECT_EQ(bag->itemAt(0), shirt);
}

TEST_F(WindowRulesTest, AnArmedCompanionOnlyTakesMedicine) {
  auto& companion = createObject("Companion").add<FollowerCharacterController>();
  open<NpcUI>("Clothes").npcController = &companion;
  put(*bag, 0, ItemName::Resources_Wood);
  companion.inventoryWeapon = put(*bag, 5, ItemName::Weapons_Machete);
  drag("Inventory 1", "Clothes 1");
  EXPECT_TRUE(other->isEmpty());
  // The same wood is dragged to the same slot; the collection's name is all that differs, so that
  // name decides whether an armed companion accepts.
  other->collectionName = "MedicineCollection";
  drag("Inventory 1", "Clothes 1");
  EXPECT_FALSE(other->isEmpty());
}

// What is shown beside a bench lies in the boxes of the home: only as much leaves them as was moved.
TEST_F(WindowRulesTest, MaterialsLeaveTheBoxesOfTheHomeAsFarAsTheyWereMoved) {
  content("scenes/Home.json", "[]");
  scenes().load("Home");
  advance(0.2);
  // The constructor showed the bag before the home was loaded, so it is shown again here.
  windowNamed("Inventory").Show();
  open<CraftingWindowLayout, Slot, Corvane::Inventory::HomeMaterials>("CraftFromBox", 1);
  auto& box = createObject("Box").add<BoxTrigger>();
  box.SetUniqueName("box_home_init");
  box.AddItem(static_cast<uint32_t>(ItemName::Resources_Wood), 9, 0);
  // Sums the stacks in the box anew at each call, counting empty slots as nothing.
  const auto left = [&] {
    uint32_t sum = 0;
    for (const auto& item : box.items()) sum += item ? item->currentStackSize : 0;
    return sum;
  };

  Item* const here = put(*bag, 0, ItemName::Resources_Wood, 1);
  // Leaves room for 2 in this stack. Of the 5 shown, 2 go here and the box falls from 9 to 7; the
  // other 3 go to an empty slot and it falls to 4.
  here->currentStackSize = here->maxStackSize - 2;
  put(*other, 0, ItemName::Resources_Wood, 5);
  put(*bag, 1, ItemName::Resources_Rope);
  drag("Inventory 2", "CraftFromBox 1");
  drag("CraftFromBox 1", "Inventory 2");
  EXPECT_EQ(left(), 9u);
  drag("CraftFromBox 1", "Inventory 1");
  EXPECT_EQ(here->currentStackSize, here->maxStackSize);
  EXPECT_EQ(left(), 7u);
  drag("CraftFromBox 1", "Inventory 5");
  EXPECT_EQ(bag->itemAt(4)->currentStackSize, 3u);
  EXPECT_EQ(left(), 4u);

  // What is parted leaves them when the answer comes.
  put(*other, 0, ItemName::Resources_Wood, 4);
  // Asking alone may take nothing from the box. After the yes, half of the 4 moves to the bag and
  // the box goes from 4 to 2.
  other->Item(0).TriggerUnstack(bag, 6);
  EXPECT_EQ(left(), 4u);
  Inventory::instance->unstackDialog->yesButton->tap();
  EXPECT_EQ(bag->itemAt(6)->currentStackSize, 2u);
  EXPECT_EQ(left(), 2u);
}

}  // namespace
