/*
 * Starts the game's inventory for each test: a full-size window, the managers, the InventoryMain
 * template and one frame, after which the refs to window, player and bag are taken. The
 * constructor does this once through begin(). A test that restarts the game calls begin() again,
 * because the refs must then be taken from the newly built objects.
 */
#pragma once

#include "engine/core/scene.h"
#include "engine/platform/window.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/names/short_names.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/inventory/windows/inventory_window.h"
#include "tests/game_test.h"

// The survivor with his bag and all windows, as the game has them.
class BagTest : public GameTest {
 protected:
  using Item = InventoryItemBase;
  using Inventory = InventoryManager;
  using Slot = ItemCollectionSlot;

  BagTest() { begin(); }

  void begin() {
    setWindowSize({1920, 1080});
    Object& game = createObject("GameManager");
    game.add<EventManager>();
    game.add<GameManager>();
    instantiate(*loadTemplate("InventoryMain"));
    // Instance and the player are read only after this frame has run on the instantiated objects.
    frame();
    window = InventoryWindow::Instance;
    player = PlayerManager::inventoryPlayer();
    bag = window->object().find<InventoryUI>();
  }

  static UIWindow& windowNamed(std::string_view name) { return *UIWindow::find(name); }

  Ref<InventoryWindow> window;
  Ref<InventoryPlayer> player;
  Ref<InventoryUI> bag;
};
