/*
 * Puts the pieces of a blueprint into boxes of a location and tells a quest how many the survivor
 * has at hand. The components share a base: watchBag has the pieces recounted on each change at
 * hand, and OnMessage stores that the quest has begun, waits for the location and calls
 * onStartMessage. One component spreads the pieces over several boxes and stores which ones got
 * them; the other puts three into one chest and uses stored flags to choose what a later visit
 * does.
 */
#include "game/locations/scripts/blueprint_pieces.h"

#include "engine/core/run.h"
#include "engine/storage/stored_settings.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/stored_value.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/locations/location_manager.h"
#include "game/quests/belongings.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/boxes/open_boxes.h"
#include "game/world/interaction/container_object.h"
#include "quest_runtime/quest.h"

REGISTER(BlueprintPieces)
REGISTER(AddBlueprintPicesToContainer)
REGISTER(AddBlueprintPicesToContainerSimple)

namespace {

constexpr StoredValue<bool> kHasBegun{"OperationSteelBrackets_Message"};
constexpr StoredValue<bool> kHasAllPieces{"OperationSteelBrackets_AncordBlueprintFound"};
constexpr const char* kCounter = "Set Quest Counter:OperationSteelBrackets_AncordBlueprintFound:";
constexpr int kPieces = 3;
constexpr double kSecondsAfterArrival = 1;

std::string keyOfBox(int number) {
  return "Box_" + toText(number);
}

std::optional<int> idOf(const BoxTrigger* box) {
  const auto* saving = box ? box->object().find<LocationSavingObject>() : nullptr;
  return saving ? std::optional(saving->ID()) : std::nullopt;
}

}  // namespace

Routine BlueprintPieces::waitForLocation() {
  co_await LocationManager::initialisation();
  co_await seconds(kSecondsAfterArrival);
}

void BlueprintPieces::watchBag() {
  const auto recount = [this](auto&&...) { UpdateCount(); };
  for (ItemCollectionBase* collection : placesAtHand()) {
    collection->OnAddedItem.add(this, recount);
    collection->OnRemovedItem.add(this, recount);
    collection->OnMergedSlots.add(this, recount);
    collection->OnSwappedItems.add(this, recount);
    // Kept so that onDisable takes the listeners off the same collections; they capture this and
    // must not outlive it.
    iCollection.emplace_back(collection);
  }
}

void BlueprintPieces::onDisable() {
  unlisten(this);
  // The list is emptied first, so a second call finds nothing to remove. A collection that has
  // gone meanwhile is skipped.
  for (ItemCollectionBase* collection : std::exchange(iCollection, {})) {
    if (!collection) continue;
    collection->OnAddedItem.remove(this);
    collection->OnRemovedItem.remove(this);
    collection->OnMergedSlots.remove(this);
    collection->OnSwappedItems.remove(this);
  }
}

int BlueprintPieces::piecesInBag() const {
  return ItemSetting.Item ? static_cast<int>(countAtHand(*ItemSetting.Item)) : 0;
}

void BlueprintPieces::UpdateCount() {
  // Five pieces at hand count as 3, and the quest message then ends in :3.
  currentBlueprintCount = std::min(piecesInBag(), kPieces);
  tellQuests(this, kCounter + toText(currentBlueprintCount));
}

void BlueprintPieces::OnMessage(const QuestRuntime::Message&) {
  // Stops listening before anything else, so the start message is answered once.
  unlisten(this);
  kHasBegun.set(true);
  start(answerStartMessage());
}

Routine BlueprintPieces::answerStartMessage() {
  co_await waitForLocation();
  onStartMessage();
}

void BlueprintPieces::InsertItem(BoxTrigger& box, int amount) const {
  if (!ItemSetting.Item) return;
  box.AddItem(ItemSetting.Item->ID(), static_cast<uint32_t>(amount), 0);
  box.SaveStateOnLocation();
}

void AddBlueprintPicesToContainer::onStart() {
  const GameManager* game = GameManager::Instance;
  // A blueprint already learned needs no pieces, so neither the bag nor the start message is
  // watched.
  if (!ItemSetting.Item || (Blueprint && game && game->WasLearnedFoundingBlueprint(Blueprint->ID))) return;
  watchBag();
  if (UseQuestGraph) listen(this, StartMessage);
}

bool AddBlueprintPicesToContainer::FindBoxTriggers() {
  std::vector<ContainerObject*> boxes = boxesOfThePlace();
  preferOpenOnes(boxes);
  boxList.clear();
  for (const ContainerObject* box : boxes) boxList.emplace_back(box->boxTrigger);
  return !boxList.empty();
}

