/*
 * Runs crafting orders. CraftItem asks the validator, puts the order in the queue and has the
 * validator start the Craft routine on its own object. Craft waits out the time of each piece,
 * reports progress every frame, checks the needs again and lets finishPiece decide between success
 * and failure. The order leaves the queue when its last piece is done, when its needs are no
 * longer met or when it is cancelled; the front of the queue counts as the active one.
 */
#include "game/crafting/benches/crafting_progress_container.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/inventory/inventory_manager.h"

namespace Framework::Inventory {

namespace {

// The member pointer picks which of the category's sounds to play. No category or no such sound
// means silence, while a missing source is logged.
void play(const CraftingProgressContainer::CraftInfo& order, Ref<Sound> CraftingCategory::*sound) {
  Sound* clip = order.category ? ((*order.category).*sound).get() : nullptr;
  if (!clip) return;
  if (!order.audioSource) {
    return logWarning("Can't play crafting audio clip because there is no audio source attached to the trigger.");
  }
  order.audioSource->playSound(clip);
}

}  // namespace

CraftingProgressContainer::CraftingProgressContainer(ICraftingActionValidator& validator, int instanceID,
                                                     SoundSource* audioSource)
    : validator(&validator), audioSource(audioSource), instanceID(instanceID) {}

bool CraftingProgressContainer::AddBlueprintToCraftingQueue(InventoryPlayer* player, CraftingCategory* category,
                                                            CraftingBlueprint& blueprint, int amount,
                                                            ItemCollectionBase* storeRewardsCollection,
                                                            ItemCollectionBase* removeItemsFromCollection) {
  auto order = std::make_shared<CraftInfo>();
  order->audioSource = audioSource;
  order->blueprint = &blueprint;
  order->category = category;
  order->craftAmount = amount;
  order->storeItemsInCollection = storeRewardsCollection;
  order->removeItemsFromCollection = removeItemsFromCollection;
  order->validator = validator;
  return CraftItem(player, order);
}

bool CraftingProgressContainer::CraftItem(InventoryPlayer* player, const Order& order) {
  // With maxCraftQueueCount at 1 a second order is refused as long as the first is in the queue.
  if (static_cast<int>(craftQueue_.size()) >= maxCraftQueueCount || !order->validator || !order->blueprint)
    return false;
  order->player = player;
  if (!order->validator->CanCraftBlueprint(player, *order)) {
    if (order->audioSource) order->audioSource->stop();
    return false;
  }
  // Takes the needs of the whole order in advance: an amount of 3 means three calls. The flag then
  // stays set for all pieces, so Craft neither checks nor takes again.
  if (removeItemsOnCraftStart) {
    for (int piece = 0; piece < order->craftAmount; ++piece)
      order->validator->RemoveRequiredCraftItemsAndCurrency(*order);
    order->removedCraftItems = true;
  }
  // Queued before the routine starts, so that listeners of OnCraftStart find the order through
  // activeCraft even if the routine runs at once.
  craftQueue_.push_back(order);
  order->activeCraft = order->validator->StartCraft(Craft(order, order->blueprint->craftingTimeDuration));
  return true;
}

Routine CraftingProgressContainer::Craft(Order order, float time) {
  // Becomes empty when the container is destroyed. The order itself is held by value and lives as
  // long as the routine.
  const Ref<CraftingProgressContainer> self = this;
  const float first = time;
  while (self && order->craftAmount > 0) {
    NotifyCraftStart(*order);
    // With a time of 0 the loop is skipped: no frame is awaited, no progress is reported and
    // nothing is divided by zero.
    for (float left = time; left > 0;) {
      co_await nextFrame();
      // The container may have gone during the wait, so its members must not be touched before
      // this check.
      if (!self) co_return;
      // The parameter `time` hides the engine's function, hence the leading colons.
      left -= ::time().delta();
      // Of 4 seconds with 1 left, 0.75 is done. The last frame usually goes past the end, which
      // the clamp brings back to 1.
      NotifyCraftProgress(*order, clamp01(1 - left / time));
    }

    // What was there at the start may be gone by now; the order then ends.
    if (!order->removedCraftItems && !order->validator->CanCraftBlueprint(order->player, *order)) {
      if (order->audioSource) order->audioSource->stop();
      Remove(order);
      // Only the event is raised, without the message and sound that NotifyCraftCanceled adds.
      OnCraftCancelled(*order, currentCraftProgress);
      co_return;
    }
    finishPiece(*order);
    // Failed pieces count too, so an order for 3 makes three attempts.
    --order->craftAmount;
    if (!removeItemsOnCraftStart) order->removedCraftItems = false;
    // Each piece may go faster than the one before: 10 seconds with a factor of 1.25 become 8,
    // then 6.4. A factor below 1 can't slow it down, since the first time is the upper limit.
    time = std::max(std::min(time / order->blueprint->craftingTimeSpeedupFactor, first), 0.0f);
  }
  if (self) Remove(order);
}

void CraftingProgressContainer::finishPiece(CraftInfo& order) {
  // With a factor of 0.8 a roll of 0.9 fails and one of 0.8 still succeeds. A failure returns
  // before anything is taken or given here.
  if (order.blueprint->successChanceFactor < dice().part()) {
    NotifyCraftFailed(order);
    return;
  }
  // Skipped if the needs were taken at the start, or they would be paid twice.
  if (!order.removedCraftItems) order.validator->RemoveRequiredCraftItemsAndCurrency(order);
  order.validator->GiveCraftReward(order);
  NotifyCraftSuccess(order);
}

void CraftingProgressContainer::Remove(const Order& order) {
  std::erase(craftQueue_, order);
}

void CraftingProgressContainer::CancelActiveCraft() {
  if (craftQueue_.empty()) return;
  // A copy of the shared pointer, since the order is still needed for the notices after it has
  // left the queue.
  const Order order = craftQueue_.front();
  order->activeCraft.stop();
  Remove(order);
  NotifyCraftCanceled(*order, currentCraftProgress);
}

void CraftingProgressContainer::CancelActiveCraftAndClearQueue() {
  CancelActiveCraft();
  craftQueue_.clear();
}

// Called for each piece, so the sound and the event repeat within one order.
void CraftingProgressContainer::NotifyCraftStart(CraftInfo& order) {
  play(order, &CraftingCategory::craftingAudioClip);
  OnCraftStart(order);
}

void CraftingProgressContainer::NotifyCraftSuccess(CraftInfo& order) {
  InventoryManager::langDatabase().craftedItem.Show({order.blueprint->nameLocalize(), order.blueprint->description()});
  play(order, &CraftingCategory::successAudioClip);
  OnCraftSuccess(order);
}

void CraftingProgressContainer::NotifyCraftFailed(CraftInfo& order) {
  InventoryManager::langDatabase().craftingFailed.Show(
      {order.blueprint->nameLocalize(), order.blueprint->description()});
  play(order, &CraftingCategory::failedAudioClip);
  OnCraftFailed(order);
}

void CraftingProgressContainer::NotifyCraftProgress(CraftInfo& order, float progress) {
  // Kept because a cancel reports how far the present piece had come.
  currentCraftProgress = progress;
  OnCraftProgress(order, progress);
}

void CraftingProgressContainer::NotifyCraftCanceled(CraftInfo& order, float progress) {
  InventoryManager::langDatabase().craftingCanceled.Show(
      {order.blueprint->nameLocalize(), order.blueprint->description(), progress});
  play(order, &CraftingCategory::canceledAudioClip);
  OnCraftCancelled(order, progress);
}

}  // namespace Framework::Inventory
