/*
 * Measures the crafting window and a crafting bench for a survivor with every recipe: the first
 * opening, opening again, the answer to a change in the bag, and a week of production made up at
 * once. Master prepares the inventory, level and recipes. Its frame() also draws the widgets, so
 * the window benchmarks include the picture and not just the logic.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/core/run.h"
#include "engine/platform/window.h"
#include "engine/widgets/canvas.h"
#include "game/core/game_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_shape.h"

namespace {

constexpr double kFrame = 1.0 / 60;
constexpr auto kWeek = std::chrono::days(7);

// A survivor who knows every recipe.
class Master : public BareRun {
 public:
  Master() {
    setWindowSize({1280, 720});
    addManagers();
    instantiate(*loadTemplate("InventoryMain"));
    frame();
    GameManager::Instance->SetLVL(100);
    for (const auto* category : ItemManager::database()->craftingCategories) {
      for (const auto* blueprint : category->blueprints) {
        // Level 100 doesn't cover the recipes marked isFinding, so they are added one by one.
        if (blueprint->isFinding) GameManager::Instance->AddSpecialBlueprint(blueprint->_ID);
      }
    }
  }

  void frame() {
    run_->frame(kFrame);
    drawWidgets(&picture_);
  }

  void openBlueprints() {
    CraftingWindowStandard::Instance->window()->Show();
    frame();
  }

  static void rememberFullestTab() {
    // The first tab wins a tie, as a later one has to list more. At least one tab must list
    // something, since front() is called on the result.
    Corvane::Inventory::Blueprints fullest;
    for (const auto& tab : CraftingWindowStandard::Instance->craftingCategories) {
      if (auto listed = Corvane::Inventory::blueprintsForTab(*tab); listed.size() > fullest.size()) fullest = listed;
    }
    // The window goes by the chosen blueprint when it opens, so this has to be called before
    // openBlueprints().
    GameManager::Instance->selectCraftBlueprint = fullest.front()->_ID;
  }

 private:
  unsigned picture_ = 0;
};

// Its cells have to be made, its icons drawn and the sources of things read.
void openBlueprintsForTheFirstTime(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    auto master = std::make_unique<Master>();
    state.ResumeTiming();
    master->openBlueprints();
    state.PauseTiming();
    // Destroyed while the clock is paused, so that clearing up isn't counted as opening.
    master.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(openBlueprintsForTheFirstTime)->Unit(benchmark::kMillisecond)->Iterations(5);

void openAndCloseTheFullestTab(benchmark::State& state) {
  Master master;
  Master::rememberFullestTab();
  master.openBlueprints();
  for (auto _ : state) {
    // No frame runs between hiding and showing, so one iteration holds a single frame.
    CraftingWindowStandard::Instance->window()->Hide();
    master.openBlueprints();
  }
}
BENCHMARK(openAndCloseTheFullestTab)->Unit(benchmark::kMillisecond);

// With the whole frame in which it happens.
void blueprintsAnswerAChangeOfTheBag(benchmark::State& state) {
  Master master;
  Master::rememberFullestTab();
  master.openBlueprints();
  // The current blueprint is known once the window has been opened, so this can't move above
  // openBlueprints().
  const auto* needed = CraftingWindowStandard::Instance->currentBlueprint->requiredItems.front().item.get();
  for (auto _ : state) {
    // Takes one away, or adds one when there is none to take, so that the bag changes in every
    // iteration. From two pieces the count goes 1, 0, 1, 0.
    if (!InventoryManager::RemoveItem(needed->ID(), 1, false))
      InventoryManager::AddItem(static_cast<ItemName>(needed->ID()));
    master.frame();
  }
}
BENCHMARK(blueprintsAnswerAChangeOfTheBag)->Unit(benchmark::kMillisecond);

void benchMakesUpForAWeek(benchmark::State& state) {
  Master master;
  const auto& kinds = *ItemManager::database();
  auto& bench = *instantiate(ItemShape::of(*kinds.item(ItemName::Furniture_Bonfire))).find<CraftingLayout>();
  master.frame();
  // The slots have to be there before SetItem() fills them below.
  bench.craftingItemsCollection->Resize(bench.ingredientSlots());
  for (auto _ : state) {
    state.PauseTiming();
    // Clears what the last round made, so that it neither takes up room nor adds to the count at
    // the end.
    for (const auto& stack : bench.craftingRewardItemsCollection->AllItems()) {
      bench.craftingRewardItemsCollection->RemoveUnits(*stack, stack->currentStackSize);
    }
    uint32_t slot = 0;
    for (const ItemName name : {ItemName::Food_RawMeat, ItemName::Resources_Wood}) {
      // A copy, so that filling the stack doesn't change the item in the database.
      auto& stack = kinds.item(name)->CreateCopy();
      stack.currentStackSize = stack.maxStackSize;
      bench.craftingItemsCollection->SetItem(slot++, &stack);
    }
    // Comes after the ingredients are in their slots, meat in 0 and wood in 1, since the blueprint
    // depends on them.
    bench.SetBlueprint();
    // The clock jumps while the timing is paused. The return from the pause below then finds a
    // week gone by and makes up for it, which is the part measured.
    time().setWall(time().wall() + kWeek);
    state.ResumeTiming();
    bench.onPause(false);
  }
  // The rewards are cleared in every round, so this is what the last week alone has made.
  state.counters["made"] =
      bench.craftingRewardItemsCollection->GetItemCount(static_cast<uint32_t>(ItemName::Food_CookedMeat));
}
BENCHMARK(benchMakesUpForAWeek)->Unit(benchmark::kMillisecond)->Iterations(200);

}  // namespace
