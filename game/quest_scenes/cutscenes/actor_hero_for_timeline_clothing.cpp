/*
 * Dresses a cutscene's actor like the survivor, less the slots that are switched off. onEnable
 * does this at once, and awaitClothes repeats it while the inventory has not loaded. Each pass
 * dresses him first and removes pieces afterwards, since the other order would put them back on.
 */
#include "game/quest_scenes/cutscenes/actor_hero_for_timeline_clothing.h"

#include "engine/looks/model.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/windows/survivor_figure.h"

REGISTER(ActorHeroForTimelineClothing)

namespace {

// 15 tries, 0.2 seconds apart, wait 3 seconds at most.
constexpr int kTriesToDress = 15;
constexpr double kSecondsBetweenTries = 0.2;

}  // namespace

void ActorHeroForTimelineClothing::onEnable() {
  SyncOfHeroClothes();
  start(awaitClothes());
}

void ActorHeroForTimelineClothing::SyncOfHeroClothes() {
  auto* figure = object().findBelow<Model>();
  if (!figure) return;
  Corvane::Inventory::dressLikeSurvivor(*figure);
  const std::pair<EquipmentName, bool> slots[] = {{EquipmentName::Weapon, disableWeapon},
                                                  {EquipmentName::Head, disableHead},
                                                  {EquipmentName::Body, disableBody},
                                                  {EquipmentName::Legs, disableLegs},
                                                  {EquipmentName::Boots, disableBoots}};
  for (const auto& [slot, isLeftOut] : slots) {
    const auto* item = isLeftOut ? InventoryManager::GetCurrentEquippableItem(slot, 0) : nullptr;
    if (!item) continue;
    // Walks a copy, because erasing from worn while iterating over it would break the loop. Pieces
    // are recognised by their icon, as worn holds looks and not items.
    for (const auto& [place, look] : Dictionary(figure->worn)) {
      if (look == item->icon()) figure->worn.erase(place);
    }
  }
}

// A cutscene that opens the game begins before the survivor has his things back.
Routine ActorHeroForTimelineClothing::awaitClothes() {
  for (int tries = 0; tries < kTriesToDress && !InventoryManager::wasInventoryLoaded; ++tries) {
    co_await realSeconds(kSecondsBetweenTries);
    // Follows the wait, so a load that finishes during it still gets its pass before the loop
    // ends.
    SyncOfHeroClothes();
  }
}
