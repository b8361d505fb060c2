/*
 * Moves fuel between a vehicle's tank and the items in one slot. The constructor picks the
 * matching rows once, and fillUp and pourOut ask their conditions again before each item. The rows
 * are held as pointers into the caller's tables, which therefore must outlive the tank unchanged.
 */
#include "game/world/mechanisms/fuel_tank.h"

#include <algorithm>

#include "game/core/game_manager.h"
#include "game/inventory/inventory_manager.h"

namespace Corvane::Inventory {

namespace {

const ItemCountRow* rowOfWhatLiesIn(const ItemCollectionBase& slot, const FuelTank::Rows& rows) {
  const auto row = std::ranges::find_if(rows, [&](const auto& one) { return one.item && slot.FindLike(*one.item); });
  return row == rows.end() ? nullptr : &*row;
}

}  // namespace

FuelTank::FuelTank(Transport vehicle, ItemCollectionBase& slot, const Rows& fuels, const Rows& bottles)
    : vehicle_(vehicle), slot_(slot), fuel_(rowOfWhatLiesIn(slot, fuels)), bottle_(rowOfWhatLiesIn(slot, bottles)) {
  // The full bottle is the fuel that leaves this empty bottle behind when used.
  const auto isItFull = [this](const auto& row) { return bottle_ && row.item && row.item->leaves == bottle_->item; };
  const auto full = std::ranges::find_if(fuels, isItFull);
  if (full != fuels.end()) fullBottle_ = full->item;
}

float FuelTank::fuel() const {
  return GameManager::Instance ? GameManager::Instance->GetFuel(vehicle_) : 0;
}

float FuelTank::level() const {
  return GameManager::Instance ? partOfWay(0, GameManager::Instance->GetTank(vehicle_), fuel()) : 0;
}

bool FuelTank::canFillUp() const {
  // Any room is enough for a whole item: at level 0.95 one more is still used up.
  return GameManager::Instance && fuel_ && slot_.FindLike(*fuel_->item) && level() < 1;
}

bool FuelTank::canPourOut() const {
  return GameManager::Instance && fullBottle_ && slot_.FindLike(*bottle_->item) && fuel() >= bottle_->count;
}

void FuelTank::fillUp() {
  while (canFillUp()) {
    slot_.RemoveItem(fuel_->item->ID(), 1);
    GameManager::Instance->ChangeFuel(vehicle_, fuel_->count);
    if (fuel_->item->leaves) InventoryManager::AddItem(fuel_->item->leaves);
  }
}

void FuelTank::pourOut() {
  // The full bottle is added first; if that fails, neither the empty one nor the fuel is taken.
  while (canPourOut() && InventoryManager::AddItem(fullBottle_)) {
    slot_.RemoveItem(bottle_->item->ID(), 1);
    GameManager::Instance->ChangeFuel(vehicle_, -bottle_->count);
  }
}

}  // namespace Corvane::Inventory
