/*
 * Works out which walls of a base fall in a raid, ruins them and lists the furniture left open.
 * drawFallenWalls merges inner rooms into outer ones, orders the weakest walls from outside
 * inwards and draws for each whether it falls. breakDown applies that result to the base, and
 * exposedFurniture has to come after it, since it calculates the rooms anew.
 */
#include "game/building/model/raider_attack.h"

#include <algorithm>

#include "engine/core/run.h"
#include "game/building/model/roof_layout.h"
#include "game/inventory/items/crafting_blueprint.h"

namespace {

template <class Test>
std::shared_ptr<BuildingItem> firstStanding(const BuildingModel& base, Test test) {
  for (const auto& item : base.GetAllBuildingItems()) {
    if (item->BuildingInventoryItem() && item->Durability() > 0 && test(*item, *item->BuildingInventoryItem()))
      return item;
  }
  return nullptr;
}

}  // namespace

std::shared_ptr<BuildingItem> RaiderAttack::standingWall(const Cell& cell) const {
  // Cells are compared with their side, so an item stored under the neighbour's name of the edge
  // does not match.
  return firstStanding(base_, [&](const BuildingItem& item, const CraftingBlueprint& built) {
    return item.CellItem() == cell && built.isCanBeRuined &&
           built.constructionType == CraftingBlueprint::ConstructionTypes::Construction;
  });
}

Rooms::Map RaiderAttack::GetPotentionalRoomsForRaiderAttack() const {
  Rooms::Map rooms = base_.CalculateRooms();
  for (const RAInternalRoomKey& inner : Rooms::GetInternalRoomKeys(Rooms::CreateRoofShingle(rooms))) {
    Rooms::Walls* outer = rooms.find(inner.parentKey);
    const Rooms::Walls* walls = rooms.find(inner.key);
    // A room can be named twice or be merged already; the pair is then passed over.
    if (!outer || !walls) continue;
    // The walls are copied before the erase, which ends the entry that walls points into.
    outer->insert(outer->end(), walls->begin(), walls->end());
    rooms.erase(inner.key);
  }
  return rooms;
}

std::vector<RaiderAttackedConstruction> RaiderAttack::GetPotentionaCellForRaiderAttack(
    const Rooms::Map& potentialRooms, std::optional<Cell> parentCell) const {
  std::vector<RaiderAttackedConstruction> attacked;
  for (auto [key, walls] : potentialRooms) {
    std::optional<RaiderAttackedConstruction> weakest;
    for (const auto& [start, outline] : Rooms::CutOffInternalRoomCell({{key, walls}})) {
      for (const Cell& cell : outline) {
        const auto wall = standingWall(cell);
        // On equal levels the wall found first stays the weakest.
        if (!wall || (weakest && weakest->level <= wall->BuildingInventoryItem()->level)) continue;
        weakest = {cell, wall->BuildingInventoryItem()->level, parentCell};
      }
    }
    if (!weakest) continue;

    attacked.push_back(*weakest);
    std::erase(walls, weakest->cell);
    // Without that wall the outline is open, and CutOffExtraCell strips what no longer closes.
    // Rooms still closed behind it are searched with this wall as their parent. Each step down has
    // at least one wall less, so the recursion ends.
    const auto behind = GetPotentionaCellForRaiderAttack(Rooms::CutOffExtraCell({{key, walls}}), weakest->cell);
    attacked.insert(attacked.end(), behind.begin(), behind.end());
  }
  return attacked;
}

Rooms::Walls RaiderAttack::CheckRaiderAttackConstructions(
    const std::vector<RaiderAttackedConstruction>& attacked) const {
  Rooms::Walls fallen;
  for (const RaiderAttackedConstruction& wall : attacked) {
    const int draw = dice().below(0, 100);
    // The parent has to come earlier in the list, as the search puts it; a wall whose parent still
    // stands cannot fall.
    const bool isReached =
        !wall.parentCell || std::find(fallen.begin(), fallen.end(), *wall.parentCell) != fallen.end();
    const bool canFall = wall.level >= 1 && wall.level <= static_cast<int>(chances_.size());
    // Level 1 reads chances_[0]; with a chance of 30, draws from 0 to 29 bring the wall down.
    if (isReached && canFall && draw < chances_[wall.level - 1]) fallen.push_back(wall.cell);
  }
  return fallen;
}

Rooms::Walls RaiderAttack::drawFallenWalls() const {
  return CheckRaiderAttackConstructions(
      GetPotentionaCellForRaiderAttack(GetPotentionalRoomsForRaiderAttack(), std::nullopt));
}

BuildingItems RaiderAttack::breakDown(const Rooms::Walls& fallen) {
  BuildingItems ruined;
  for (const Cell& cell : fallen) {
    // Defence furniture goes down with the wall when it stands in the cell across from it.
    const auto stakesBefore = firstStanding(base_, [&](const BuildingItem& item, const CraftingBlueprint& built) {
      return built.isDefenceFurn && cell.across().isAt(item.cellI, item.cellJ);
    });
    for (const auto& item : {standingWall(cell), stakesBefore}) {
      if (!item) continue;
      item->SetDurability(0);
      ruined.push_back(item);
    }
  }
  base_.SaveCollection();
  return ruined;
}

BuildingItems RaiderAttack::exposedFurniture() const {
  std::vector<Rooms::Inside> rooms;
  for (const auto& [key, walls] : base_.CalculateRooms()) rooms.emplace_back(walls);
  BuildingItems furniture = base_.GetBuiltFurniture();
  std::erase_if(furniture, [&](const auto& item) {
    const auto encloses = [&](const Rooms::Inside& room) { return room.holds(*item); };
    return item->BuildingInventoryItem()->isSafeBox || std::any_of(rooms.begin(), rooms.end(), encloses);
  });
  return furniture;
}
