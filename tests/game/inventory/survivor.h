/*
 * Builds a living survivor for tests: an inventory manager, the hero with his player components,
 * and the three collections that hold his things. The constructor runs begin(), and playAgain()
 * runs it again after a restart, so the references always point into the present session.
 */
#pragma once

#include "engine/core/scene.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/survivor/player_manager.h"
#include "tests/game_test.h"

// A survivor with all his collections, and no window anywhere.
class SurvivorTest : public GameTest {
 protected:
  using Item = InventoryItemBase;
  using Inventory = InventoryManager;

  SurvivorTest() { begin(); }

  void begin() {
    createObject("InventoryManager").add<Inventory>();
    Object& hero = createObject("Hero");
    player = &hero.add<InventoryPlayer>();
    hero.add<Player>();
    character = &makeCharacter();
    bag = &createObject("Inventory").add<InventoryUI>();
    pockets = &createObject("Skillbar").add<SkillbarUI>();
    for (ItemCollectionBase* collection : std::initializer_list<ItemCollectionBase*>{bag, pockets, character}) {
      collection->object().add<ObjectSaverLoader>();
    }
    frame();
  }

  // Saves what he has, quits and comes back.
  void playAgain() {
    // Goes through a copy of the list, so that saving can't disturb the loop if loaders changes
    // meanwhile.
    for (const auto& saver : std::vector(ObjectSaverLoader::loaders)) saver->Save(false);
    restart();
    begin();
  }

  // A new item that lies nowhere.
  static Item* make(ItemName kind, uint32_t amount = 1) {
    // Copies the database entry, so the new stack size stays off the shared definition.
    Item& item = ItemManager::database()->item(kind)->CreateCopy();
    item.currentStackSize = amount;
    return &item;
  }

  Ref<InventoryPlayer> player;
  Ref<CharacterUI> character;
  Ref<InventoryUI> bag;
  Ref<SkillbarUI> pockets;

 private:
  static CharacterUI& makeCharacter() {
    Object& object = createObject("Character");
    // Stays inactive until the slots and CharacterUI are attached, so that the character wakes
    // with one slot per equipment type already there.
    object.setActive(false);
    for (auto* type : ItemManager::database()->equipmentTypes) {
      createObject(type->name, &object).add<EquippableSlot>().equipmentTypes.emplace_back(type);
    }
    auto& character = object.add<CharacterUI>();
    object.setActive(true);
    return character;
  }
};
