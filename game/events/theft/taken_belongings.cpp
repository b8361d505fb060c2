#include "game/events/theft/taken_belongings.h"

#include "engine/core/scene.h"
#include "game/core/saving/saved_game.h"
#include "game/events/theft/loot_collection.h"
#include "game/world/boxes/loot_generators.h"

REGISTER(TakenBelongings)

void TakenBelongings::onStart() {
  auto& generator = *object().find<Corvane::Inventory::InventoryItemLootCollectionGenerator>();
  if (LootCollection::Load(generator.lootCollectionKey).stolenItems.empty()) return destroy(&object());
  generator.GenerateLoot();
  isFilled_ = true;
  SavedGame::Writing.add(this, &TakenBelongings::write);
}

void TakenBelongings::write() {
  if (!isFilled_) return;
  const auto& generator = *object().find<Corvane::Inventory::InventoryItemLootCollectionGenerator>();
  LootCollection::Of(object().find<BoxTrigger>()->items()).Save(generator.lootCollectionKey);
}
