#pragma once

#include "engine/core/scene.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/survivor/player_manager.h"
#include "tests/game_test.h"

// A survivor with all his collections, and no window anywhere.
class SurvivorTest : public GameTest {
 protected:
  using ItemName = Framework::Inventory::ItemName;
  using Item = Framework::Inventory::InventoryItemBase;
  using Inventory = Framework::Inventory::InventoryManager;

  SurvivorTest() { begin(); }

  void begin() {
    createObject("InventoryManager").add<Inventory>();
    Object& hero = createObject("Hero");
    player = &hero.add<Framework::Inventory::InventoryPlayer>();
    hero.add<Framework::General::Player>();
    character = &makeCharacter();
    bag = &createObject("Inventory").add<Framework::Inventory::InventoryUI>();
    pockets = &createObject("Skillbar").add<Framework::Inventory::SkillbarUI>();
    for (Framework::Inventory::ItemCollectionBase* collection :
         std::initializer_list<Framework::Inventory::ItemCollectionBase*>{bag, pockets, character}) {
      collection->object().add<Corvane::Inventory::ObjectSaverLoader>();
    }
    frame();
  }

  // Saves what he has, quits and comes back.
  void playAgain() {
    for (const auto& saver : std::vector(Corvane::Inventory::ObjectSaverLoader::loaders)) saver->Save(false);
    restart();
    begin();
  }

  // A new item that lies nowhere.
  static Item* make(ItemName kind, uint32_t amount = 1) {
    Item& item = Framework::Inventory::ItemManager::database()->item(kind)->CreateCopy();
    item.currentStackSize = amount;
    return &item;
  }

  Ref<Framework::Inventory::InventoryPlayer> player;
  Ref<Framework::Inventory::CharacterUI> character;
  Ref<Framework::Inventory::InventoryUI> bag;
  Ref<Framework::Inventory::SkillbarUI> pockets;

 private:
  static Framework::Inventory::CharacterUI& makeCharacter() {
    Object& object = createObject("Character");
    object.setActive(false);
    for (auto* type : Framework::Inventory::ItemManager::database()->equipmentTypes) {
      createObject(type->name, &object).add<Framework::Inventory::EquippableSlot>().equipmentTypes.emplace_back(type);
    }
    auto& character = object.add<Framework::Inventory::CharacterUI>();
    object.setActive(true);
    return character;
  }
};
