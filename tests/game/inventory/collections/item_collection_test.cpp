/*
 * Checks how stacks of things are placed, split, merged, sorted and removed, first by example and
 * then by chance. The example tests work mainly on a box of four slots and compare its amounts as
 * one line of text. The ledger test takes random actions on the bag, the pockets, the worn things
 * and two chests, and books what comes in and goes out. After each action it counts what really
 * lies in the slots, and the count must agree with the ledger.
 */
#include <gmock/gmock.h>

#include "game/core/windows/ui_window.h"
#include "game/npcs/exchanges/trader_ui_c.h"
#include "tests/game/inventory/survivor.h"

namespace {

using testing::ElementsAre;
using enum ItemName;

class ItemCollectionTest : public SurvivorTest {
 protected:
  ItemCollectionTest() : box(makeBox("Box", 4)) {}

  static ItemCollectionBase& makeBox(const std::string& name, uint32_t slots) {
    Object& object = createObject(name);
    // The object stays inactive while the component is added, so that name and size are in place
    // by the time it is switched on.
    object.setActive(false);
    auto& made = object.add<ItemCollectionBase>();
    made.collectionName = name;
    made._initialCollectionSize = slots;
    object.setActive(true);
    return made;
  }

  // "20 0 5": the stacks in their slots.
  static std::string stacks(const ItemCollectionBase& collection) {
    std::string text;
    for (uint32_t slot = 0; slot < collection.collectionSize(); ++slot) {
      const Item* item = collection.itemAt(slot);
      // An empty slot is written as 0, so {3, 19} in a box of four reads "3 19 0 0" and the text
      // shows the places as well as the amounts.
      text += (slot ? " " : "") + std::to_string(item ? item->currentStackSize : 0);
    }
    return text;
  }

  // An amount of 0 only moves on to the next slot: {0, 5, 0, 20} sets slots 1 and 3 and leaves
  // slots 0 and 2 as they were.
  void fill(std::initializer_list<uint32_t> amounts, ItemName kind = Resources_Wood) {
    uint32_t slot = 0;
    for (const uint32_t amount : amounts) {
      if (amount) box.SetItem(slot, make(kind, amount));
      ++slot;
    }
  }

