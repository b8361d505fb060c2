/*
 * Brings the contents of bags, boxes and benches back from storage and writes them out again when
 * the game is saved. Starting an object loads it and signs it up for saving; Save does nothing
 * until objectWasLoader is set, so that contents not yet read aren't overwritten. Holders are
 * found first, then keys are made from their names, and only then are items read. Worn things that
 * find no place wait in takenOff, shared by all loaders, until the bag has loaded. The static
 * methods at the end work on the stored texts alone, without the object.
 */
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

// Keys are built from these, and the spaces in them become underscores: a bench "Desk 5" has its
// grids under "Desk_5_ItemsCollection" and "Desk_5_RewardItemsCollection".
constexpr const char* kCollection = "Collection_";
constexpr const char* kContainer = "Container_";
constexpr const char* kItems = " ItemsCollection";
constexpr const char* kRewards = " RewardItemsCollection";

// What was worn and found no place, until the bag has loaded.
PerRun<std::vector<ItemRecord>> takenOff;

// Every key of stored items goes through here, so a name with spaces and the same name with
// underscores lead to the same place.
std::string keyOf(std::string_view name) {
  return replaced(name, " ", "_");
}

// "Box 17641530005": what ends with a number has its name already.
bool isNamed(const std::string& name) {
  // Without a space, rfind gives npos, and adding 1 wraps to 0, so the whole name is tested. "Box"
  // has no number and still needs a name.
  return fromText<int64_t>(name.substr(name.rfind(' ') + 1)).has_value();
}

// Built in the same second, two boxes still differ.
std::string newName(const std::string& kind) {
  // A name just given may have nothing saved under it yet, so looking for keys in the storage
  // isn't enough.
  static PerRun<std::vector<std::string>> given;
  std::string name;
  do {
    // The two numbers are written without a gap: date 1764153000 and roll 5 make "Box
    // 17641530005". The last word is then one number, which is what isNamed looks for.
    name = fmt::format("{} {}{}", kind, GameManager::CurrentDate(), dice().below(0, 1000));
  } while (std::count(given.begin(), given.end(), name) || PlayerPrefsExtend::HasKey(keyOf(kContainer + name)) ||
           PlayerPrefsExtend::HasKey(keyOf(name + kItems)));
  given.push_back(name);
  return name;
}

std::vector<ItemRecord> recordsOf(const ItemCollectionBase& collection) {
  std::vector<ItemRecord> records;
  for (uint32_t slot = 0; slot < collection.collectionSize(); ++slot) {
    // Empty slots get a record as well, so the number of records is the size of the collection.
    records.push_back(ItemRecord::of(collection.itemAt(slot), slot));
  }
  return records;
}

// A box has one list, a bench two: what was put in comes before what it has made.
std::vector<std::string> keysOf(const std::string& uniqueName, bool box) {
  if (box) return {keyOf(kContainer + uniqueName)};
  return {keyOf(uniqueName + kItems), keyOf(uniqueName + kRewards)};
}

}  // namespace

// The ID has to be known to the database, since the result is dereferenced at once.
const InventoryItemBase& ItemsLooting::kind() const {
  return *ItemManager::database()->item(int64_t{ID});
}

std::string ObjectSaverLoader::saveName() const {
  return keyOf(saveName_);
}

std::vector<std::string> ObjectSaverLoader::keys() const {
  std::vector<std::string> all;
  if (container) all.push_back(saveName());
  for (const auto& [key, collection] : collections_) all.push_back(key);
  return all;
}

// What is worn comes first, since a bag makes the inventory bigger.
int ObjectSaverLoader::startOrder() const {
  const auto* own = object().find<Collection>();
  if (!own) return 3;
  return own->collectionName == "Character" ? 0 : own->collectionName == "Inventory" ? 1 : 2;
}

void ObjectSaverLoader::onStart() {
  Load();
  // Loaders that no longer exist are dropped whenever a new one comes, so the list doesn't keep
  // them.
  std::erase(loaders, nullptr);
  loaders.emplace_back(this);
  SavedGame::Writing.add(this, [this] { Save(false); });
}

