/*
 * Fills a box from the stored loot at the start, and writes its contents back under the same key
 * when the game saves or the box is disabled. A box with nothing to hold, or whose loot another
 * box already holds, destroys itself instead.
 */
#include "game/events/theft/taken_belongings.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/characters/hero/captivity.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/saved_game.h"
#include "game/events/theft/loot_collection.h"
#include "game/world/boxes/loot_generators.h"
#include "quest_runtime/quest.h"

REGISTER(TakenBelongings)

void TakenBelongings::onStart() {
  auto& generator = *object().find<Corvane::Inventory::InventoryItemLootCollectionGenerator>();
  // Only filled boxes count, so this one, not yet filled, doesn't find itself.
  const auto holdsTheSame = [&](const TakenBelongings* other) {
    return other->isFilled_ && other->key() == generator.lootCollectionKey;
  };
  if (LootCollection::Load(generator.lootCollectionKey).stolenItems.empty() ||
      std::ranges::any_of(findEvery<TakenBelongings>(), holdsTheSame)) {
    if (auto* saving = object().find<LocationSavingObject>()) saving->RemoveSavedState();
    return destroy(&object());
  }
  // After the step is over the loot is not generated again, or what he has already taken would
  // come back.
  if (!wasFetched()) generator.GenerateLoot();
  object().find<BoxTrigger>()->pockets = Captivity::pockets();
  isFilled_ = true;
  SavedGame::Writing.add(this, &TakenBelongings::write);
}

const std::string& TakenBelongings::key() const {
  return object().find<Corvane::Inventory::InventoryItemLootCollectionGenerator>()->lootCollectionKey;
}

// "Escape/Search" is split into the quest "Escape" and its node "Search". A successful quest
// settles it without the node, and text without a slash means not fetched.
bool TakenBelongings::wasFetched() const {
  const std::size_t slash = fetchedWith.find('/');
  if (slash == std::string::npos) return false;
  const std::string quest = fetchedWith.substr(0, slash);
  if (isQuestSuccessful(quest)) return true;
  QuestRuntime::Quest* running = playerQuest(quest);
  const QuestRuntime::Node* step = running ? running->node(fetchedWith.substr(slash + 1)) : nullptr;
  return step && step->state() == QuestRuntime::NodeState::True;
}

void TakenBelongings::write() {
  // onDisable calls this too, so without the check a box that was never filled could overwrite the
  // stored loot with its own contents.
  if (isFilled_) LootCollection::Of(object().find<BoxTrigger>()->items()).Save(key());
}