  ItemCollectionBase& box;
};

// Wood lies in stacks of at most 20.
TEST_F(ItemCollectionTest, StackFindsItsPlaceWholeOrNotAtAll) {
  struct Case {
    std::vector<uint32_t> held;
    uint32_t added;
    bool fits;
    std::string after;
  };
  // The third and fourth rows lie on either side of the limit. The four stacks have room for 2 + 2
  // + 3 + 1 = 8, so 8 go in, while 9 are refused and no stack may have changed. In the last row 2
  // of the 50 fill up the first stack, and the other 48 share one slot although that is more than
  // 20.
  const Case cases[] = {
      {{18}, 5, true, "18 5 0 0"},                 // a slot of its own before a stack is split
      {{18}, 2, true, "20 0 0 0"},                 // a stack that takes all of it comes first
      {{18, 18, 17, 19}, 8, true, "20 20 20 20"},  // without a free slot it fills up the others
      {{18, 18, 17, 19}, 9, false, "18 18 17 19"},
      {{18}, 50, true, "20 48 0 0"},  // too much for one stack: the others are filled first
  };
  for (const Case& one : cases) {
    // One box serves all rows, so it has to be emptied before each of them.
    box.Clear(false);
    uint32_t slot = 0;
    for (const uint32_t amount : one.held) box.SetItem(slot++, make(Resources_Wood, amount));
    Item* added = make(Resources_Wood, one.added);
    EXPECT_EQ(box.AddItem(added), one.fits);
    EXPECT_EQ(stacks(box), one.after);
  }
}

// Here the database's own item is handed over instead of one from make(). Each call must put one
// piece into the box, while the template keeps its amount of 1 and belongs to no collection.
TEST_F(ItemCollectionTest, TemplateStaysAsItIs) {
  Item* wood = ItemManager::database()->item(Resources_Wood);
  EXPECT_TRUE(box.AddItem(wood));
  EXPECT_TRUE(box.AddItem(wood));
  EXPECT_EQ(stacks(box), "2 0 0 0");
  EXPECT_EQ(wood->currentStackSize, 1u);
  EXPECT_FALSE(wood->itemCollection);
}

// Taking 7 uses up the stack of 4 and then 3 of the 5, which leaves 2. The event reports only
// stacks that are used up, so those 3 are missing from the list. Asking for 100 takes the 11 that
// are left and returns that number.
TEST_F(ItemCollectionTest, RemovingBeginsWithTheSmallestStack) {
  std::vector<uint32_t> removed;
  box.OnRemovedItem.add([&](Item*, uint32_t, uint32_t, uint32_t amount) { removed.push_back(amount); });
  fill({5, 4, 9});
  EXPECT_EQ(box.RemoveItem(static_cast<uint32_t>(Resources_Wood), 7), 7u);
  EXPECT_EQ(stacks(box), "2 0 9 0");
  EXPECT_EQ(box.RemoveItem(static_cast<uint32_t>(Resources_Wood), 100), 11u);
  EXPECT_THAT(removed, ElementsAre(4, 2, 9));
}

// The refusals come in turn from asking for 4 out of 3, from 19 + 2 going over 20, and from
// bananas lying in the target slot. After that one piece makes the 19 a full stack, and the call
// without a target puts another into the free slot 2.
TEST_F(ItemCollectionTest, SplittingNeedsEnoughAndAPlace) {
  fill({3, 19, 0});
  box.SetItem(3, make(Food_Bananas, 1));
  EXPECT_FALSE(box.UnstackSlot(0, &box, 2, 4));
  EXPECT_FALSE(box.UnstackSlot(0, &box, 1, 2));
  EXPECT_FALSE(box.UnstackSlot(0, &box, 3, 1));
  EXPECT_TRUE(box.UnstackSlot(0, &box, 1, 1));
  EXPECT_TRUE(box.UnstackSlot(0, 1));
  EXPECT_EQ(stacks(box), "1 20 1 1");
}

// 5 dropped on 15 makes exactly 20, so they merge. 16 dropped on the full 20 cannot merge, so the
// two change places. A stack dropped on its own slot is refused.
TEST_F(ItemCollectionTest, DraggedStacksMergeWhenTheyFitAndElseChangePlaces) {
  fill({5, 15, 16});
  EXPECT_TRUE(box.SwapOrMerge(0, &box, 1));
  EXPECT_EQ(stacks(box), "0 20 16 0");
  EXPECT_TRUE(box.SwapOrMerge(2, &box, 1));
  EXPECT_EQ(stacks(box), "0 16 20 0");
  EXPECT_FALSE(box.SwapOrMerge(2, &box, 2));
}

// Of the 12 pieces 5 fill the box's stack of 15 up to 20, and 7 stay in the bag. AddItemAndRemove
// then brings those 7 over into a slot of their own. Both ways must tell the listener that the
// stack came from a collection.
TEST_F(ItemCollectionTest, StackFromTheBagFillsUpTheOtherOne) {
  fill({15});
  Inventory::AddItem(make(Resources_Wood, 12));
  bool cameFromCollection = false;
  box.OnAddedItem.add([&](const auto&, uint32_t, bool came) { cameFromCollection = came; });
  EXPECT_TRUE(bag->SwapOrMerge(0, &box, 0));
  EXPECT_EQ(stacks(box), "20 0 0 0");
  // The flag is reset while it is read, so that the check at the end can only pass through the
  // second event.
  EXPECT_TRUE(std::exchange(cameFromCollection, false));
  EXPECT_TRUE(box.AddItemAndRemove(bag->itemAt(0)));
  EXPECT_EQ(stacks(box), "20 7 0 0");
  EXPECT_TRUE(cameFromCollection);
}

// The blueprint asks for 5 wood in slot 0. The first 3 go in whole, only 2 of the 9 follow, and
// the third attempt is refused. That leaves 7 in the bag.
TEST_F(ItemCollectionTest, TraderTakesNoMoreThanHeWants) {
  using Corvane::Inventory::TraderUIC;
  Object& sheet = createObject("Trader");
  auto& window = sheet.add<UIWindow>();
  TraderUIC::Instance = &sheet.add<TraderUIC>();
  TraderUIC::Instance->mainItemsCollection = &box;
  TraderUIC::Instance->currentBlueprintItems[0] = {static_cast<uint32_t>(Resources_Wood), 5, ""};
  window.Show();
  Inventory::AddItem(make(Resources_Wood, 3));
  bag->SetItem(4, make(Resources_Wood, 9));
  EXPECT_TRUE(bag->SwapOrMerge(0, &box, 0));
  EXPECT_TRUE(bag->SwapOrMerge(4, &box, 0));
  EXPECT_FALSE(bag->SwapOrMerge(4, &box, 0));
  EXPECT_EQ(stacks(box), "5 0 0 0");
  EXPECT_EQ(Inventory::GetItemCount(Resources_Wood, false), 7u);
}

// 12 and 15 make 27, which is one full stack and 7. The stack of 15 ends up in front and takes 5
// from the other, and each keeps its own durability of 10 or 5.
TEST_F(ItemCollectionTest, SortingFillsStacksAndKeepsTheWear) {
  Item* fresh = make(Resources_Wood, 12);
  Item* worn = make(Resources_Wood, 15);
  fresh->SetDurability(5);
  worn->SetDurability(10);
  box.SetItem(1, fresh);
  box.SetItem(3, worn);
  EXPECT_TRUE(box.SortCollection());
  EXPECT_EQ(stacks(box), "20 7 0 0");
  EXPECT_EQ(box.itemAt(0)->durability(), 10);
  EXPECT_EQ(box.itemAt(1)->durability(), 5);
}

// A sofa of two by two in slot 0 covers slots 0, 1, 6 and 7. Slot 5 is the last of its row, so the
// second column would find no room there. With four of twelve slots covered, 2 is the first free
// one and 8 remain.
TEST_F(ItemCollectionTest, BigThingsCoverTheirSlots) {
  auto& chest = makeBox("Chest", 12);  // two rows of six
  Item* sofa = make(Furniture_BowedSofa);
  sofa->layoutSizeCols = sofa->layoutSizeRows = 2;
  EXPECT_FALSE(chest.CanSetItem(5, sofa));
  EXPECT_TRUE(chest.SetItem(0, sofa));
  EXPECT_FALSE(chest.CanSetItem(7, make(Resources_Wood)));
  EXPECT_EQ(chest.FindFirstEmptySlot(make(Resources_Wood)), 2);
  EXPECT_EQ(chest.GetEmptySlotsCount(), 8u);
}

// The 20 from slot 3 would be cut off, so it moves to the free slot 0. Two stacks cannot share one
// slot, so the second call is refused and must leave everything in place.
TEST_F(ItemCollectionTest, FewerSlotsTakeTheirThingsAlong) {
  fill({0, 5, 0, 20});
  EXPECT_TRUE(box.Resize(2));
  EXPECT_EQ(stacks(box), "20 5");
  EXPECT_FALSE(box.Resize(1));
  EXPECT_EQ(stacks(box), "20 5");
}

// Whatever is done with them, things neither appear nor vanish without a reason.
class LedgerTest : public ItemCollectionTest {
 protected:
  // The ledger is compared for these kinds only, so a kind that giveNew() or another action is to
  // use belongs in this list.
  static constexpr ItemName kKinds[] = {Resources_Wood, Food_Bananas,    Heal_Bandages,   Weapons_BoneAx,
                                        Weapons_Pistol, Clothes_Hoodie,  Clothes_GasMask, Clothes_RegularBackpack,
                                        Clothes_Jeans,  Resources_Nails, Weapons_IronAx,  Clothes_MilitaryBackpack};

