/*
 * Crafts recipes with random amounts and timing and checks that no piece appears or vanishes. A
 * run puts the goods in place, counts everything the player has, books the price as a loss and the
 * product as a gain, lets the crafting happen and counts again. Ledgers hold sums by item name, so
 * it makes no difference where a piece lies or how stacks are split. Bag, box and random generator
 * are shared, so the place is emptied between recipes. The other tests look for recipes that hide
 * each other, cost nothing or give back too much.
 */
#include <map>
#include <random>
#include <set>

#include "game/crafting/table/disassembly.h"
#include "game/crafting/table/table_lines.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "tests/game/crafting/workshop_test.h"
#include "tests/long_run.h"

namespace {

using Corvane::Inventory::productOf;
using Corvane::Inventory::TableType;

// Makes everything that can be made, in amounts and ways that chance chooses, and keeps books on every piece.
class RandomCrafterTest : public WorkshopTest {
 protected:
  using Ledger = std::map<std::string, int>;

  // Both ends are included, so an index needs one taken off: upTo(4) - 1 gives 0 to 3. The
  // argument must be at least 1.
  int upTo(int most) { return std::uniform_int_distribution(1, most)(random_); }
  bool oneIn(int cases) { return upTo(cases) == 1; }
  static std::string nameOf(const Item& item) { return textOf(static_cast<ItemName>(item.ID())); }

  // An entry that comes to zero is erased, so that a ledger where three logs came and went equals
  // one that never had any. Negative amounts book a loss.
  static void book(Ledger& ledger, const Item& item, int amount) {
    if (!(ledger[nameOf(item)] += amount)) ledger.erase(nameOf(item));
  }
  static void book(Ledger& ledger, const Stock::Rows& rows, int times) {
    for (const auto& [item, amount] : rows) book(ledger, *item, static_cast<int>(amount) * times);
  }

  // In his bag, on his body, in the home's box and in that bench.
  Ledger everything(const Bench* bench = nullptr) {
    Ledger all;
    std::vector<ItemCollectionBase::Items> places = {bag->AllItems(),
                                                     Inventory::GetAllCurrentEquippableItemsInventory(), box().items()};
    if (bench)
      places.insert(places.end(),
                    {bench->craftingItemsCollection->AllItems(), bench->craftingRewardItemsCollection->AllItems()});
    for (const auto& place : places) {
      for (const auto& item : place) {
        if (!item) continue;
        EXPECT_LE(item->currentStackSize, item->maxStackSize) << nameOf(*item);
        book(all, *item, static_cast<int>(item->currentStackSize));
      }
    }
    return all;
  }

  static Box& box() { return *findObject("FirstBox")->find<Box>(); }

  void throwAllAway() {
    Inventory::RemoveAllCurrentEquippableItems(false);
    Inventory::RemoveAllItemsInventory(false);
    box().SetItems({});
    frame();
    bag->Resize(kBagSlots);
  }

  // Some of it lies in the box.
  void provide(const Stock::Rows& rows, int times) {
    // Each row gets its price or one piece more, and the spare piece shows a recipe that takes too
    // much. With amount 3 and times 2 that is 6 or 7; if the box is drawn and a stack holds 5,
    // then 5 lie there and the rest is carried.
    for (const auto& [item, amount] : rows) {
      const uint32_t all = amount * static_cast<uint32_t>(times) + static_cast<uint32_t>(upTo(2) - 1);
      const uint32_t boxed = oneIn(3) ? std::min(all, item->maxStackSize) : 0;
      if (boxed) put(box(), static_cast<ItemName>(item->ID()), boxed);
      if (all > boxed) carry({{item, all - boxed}});
    }
  }

  void learnEverything() {
    GameManager::Instance->ChangePoints(1000);
    for (const auto* category : ItemManager::database()->craftingCategories) {
      for (const Blueprint* blueprint : category->blueprints) {
        Corvane::Inventory::learn(*blueprint);
        if (blueprint->isFinding) GameManager::Instance->AddSpecialBlueprint(blueprint->_ID);
      }
    }
  }

  // Nobody waits for it: the clock jumps, as after the game was in the background.
  template <class Worker>
  void letPass(Worker& worker, float seconds) {
    // The cast drops the fraction, so 7.9 seconds move the clock by 7, and callers who need a job
    // finished add a second. The skipped time gets no frames: on onPause(false) the worker has to
    // work out from the clock what it missed.
    time().setWall(time().wall() + std::chrono::seconds(static_cast<int>(seconds)));
    worker.onPause(false);
    frame();
  }

