/*
 * Gives tests the living hero, his legs and his position, and puts items and stick movements into
 * their hands. The accessors look the hero up on each call, so they stay right after a restart.
 */
#pragma once

#include "engine/platform/input.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/names/short_names.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/survivor/known_stats.h"
#include "tests/location_test.h"

// The real survivor in the running game.
class HeroTest : public LocationTest, protected KnownStats {
 protected:
  using Hero = PlayerMainCharacterController;
  using State = BaseMovementController::CharacterState;
  using Item = InventoryItemBase;
  using Inventory = InventoryManager;

  static Hero& hero() { return *Hero::Instance; }
  static PlayerMovementController& legs() { return *hero().movementController; }
  static Vector3 place() { return hero().object().position(); }

  // Into the bag.
  static Item& give(ItemName kind) {
    Inventory::Items stored;
    // Works on a copy, so the database entry keeps its own stats and wear. What is returned is the
    // item the inventory reports as stored; at() throws if it stored none.
    Item& item = ItemManager::database()->item(kind)->CreateCopy();
    Inventory::AddItem(&item, &stored);
    return *stored.at(0);
  }

  Item& wear(ItemName kind) {
    Item& item = give(kind);
    // An item that did not land in the bag is not used.
    if (item.itemCollection && Inventory::IsInventoryCollection(item.itemCollection)) item.Use();
    frame();
    return item;
  }

  void tilt(float x, float y, double seconds) {
    input().setAxis("Horizontal", x);
    input().setAxis("Vertical", y);
    advance(seconds);
    input().setAxis("Horizontal", 0);
    input().setAxis("Vertical", 0);
    // Lets the game see the released stick before the test goes on.
    frame();
  }
};
