/*
 * Works out the moment until which the home has power and stores it. follow asks for the end of
 * each built piece in every base and keeps the latest; listeners are told only if that differs
 * from the stored one.
 */
#include "game/crafting/production/home_power.h"

#include <algorithm>

#include "game/building/model/building_model.h"
#include "game/core/saving/shared_values.h"
#include "game/crafting/production/crafting_layout.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/item_shape.h"

namespace {

using Corvane::Inventory::CraftingLayout;
using Corvane::Inventory::ObjectSaverLoader;

// By its saved record: only in the base where he is does the generator itself exist.
int fuelLastsUntil(const BuildingItem& built) {
  const int began = ObjectSaverLoader::CraftingProgressOf(built.uniqueName);
  // Zero means no power from this piece, and as follow takes the maximum, it cannot shorten what
  // another generator gives.
  if (began == 0 || built.isRuined()) return 0;
  const CraftingBlueprint& blueprint = *built.BuildingInventoryItem();
  const auto* bench = ItemShape::of(Corvane::Inventory::productOf(blueprint)).find<CraftingLayout>();
  if (!bench || !bench->generator) return 0;

  for (const auto& fuel : ObjectSaverLoader::GetSaved(built.uniqueName, false)) {
    for (const CraftingBlueprint* recipe : bench->craftingCategory()->blueprints) {
      // Only the first required item counts as fuel. The division drops a remainder: 7 pieces at 2
      // per cycle of 60 seconds make 3 cycles, so 180 is added to the start.
      const auto& [kind, amount] = recipe->requiredItems.front();
      if (std::cmp_equal(kind->ID(), fuel.ID))
        return began + static_cast<int>(recipe->craftingTimeDuration * static_cast<float>(fuel.amount / amount));
    }
  }
  return 0;
}

}  // namespace

void HomePower::follow() {
  int until = 0;
  for (const BuildingSceneName base : membersOf<BuildingSceneName>()) {
    for (const auto& built : BuildingModel::of(base)->GetBuiltFurniture())
      until = std::max(until, fuelLastsUntil(*built));
  }
  if (until == Stored::kGeneratorTime.get()) return;
  Stored::kGeneratorTime.set(until);
  CraftingLayout::OnGeneratorChanged();
}
