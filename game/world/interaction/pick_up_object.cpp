/*
 * Hands over the whole content of a thing at one touch, or nothing of it. PickUpObject draws its
 * reward in onCreate, PickUpQuestObject has a fixed list. Either list becomes rows for the
 * inventory, and only when give has succeeded does the thing leave the world and do the quests
 * hear of it.
 */
#include "game/world/interaction/pick_up_object.h"

#include <algorithm>

#include "engine/audio/sound.h"
#include "engine/core/run.h"
#include "game/core/names/quest_names.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/player_quests.h"
#include "game/inventory/inventory_manager.h"
#include "game/ui/helpers/tap_sounds.h"
#include "game/ui/hud/status.h"
#include "game/world/scene_effects.h"

REGISTER(PickUpObject)
REGISTER(PickUpQuestObject)

using Rows = InventoryManager::Rows;

namespace {

constexpr float kSecondsUntilInHand = 0.6f;

// Equal items, compared by pointer, share one row in order of first appearance: A, B, A becomes
// two of A and one of B.
Rows rowsOf(const std::vector<Ref<InventoryItemBase>>& items) {
  Rows rows;
  for (const auto& item : items) {
    const auto same = std::find_if(rows.begin(), rows.end(), [&](const auto& row) { return row.item == item.get(); });
    if (same == rows.end()) {
      rows.push_back({item, 1});
    } else {
      ++same->amount;
    }
  }
  return rows;
}

// Entries without an item or with an amount below 1 are dropped, so the cast never turns a
// negative amount into a huge one.
Rows rowsOf(const std::vector<PickUpQuestItem>& items) {
  Rows rows;
  for (const auto& [item, amount] : items) {
    if (item && amount > 0) rows.push_back({item, static_cast<uint32_t>(amount)});
  }
  return rows;
}

bool give(const Rows& rows) {
  if (!InventoryManager::RemoveItemsThenAdd(rows, {})) return false;
  for (const auto& [item, amount] : rows) {
    if (Status::Instance) Status::Instance->AddItemInfo(item->nameLocalize(), static_cast<int>(amount));
  }
  return true;
}

}  // namespace

void PickUpObject::onCreate() {
  ResourceInteractionObject::onCreate();
  for (const auto& [item, chance] : PickUpItems) {
    // Each entry rolls for itself: with a chance of 25, rolls of 1 to 25 pass.
    if (dice().whole(1, 100) <= chance && item) pickUpReward.push_back(item);
  }
}

bool PickUpObject::CheckInventory() {
  return keptInventoryCheck([this] { return InventoryManager::CanAddItems(rowsOf(pickUpReward)); });
}

void PickUpObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  if (!canInteract) return;
  PickupItem();
  // PickupItem returns nothing, so the flag tells the outcome: useUp has cleared it on success,
  // while a refusal leaves it set for another try.
  if (!canInteract) DoActionsOnApplyInteraction();
}

void PickUpObject::PickupItem() {
  if (!give(rowsOf(pickUpReward))) return;
  useUp();
  addExperience(Exp);
  // One message goes out for each drawn entry, so two of the same item are reported as 1 and 1.
  for (const auto& item : pickUpReward) SendMessage_GetResources(*item, 1);
  playEffectAt(SoundPick, GetPosition());
  playClipOf(&object());
  destroy(&object(), kSecondsUntilInHand);
}

bool PickUpQuestObject::isCanPickup() const {
  return InventoryManager::CanAddItems(rowsOf(pickUpQuestItems));
}

void PickUpQuestObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  if (!canInteract) return;
  if (!isCanPickup() || !give(rowsOf(pickUpQuestItems))) {
    TapSounds::refuse();
    return warnThatBagIsFull();
  }
  canInteract = false;
  auto* saving = object().find<LocationSavingObject>();
  if (saving) saving->RemoveSavedState();
  // The name of the saved prefab goes first; qusetPrefabName serves only where there is no
  // LocationSavingObject.
  tellQuests(this, QuestMessages::kLooted + (saving ? saving->namePrefab : qusetPrefabName));
  destroy(&object());
  DoActionsOnApplyInteraction();
}
