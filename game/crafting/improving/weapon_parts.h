#pragma once

#include <optional>
#include <vector>

#include "engine/core/ref.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/item_enums.h"

namespace Corvane::Inventory {

// The four values of a weapon that parts change.
struct WeaponStats {
  float attackRange = 0;
  float damage = 0;
  float durability = 0;  // what is left of it
  float attackSpeed = 0;
};

// With the parts that it has.
WeaponStats GetStatsOfWeapon(const InventoryItemBase& weapon);

// Parts that are laid out for a weapon, at most one for each of its places. Once they are put on, they stay.
class PartsChoice {
 public:
  using Item = InventoryItemBase;

  PartsChoice() = default;
  explicit PartsChoice(Item* weapon);

  // It is of the weapon's tier, and its place there is free.
  static bool fits(const Item& part, const Item& weapon);

  const std::vector<Ref<Item>>& parts() const { return parts_; }
  bool add(Item& part);
  void remove(const Item& part);

  WeaponStats change() const;
  bool canInstall() const;  // something is chosen, and the weapon would not break under it
  bool install();           // uses up one piece of each

 private:
  std::optional<WeaponModificationSlot> placeOf(const Item& part) const;

  Ref<Item> weapon_;
  std::vector<Ref<Item>> parts_;
};

}  // namespace Corvane::Inventory
