#pragma once

#include "game/core/interaction/trigger_base.h"
#include "game/core/names/short_names.h"
#include "game/crafting/table/table_kinds.h"
#include "game/inventory/collections/object_saver_loader.h"

namespace Corvane::Inventory {

// A desk at home at which the survivor assembles, takes apart or repairs. Its work is done in the window for
// blueprints, and kept by the saver beside it.
class CraftingTableTrigger : public Component, public ITriggerCallbacks, public ICraftingTable {
 public:
  TableType tableType = TableType::Craft;
  std::string _category;                     // a BlueprintCategory
  WeaponType weaponType = WeaponType::None;  // none for things that are no weapons
  LevelTable level = LevelTable::Level0;
  bool upgradeBox = false;  // it is being replaced by a better one: its window stays when the survivor lets go of it

  CraftingCategory* category() const;
  int itemID() const;  // of what it is in the bag; −1 where it is no item
  std::string uniqueName() const override { return _uniqueName; }
  void SetUniqueName(const std::string& name) override { _uniqueName = name; }

  void ShowWindow();
  void OnTriggerUsed(Player*) override { ShowWindow(); }
  void OnTriggerUnUsed(Player* player) override;

  FIELDS(tableType, _category, _uniqueName, weaponType, level)
  OPERATIONS(ShowWindow)

 private:
  std::string _uniqueName;
};

}  // namespace Corvane::Inventory