  LedgerTest() { setUpChests(); }

  // They keep their contents too.
  void setUpChests() {
    chest = &makeBox("Chest", 25);
    crate = &makeBox("Crate", 4);
    for (const auto& collection : {chest, crate}) collection->object().add<ObjectSaverLoader>();
    frame();
  }

  // The chests are built anew under their old names and must get their contents back from what was
  // saved. The ledger is not touched, so whatever is lost or doubled on the way shows up in the
  // next check().
  void sleepOverIt() {
    playAgain();
    setUpChests();
    for (int more = 0; more < 3; ++more) frame();
  }

  ItemName anyKind() { return kKinds[random_.whole(0, std::size(kKinds) - 1)]; }
  ItemCollectionBase& anyCollection() {
    // The bag stands here twice, so it is drawn more often than the others.
    ItemCollectionBase* all[] = {bag, bag, pockets, character, crate, chest};
    return *all[random_.whole(0, std::size(all) - 1)];
  }
  // Needs a collection with at least one slot, since both ends of the range can be drawn and a
  // size of 0 would ask for 0 to -1.
  uint32_t anySlot(const ItemCollectionBase& collection) {
    return static_cast<uint32_t>(random_.whole(0, static_cast<int>(collection.collectionSize()) - 1));
  }
  // Up to 30, so that wood also comes in amounts above its stack limit of 20.
  uint32_t amountOf(ItemName kind) {
    const bool isSingle = ItemManager::database()->item(kind)->maxStackSize == 1;
    return static_cast<uint32_t>(isSingle ? 1 : random_.whole(1, 30));
  }

