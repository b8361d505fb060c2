/*
 * Measures the inventory without its windows: loading the item database, copying items, moving
 * them about in a bag, and saving and loading boxes. Apart from the database benchmark, which
 * makes a bare Run each time, all of them start from Game, which sets up storage and an
 * InventoryManager. The helpers collection() and fill() provide the bag and the contents of the
 * boxes.
 */
#include <benchmark/benchmark.h>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/storage/stored_settings.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/inventory_manager.h"
#include "game/world/boxes/box_trigger.h"

using namespace Framework::Inventory;

namespace {

constexpr double kOneFrame = 1.0 / 60;

struct Game {
  Game() {
    setLogEnabled(false);
    openStoredSettings({});
    createObject("InventoryManager").add<InventoryManager>();
    // Asked for only so that it is loaded now and not inside a timed loop.
    ItemManager::database();
  }

  // As a member it is constructed before the constructor's body, which already creates objects in
  // it.
  Run run;
};

ItemCollectionBase& collection(uint32_t slots) {
  Object& object = createObject("Collection");
  // The object is switched off while the component is added, so that the number of slots is set
  // before the collection becomes active.
  object.setActive(false);
  auto& made = object.add<ItemCollectionBase>();
  made._initialCollectionSize = slots;
  object.setActive(true);
  return made;
}

void fill(BoxTrigger& box) {
  // The ids go 0, 7, 14 and so on up to 203: thirty different ones, all below the 300 at which the
  // remainder would wrap.
  for (uint32_t item = 0; item < 30; ++item) box.AddItem(item * 7 % 300, 3, 0);
}

}  // namespace

static void loadItemDatabase(benchmark::State& state) {
  for (auto _ : state) {
    // Made inside the loop so that the database is asked for in a new run each time; setting up
    // and tearing down the run is therefore timed too.
    Run run;
    benchmark::DoNotOptimize(ItemManager::database()->items.size());
  }
}
BENCHMARK(loadItemDatabase)->Unit(benchmark::kMillisecond);

static void copyItem(benchmark::State& state) {
  Game game;
  InventoryItemBase* gun = ItemManager::database()->item(ItemName::Weapons_AK74);
  for (auto _ : state) {
    for (int made = 0; made < 1000; ++made) destroyNow(&gun->CreateCopy().object());
    // One frame per thousand copies is part of the measured time.
    game.run.frame(kOneFrame);
  }
  state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(copyItem)->Unit(benchmark::kMicrosecond);

// 25,000 times each: add, split, merge and remove, in a bag of 100 slots with someone who listens to everything.
static void moveItems(benchmark::State& state) {
  Game game;
  ItemCollectionBase& bag = collection(100);
  uint64_t heard = 0;
  bag.OnAddedItem.add([&](auto...) { ++heard; });
  bag.OnRemovedItem.add([&](auto...) { ++heard; });
  bag.OnUnstackedItem.add([&](auto...) { ++heard; });
  bag.OnMergedSlots.add([&](auto...) { ++heard; });
  bag.OnSetItem.add([&](auto...) { ++heard; });
  auto& items = ItemManager::database()->items;
  // Eighty kinds go in first, so the searches below have a well-filled bag to look through, while
  // slots are left over for the split.
  for (uint32_t kind = 100; kind < 180; ++kind) bag.AddItem(items[kind]);
  const auto wood = static_cast<uint32_t>(ItemName::Resources_Wood);

  for (auto _ : state) {
    for (int round = 0; round < 25000; ++round) {
      // Each round leaves the bag as it found it: ten pieces go in, four are split off into a free
      // slot and six stay, the merge makes them ten again, and ten are removed.
      InventoryItemBase& stack = items[wood]->CreateCopy();
      stack.currentStackSize = 10;
      bag.AddItem(&stack);
      const uint32_t slot = bag.Find(wood)->index;
      const auto free = static_cast<uint32_t>(bag.FindFirstEmptySlot(items[wood]));
      bag.UnstackSlot(slot, &bag, free, 4);
      bag.SwapOrMerge(free, &bag, slot);
      bag.RemoveItem(wood, 10);
      // This comes at rounds 0, 500 and so on up to 24,500, so fifty frames are timed in each
      // iteration.
      if (round % 500 == 0) game.run.frame(kOneFrame);
    }
  }
  benchmark::DoNotOptimize(heard);
}
BENCHMARK(moveItems)->Unit(benchmark::kMillisecond);

static void saveAndLoadContainers(benchmark::State& state) {
  Game game;
  std::vector<ObjectSaverLoader*> savers;
  for (int made = 0; made < 50; ++made) {
    Object& object = createObject("Box");
    fill(object.add<BoxTrigger>());
    savers.push_back(&object.add<ObjectSaverLoader>());
    // Each box is loaded under its own name before timing starts. The loop uses the same names
    // again, so every saver stays with its own record.
    savers.back()->LoadBuiltObject("Box " + std::to_string(made));
  }
  for (auto _ : state) {
    for (ObjectSaverLoader* saver : savers) saver->Save(true);
    for (int box = 0; box < 50; ++box) savers[box]->LoadBuiltObject("Box " + std::to_string(box));
    state.PauseTiming();
    game.run.frame(kOneFrame);
    state.ResumeTiming();
  }
}
BENCHMARK(saveAndLoadContainers)->Unit(benchmark::kMillisecond);