void ObjectSaverLoader::Load() {
  findHolders();
  // The collections of a bench are saved with the bench.
  auto* own = craftingLayout ? nullptr : object().find<Collection>();
  if (own) {
    saveName_ = kCollection + own->collectionName;
    // Here the key and the save name are the same: "Inventory" lies under "Collection_Inventory".
    collections_ = {{saveName(), own}};
    loadCollections();
  } else if (!objectWasLoader) {
    // A chest or a bench that belongs to its place, and was not built there, has its name from the beginning.
    const auto* holder = object().find<NamedHolder>();
    const std::string name = holder ? holder->uniqueName() : "";
    if (!name.empty()) LoadBuiltObject(name);
    // Without a name there is no key for the grids, so the object isn't treated as a bench from
    // here on.
    if (name.empty()) craftingLayout = nullptr;
  }
  if (saveName() == Stored::kBagKey) {
    // The list is emptied before the loop, so each record is handed to the bag once. What doesn't
    // fit there goes to the mail.
    for (const ItemRecord& record : std::exchange<std::vector<ItemRecord>>(takenOff, {})) Restore(record, *own);
    InventoryManager::wasInventoryLoaded = true;
    if (GameManager::DoRestartHeroAfterDeath()) LoadUniqueQuestItemAfterDeath();
  }
  objectWasLoader = true;
}

void ObjectSaverLoader::loadCollections() {
  for (const auto& [key, collection] : collections_) {
    const auto records = storedItems(key);
    // Nothing saved means that the collection keeps the size and the things it has.
    if (records.empty()) continue;
    // Of what he carries, empty slots are written down, too. The trays of traders change their size.
    const bool isCarried = std::ranges::count(Stored::kCarriedKeys, key) > 0;
    // The text is set aside as it was, and loading goes on with the records that are there.
    if (isCarried && records.size() < collection->collectionSize()) storedSettings().keepAside(key, "it is cut off");
    auto* character = dynamic_cast<CharacterUI*>(collection.get());
    if (character) character->isRestoring = true;
    // The size has to be right before the first item goes in, or items from later slots would find
    // no room.
    collection->Resize(sizeFor(*collection, records));
    for (const ItemRecord& record : records) {
      if (record.ID >= 0) Restore(record, *collection);
    }
    if (character) character->isRestoring = false;
    logInfo("Loaded {}  :  {}", key, itemsText(records));
  }
}

// The number of records decides only where the kind of collection doesn't. A bag saved with 20
// records that may now have 30 slots gets 30; a tray saved with 12 gets 12.
uint32_t ObjectSaverLoader::sizeFor(const Collection& collection, const std::vector<ItemRecord>& records) const {
  if (craftingLayout && &collection == craftingLayout->craftingItemsCollection)
    return craftingLayout->ingredientSlots();
  if (craftingLayout || dynamic_cast<const CharacterUI*>(&collection)) return collection.collectionSize();
  if (dynamic_cast<const SkillbarUI*>(&collection)) return SkillbarUI::kPockets;
  return dynamic_cast<const InventoryUI*>(&collection) ? InventoryUI::SlotsWithBag()
                                                       : static_cast<uint32_t>(records.size());
}

// A pocket keeps what was in it, and so does a bench, since a recipe is known by its pattern. Everywhere else things
// close up, and what has no place any more comes by mail.
void ObjectSaverLoader::Restore(const ItemRecord& record, Collection& collection) {
  const Ref<InventoryItemBase> item = record.create();
  const OpenForAll open(collection);
  const bool isPocket = dynamic_cast<SkillbarUI*>(&collection);
  // The old slot is only asked for while it is free; otherwise the item is added like any other.
  const bool keepsPlace = (craftingLayout || isPocket) && !collection.itemAt(record.index);
  // What suits none of his pockets any more lies in the bag, which has been read before them.
  Collection* bag = isPocket && collection.FindFirstEmptySlot(item) < 0
                        ? InventoryManager::GetBestLootCollectionForItem(*item)
                        : nullptr;
  Collection& home = bag ? *bag : collection;
  const bool isBack =
      (keepsPlace && collection.SetItem(record.index, item, true)) || (home.CanAddItem(*item) && home.AddItem(item));
  // The old slot is tried first, and if that fails or doesn't count, the item is added wherever it
  // fits.
  if (isBack) return;
  // From here on only the record travels. Whoever finds a place for it later creates the item
  // anew, so this one must go.
  destroyNow(&item->object());
  if (dynamic_cast<CharacterUI*>(&collection)) return takenOff.push_back(record);
  sendToMail(record, collection);
}

