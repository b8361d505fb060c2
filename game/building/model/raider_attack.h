#pragma once

#include <array>
#include <optional>
#include <vector>

#include "game/building/model/building_model.h"

// A wall that raiders go for, and the one that has to fall before they get there.
struct RaiderAttackedConstruction {
  Cell cell;
  int level = 0;
  std::optional<Cell> parentCell;
};

// Raiders at a base. They try the weakest wall of every room, and from there the rooms inside it; whatever is in no
// closed room afterwards is theirs to choose from.
class RaiderAttack {
 public:
  using Chances = std::array<int, 5>;  // of a hundred walls of each level, so many fall

  RaiderAttack(BuildingModel& base, Chances chances) : base_(base), chances_(chances) {}

  // The rooms, each with the walls of those that lie in it.
  Rooms::Map GetPotentionalRoomsForRaiderAttack() const;
  // Outer walls first, each followed by those behind it.
  std::vector<RaiderAttackedConstruction> GetPotentionaCellForRaiderAttack(const Rooms::Map& potentialRooms,
                                                                           std::optional<Cell> parentCell) const;
  Rooms::Walls CheckRaiderAttackConstructions(const std::vector<RaiderAttackedConstruction>& attacked) const;

  Rooms::Walls drawFallenWalls() const;
  BuildingItems breakDown(const Rooms::Walls& fallen);  // answers what it has ruined
  BuildingItems exposedFurniture() const;

 private:
  std::shared_ptr<BuildingItem> standingWall(const Cell& cell) const;

  BuildingModel& base_;
  Chances chances_;
};
