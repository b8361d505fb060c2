/*
 * Holds the stacks of a box in slots, shows them in the one shared box window and gets them saved.
 * OnTriggerUsed fills the window and then follows its events; while it is open the window is what
 * counts, and its changes are copied back slot by slot and saved. OnTriggerUnUsed copies a last
 * time, lets go of the window and clears it, in that order. ExtendsBoxTrigger turns the slots into
 * saved stacks and back, and BoxInit fills a box once in a new location. An empty slot is a null
 * entry, so loops over the items must check for it.
 */
#include "game/world/boxes/box_trigger.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/content/record_values.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/scenery/world_sprite.h"
#include "engine/storage/stored_settings.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/names/tags.h"
#include "game/core/place_saving/i_saveable.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/saving/json_helper.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_record.h"
#include "game/inventory/items/item_shape.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/location_manager.h"
#include "game/locations/map_marker.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/givers/wanted_things.h"
#include "game/quests/story/story_objects.h"
#include "game/world/interaction/container_object.h"
#include "game/world/resource_controller.h"

REGISTER(Framework::Inventory::BoxTrigger)
REGISTER(Framework::Inventory::BoxInit)
REGISTER(Framework::Inventory::BoxInitReplace)

namespace Framework::Inventory {

namespace {

constexpr float kArrowHeight = 2;

// The whole list is kept aside if anything is left out.
std::vector<SaveItem> soundOnes(const std::vector<SaveItem>& saved, const std::string& boxName) {
  std::vector<SaveItem> sound;
  std::string fault;
  for (const SaveItem& stack : saved) {
    try {
      // A stack that fails is left out alone; the others still reach the box.
      Corvane::Inventory::requireSound(stack);
      sound.push_back(stack);
    } catch (const RecordError& error) {
      fault = error.what();
    }
  }
  if (fault.empty()) return sound;
  const std::string key = "ItemsOf_" + boxName;
  // keepAside is given a key, not a text, so the list is stored under it first.
  storedSettings().setText(key, JsonHelper::ToJson(saved));
  storedSettings().keepAside(key, fault);
  storedSettings().remove(key);
  return sound;
}

}  // namespace

void IInventoryItemContainer::DestroyItems() {
  for (const auto& item : items()) {
    if (item) destroyNow(&item->object());
  }
  SetItems({});
}

void BoxTrigger::onCreate() {
  if (uniqueName_.empty() && LocationManager::Instance) {
    uniqueName_ = "Box_" + std::to_string(LocationManager::Instance->GetNewId());
  }
  // A box that has been filled already does not get its first contents on top.
  if (!items_.empty()) return;
  for (const ItemAmountRow& row : contents) {
    if (row.item) AddItem(row.item->ID(), row.amount, 0);
  }
}

void BoxTrigger::onStart() {
  if (!BoxUI::Instance) logWarning("No Box window set, yet there's a Boxable object in the scene");
  SearchingForQuestItem();
  // A survivor's own box is saved with his things.
  if (saveableObject || object().find<ObjectSaverLoader>()) return;
  for (Component* component : object().components()) {
    // With several of them the last one wins.
    if (auto* saveable = dynamic_cast<ISaveable*>(component)) saveableObject = saveable;
  }
  // What is not saved, or goes with a step of the story, would take his things with it.
  if (dynamic_cast<ContainerObject*>(saveableObject.get()) &&
      (!object().find<LocationSavingObject>() || object().findAbove<StoryGate>()))
    onlyGives = true;
}

// The object of what lies in a box lies below it, and goes with it.
void BoxTrigger::Keep(InventoryItemBase& item) {
  item.object().setActive(false);
  item.object().setParent(&object(), Keep::Local);
  item.object().setLocalPosition({});
}

// Does not destroy what the old list held. CopyItemsFromBoxCollection relies on that, since an
// item he took out must live on.
void BoxTrigger::SetItems(Items items) {
  items_ = std::move(items);
  for (const auto& item : items_) {
    if (item) Keep(*item);
  }
}

// Fills the first gap and grows the list when there is none, so it can be longer than BoxSize.
void BoxTrigger::Add(InventoryItemBase& item) {
  Keep(item);
  const auto free = std::find_if(items_.begin(), items_.end(), [](const auto& entry) { return !entry; });
  if (free == items_.end()) {
    items_.emplace_back(&item);
  } else {
    *free = &item;
  }
}

void BoxTrigger::AddItem(uint32_t itemIndex, uint32_t amount, int durability) {
  InventoryItemBase* kind = ItemManager::database()->item(static_cast<int64_t>(itemIndex));
  if (!kind) return logError("{}: there is no item {}", object().name(), itemIndex);
  InventoryItemBase& item = kind->CreateCopy(&object());
  // Zero and one leave the copy the stack size it came with.
  if (amount >= 2) item.currentStackSize = amount;
  // Splits off what exceeds a full stack: 250 with a limit of 100 gives 250 - min(250, 100) = 150
  // over, and the call below lays down 100 and then 50. The limit counts as at least 1, since with
  // 0 the whole amount would be passed on and the calls would not end.
  const uint32_t aboveFullStack =
      item.currentStackSize - std::min(item.currentStackSize, std::max(item.maxStackSize, 1u));
  item.currentStackSize -= aboveFullStack;
  if (durability >= 1) item.SetDurability(durability);
  Add(item);
  if (aboveFullStack > 0) AddItem(itemIndex, aboveFullStack, durability);
}

bool BoxTrigger::isEmpty() const {
  return std::none_of(items_.begin(), items_.end(), [](const auto& item) { return !!item; });
}

bool BoxTrigger::ExistItem(uint32_t id) const {
  return std::any_of(items_.begin(), items_.end(), [&](const auto& item) { return item && item->ID() == id; });
}

void BoxTrigger::SaveStateOnLocation() {
  if (saveableObject) saveableObject->Save();
}

// A box with a saver of its place is written now; one with an ObjectSaverLoader is marked, to be
// saved with his things.
void BoxTrigger::ChangedBoxCollection() {
  SaveStateOnLocation();
  if (auto* saver = object().find<ObjectSaverLoader>()) saver->objectWasChanged = true;
}

void BoxTrigger::SearchingForQuestItem() {
  SetActiveMarkArrows(std::any_of(items_.begin(), items_.end(),
                                  [](const auto& item) { return item && isWantedForErrand(item->ID()); }));
}

// Can be called after every change: arrows that are there stay, and are not made twice.
void BoxTrigger::SetActiveMarkArrows(bool active) {
  if (!active) {
    if (markArrows_) destroy(markArrows_);
    markArrows_ = nullptr;
    return;
  }
  if (markArrows_) return;
  markArrows_ = &instantiate(*loadTemplate("MarkArrows"), &object());
  markArrows_->setName("MarkArrowsQuest");
  // Divided by the box's scale so that this does not change the height: at 0.5 the local height is
  // 4, which is 2 again.
  markArrows_->setLocalPosition({0, kArrowHeight / object().localScale().y, 0});
  if (auto* marker = object().find<MapMarker>()) marker->SetGreenColorMarkerToQuest();
}

void BoxTrigger::OnTriggerUsed(Player*) {
  BoxUI* window = BoxUI::Instance;
  // A second use would fill the window anew and add the handlers twice.
  if (!window || isOpen_) return;
  isOpen_ = true;
  SavedGame::Writing.add(this, &BoxTrigger::saveWhileOpen, SavedGame::kHandBack);

  // Whatever lies in it is shown.
  items_.resize(std::max(items_.size(), static_cast<size_t>(BoxSize)));
  window->Clear(false);
  window->Resize(static_cast<uint32_t>(items_.size()), true);
  window->SetItems(items_, false);
  for (const CurrencyDecorator& money : currencies) {
    if (money.currency) window->SetCurrencyAmount(*money.currency, money.amount);
  }
  window->canPutItemsInCollection = !onlyGives;
  window->uniqueName = uniqueName_;
  window->isLoot = isLoot;
  window->oSL = object().find<ObjectSaverLoader>();
  window->isBuilding = window->oSL;
  window->isHisOwn = object().find<DroppedBag>() || !pockets.empty();
  window->hisPockets = pockets;
  const auto* shape = object().find<ItemShape>();
  const InventoryItemBase* furniture = shape ? shape->item.get() : object().find<InventoryItemBase>();
  if (window->caption) window->caption->setTerm(furniture ? furniture->nameKeyLocalize() : title);
  window->isBox = window->oSL && furniture && furniture->takesSticker;
  window->itemID = window->isBox ? static_cast<int>(furniture->ID()) : -1;
  // Only now, so that filling the window is not heard as changes to the box.
  followWindow(*window);

  upgradeBox = false;
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(true);
  if (auto* frame = Framework::General::UI::windowOf(*window)) frame->Show();
}

void BoxTrigger::followWindow(BoxUI& window) {
  const auto changed = [this](auto...) {
    CopyItemsFromBoxCollection();
    ChangedBoxCollection();
  };
  window.OnAddedItem.add(this, [this, changed](auto...) {
    changed();
    SearchingForQuestItem();
  });
  window.OnUsedItem.add(this, changed);
  window.OnUnstackedItem.add(this, changed);
  window.OnSwappedItems.add(this, changed);
  window.OnMergedSlots.add(this, changed);
  window.OnSorted.add(this, changed);
  window.OnRemovedItem.add(this, &BoxTrigger::itemTaken);
  if (auto* frame = Framework::General::UI::windowOf(window)) frame->OnHide.add(this, &BoxTrigger::windowClosed);
  // Money is not among the items and is fetched apart. The box counts as emptied once the event
  // reports none left and the window is empty too.
  window.OnCurrencyChanged.add(this, [this, &window](float, float left) {
    currencies = window.currenciesGroup.all();
    ChangedBoxCollection();
    if (left <= 0 && window.isEmpty()) emptied();
  });
}

// Must undo each handler of followWindow. The window is shared, and one left behind would copy the
// next box's items into this one.
void BoxTrigger::leaveWindow(BoxUI& window) {
  window.OnAddedItem.remove(this);
  window.OnUsedItem.remove(this);
  window.OnUnstackedItem.remove(this);
  window.OnSwappedItems.remove(this);
  window.OnMergedSlots.remove(this);
  window.OnSorted.remove(this);
  window.OnRemovedItem.remove(this);
  window.OnCurrencyChanged.remove(this);
  if (auto* frame = Framework::General::UI::windowOf(window)) frame->OnHide.remove(this);
}

// Who closes the window leaves the box.
void BoxTrigger::windowClosed() {
  if (auto* trigger = object().find<TriggerBase>()) trigger->UnUse();
  OnTriggerUnUsed(nullptr);
}

void BoxTrigger::CopyItemsFromBoxCollection() {
  Items held;
  for (uint32_t slot = 0; slot < BoxUI::Instance->collectionSize(); ++slot) {
    // Empty slots are copied too, so each item keeps its place.
    held.emplace_back(BoxUI::Instance->itemAt(slot));
  }
  SetItems(std::move(held));
}

void BoxTrigger::itemTaken(InventoryItemBase* item, uint32_t itemID, uint32_t slot, uint32_t amount) {
  // The box is up to date and saved before OnBoxedItem is called.
  CopyItemsFromBoxCollection();
  ChangedBoxCollection();
  OnBoxedItem(item, itemID, slot, amount);
  if (BoxUI::Instance->isEmpty()) {
    OnEmpty();
    emptied();
  }
  SearchingForQuestItem();
}

// Nobody looks into a robbed chest again.
void BoxTrigger::emptied() {
  auto* marker = object().find<MapMarker>();
  if (marker && marker->markerCategory == CategoryOfMarkers::zombie) marker->hide();
  auto* resource = object().find<ResourceController>();
  // Only loot is switched off; a box with destroyWhenEmpty goes whether it is loot or not.
  if (isLoot && resource) {
    resource->SetOff();
    if (marker) marker->isActive = false;
    object().setTag(Tags::kUntagged);
  }
  if (destroyWhenEmpty) destroy(&object());
}

// What lies in the window while the game is saved lies in the box, and nowhere else.
void BoxTrigger::saveWhileOpen() {
  if (!isOpen_ || !BoxUI::Instance) return;
  CopyItemsFromBoxCollection();
  ChangedBoxCollection();
}

void BoxTrigger::onQuit() {
  saveWhileOpen();
  // An unuse that comes while the game closes then does nothing.
  isOpen_ = false;
}

void BoxTrigger::OnTriggerUnUsed(Player*) {
  BoxUI* window = BoxUI::Instance;
  if (!isOpen_ || !window) return;
  isOpen_ = false;
  SavedGame::Writing.remove(this, &BoxTrigger::saveWhileOpen);
  CopyItemsFromBoxCollection();
  // The handlers go before the window is cleared and hidden; otherwise clearing could be taken for
  // him emptying the box, and hiding would call windowClosed.
  leaveWindow(*window);
  window->Clear(false);
  BoxElementsChanged();
  ChangedBoxCollection();
  // With upgradeBox set the window stays up for the box that replaces this one, and the flag is
  // used up.
  const bool staysOpen = std::exchange(upgradeBox, false);
  window->canPutItemsInCollection = !staysOpen;  // until its successor opens, there is no box to keep them
  auto* frame = Framework::General::UI::windowOf(*window);
  if (frame && !staysOpen) frame->Hide();
}

std::vector<SaveItem> ExtendsBoxTrigger::CreateSaveItemsFrom(const BoxTrigger& box) {
  std::vector<SaveItem> saved;
  int index = 0;
  for (const auto& item : box.items()) {
    if (item) saved.push_back(Corvane::Inventory::savedItem(*item, index));
    // Gaps are counted too: a stack, a gap and a stack are saved as 0 and 2.
    ++index;
  }
  return saved;
}

// The size never shrinks and reaches the last saved slot: 8 slots, 3 stacks and a highest index of
// 11 give 12.
int ExtendsBoxTrigger::CalculateBoxSize(const BoxTrigger& box, const std::vector<SaveItem>& itemsArray) {
  int size = std::max(box.BoxSize, static_cast<int>(itemsArray.size()));
  for (const SaveItem& item : itemsArray) size = std::max(size, item.index + 1);
  return size;
}

void ExtendsBoxTrigger::FillItems(BoxTrigger& box, const std::vector<SaveItem>& itemsArray) {
  const std::vector<SaveItem> sound = soundOnes(itemsArray, box.uniqueName());
  box.DestroyItems();
  box.BoxSize = CalculateBoxSize(box, sound);
  BoxTrigger::Items items(static_cast<size_t>(box.BoxSize));
  BoxTrigger::Items withoutPlace;
  for (const SaveItem& saved : sound) {
    // A negative index or a slot already taken leaves the stack without a place. Of two with index
    // 3 the first gets slot 3, and the second goes into the first gap later.
    const bool hasPlace = saved.index >= 0 && !items[static_cast<size_t>(saved.index)];
    (hasPlace ? items[static_cast<size_t>(saved.index)] : withoutPlace.emplace_back()) =
        Corvane::Inventory::createFrom(saved);
  }
  box.SetItems(std::move(items));
  // After SetItems, because Add looks for gaps in the box's own list.
  for (const auto& item : withoutPlace) box.Add(*item);
}

void BoxInit::onStart() {
  // In a location that is not new the box is left as it is.
  if (LocationManager::Instance && LocationManager::Instance->isNew) Init();
}

void BoxInit::Init() {
  // A second run would destroy what lies in the box and fill it afresh.
  if (std::exchange(isInitialized, true)) return logError("Вызов инициализации ящика повторно");
  Fill();
  if (auto* box = object().find<BoxTrigger>()) box->SaveStateOnLocation();
}

void BoxInit::Fill() {
  auto* box = object().find<BoxTrigger>();
  if (!box) return;
  // Clears away what onCreate may have put in from contents.
  box->DestroyItems();
  for (const ItemInit& entry : itemsArray) {
    if (entry.item) box->AddItem(entry.item->ID(), entry.amount, entry.durability);
  }
}

}  // namespace Framework::Inventory
