#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/items/inventory_item_base.h"

class Sound;

namespace Framework::Inventory {

// Something to wear: clothes, a weapon, a bag. While it is worn and whole, its stats are the survivor's too.
class EquippableInventoryItem : public InventoryItemBase {
 public:
  Ref<EquipmentType> equipmentType;
  Ref<Sound> playOnEquip;
  bool equipVisually = true;
  bool isFestive = false;  // a costume with which his skin changes, too
  Vector3 equipmentPosition;
  Rotation equipmentRotation;
  uint32_t extendBySlots = 0;  // that a bag adds to the inventory

  Ref<CharacterUI> equippedToCollection;  // set while it is worn
  bool isEquipped() const { return equippedToCollection; }

  bool Equip(EquippableSlot& equipSlot);
  bool UnEquip(bool addItemToInventory);
  virtual bool CanEquip(CharacterUI& equipTo);
  virtual bool CanUnEquip(bool addToInventory);
  virtual CharacterUI* GetBestEquipToCollection();
  virtual EquippableSlot* GetBestEquipSlot(CharacterUI& equipCollection);

  virtual void NotifyItemEquipped(EquippableSlot& equipSlot, uint32_t amountEquipped);
  virtual void NotifyItemUnEquipped(CharacterUI& equipTo, uint32_t amountUnEquipped);

  // Gives its stats to the survivor, or takes back just what it gave.
  void ApplyStats();
  void TakeStatsBack();

  // Repaired while it is worn, it works again.
  void SetDurability(int wear) override;
  InfoRows GetInfo() override;
  int Use() override;
  Object* Drop() override;

  FIELDS(equipmentType, playOnEquip, equipVisually, isFestive, equipmentPosition, equipmentRotation, extendBySlots)

 protected:
  void onBroken() override;

 private:
  bool statsApplied = false;
};

// A bag: it can be taken off, or changed for a smaller one, only while what lies in its slots fits into the others.
class BagInventoryItem : public EquippableInventoryItem {
 public:
  static bool CanChange(const EquippableInventoryItem& worn, const EquippableInventoryItem& next);

  bool CanUnEquip(bool addToInventory) override;
  int Use() override;
};

}  // namespace Framework::Inventory