void ObjectSaverLoader::sendToMail(const ItemRecord& record, Collection& collection) {
  // A mailbox counts even while it is inactive, as it may be when things are loaded.
  if (auto* mail = findFirst<StoreMailBox>(Inactive::Include)) return mail->sendBack(record);
  // Without mail nothing may get lost: there is one slot more.
  collection.AddSlots(1);
  // The new slot is the last one: a collection of 20 grows to 21, and the item goes to index 20.
  collection.SetItem(collection.collectionSize() - 1, record.create(), true);
}

void ObjectSaverLoader::LoadUniqueQuestItemAfterDeath() {
  // The flag is set before anything is restored, so that a save during the restart doesn't note
  // the same quest items a second time.
  questItemsAreKept_ = true;
  for (const ItemRecord& record : storedItems(Stored::kQuestItemsAfterDeath.key)) {
    if (record.ID >= 0) Restore(record, *collections_.front().second);
  }
}

// While the survivor is being brought back, only his quest items are written, and once.
void ObjectSaverLoader::keepQuestItems() {
  // The exchange lets the first call through and stops later ones until isLeftBehind clears the
  // flag.
  if (std::exchange(questItemsAreKept_, true)) return;
  const Collection& collection = *collections_.front().second;
  std::vector<ItemRecord> records;
  for (uint32_t slot = 0; slot < collection.collectionSize(); ++slot) {
    const InventoryItemBase* item = collection.itemAt(slot);
    if (item && item->isUniqueQuestItem) records.push_back(ItemRecord::of(item, slot));
  }
  if (records.empty()) return;
  // Several collections add to the same text, so what an earlier one wrote has to stay in front,
  // parted by a semicolon.
  const std::string earlier = GameManager::UniqueQuestItemAfterDeath();
  GameManager::SetUniqueQuestItemAfterDeath(earlier + (earlier.empty() ? "" : ";") + itemsText(records));
}

// What the dead survivor carried lies in the bag on the ground.
bool ObjectSaverLoader::isLeftBehind() {
  // When no restart is going on, the flag is cleared, so the next death is handled afresh.
  if (!GameManager::DoRestartHeroAfterDeath()) return questItemsAreKept_ = false;
  keepQuestItems();
  // Only carried collections are held back. Any other is still written as usual, though its quest
  // items have been noted too.
  return std::count(std::begin(Stored::kCarriedKeys), std::end(Stored::kCarriedKeys), saveName()) > 0;
}

void ObjectSaverLoader::Save(bool anyway) {
  if (!objectWasLoader) return;
  // The mark is cleared only after writing, so a change stays marked until a save has taken it.
  if (container && (anyway || objectWasChanged)) {
    std::vector<ItemRecord> records;
    uint32_t index = 0;
    for (const auto& item : container->items()) records.push_back(ItemRecord::of(item, index++));
    PlayerPrefsExtend::SetString(saveName(), itemsText(records));
    objectWasChanged = false;
  }
  // The question also notes the quest items, and for that it takes the first collection, so there
  // has to be one. Benches are left out: death doesn't touch what lies in them.
  if (!craftingLayout && !collections_.empty() && isLeftBehind()) return;
  for (const auto& [key, collection] : collections_) {
    if (!collection) continue;
    // A bench writes even an empty grid slot by slot; other collections with nothing in them get
    // no records.
    const bool isBare = !craftingLayout && collection->isEmpty();
    PlayerPrefsExtend::SetString(key, isBare ? "" : itemsText(recordsOf(*collection)));
  }
}

