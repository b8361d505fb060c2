#pragma once

#include "game/core/names/short_names.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/mechanisms/stand_ui.h"

// How a weapon of one kind hangs on a rack.
struct ItemWeaponStandOffset {
  WeaponSubtype weaponSubType = WeaponSubtype::None;
  Vector3 positionOffset;
  Vector3 rotationOffset;

  FIELDS(weaponSubType, positionOffset, rotationOffset)
};

// On the shape of a weapon, or on a rack for all that have none.
class ItemWeaponStandConfiguration : public Component {
 public:
  const ItemWeaponStandOffset* GetOffset(WeaponSubtype weaponSubType) const;

  std::vector<ItemWeaponStandOffset> configOffset;

  FIELDS(configOffset)
};

namespace Corvane::Inventory {

// A piece of furniture that shows what is put on it. Whatever changes in its window changes here at once.
class StandTrigger : public Component, public IInventoryItemContainer, public ITriggerCallbacks {
 public:
  std::string uniqueName() const override { return uniqueName_; }
  void SetUniqueName(const std::string& name) override { uniqueName_ = name; }
  const Items& items() const override { return items_; }
  void SetItems(Items items) override;
  void OnLoaded() override { VisualizeItems(); }
  virtual void VisualizeItems() {}

  void OnTriggerUsed(Player* player) override;
  void OnTriggerUnUsed(Player* player) override;

  int standSize = 1;
  StandType standType = StandType::None;
  std::string standName;  // a term; left out, that of the item which it is

  FIELDS(uniqueName_, standSize, standType, standName)

 private:
  void CopyItemsFromStandCollection();
  std::string shownName() const;

  std::string uniqueName_;
  Items items_;
  bool isOpen_ = false;
};

// A rack for guns.
class WeaponStandTrigger : public StandTrigger {
 public:
  WeaponStandTrigger() { standType = StandType::Shooting; }

  // A modification may have made another kind of weapon of it.
  static WeaponSubtype GetCurrentWeaponSubtype(const InventoryItemBase& item);
  void VisualizeItems() override;

  std::vector<Ref<Object>> Positions;  // one for each slot

  FIELDS(Positions)
};

// A dummy that wears its armour.
class ArmorStandTrigger : public StandTrigger {
 public:
  ArmorStandTrigger();

  void VisualizeItems() override;
};

}  // namespace Corvane::Inventory