  void giveNew() {
    const ItemName kind = anyKind();
    const uint32_t amount = amountOf(kind);
    // Held by a Ref because the object of an accepted item may be gone once its amount has been
    // merged into other stacks. Only a refused item is looked at again.
    const ::Ref<Item> item = make(kind, amount);
    auto& collection = anyCollection();
    const bool taken = random_.happens(0.5f) ? Inventory::AddItem(item) : collection.AddItem(item);
    if (taken) ledger_[kind] += amount;
    if (taken) return;
    // What was refused is still whole in the giver's hands.
    ASSERT_TRUE(item);
    ASSERT_EQ(item->currentStackSize, amount);
    // check() would count a refused item that is still around as one that lies nowhere.
    destroyNow(&item->object());
  }

  // CanAddItems() must foretell exactly what RemoveItemsThenAdd() does. The rows go in together or
  // not at all, so nothing is booked after a refusal. The same kind may stand in several rows.
  void giveSeveral() {
    Inventory::Rows rows;
    for (int count = random_.whole(1, 4); count > 0; --count) {
      const ItemName kind = anyKind();
      rows.push_back({ItemManager::database()->item(kind), amountOf(kind)});
    }
    const bool possible = Inventory::CanAddItems(rows);
    const bool taken = Inventory::RemoveItemsThenAdd(rows, {});
    ASSERT_EQ(possible, taken);
    if (!taken) return;
    for (const auto& row : rows) ledger_[static_cast<ItemName>(row.item->ID())] += row.amount;
  }

  void takeAway() {
    const ItemName kind = anyKind();
    const auto amount = static_cast<uint32_t>(random_.whole(1, 40));
    // What is booked is the amount returned, not the amount asked for: if 40 are wanted and 11 are
    // there, the ledger goes down by 11.
    ledger_[kind] -= random_.happens(0.5f) ? Inventory::RemoveItem(kind, amount, false)
                                           : chest->RemoveItem(static_cast<uint32_t>(kind), amount);
  }

  // Wears down a single thing. With repair at its maximum it is gone when it breaks and leaves the
  // ledger; otherwise it stays in its slot, broken, and still counts.
  void wear(ItemCollectionBase& collection) {
    Item* item = collection.itemAt(anySlot(collection));
    if (!item || item->maxStackSize > 1) return;
    const auto kind = static_cast<ItemName>(item->ID());
    const bool fallsApart = random_.happens(0.2f);
    item->repair = fallsApart ? item->maxRepair : 0;
    // Something that was broken before must not be booked out a second time.
    const bool wasBroken = item->IsBroken();
    const bool broke = item->ChangeDurability(-random_.whole(1, 200)) && !wasBroken;
    if (broke && fallsApart) --ledger_[kind];
    if (broke && !fallsApart && random_.happens(0.5f)) item->SetDurability(0);
  }