void ObjectSaverLoader::findHolders() {
  container = object().find<IInventoryItemContainer>();
  craftingLayout = object().find<CraftingLayoutTrigger>();
  craftingTable = object().find<ICraftingTable>();
}

void ObjectSaverLoader::SetUniqueName() {
  findHolders();
  for (NamedHolder* holder : object().findAll<NamedHolder>()) {
    // A second call changes nothing for a holder that is numbered already, so what was saved under
    // its name stays within reach.
    if (holder->hasFixedName() || isNamed(holder->uniqueName())) continue;
    holder->SetUniqueName(newName(holder->uniqueName()));
    if (craftingLayout) EventManager::TriggerEvent(GameEvents::kBenchRenamed);
  }
  takeNames();
}

// Everything is saved under the names that the holders have.
void ObjectSaverLoader::takeNames() {
  // On an object that is both a bench and a container, the container's name wins, since it is set
  // last.
  if (craftingTable) saveName_ = craftingTable->uniqueName();
  if (container) saveName_ = kContainer + container->uniqueName();
  if (!craftingLayout) return;
  // The keys hold the name, so after a change of name the list is built anew rather than added to.
  collections_.clear();
  for (const auto& [grid, ending] : {std::pair(craftingLayout->craftingItemsCollection, kItems),
                                     std::pair(craftingLayout->craftingRewardItemsCollection, kRewards)}) {
    if (!grid) continue;
    grid->collectionName = craftingLayout->uniqueName() + ending;
    collections_.emplace_back(keyOf(grid->collectionName), grid);
  }
}

// The name must be set before takeNames makes keys of it, and the keys must be there before
// anything is read. Setting objectWasLoader at the end keeps Load from reading a named box or
// bench again.
void ObjectSaverLoader::LoadBuiltObject(const std::string& uniqueName) {
  findHolders();
  for (NamedHolder* holder : object().findAll<NamedHolder>()) holder->SetUniqueName(uniqueName);
  takeNames();
  if (container) LoadContainer();
  loadCollections();
  objectWasLoader = true;
}

void ObjectSaverLoader::LoadContainer() {
  const auto records = storedItems(saveName());
  // With nothing saved, a box keeps what it was filled with; OnLoaded and the sticker follow in
  // either case.
  if (!records.empty()) {
    std::vector<Ref<InventoryItemBase>> items;
    for (const ItemRecord& record : records) {
      // An empty slot goes in as nullptr, so the items after it don't move up.
      items.emplace_back(record.ID >= 0 ? record.create() : nullptr);
    }
    container->DestroyItems();
    container->SetItems(std::move(items));
  }
  container->OnLoaded();
  ShowSticker();
}

std::vector<ItemsLooting> ObjectSaverLoader::GetSaved(const std::string& uniqueName, bool box) {
  std::vector<ItemsLooting> all;
  for (const std::string& key : keysOf(uniqueName, box)) {
    for (const ItemRecord& record : storedItems(key)) {
      if (record.ID < 0) continue;
      const InventoryItemBase& kind = *ItemManager::database()->item(static_cast<int64_t>(record.ID));
      // An amount of 0 counts as one piece, here and in CutItemFromSaved, so what is listed here
      // can be found again there.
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
    // A stack is known by its ID and its full amount, not by its wear. Of several alike, the first
    // is taken.
    const auto match = std::find_if(records.begin(), records.end(), [&](const ItemRecord& record) {
      return record.ID == itemID && std::max(record.amount, 1u) == std::max(itemAmount, 1u);
    });
    if (itemID < 0 || match == records.end()) continue;
    // Taking 5 from a stack of 20 leaves 15. Taking 0, 20 or more removes the whole record.
    if (kolvo > 0 && kolvo < itemAmount) {
      match->amount -= kolvo;
    } else {
      records.erase(match);
    }
    // Records of empty slots are left out of the new text. If no stack matches under any key,
    // nothing is written and the answer is false.
    std::erase_if(records, [](const ItemRecord& record) { return record.ID < 0; });
    PlayerPrefsExtend::SetString(key, itemsText(records));
    return true;
  }
  return false;
}

}  // namespace Corvane::Inventory
