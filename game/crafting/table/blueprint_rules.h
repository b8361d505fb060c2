#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/crafting/table/table_kinds.h"
#include "game/inventory/items/crafting_blueprint.h"

// Which blueprints the survivor sees, in which order, and what stands between him and making them.

namespace Corvane::Inventory {

using Blueprint = CraftingBlueprint;
using Blueprints = std::vector<Blueprint*>;

InventoryItemBase& productOf(const Blueprint& blueprint);  // the first thing that it makes
int tierOf(const InventoryItemBase& item);
// The first blueprint of that crafting category whose product is that item, or none.
Blueprint* blueprintMaking(int categoryID, int itemID);
// The one by which a weapon, a piece of clothing or a material is made, or none.
Blueprint* blueprintOf(const InventoryItemBase& item);
std::optional<int> craftingCategoryOf(const InventoryItemBase& item);

// Their own order comes first, then materials before other things, then tier and level.
struct BlueprintComparer {
  static int64_t keyOf(const Blueprint& blueprint);
  bool operator()(const Blueprint* x, const Blueprint* y) const { return keyOf(*x) < keyOf(*y); }
};

// All in that order.
Blueprints knownBlueprints(const CraftingCategory& category);
Blueprints blueprintsForTab(const CraftingCategory& category);
Blueprints blueprintsForDesk(const CraftingCategory& category, WeaponType weaponType);
Blueprints uniqueWeaponsOfTier(int tier);

bool isFound(const Blueprint& blueprint);
bool isAboveLevel(const Blueprint& blueprint);
bool waitsForLearning(const Blueprint& blueprint);

// Until the first axe is made in the tutorial, nothing else can be.
bool CanCraftAfterStoneAx();
bool waitsForFirstAxe(const Blueprint& blueprint);

enum class CraftRefusal { Level, NotLearned, NotFound, NeedsArmorDesk, NeedsWeaponDesk, NeedsMedicalTable, DeskTooLow };

// Apart from what it needs; none where nothing speaks against it.
std::optional<CraftRefusal> whyNotByHand(const Blueprint& blueprint);
std::optional<CraftRefusal> whyNotAtDesk(const Blueprint& blueprint, LevelTable level);
std::optional<CraftRefusal> whyNotUniqueWeapon(const Blueprint& blueprint);

// For its price in points; false without enough of them.
bool learn(const Blueprint& blueprint);
// For gold all points come back; false without enough of it.
bool forgetAllBlueprints();

}  // namespace Corvane::Inventory