void AddBlueprintPicesToContainer::InsertItems() {
  if (!FindBoxTriggers()) return;
  std::vector<Ref<BoxTrigger>> withoutPiece;
  for (int piece = 0; piece < ItemSetting.Count; ++piece) {
    // Boxes are drawn without repetition until each has a piece, then the list is filled again.
    // Three pieces over two boxes: the first two go to different boxes, the third to either.
    if (withoutPiece.empty()) withoutPiece = boxList;
    const auto box = withoutPiece.begin() + dice().index(withoutPiece.size());
    InsertItem(**box, 1);
    saveListOfBoxes.push_back(*box);
    withoutPiece.erase(box);
  }
}

void AddBlueprintPicesToContainer::AddExclamationNote() {
  for (BoxTrigger* box : saveListOfBoxes) {
    // A box without a LocationSavingObject gets its mark but no stored number, so
    // LoadExclamationNote can't find it later.
    if (const auto id = idOf(box)) storedSettings().setInt(keyOfBox(saveCounter++), *id);
    if (box && Exclamatory) instantiate(*Exclamatory, &box->object());
  }
}

void AddBlueprintPicesToContainer::LoadExclamationNote() {
  if (!Exclamatory || !ItemSetting.Item) return;
  const std::vector<BoxTrigger*> boxes = findEvery<BoxTrigger>();
  for (int number = 1; number <= ItemSetting.Count; ++number) {
    if (!storedSettings().has(keyOfBox(number))) continue;
    for (BoxTrigger* box : boxes) {
      // A box without an id differs from any stored number and is passed over; so is one from
      // which the item has been taken.
      if (idOf(box) != storedSettings().getInt(keyOfBox(number)) || !box->ExistItem(ItemSetting.Item->ID())) continue;
      instantiate(*Exclamatory, &box->object());
    }
  }
}

bool AddBlueprintPicesToContainerSimple::CheckConditions() {
  return kHasAllPieces.get();
}

void AddBlueprintPicesToContainerSimple::onStart() {
  if (!ItemSetting.Item) return;
  // Once all pieces were found the bag is no longer watched, so using them up on a later visit
  // doesn't clear kHasAllPieces.
  if (CheckConditions()) {
    start(AdditionalCheck());
    return;
  }
  watchBag();
  if (UseQuestGraph && !kHasBegun.get()) return listen(this, StartMessage);
  start(fillNewLocation());
}

Routine AddBlueprintPicesToContainerSimple::fillNewLocation() {
  co_await waitForLocation();
  // A location visited before keeps its chest as it was saved; filling it again would hand out the
  // pieces twice.
  if (LocationManager::Instance->isNew) InsertItems();
  AddExclamationNote();
}

void AddBlueprintPicesToContainerSimple::onStartMessage() {
  InsertItems();
  AddExclamationNote();
}

void AddBlueprintPicesToContainerSimple::InsertItems() {
  if (QuestChest) InsertItem(*QuestChest, kPieces);
}

void AddBlueprintPicesToContainerSimple::AddExclamationNote() {
  if (QuestChest && ExclamationNote) instantiate(*ExclamationNote, &QuestChest->object());
}

void AddBlueprintPicesToContainerSimple::UpdateCount() {
  // The base comes first, since it sets currentBlueprintCount. The flag follows that count both
  // ways: losing one of three clears it.
  BlueprintPieces::UpdateCount();
  kHasAllPieces.set(currentBlueprintCount == kPieces);
}

Routine AddBlueprintPicesToContainerSimple::AdditionalCheck() {
  co_await waitForLocation();
  if (isQuestActive(QuestIds::kSteelBrackets)) tellQuests(this, kCounter + toText(kPieces));
  const QuestRuntime::Quest* quest = playerQuest(QuestIds::kSteelBrackets);
  const QuestRuntime::Node* crafting = quest ? quest->node("CraftAncords") : nullptr;
  if (!crafting || crafting->state() != QuestRuntime::NodeState::Active) co_return;
  // Makes up what is missing while the crafting step is active: with 1 piece at hand it adds 2, or
  // fewer if the inventory can't take them.
  for (int piece = piecesInBag(); piece < kPieces && InventoryManager::CanAddItem(*ItemSetting.Item); ++piece) {
    InventoryManager::AddItem(&ItemSetting.Item->CreateCopy());
  }
}
