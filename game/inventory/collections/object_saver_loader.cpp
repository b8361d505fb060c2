#include "game/inventory/collections/object_saver_loader.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/names/game_events.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/crafting/benches/crafting_layout_trigger.h"
#include "game/inventory/collections/open_for_all.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_record.h"
#include "game/store/store_mail_box.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(Corvane::Inventory::ObjectSaverLoader)

namespace Corvane::Inventory {

using Framework::Inventory::OpenForAll;
using namespace std::string_literals;

namespace {

constexpr const char* kCollection = "Collection_";
constexpr const char* kContainer = "Container_";
constexpr const char* kItems = " ItemsCollection";
constexpr const char* kRewards = " RewardItemsCollection";

// What was worn and found no place, until the bag has loaded.
PerRun<std::vector<ItemRecord>> takenOff;

std::string keyOf(std::string_view name) {
  return replaced(name, " ", "_");
}

// "Box 17641530005": what ends with a number has its name already.
bool isNamed(const std::string& name) {
  return fromText<int64_t>(name.substr(name.rfind(' ') + 1)).has_value();
}

// Built in the same second, two boxes still differ.
std::string newName(const std::string& kind) {
  static PerRun<std::vector<std::string>> given;
  std::string name;
  do {
    name = fmt::format("{} {}{}", kind, GameManager::CurrentDate(), dice().below(0, 1000));
  } while (std::count(given.begin(), given.end(), name) || PlayerPrefsExtend::HasKey(keyOf(kContainer + name)) ||
           PlayerPrefsExtend::HasKey(keyOf(name + kItems)));
  given.push_back(name);
  return name;
}

std::vector<ItemRecord> recordsOf(const ItemCollectionBase& collection) {
  std::vector<ItemRecord> records;
  for (uint32_t slot = 0; slot < collection.collectionSize(); ++slot) {
    records.push_back(ItemRecord::of(collection.itemAt(slot), slot));
  }
  return records;
}

std::vector<std::string> keysOf(const std::string& uniqueName, bool box) {
  if (box) return {keyOf(kContainer + uniqueName)};
  return {keyOf(uniqueName + kItems), keyOf(uniqueName + kRewards)};
}

}  // namespace

const InventoryItemBase& ItemsLooting::kind() const {
  return *ItemManager::database()->item(int64_t{ID});
}

std::string ObjectSaverLoader::saveName() const {
  return keyOf(saveName_);
}

// What is worn comes first, since a bag makes the inventory bigger.
int ObjectSaverLoader::startOrder() const {
  const auto* own = object().find<Collection>();
  if (!own) return 3;
  return own->collectionName == "Character" ? 0 : own->collectionName == "Inventory" ? 1 : 2;
}

void ObjectSaverLoader::onStart() {
  Load();
  std::erase(loaders, nullptr);
  loaders.emplace_back(this);
  SavedGame::Writing.add(this, [this] { Save(false); });
}

void ObjectSaverLoader::Load() {
  findHolders();
  // The collections of a bench are saved with the bench.
  if (!craftingLayout) collection = object().find<Collection>();
  if (collection) {
    saveName_ = kCollection + collection->collectionName;
    LoadCollection();
  } else if (!objectWasLoader) {
    // A chest or a bench that belongs to its place, and was not built there, has its name from the beginning.
    const std::string name = nameOfHolder();
    if (!name.empty()) LoadBuiltObject(name);
    if (name.empty()) craftingLayout = nullptr;
  }
  if (saveName() == Stored::kBagKey) {
    for (const ItemRecord& record : std::exchange<std::vector<ItemRecord>>(takenOff, {})) Restore(record);
    InventoryManager::wasInventoryLoaded = true;
    if (GameManager::DoRestartHeroAfterDeath()) LoadUniqueQuestItemAfterDeath();
  }
  objectWasLoader = true;
}

void ObjectSaverLoader::LoadCollection() {
  const auto records = storedItems(saveName());
  if (records.empty()) return;
  // Empty slots are written down, too.
  if (records.size() < collection->collectionSize()) storedSettings().keepAside(saveName(), "it is cut off");

  uint32_t size = static_cast<uint32_t>(records.size());
  if (dynamic_cast<SkillbarUI*>(collection.get())) size = SkillbarUI::kPockets;
  if (dynamic_cast<InventoryUI*>(collection.get())) size = InventoryUI::SlotsWithBag();
  auto* character = dynamic_cast<CharacterUI*>(collection.get());
  if (character) {
    character->isRestoring = true;
  } else {
    collection->Resize(size);
  }
  for (const ItemRecord& record : records) {
    if (record.ID >= 0) Restore(record);
  }
  if (character) character->isRestoring = false;
  logInfo("Loaded {}  :  {}", saveName(), itemsText(records));
}

// A pocket keeps what was in it. Everywhere else things close up, and what has no place any more comes by mail.
void ObjectSaverLoader::Restore(const ItemRecord& record) {
  const Ref<InventoryItemBase> item = record.create();
  const OpenForAll open(*collection);
  const bool isPocket = dynamic_cast<SkillbarUI*>(collection.get()) && !collection->itemAt(record.index);
  const bool isBack = (isPocket && collection->SetItem(record.index, item, true)) ||
                      (collection->CanAddItem(*item) && collection->AddItem(item));
  if (isBack) return;
  destroyNow(&item->object());
  if (dynamic_cast<CharacterUI*>(collection.get())) return takenOff.push_back(record);
  sendToMail(record, *collection);
}

void ObjectSaverLoader::sendToMail(const ItemRecord& record, Collection& collection) {
  if (auto* mail = findFirst<StoreMailBox>(Inactive::Include)) return mail->sendBack(record);
  // Without mail nothing may get lost: there is one slot more.
  collection.AddSlots(1);
  collection.SetItem(collection.collectionSize() - 1, record.create(), true);
}

void ObjectSaverLoader::LoadUniqueQuestItemAfterDeath() {
  questItemsAreKept_ = true;
  for (const ItemRecord& record : storedItems(Stored::kQuestItemsAfterDeath.key)) {
    if (record.ID >= 0) Restore(record);
  }
}

// While the survivor is being brought back, only his quest items are written, and once.
void ObjectSaverLoader::keepQuestItems() {
  if (std::exchange(questItemsAreKept_, true)) return;
  std::vector<ItemRecord> records;
  for (uint32_t slot = 0; slot < collection->collectionSize(); ++slot) {
    const InventoryItemBase* item = collection->itemAt(slot);
    if (item && item->isUniqueQuestItem) records.push_back(ItemRecord::of(item, slot));
  }
  if (records.empty()) return;
  const std::string earlier = GameManager::UniqueQuestItemAfterDeath();
  GameManager::SetUniqueQuestItemAfterDeath(earlier + (earlier.empty() ? "" : ";") + itemsText(records));
}

void ObjectSaverLoader::SaveCollection() {
  const std::string key = saveName();
  if (GameManager::DoRestartHeroAfterDeath()) {
    keepQuestItems();
    if (std::count(std::begin(Stored::kCarriedKeys), std::end(Stored::kCarriedKeys), key)) return;
  } else {
    questItemsAreKept_ = false;
  }
  PlayerPrefsExtend::SetString(key, collection->isEmpty() ? "" : itemsText(recordsOf(*collection)));
}

void ObjectSaverLoader::Save(bool anyway) {
  if (!objectWasLoader) return;
  if (collection) SaveCollection();
  if (container && !saveName_.empty() && (anyway || objectWasChanged)) {
    std::vector<ItemRecord> records;
    uint32_t index = 0;
    for (const auto& item : container->items()) records.push_back(ItemRecord::of(item, index++));
    PlayerPrefsExtend::SetString(saveName(), itemsText(records));
    objectWasChanged = false;
  }
  if (!craftingLayout) return;
  for (const auto& part : {craftingLayout->craftingItemsCollection, craftingLayout->craftingRewardItemsCollection}) {
    if (part) PlayerPrefsExtend::SetString(keyOf(part->collectionName), itemsText(recordsOf(*part)));
  }
}

void ObjectSaverLoader::findHolders() {
  container = object().find<IInventoryItemContainer>();
  craftingLayout = object().find<CraftingLayoutTrigger>();
  craftingTable = object().find<ICraftingTable>();
}

std::string ObjectSaverLoader::nameOfHolder() const {
  if (container) return container->uniqueName();
  if (craftingTable) return craftingTable->uniqueName();
  return craftingLayout ? craftingLayout->uniqueName() : "";
}

void ObjectSaverLoader::SetUniqueName() {
  findHolders();
  if (container && !isNamed(container->uniqueName())) container->SetUniqueName(newName(container->uniqueName()));
  if (craftingTable && !isNamed(craftingTable->uniqueName())) {
    craftingTable->SetUniqueName(newName(craftingTable->uniqueName()));
  }
  if (craftingLayout && !craftingLayout->hasFixedName() && !isNamed(craftingLayout->uniqueName())) {
    craftingLayout->SetUniqueName(newName(craftingLayout->uniqueName()));
    EventManager::TriggerEvent(GameEvents::kBenchRenamed);
  }
  takeNames();
}

// Everything is saved under the names that the holders have.
void ObjectSaverLoader::takeNames() {
  if (container) saveName_ = kContainer + container->uniqueName();
  if (craftingTable) saveName_ = craftingTable->uniqueName();
  if (!craftingLayout) return;
  const std::string name = craftingLayout->uniqueName();
  if (const auto& items = craftingLayout->craftingItemsCollection) items->collectionName = name + kItems;
  if (const auto& rewards = craftingLayout->craftingRewardItemsCollection) rewards->collectionName = name + kRewards;
}

void ObjectSaverLoader::LoadBuiltObject(const std::string& uniqueName) {
  findHolders();
  if (container) container->SetUniqueName(uniqueName);
  if (craftingTable) craftingTable->SetUniqueName(uniqueName);
  if (craftingLayout) craftingLayout->SetUniqueName(uniqueName);
  takeNames();
  if (container) LoadContainer();
  if (craftingLayout) {
    LoadCollectionCrafting(craftingLayout->craftingItemsCollection, true);
    LoadCollectionCrafting(craftingLayout->craftingRewardItemsCollection, false);
  }
  objectWasLoader = true;
}

void ObjectSaverLoader::LoadContainer() {
  const auto records = storedItems(saveName());
  if (!records.empty()) {
    std::vector<Ref<InventoryItemBase>> items;
    for (const ItemRecord& record : records) {
      items.emplace_back(record.ID >= 0 ? record.create() : nullptr);
    }
    container->DestroyItems();
    container->SetItems(std::move(items));
  }
  container->OnLoaded();
  ShowSticker();
}

// Things lie where they were put, since a recipe is known by its pattern.
void ObjectSaverLoader::LoadCollectionCrafting(Collection* part, bool resize) {
  if (!part) return;
  const auto records = storedItems(keyOf(part->collectionName));
  if (records.empty()) return;
  if (resize) part->Resize(craftingLayout->ingredientSlots());
  const OpenForAll open(*part);
  for (const ItemRecord& record : records) {
    if (record.ID < 0) continue;
    InventoryItemBase* item = record.create();
    if (part->SetItem(record.index, item, true) || (part->CanAddItem(*item) && part->AddItem(item))) continue;
    destroyNow(&item->object());
    sendToMail(record, *part);
  }
}

std::vector<ItemsLooting> ObjectSaverLoader::GetSaved(const std::string& uniqueName, bool box) {
  std::vector<ItemsLooting> all;
  for (const std::string& key : keysOf(uniqueName, box)) {
    for (const ItemRecord& record : storedItems(key)) {
      if (record.ID < 0) continue;
      const InventoryItemBase& kind = *ItemManager::database()->item(static_cast<int64_t>(record.ID));
      all.push_back({record.ID, kind.name(), std::max(record.amount, 1u), record.durability, record.repair,
                     kind.Coins(), record.weaponMods, uniqueName, box});
    }
  }
  return all;
}

bool ObjectSaverLoader::CutItemFromSaved(const std::string& uniqueName, int itemID, uint32_t itemAmount, uint32_t kolvo,
                                         bool box) {
  for (const std::string& key : keysOf(uniqueName, box)) {
    auto records = storedItems(key);
    const auto match = std::find_if(records.begin(), records.end(), [&](const ItemRecord& record) {
      return record.ID == itemID && std::max(record.amount, 1u) == std::max(itemAmount, 1u);
    });
    if (itemID < 0 || match == records.end()) continue;
    if (kolvo > 0 && kolvo < itemAmount) {
      match->amount -= kolvo;
    } else {
      records.erase(match);
    }
    std::erase_if(records, [](const ItemRecord& record) { return record.ID < 0; });
    PlayerPrefsExtend::SetString(key, itemsText(records));
    return true;
  }
  return false;
}

}  // namespace Corvane::Inventory
