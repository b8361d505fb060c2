#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/items/item_enums.h"
#include "game/inventory/items/item_name.h"
#include "game/quest_scenes/scripts/quest_script.h"

class BaseCharacterController;

// While its quest runs, nobody in the place notices a survivor who is dressed like one of them. He is found out when he
// strikes, or some seconds after he has taken the shirt off.
class GraChangeClothesController : public QuestScript {
 public:
  void CheckItems();
  void ChangeSearchRadius(float changedSearchRadius);

  void onStart() override;
  void onDisable() override;

  std::vector<ItemName> itemsBodyId;  // what passes for their shirt

  FIELDS(itemsBodyId)
  OPERATIONS(CheckItems)

 private:
  void armourChanged(const std::map<EquipmentName, Ref<InventoryItemBase>>& worn);
  void struck(BaseCharacterController*, int, InventoryItemBase*, bool);
  bool wearsTheirShirt() const;
  Routine putOn();
  Routine takeOff();
  Routine foolNewcomers();
  void setTheirRange(float metres) const;

  RoutineHandle change_, watch_;
  bool areFooled_ = false;
};