  void runOnBench(Object& thing, const Blueprint& blueprint);
  void makeByHand(Blueprint& blueprint);
  void assemble(const Blueprint& blueprint);

  std::mt19937 random_{seedOr(18)};
  const int rounds_ = shortOrLong(1, 20);
};

// Loads one random layout, lets time pass with the window open or shut, then works out from what
// is missing how many cycles ran. A failed assert ends only this function, so the caller wraps it
// in ASSERT_NO_FATAL_FAILURE.
void RandomCrafterTest::runOnBench(Object& thing, const Blueprint& blueprint) {
  Bench& bench = *thing.find<Bench>();
  const auto needs =
      Corvane::Inventory::needsOf(blueprint.blueprintLayouts.at(upTo(std::ssize(blueprint.blueprintLayouts)) - 1));
  use(thing);
  benchWindow().ShowHints(const_cast<Blueprint&>(blueprint));
  const auto times = static_cast<uint32_t>(upTo(4));
  for (const auto& [slot, item, amount] : needs) {
    ASSERT_LE(amount, item->maxStackSize);
    // The load is cut to one stack, as a slot holds no more: 3 a cycle for 4 cycles makes 12 or
    // 13, and a stack of 10 leaves three cycles and one spare.
    Item& stack = carry(static_cast<ItemName>(item->ID()), std::min(amount * times + upTo(2) - 1, item->maxStackSize));
    ASSERT_TRUE(bag->SwapOrMerge(stack.index, benchWindow().mainItemsCollection, slot));
  }
  frame();
  ASSERT_EQ(bench.currentBlueprint, &blueprint);
  ASSERT_TRUE(bench.isCrafting());
  Ledger expected = everything(&bench);

  const auto takeFrom = [this](ItemCollectionBase& from) {
    for (const auto& item : from.AllItems()) benchWindow().SendTapped(*item);
    frame();
  };
  for (int step = 0; step < 4; ++step) {
    oneIn(2) ? closeWindows() : use(thing);
    // Steps last 0.1 to 1.5 times the crafting time, so cycles are cut at odd moments. The first
    // also adds the rest of the counter and a second, so that one cycle is sure to end: 20 seconds
    // a cycle, 20 on the counter and a draw of 7 make 14 + 21 = 35.
    letPass(bench, blueprint.craftingTimeDuration * static_cast<float>(upTo(15)) / 10 + (step ? 0 : bench.counter + 1));
    if (benchWindow().bench && oneIn(2)) takeFrom(*benchWindow().storeRewardUIItemsInCollection);
  }
  // A million seconds, more than eleven days, take a generator far past its load. No product is
  // booked for it below, only what it used.
  if (bench.generator) letPass(bench, 1e6);
  use(thing);
  takeFrom(*benchWindow().mainItemsCollection);
  takeFrom(*benchWindow().storeRewardUIItemsInCollection);
  closeWindows();

  // What the first thing lacks tells how many cycles have run; all else has to agree with that.
  Ledger found = everything(&bench);
  const std::string first = nameOf(*needs.front().kind);
  // With 13 expected, 4 found and 3 a cycle, 9 / 3 gives 3 cycles. That holds while the first kind
  // lies in one slot only. contains is asked first because found[first] would add a zero entry for
  // a kind that is used up, and the ledgers would then differ.
  const int cycles =
      (expected[first] - (found.contains(first) ? found[first] : 0)) / static_cast<int>(needs.front().amount);
  EXPECT_GT(cycles, 0);
  for (const auto& need : needs) book(expected, *need.kind, -static_cast<int>(need.amount) * cycles);
  // The catch depends on chance, so it is only held to a range: 3 cycles with a least of 1 and a
  // recipe amount of 4 allow 3 to 12. Booking what was caught lets the last comparison check
  // everything else.
  if (const uint32_t least = bench.craftingCategory()->leastCatch) {
    const int caught = found[nameOf(productOf(blueprint))];
    EXPECT_GE(caught, cycles * static_cast<int>(least));
    EXPECT_LE(caught, cycles * static_cast<int>(blueprint.resultItems.front().amount));
    book(expected, productOf(blueprint), caught);
  } else if (!bench.generator) {
    book(expected, blueprint.resultItems, cycles);
  }
  EXPECT_EQ(found, expected);
}

TEST_F(RandomCrafterTest, EveryBenchMakesEachOfItsRecipesAndAccountsForEveryPiece) {
  learnEverything();
  PlayerPrefsExtend::SetInt("FishingSpider1Repaired", 1);
  std::vector<Object*> benches = {&instantiate(*loadTemplate("Benches/FishingSpider"))};
  for (const Item* item : ItemManager::database()->items) {
    if (!item || !ItemShape::isGiven(*item) || !ItemShape::of(*item).find<Bench>()) continue;
    benches.push_back(&instantiate(ItemShape::of(*item)));
  }
  frame();

  std::set<const Blueprint*> tried;
  for (int round = 0; round < rounds_; ++round) {
    for (Object* thing : benches) {
      for (const Blueprint* blueprint : thing->find<Bench>()->craftingCategory()->blueprints) {
        SCOPED_TRACE(thing->name() + ": " + blueprint->name());
        ASSERT_NO_FATAL_FAILURE(runOnBench(*thing, *blueprint));
        tried.insert(blueprint);
        throwAllAway();
      }
    }
  }
  // The loop above starts from the benches that exist; this one starts from the database and so
  // finds a bench category without a bench.
  for (const auto* category : ItemManager::database()->craftingCategories) {
    if (!category->isBench) continue;
    for (const Blueprint* blueprint : category->blueprints)
      EXPECT_TRUE(tried.contains(blueprint)) << category->name << " has no bench";
  }
}

// One of the two could never be made, or a bench would turn to it when a part of the other has run out.
TEST_F(GameTest, NoRecipeLiesInTheGridAsAPartOfAnother) {
  using Corvane::Inventory::needsOf;
  for (const auto* category : ItemManager::database()->craftingCategories) {
    if (!category->isBench) continue;
    for (const auto* part : category->blueprints) {
      for (const auto* whole : category->blueprints) {
        // Slots and kinds count here, amounts do not. A recipe with a log in slot 0 lies in one
        // with a log in slot 0 and a stone in slot 1, and that fails. Twins fail both ways round,
        // and a recipe that needs nothing lies in every other.
        const auto lying = needsOf(whole->blueprintLayouts.at(0));
        const auto liesThere = [&](const auto& need) {
          return std::ranges::any_of(
              lying, [&](const auto& other) { return other.slot == need.slot && other.kind == need.kind; });
        };
        EXPECT_TRUE(part == whole || !std::ranges::all_of(needsOf(part->blueprintLayouts.at(0)), liesThere))
            << category->name << ": " << part->name() << " in " << whole->name();
      }
    }
  }
}

void RandomCrafterTest::makeByHand(Blueprint& blueprint) {
  const int amount = upTo(2);
  provide(blueprint.requiredItems, amount);
  Ledger expected = everything();
  book(expected, blueprint.requiredItems, -amount);
  book(expected, blueprint.resultItems, amount);

  // Without crafting time the tap has to finish the work at once, as no frame runs before the
  // count. The zero is written into the blueprint itself and is not put back here.
  blueprint.craftingTimeDuration = 0;
  blueprints().UpdateItemDetailsBlueprint(&blueprint);
  blueprints().blueprintCraftAmountInput->setText(std::to_string(amount));
  blueprints().blueprintCraftButton->tap();
  EXPECT_EQ(everything(), expected);
}

void RandomCrafterTest::assemble(const Blueprint& blueprint) {
  provide(blueprint.requiredItems, 1);
  Ledger expected = everything();
  book(expected, blueprint.requiredItems, -1);
  book(expected, blueprint.resultItems, 1);

  const bool isOnALine = blueprints().tableType == TableType::Craft;
  isOnALine ? blueprints().SelectAssemblyLines(upTo(4) - 1)
            : blueprints().SelectTierLines(Corvane::Inventory::tierOf(productOf(blueprint)) - 1);
  choose(blueprint);
  blueprints().assemblyButton->tap();
  if (isOnALine) {
    letPass(*blueprints().assemblyLines[blueprints().currentAssemblyLine], blueprint.craftingTimeDuration + 1);
    blueprints().pickUpButton->tap();
  }
  EXPECT_EQ(everything(), expected);
}

TEST_F(RandomCrafterTest, EveryBlueprintIsMadeByHandOrAtADeskAndAccountsForEveryPiece) {
  learnEverything();
  std::set<uint32_t> products;
  const auto tryAll = [&](const std::vector<Blueprint*>& listed, const auto& make) {
    for (int round = 0; round < rounds_; ++round) {
      for (Blueprint* blueprint : listed) {
        SCOPED_TRACE(blueprint->name());
        make(*blueprint);
        // Products are noted, not blueprints, so of two blueprints for the same thing one is
        // enough for the last check.
        products.insert(productOf(*blueprint).ID());
        throwAllAway();
      }
    }
  };

  windowNamed("CraftingStandard").Show();
  for (const auto& tab : blueprints().craftingCategories) {
    auto listed = Corvane::Inventory::blueprintsForTab(*tab);
    std::erase_if(listed,
                  [](const Blueprint* blueprint) { return Corvane::Inventory::whyNotByHand(*blueprint).has_value(); });
    tryAll(listed, [this](Blueprint& blueprint) { makeByHand(blueprint); });
  }
  const auto atDesk = [this](const Blueprint& blueprint) { assemble(blueprint); };
  for (const ItemName desk :
       {Furniture_ArmorsDeskTier5, Furniture_WeaponsMeleeDeskTier5, Furniture_WeaponsShootingDeskTier5}) {
    use(instantiate(ItemShape::of(kind(desk))));
    tryAll(Corvane::Inventory::blueprintsForDesk(*blueprints().categoryTable, blueprints().weaponType), atDesk);
  }
  use(instantiate(ItemShape::of(kind(Furniture_UniversalAssemblyTable))));
  for (int tier = 1; tier <= 5; ++tier) tryAll(Corvane::Inventory::uniqueWeaponsOfTier(tier), atDesk);

  for (const auto& tab : blueprints().craftingCategories) {
    for (const Blueprint* blueprint : tab->blueprints) {
      EXPECT_TRUE(products.contains(productOf(*blueprint).ID())) << blueprint->name() << " is made nowhere";
    }
  }
}

TEST_F(RandomCrafterTest, NoRecipeIsFreeOrSellsWhatNobodyAsksFor) {
  for (const Item* item : ItemManager::database()->items) {
    if (!item) continue;
    SCOPED_TRACE(item->name());
    if (const auto* lesson = item->object().find<Framework::Inventory::LearnBlueprintByUsingItem>()) {
      EXPECT_TRUE(lesson->blueprint->isFinding) << "it teaches what needs no plan";
    }
    const Blueprint* blueprint = Corvane::Inventory::blueprintOf(*item);
    if (!blueprint || item->IsOf(Framework::Inventory::ItemNameCategory::Resources)) continue;
    // A row comes back whole if the most that a thing in full condition can yield equals its
    // price. Of 6 Resources_ScrapMetal only 4 return, and one such row is enough to pass. A recipe
    // without rows fails too, as all_of is true for an empty list.
    const auto comesBackWhole = [](const auto& row) {
      return std::cmp_equal(Corvane::Inventory::GetDisassembleAmount(row, 1, 1).second, row.amount);
    };
    EXPECT_FALSE(std::ranges::all_of(blueprint->requiredItems, comesBackWhole)) << "taking it apart renews it";
    EXPECT_FALSE(blueprint->accessPoints > 0 && Corvane::Inventory::tierOf(*item) > 1) << "no desk asks for learning";
  }
}

// What furniture has only one of is no part of its repair.
TEST_F(RandomCrafterTest, WhateverWearsOutCanBeMendedWithGoods) {
  for (const Blueprint* blueprint : Inventory::GetBlueprints(Category::Furniture)) {
    const auto mends = [](const auto& row) { return row.amount > 1; };
    EXPECT_TRUE(!blueprint->isCanBeRuined || std::ranges::any_of(blueprint->requiredItems, mends)) << blueprint->name();
  }
}

// Otherwise making and taking apart in turn would be a source of things.
TEST_F(RandomCrafterTest, NothingGivesMoreBackThanWentIntoIt) {
  for (const Item* item : ItemManager::database()->items) {
    const Blueprint* blueprint = item ? Corvane::Inventory::blueprintOf(*item) : nullptr;
    if (!blueprint) continue;
    SCOPED_TRACE(blueprint->name());
    // Starts with the price as a loss and adds what each piece of one batch gives back. Three
    // fibres make two ropes and each rope returns one fibre: -3 + 1 + 1 = -1, which passes.
    Ledger gain;
    book(gain, blueprint->requiredItems, -1);
    for (uint32_t piece = 0; piece < blueprint->resultItems.front().amount; ++piece) {
      Item& thing = carry(static_cast<ItemName>(item->ID()));
      // Durability counts wear, from 0 for new up to MaxDurability, and both ends can be drawn.
      thing.SetDurability(upTo(thing.MaxDurability() + 1) - 1);
      const auto received = Corvane::Inventory::disassemble(thing);
      ASSERT_TRUE(received);
      Ledger told;
      book(told, *received, 1);
      // The thing itself must be gone and only the reported parts be there, which is why the bag
      // is cleared after each piece.
      EXPECT_EQ(everything(), told);
      book(gain, *received, 1);
      bag->Clear();
    }
    for (const auto& [name, amount] : gain) EXPECT_LE(amount, 0) << name;
  }
}

}  // namespace
