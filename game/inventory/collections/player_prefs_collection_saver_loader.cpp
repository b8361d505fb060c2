/*
 * Keeps the collection on the same object as JSON text in the player's preferences, under a key
 * made from the collection's name. onStart begins a delayed load and hooks Save to the writing of
 * the saved game. Load fetches the text through LoadItems, which a subclass may replace, and
 * Restore swaps the old items for the stored ones. Save does nothing until Load has run once.
 */
#include "game/inventory/collections/player_prefs_collection_saver_loader.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/saved_game.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/items/item_record.h"

REGISTER(Framework::Inventory::PlayerPrefsCollectionSaverLoader)
REGISTER(Corvane::Inventory::CharacterSaverLoader)

namespace Framework::Inventory {

namespace {

constexpr const char* kKey = "FrameworkInventory_Collection_";

}  // namespace

ItemCollectionBase* PlayerPrefsCollectionSaverLoader::collection() const {
  return object().find<ItemCollectionBase>();
}

std::string PlayerPrefsCollectionSaverLoader::key() const {
  // A collection named "Trade Box" is kept under "FrameworkInventory_Collection_trade_box".
  // Renaming a collection therefore loses sight of what was stored before.
  return kKey + replaced(lowerCase(collection()->collectionName), " ", "_");
}

void PlayerPrefsCollectionSaverLoader::onStart() {
  start(loadLater());
  if (saveOnApplicationPause || saveOnApplicationQuit) SavedGame::Writing.add(this, [this] { Save(); });
}

Routine PlayerPrefsCollectionSaverLoader::loadLater() {
  for (int frame = 0; frame < waitFramesBeforeLoading; ++frame) co_await nextFrame();
  if (loadOnStart) Load();
  // Scene loads are heard only once the waiting is over, so one that happens during those frames
  // causes no load. The flag is read at each event and may change meanwhile.
  scenes().sceneLoaded.add(this, [this](Scene&) {
    if (loadOnLevelLoad) Load();
  });
}

void PlayerPrefsCollectionSaverLoader::onPause(bool paused) {
  if (!paused && loadOnApplicationResume) Load();
}

void PlayerPrefsCollectionSaverLoader::LoadItems(const std::function<void(const std::string&)>& callback) {
  // With nothing stored the callback isn't called, so the collection keeps the items it has.
  if (!PlayerPrefsExtend::HasKey(key())) return logInfo("No serialized data found with key {}", key());
  callback(PlayerPrefsExtend::GetString(key()));
}

void PlayerPrefsCollectionSaverLoader::Save() {
  if (!collection() || !isLoaded_) return;
  ItemContainerSerializationModel model;
  for (const auto& item : collection()->AllItems()) {
    model.items.push_back(Corvane::Inventory::savedItem(*item, static_cast<int>(item->index)));
  }
  PlayerPrefsExtend::SetString(key(), toJson(model));
}

void PlayerPrefsCollectionSaverLoader::Load() {
  if (!collection()) return;
  // Set before the text is read, so that a collection with nothing stored yet can be saved as
  // well.
  isLoaded_ = true;
  LoadItems([this](const std::string& text) {
    try {
      Restore(fromJson<ItemContainerSerializationModel>(text).items);
    } catch (const RecordError& error) {
      storedSettings().keepAside(key(), error.what());
    }
  });
}

void PlayerPrefsCollectionSaverLoader::Restore(const std::vector<SaveItem>& items) {
  // All records are checked before the first old item is destroyed, so a throw from this check
  // leaves the collection as it was.
  for (const SaveItem& saved : items) Corvane::Inventory::requireSound(saved);
  for (const auto& before : collection()->AllItems()) destroyNow(&before->object());
  ItemCollectionBase::Items restored(collection()->collectionSize());
  for (const SaveItem& saved : items) {
    const auto slot = static_cast<size_t>(std::max(saved.index, 0));
    // A stored index beyond the present size makes the list longer: with 10 slots and index 12 it
    // grows to 13. Negative indexes go to slot 0.
    if (slot >= restored.size()) restored.resize(slot + 1);
    restored[slot] = Corvane::Inventory::createFrom(saved);
  }
  collection()->SetItems(restored, true);
}

}  // namespace Framework::Inventory
