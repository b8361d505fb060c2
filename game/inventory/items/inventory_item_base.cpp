/*
 * Carries the behaviour shared by all items: wear, weapon modifications, cooldowns, the checks
 * before use, and leaving or splitting a stack. An item acts on its slot through itemCollection
 * and index, so these two must match where it lies. Use here merely grants or refuses permission;
 * derived classes add the effect, and NotifyItemUsed starts the cooldown. Modifications feed into
 * the maximum wear, which in turn decides when ChangeDurability breaks the item and whether it is
 * destroyed.
 */
#include "game/inventory/items/inventory_item_base.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/maths/rounding.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/lang_database.h"

REGISTER(Framework::Inventory::InventoryItemBase)

namespace Framework::Inventory {

namespace {

// Keyed by item ID, so all stacks of one kind share the pause.
PerRun<std::unordered_map<uint32_t, float>> lastUsageTimes;  // by item, where the category does not keep them

}  // namespace

bool InventoryItemBase::Equals(const InventoryItemBase* other, bool checkLocation) const {
  if (!other || _id != other->_id) return false;
  return !checkLocation || (itemCollection == other->itemCollection && index == other->index);
}

std::string InventoryItemBase::nameLocalize() const {
  return localisation().textOr(nameKeyLocalize(), _name);
}

std::string InventoryItemBase::description() const {
  return localisation().textOr(descriptionKeyLocalize(), "");
}

std::string InventoryItemBase::description2() const {
  return localisation().textOr("Items_Desc2/Item_" + std::to_string(_id), "");
}

std::string InventoryItemBase::categoryNameLocalize() const {
  return localisation().textOr("Category_Name/" + categoryName() + "_Label", categoryName());
}

bool InventoryItemBase::HasStat(const StatDecorator& stat) const {
  return std::any_of(stats.begin(), stats.end(), [&](const StatDecorator& own) { return own.isOf(stat.stat); });
}

InventoryItemBase& InventoryItemBase::CreateCopy(Object* parent) {
  // Templates are switched off, so no hook of the copy runs.
  return instantiate(*this, parent);
}

int InventoryItemBase::MaxDurability() const {
  // A "Durability" stat replaces _maxDurability, and installed modifications are added to it: a
  // stat of 80 with parts worth 20 gives 100.
  for (const StatDecorator& stat : stats) {
    if (stat.isOf("Durability")) return halfToEven(stat.floatValue()) + AdditionalDurability();
  }
  return _maxDurability;
}

float InventoryItemBase::DurabilityPercentage() const {
  const int max = MaxDurability();
  // With a maximum of 100 and a wear of 25 this gives 0.75. A maximum of zero or less gives 0
  // instead of a division by zero.
  return max > 0 ? static_cast<float>(max - _durability) / static_cast<float>(max) : 0;
}

bool InventoryItemBase::ChangeDurability(int value) {
  const int max = MaxDurability();
  // An item that is already broken leaves here, so onBroken does not run again, and a positive
  // value does not mend it.
  if (_durability >= max) return true;
  if (max < 1) return false;

  // Subtracting a negative value adds wear: 95 with -10 becomes 105, which is broken at a maximum
  // of 100. Wear stops at 0 below but is not capped above.
  SetDurability(std::max(_durability - value, 0));
  const bool broken = _durability >= max;
  if (broken) onBroken();
  repaintSlot();
  // What can't be repaired any more falls apart.
  if (broken && repair >= maxRepair && itemCollection) {
    // The collection has to hear of the loss before the object is destroyed, as it is handed this
    // item.
    NotifyItemDropped(nullptr);
    destroy(&object());
  }
  return broken;
}

void InventoryItemBase::repaintSlot() {
  // The slot may hold another item by now, or none; then it is left alone.
  if (itemCollection && itemCollection->itemAt(index) == this) itemCollection->Item(index).Repaint();
}

// The pointer leads into WeaponModifications and is valid only until that list changes. Null means
// that the weapon does not accept the modification.
const WeaponModificationSettings* InventoryItemBase::settingsOf(WeaponModification mod) const {
  const auto found = std::find_if(WeaponModifications.begin(), WeaponModifications.end(),
                                  [&](const auto& accepted) { return accepted.WeaponMod == mod; });
  return found == WeaponModifications.end() ? nullptr : &*found;
}

bool InventoryItemBase::CanInstallWeaponModification(WeaponModification mod) const {
  const WeaponModificationSettings* wanted = settingsOf(mod);
  if (!wanted) return false;
  // A slot takes one part, so installing the same modification twice fails as well. Installed
  // parts without settings here block nothing.
  return std::none_of(_installedWeaponModifications.begin(), _installedWeaponModifications.end(), [&](auto installed) {
    const WeaponModificationSettings* other = settingsOf(installed);
    return other && other->ModificationSlot == wanted->ModificationSlot;
  });
}

bool InventoryItemBase::AddWeaponModification(WeaponModification mod) {
  if (!CanInstallWeaponModification(mod)) return false;
  _installedWeaponModifications.push_back(mod);
  return true;
}

void InventoryItemBase::SetInstalledWeaponModifications(const std::vector<WeaponModification>& modifications) {
  if (modifications.empty()) _installedWeaponModifications.clear();
  // Those already installed keep their slots: a second barrel part in the list is skipped without
  // a word.
  for (const WeaponModification mod : modifications) AddWeaponModification(mod);
}

void InventoryItemBase::InstallAllMods() {
  // Where several accepted modifications share a slot, the first one listed gets it.
  for (const auto& accepted : WeaponModifications) AddWeaponModification(accepted.WeaponMod);
}

int InventoryItemBase::AdditionalDurability() const {
  int added = 0;
  for (const WeaponModification mod : _installedWeaponModifications) {
    if (const WeaponModificationSettings* settings = settingsOf(mod)) added += settings->Durability;
  }
  return added;
}

float InventoryItemBase::cooldownTime() const {
  // Without a category, an item that relies on the category's pause has none.
  if (!useCategoryCooldown) return ownCooldownTime;
  return category ? category->cooldownTime : 0;
}

float InventoryItemBase::lastUsageTime() const {
  if (useCategoryCooldown) return category ? category->lastUsageTime : 0;
  const auto found = lastUsageTimes.find(_id);
  return found == lastUsageTimes.end() ? 0 : found->second;
}

void InventoryItemBase::SetLastUsageTime(float time) {
  if (!useCategoryCooldown) {
    lastUsageTimes[_id] = time;
  } else if (category) {
    category->lastUsageTime = time;
  }
}

// By the clock of the whole run: that of a scene would show an old use as a new one, some time after the next scene
// began.
bool InventoryItemBase::isInCooldown(float seconds) const {
  const float now = static_cast<float>(time().now());
  const float last = lastUsageTime();
  // Zero stands for never used. After a use at 100 with a pause of 5 seconds, 103 is still in
  // cooldown and 105 is not.
  return last > 0 && now - last < seconds;
}

float InventoryItemBase::cooldownFactor() const {
  // Four seconds into a pause of ten this is 0.4; it goes on rising past 1 afterwards. Without a
  // pause it is 1.
  return cooldownTime() > 0 ? cooldownFactor2() / cooldownTime() : 1;
}

float InventoryItemBase::cooldownFactor2() const {
  return static_cast<float>(time().now()) - lastUsageTime();
}

std::vector<ItemUsability> InventoryItemBase::GetUsabilities() {
  std::vector<ItemUsability> all;
  if (!itemCollection) return all;
  // The slot is looked up when the entry is chosen, not when the menu is built, so an item moved
  // in between is still found. It must be in a collection at that moment.
  const auto slot = [](InventoryItemBase* item) -> ICollectionItem& { return item->itemCollection->Item(item->index); };
  if (itemCollection->canUseFromCollection) {
    all.push_back({"Use", [slot](InventoryItemBase* item) { slot(item).TriggerUse(); }});
  }
  if (currentStackSize > 1 && itemCollection->canPutItemsInCollection) {
    all.push_back({"Unstack", [slot](InventoryItemBase* item) { slot(item).TriggerUnstack(nullptr, -1); }});
  }
  if (isDroppable && itemCollection->canDropFromCollection) {
    all.push_back({"Drop", [slot](InventoryItemBase* item) { slot(item).TriggerDrop(true); }});
  }
  return all;
}

bool InventoryItemBase::VerifyCustomUseConditionals() const {
  return std::all_of(canUseItemConditionals.begin(), canUseItemConditionals.end(),
                     [&](const auto& allows) { return allows(*this); });
}

bool InventoryItemBase::CanUse() {
  // The collection and the custom conditions refuse silently; the checks of stats and requirements
  // below show a notice. The first obstacle ends the check, so the player sees one notice at most.
  if (itemCollection && !itemCollection->canUseFromCollection) return false;
  if (!VerifyCustomUseConditionals()) return false;

  const InventoryPlayer* player = PlayerManager::inventoryPlayer();
  const auto refuse = [&](InventoryNoticeMessage& notice, const StatDefinition* stat) {
    notice.Show({nameLocalize(), description(), stat ? stat->statNameLocalize() : ""});
    return false;
  };
  for (const StatDecorator& stat : stats) {
    if (stat.actionEffect == ActionEffect::Decrease && !stat.CanDoDecrease(player)) {
      return refuse(InventoryManager::langDatabase().itemCannotBeUsedToLowStat, stat.stat);
    }
  }
  for (const StatRequirement& requirement : usageRequirement) {
    if (!requirement.CanUse(player)) {
      return refuse(InventoryManager::langDatabase().itemCannotBeUsedStatNotValid, requirement.stat);
    }
  }
  return true;
}

int InventoryItemBase::Use() {
  if (itemCollection && itemCollection->OverrideUseMethod(this)) return kRefused;
  // Nothing is consumed and no cooldown begins here; 0 tells the derived class that it may go on.
  return CanUse() ? 0 : kRefused;
}

void InventoryItemBase::NotifyItemUsed(uint32_t amount, bool alsoNotifyCollection) {
  // The pause starts even when the collection is not to be told.
  SetLastUsageTime(static_cast<float>(time().now()));
  if (itemCollection && alsoNotifyCollection) itemCollection->NotifyItemUsed(this, _id, index, amount);
}

bool InventoryItemBase::CanPickupItem() const {
  return InventoryManager::CanAddItem(*this);
}

bool InventoryItemBase::PickupItem() {
  // If there is no room, the item stays as it was and no pickup is announced.
  if (!InventoryManager::AddItem(this)) return false;
  NotifyItemPickedUp();
  return true;
}

Object* InventoryItemBase::Drop() {
  const auto* player = PlayerManager::currentPlayer();
  return player ? Drop(player->object().position(), player->object().rotation()) : Drop(Vector3(), Rotation());
}

Object* InventoryItemBase::Drop(Vector3 position, Rotation rotation) {
  Object* dropped = dropObject ? &instantiate(*dropObject, position, rotation) : nullptr;
  // The collection is told while the item still exists. A null result here means that the item has
  // no drop object; it is gone from the inventory all the same.
  NotifyItemDropped(dropped);
  destroy(&object());
  return dropped;
}

void InventoryItemBase::NotifyItemDropped(Object* dropObj, bool) {
  // The whole stack is reported as dropped, not a single piece.
  if (itemCollection) itemCollection->NotifyItemDropped(this, _id, currentStackSize, dropObj);
}

bool InventoryItemBase::UnstackItem(uint32_t amount) {
  // Splitting needs a slot to split from, so a loose item is refused with a warning.
  if (itemCollection) return itemCollection->UnstackSlot(index, amount);
  logWarning("Can't unstack an item that is not in a collection");
  return false;
}

bool InventoryItemBase::UnstackItem(ItemCollectionBase* toCollection, uint32_t toSlot, uint32_t amount) {
  if (itemCollection) return itemCollection->UnstackSlot(index, toCollection, toSlot, amount);
  logWarning("Can't unstack an item that is not in a collection");
  return false;
}

}  // namespace Framework::Inventory
