#pragma once

#include "game/building/model/building_model.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"

inline void addPiece(BuildingCollection& home, const std::string& name, Cell cell) {
  const auto& plan = *InventoryManager::GetBuildingBlueprint(name);
  home.buildingItems.push_back(std::make_shared<BuildingItem>(name + " " + std::to_string(home.buildingItems.size()),
                                                              plan, cell, 0, plan.maxDurability));
}

// Puts a home of 600 pieces into the saved game: 25 rooms of three by three cells, each with 12 walls, a box, a lamp
// and a chair.
inline void storeLargeHome() {
  using enum Cell::Positions;
  BuildingCollection home;
  const auto add = [&](const std::string& name, Cell cell) { addPiece(home, name, cell); };
  const std::string tiers[] = {"", "Stone ", "Brick ", "Concrete ", "Steel "};
  for (int room = 0; room < 25; ++room) {
    const int i = 1 + room % 5 * 4, j = 1 + room / 5 * 4;
    const std::string& tier = tiers[(room + room / 5) % 5];
    for (int cell = 0; cell < 9; ++cell) add(tier + "Floor", {i + cell % 3, j + cell / 3});
    for (int along = 0; along < 3; ++along) {
      add(tier + (along == 1 ? "Door" : "Wall"), {i + along, j, Bottom});
      add(tier + "Wall", {i + along, j + 2, Top});
      add(tier + "Wall", {i, j + along, Left});
      add(tier + "Window", {i + 2, j + along, Right});
    }
    add("Box", {i, j + 2});
    add("Rustic Lamp", {i + 2, j + 2});
    add("Rustic Chair", {i, j});
  }
  home.Save(BuildingSceneName::Home);
}

// The whole grid, 2,392 pieces: on each of its 23 by 26 cells a floor, two walls and a chair or a box.
inline void storeFullHome() {
  using enum Cell::Positions;
  BuildingCollection home;
  for (int j = 1; j <= 26; ++j) {
    for (int i = 1; i <= 23; ++i) {
      addPiece(home, "Stone Floor", {i, j});
      addPiece(home, (i + j) % 5 ? "Stone Wall" : "Stone Door", {i, j, Left});
      addPiece(home, (i + j) % 3 ? "Wall" : "Door", {i, j, Bottom});
      addPiece(home, (i + j) % 10 ? "Rustic Chair" : "Box", {i, j});
    }
  }
  home.Save(BuildingSceneName::Home);
}
