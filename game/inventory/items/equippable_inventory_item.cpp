/*
 * Lets a survivor wear an item and keeps its stats in step with that. Use looks for a character
 * and a slot, then Equip passes both on to the character's collection. The two equip notifications
 * record the wearer and give or take back the stats, with statsApplied keeping the two in balance.
 * Breaking takes the stats away and a repair during wear returns them. Bags add a check that the
 * contents of their slots fit elsewhere.
 */
#include "game/inventory/items/equippable_inventory_item.h"

#include <algorithm>

#include "engine/audio/sound.h"
#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "game/characters/hero/player_audio_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/inventory/collections/item_collection_add_counter.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/lang_database.h"
#include "game/ui/helpers/tap_sounds.h"

REGISTER(Framework::Inventory::EquippableInventoryItem)
REGISTER(Framework::Inventory::BagInventoryItem)

namespace Framework::Inventory {

// The slot must belong to a character, and CanEquip is asked before the collection changes
// anything.
bool EquippableInventoryItem::Equip(EquippableSlot& equipSlot) {
  CharacterUI* character = equipSlot.characterCollection();
  return character && CanEquip(*character) && character->EquipItem(equipSlot, *this);
}

bool EquippableInventoryItem::UnEquip(bool addItemToInventory) {
  return equippedToCollection && equippedToCollection->UnEquipItem(*this, addItemToInventory);
}

bool EquippableInventoryItem::CanEquip(CharacterUI& equipTo) {
  // An occupied slot counts too, since GetBestEquipSlot falls back to one; true does not mean that
  // a slot is free.
  return GetBestEquipSlot(equipTo);
}

bool EquippableInventoryItem::CanUnEquip(bool addToInventory) {
  return !addToInventory || InventoryManager::CanAddItem(*this);
}

// A free slot on a later character beats an occupied one on an earlier character. If none is free,
// the first character with a fitting slot is taken, and null means that nobody has one.
CharacterUI* EquippableInventoryItem::GetBestEquipToCollection() {
  CharacterUI* suitable = nullptr;
  for (CharacterUI* character : InventoryManager::GetEquipToCollections()) {
    const EquippableSlot* slot = GetBestEquipSlot(*character);
    if (!slot) continue;
    if (!slot->item()) return character;
    if (!suitable) suitable = character;
  }
  return suitable;
}

EquippableSlot* EquippableInventoryItem::GetBestEquipSlot(CharacterUI& equipCollection) {
  EquippableSlot* suitable = nullptr;
  for (const auto& slot : equipCollection.equippableSlots()) {
    if (!slot || !slot->IsInUse() || !equipCollection.CanSetItem(slot->index(), this)) continue;
    if (!slot->item()) return slot;
    if (!suitable) suitable = slot;
  }
  return suitable;
}

int EquippableInventoryItem::Use() {
  // Whatever it asks of who puts it on, everybody can take it off.
  if (isEquipped()) return !itemCollection->OverrideUseMethod(this) && UnEquip(true) ? 1 : kRefused;
  // Zero means merely that nothing forbids the use; the steps below do the equipping and answer 1.
  const int answer = InventoryItemBase::Use();
  if (answer < 0) return answer;

  CharacterUI* character = GetBestEquipToCollection();
  EquippableSlot* slot = character ? GetBestEquipSlot(*character) : nullptr;
  if (!slot) {
    logWarning("No suitable equip slot found for item {}", name());
    return kRefused;
  }
  // Both are read before Equip, which may change them, so that the notice names the place where
  // the item lay when it was used.
  const Ref<ItemCollectionBase> from = itemCollection;
  const uint32_t place = index;
  if (!Equip(*slot)) return kRefused;
  if (from) from->NotifyItemUsed(this, ID(), place, 1);
  return 1;
}

Object* EquippableInventoryItem::Drop() {
  // For ordinary gear CanUnEquip(false) is true, so this stops just those items whose override
  // objects, such as a full bag.
  if (isEquipped() && !CanUnEquip(false)) return nullptr;
  return InventoryItemBase::Drop();
}

void EquippableInventoryItem::NotifyItemEquipped(EquippableSlot& equipSlot, uint32_t) {
  // The slot must have a character collection, because the sound check below dereferences it.
  // Nothing is played while that collection is being restored.
  equippedToCollection = equipSlot.characterCollection();
  ApplyStats();
  if (playOnEquip && !equippedToCollection->isRestoring) InventoryManager::PlaySound(playOnEquip);
}

void EquippableInventoryItem::NotifyItemUnEquipped(CharacterUI&, uint32_t) {
  TakeStatsBack();
  equippedToCollection = nullptr;
}

void EquippableInventoryItem::ApplyStats() {
  InventoryPlayer* player = PlayerManager::inventoryPlayer();
  // The flag makes repeated calls harmless: the stats count once. A broken item can still be worn
  // but gives nothing until it is repaired.
  if (statsApplied || !player || IsBroken()) return;
  statsApplied = true;
  player->stats().SetAll(stats, 1, true);
  if (equipVisually && player->equipmentHandler) player->equipmentHandler->EquipItemVisually(*this);
}

void EquippableInventoryItem::TakeStatsBack() {
  InventoryPlayer* player = PlayerManager::inventoryPlayer();
  if (!statsApplied || !player) return;
  statsApplied = false;
  // The factor -1 cancels the 1 in ApplyStats, so stats must not change in between, or the two
  // would not balance.
  player->stats().SetAll(stats, -1, true);
  if (equipVisually && player->equipmentHandler) player->equipmentHandler->UnEquipItemVisually(*this);
}

void EquippableInventoryItem::SetDurability(int wear) {
  InventoryItemBase::SetDurability(wear);
  // ApplyStats itself turns away items that are still broken or already counted, so any change of
  // wear may end here.
  if (isEquipped()) ApplyStats();
}

void EquippableInventoryItem::onBroken() {
  TakeStatsBack();
  const auto* hero = PlayerMainCharacterController::Instance.get();
  if (!hero || !hero->playerAudioController) return;
  // Depends on the order of the enumerators: everything from Pistol to Machinegun, both included,
  // gets the weapon sound.
  if (WeaponSubtype >= WeaponSubtype::Pistol && WeaponSubtype <= WeaponSubtype::Machinegun) {
    hero->playerAudioController->OnBrokenWeapon();
  } else {
    hero->playerAudioController->OnBrokenOther();
  }
}

InventoryItemBase::InfoRows EquippableInventoryItem::GetInfo() {
  InfoRows rows = InventoryItemBase::GetInfo();
  if (equipmentType) rows.front().push_back({"Equip type", equipmentType->name, {}});
  return rows;
}

// What lies in the slots that go with the bag, and the bag itself, have to find room in the others.
bool BagInventoryItem::CanUnEquip(bool addToInventory) {
  for (const ItemCollectionBase* inventory : InventoryManager::GetLootToCollections()) {
    if (!dynamic_cast<const InventoryUI*>(inventory)) continue;
    // One counter serves for all the items, starting from the inventory's own slots, so each item
    // has to fit beside those taken before it.
    ItemCollectionBaseAddCounter left(*inventory, InventoryUI::kOwnSlots);
    for (uint32_t slot = InventoryUI::kOwnSlots; slot < inventory->collectionSize(); ++slot) {
      const InventoryItemBase* item = inventory->itemAt(slot);
      if (item && !left.take(*item)) return false;
    }
    // The first InventoryUI decides and later ones are not looked at. The bag itself needs room
    // just when it goes back into the inventory.
    return !addToInventory || left.take(*this);
  }
  return !addToInventory;
}

bool BagInventoryItem::CanChange(const EquippableInventoryItem& worn, const EquippableInventoryItem& next) {
  // This also keeps the unsigned subtraction below from wrapping. From a bag of 10 slots to one of
  // 6, 4 slots must be removable; to one of 12, nothing is checked.
  if (next.extendBySlots >= worn.extendBySlots) return true;
  return std::ranges::any_of(InventoryManager::GetLootToCollections(), [&](const ItemCollectionBase* collection) {
    return dynamic_cast<const InventoryUI*>(collection) &&
           collection->CanRemoveSlots(worn.extendBySlots - next.extendBySlots);
  });
}

int BagInventoryItem::Use() {
  const auto* worn =
      dynamic_cast<EquippableInventoryItem*>(InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag, 0));
  // The size matters only when this bag would replace another; taking it off or filling an empty
  // bag slot goes straight to the ordinary path.
  if (isEquipped() || !worn || CanChange(*worn, *this)) return EquippableInventoryItem::Use();
  TapSounds::refuse();
  InventoryManager::langDatabase().collectionFull.Show(
      {nameLocalize(), description(), localisation().textOrTerm("Inventory/BagTooSmall_Label")});
  return kRefused;
}

}  // namespace Framework::Inventory