  void act() {
    auto& from = anyCollection();
    auto& to = anyCollection();
    const uint32_t slot = anySlot(from);
    Item* item = from.itemAt(slot);
    const int what = random_.whole(0, 11);
    // Written down before the action, because the item may no longer exist afterwards. The test
    // prints this text when a check fails.
    done_ = std::to_string(what) + " " + from.collectionName + " " + std::to_string(slot) + " " +
            (item ? item->ToString() : "") + " to " + to.collectionName;
    switch (what) {
      case 0:
      case 1:
        return giveNew();
      case 2:
        return giveSeveral();
      case 3:
        return takeAway();
      case 4:
        from.SwapOrMerge(slot, &to, anySlot(to));
        return;
      case 5:
        from.UnstackSlot(slot, &to, anySlot(to), static_cast<uint32_t>(random_.whole(0, 10)));
        return;
      case 6:
        if (random_.happens(0.1f) && &from != character.get()) from.SortCollection();
        return;
      case 7:
        to.AddItemAndRemove(item);
        return;
      case 8:
        // A use is not booked anywhere, so only things that do not stack are used here.
        if (item && item->maxStackSize == 1) item->Use();
        return;
      case 9:
        return wear(from);
      case 10:
        from.SwapOrMerge2(slot, &to, anySlot(to));
        return;
      default:
        // Only the chest changes its size. Whether this succeeds or is refused, the amounts have
        // to stay the same, so the result is not looked at.
        if (&from == chest.get()) chest->Resize(static_cast<uint32_t>(random_.whole(5, 40)));
    }
  }

  // Compares the collections with the ledger, the armour value with the unbroken things worn, and
  // the number of item objects with the items found in slots. A failed ASSERT leaves only this
  // method, which is why the test asks for HasFatalFailure() afterwards.
  void check() {
    std::map<ItemName, uint32_t> found;
    std::set<const Item*> seen;
    float armour = 0;
    for (ItemCollectionBase* collection :
         std::initializer_list<ItemCollectionBase*>{bag, pockets, character, crate, chest}) {
      for (uint32_t slot = 0; slot < collection->collectionSize(); ++slot) {
        const Item* item = collection->itemAt(slot);
        if (!item) continue;
        ASSERT_TRUE(seen.insert(item).second) << item->ToString() << " lies in two places";
        ASSERT_EQ(item->itemCollection, collection);
        ASSERT_EQ(item->index, slot);
        ASSERT_GT(item->currentStackSize, 0u);
        found[static_cast<ItemName>(item->ID())] += item->currentStackSize;
        if (collection == character && !item->IsBroken())
          armour += Framework::Inventory::statValue(item->stats, "Armor");
      }
    }
    for (const ItemName kind : kKinds) ASSERT_EQ(found[kind], ledger_[kind]) << textOf(kind);
    ASSERT_EQ(player->valueOf("Armor"), armour);
    size_t objects = 0;
    // Inactive objects count too, while those already marked for destruction do not.
    for (const auto* item : findEvery<Item>(Inactive::Include)) objects += !item->object().isBeingDestroyed();
    ASSERT_EQ(objects, seen.size()) << "items that lie nowhere";
  }

  Ref<ItemCollectionBase> chest;
  Ref<ItemCollectionBase> crate;
  Random random_{7};
  std::string done_;
  // How much of each kind there should be. giveNew(), giveSeveral(), takeAway() and wear() keep it
  // up to date, and every new action that makes or uses up things has to do the same.
  std::map<ItemName, uint32_t> ledger_;
};

TEST_F(LedgerTest, NothingAppearsOrVanishesWithoutAReason) {
  for (int step = 0; step < 30000; ++step) {
    act();
    frame();
    // Happens after steps 4999, 9999 and so on, six times in all, and before check(), so that the
    // restored contents are what gets counted.
    if (step % 5000 == 4999) sleepOverIt();
    check();
    if (HasFatalFailure()) FAIL() << "after step " << step << ": " << done_;
  }
}

}  // namespace
