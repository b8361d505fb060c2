/*
 * Starts each test with the HUD in place and gives short ways to reach the game, the HUD's parts
 * by name, new items and key presses.
 */
#pragma once

#include "engine/platform/input.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/names/short_names.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/ui/hud/status.h"
#include "tests/location_test.h"

// The survivor on a bare floor, with the HUD over him.
class HudTest : public LocationTest {
 protected:
  using Bag = InventoryManager;

  HudTest() { beginWith(); }

  static Status& hud() { return *Status::Instance; }
  static GameManager& game() { return *GameManager::Instance; }
  static const std::string& textOn(const Component* widget) {
    // Labels that are switched off are searched too.
    return widget->object().findBelow<Label>(Inactive::Include)->text();
  }
  static Object& part(std::string_view name) { return *hud().object().descendant(name); }

  static InventoryItemBase* make(ItemName kind, uint32_t amount = 1) {
    auto& item = ItemManager::database()->item(kind)->CreateCopy();
    // The amount goes on the copy, not on the item in the database.
    item.currentStackSize = amount;
    return &item;
  }

  // Down and up each get a frame of their own, so the game can see both.
  void press(Key key) {
    input().pressKey(key);
    frame();
    input().releaseKey(key);
    frame();
  }
};
