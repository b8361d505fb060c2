#pragma once

#include <vector>

#include "game/core/names/short_names.h"
#include "game/inventory/slots/window_beside_bag.h"
#include "game/inventory/survivor/inventory_player.h"

// The collections that belong to the survivor. Each makes itself known to the inventory manager and to the player.

namespace Framework::Inventory {

// What he carries: ten slots, and those of the bag he wears.
class InventoryUI : public ItemCollectionBase {
 public:
  static constexpr uint32_t kOwnSlots = 10;

  InventoryUI();
  static uint32_t SlotsWithBag();

  // Where a trader, a broken machine or a stone head wants a certain thing, it takes no more than that.
  virtual bool CanMergeAddTradeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2) const;
  virtual bool MergeAddTradeSlots(uint32_t slot1, ItemCollectionBase* collection2, uint32_t slot2, bool repaint = true);
  bool SwapOrMerge(uint32_t slot1, ItemCollectionBase* handler2, uint32_t slot2, bool repaint = true) override;

  void onCreate() override;
  void onDestroy() override;
};

// His three pockets. The last one only takes medicine.
class SkillbarUI : public ItemCollectionBase {
 public:
  static constexpr uint32_t kPockets = 3;

  SkillbarUI();

  bool CanSetItem(uint32_t slot, const InventoryItemBase* item) const override;
  void onCreate() override;
};

// What lies at home for him, counted where somebody asks for it.
class BankUI : public ItemCollectionBase {
 public:
  void onCreate() override;
  void onDestroy() override;
};

// What he wears. Each slot takes certain kinds of equipment; what lies there acts on his stats, and a bag gives the
// inventory more slots.
class CharacterUI : public ItemCollectionBase, public WindowBesideBag {
 public:
  CharacterUI();

  const std::vector<Ref<EquippableSlot>>& equippableSlots() const { return equippableSlots_; }
  EquippableSlot* slotAt(uint32_t index) const;

  // Puts on an item from anywhere; what was worn there goes where the new one came from.
  bool EquipItem(EquippableSlot& slot, EquippableInventoryItem& item);
  // Takes it off, into the bag or just so.
  bool UnEquipItem(EquippableInventoryItem& item, bool addToInventory);

  // Gives the inventory the slots of the bag that is worn now.
  void FitInventory();

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool CarryOutDrag(const SlotDrag& drag) override;
  void UseChosen(InventoryItemBase& item) override;

  // While the saved game is restored, nothing is heard of what is put on.
  bool isRestoring = false;

  bool CanSetItem(uint32_t slot, const InventoryItemBase* item) const override;
  void IndexManuallyDefinedCollection() override;
  void onCreate() override;
  void onDestroy() override;

 protected:
  void slotChanged(uint32_t slot, InventoryItemBase* before, InventoryItemBase* now) override;

 private:
  bool isBlocked(uint32_t slot, const EquipmentType& type) const;

  std::vector<Ref<EquippableSlot>> equippableSlots_;
};

// Says which equipment a slot of the character takes.
class EquippableSlot : public Component {
 public:
  std::vector<Ref<EquipmentType>> equipmentTypes;

  CharacterUI* characterCollection() const { return _characterCollection; }
  ICollectionItem* slot() const;
  uint32_t index() const { return _index; }
  InventoryItemBase* item() const;  // that is worn there
  bool Takes(const EquipmentType* type) const;
  bool IsFor(EquipmentName name) const;
  bool IsInUse() const { return isEnabled() && object().active(); }

  FIELDS(equipmentTypes)

 private:
  friend class CharacterUI;

  Ref<CharacterUI> _characterCollection;
  uint32_t _index = 0;
};

}  // namespace Framework::Inventory
