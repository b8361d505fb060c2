#pragma once

#include <cstdint>

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

namespace Framework::Inventory::UI {
struct UIDragModel;
}

// What the player does in the windows for items, for tutorials and quests that follow him. The windows know none of
// their listeners.
struct PlayerDeeds {
  using Item = InventoryItemBase;

  // In the bag. An empty slot has no item.
  static inline PerRun<Event<Item*>> ChoseSlot;
  static inline PerRun<Event<Item*>> TappedUse;  // whatever comes of it
  static inline PerRun<Event<>> UsedItem;
  static inline PerRun<Event<Item*, const Framework::Inventory::UI::UIDragModel&>> DraggedItem;
  static inline PerRun<Event<>> TappedBuild;

  // "Take all" at a chest, with the ids of the items.
  static inline PerRun<Event<>> BeganTakingAll;
  static inline PerRun<Event<uint32_t>> TookAndPutOn;
  static inline PerRun<Event<uint32_t, uint32_t>> TookIntoBag;  // and the slot
  static inline PerRun<Event<>> TookAll;
  static inline PerRun<Event<>> GaveAll;

  // Among the blueprints.
  static inline PerRun<Event<>> OpenedBlueprints;
  static inline PerRun<Event<>> ClosedBlueprints;
  static inline PerRun<Event<int>> ChoseBlueprintTab;  // a BlueprintCategory
  static inline PerRun<Event<>> ChoseBlueprint;
  static inline PerRun<Event<>> TappedLearn;
  static inline PerRun<Event<>> TappedCraft;

  // With a repair kit, and the id of what is mended.
  static inline PerRun<Event<>> OpenedRepairKit;
  static inline PerRun<Event<uint32_t>> ChoseForRepair;
  static inline PerRun<Event<uint32_t>> RepairedWithKit;
};
