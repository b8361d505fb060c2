#include <algorithm>

#include "engine/core/scene.h"
#include "game/building/building_assistant.h"
#include "game/crafting/crafting_window_layout.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/slots/item_collection_slot_trader.h"
#include "game/inventory/slots/item_collection_slot_ui_box.h"
#include "game/inventory/slots/item_collection_slot_ui_key_trigger.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/box_ui.h"
#include "game/npcs/cap_ui.h"
#include "game/npcs/npc_ui.h"
#include "game/npcs/reputation_ui.h"
#include "game/npcs/trader_ui_c.h"
#include "game/tutorials/level_starting_tutorial.h"
#include "game/tutorials/present.h"
#include "game/tutorials/tutorial_arrow_controller.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/windows/ui_window.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/stand_ui.h"

// What the open window says to a drag: it refuses it, carries it out in its own way, or leaves it to the slot.

namespace Corvane::Inventory {

using Framework::General::PlayerManager;
using Framework::General::UI::isOpen;
using Framework::General::UI::windowOf;
using Framework::Inventory::BoxTrigger;
using Framework::Inventory::BoxUI;
using Framework::Inventory::EquippableInventoryItem;
using Framework::Inventory::InventoryManager;
using Framework::Inventory::ItemCollectionSlotUIBox;
using Framework::Inventory::ItemCollectionSlotUIKeyTrigger;
using Framework::Inventory::ItemManager;
using Framework::Inventory::UI::InventoryUIDragUtility;
using Framework::Inventory::UI::InventoryUIUtility;
using Framework::Inventory::UI::UIDragModel;

namespace {

constexpr const char* kBag = "Inventory";
constexpr const char* kPockets = "Skillbar";
constexpr const char* kMaterials = "CraftFromBox";
constexpr const char* kNpcMedicine = "MedicineCollection";
constexpr const char* kMedicine = "Heal";
constexpr const char* kFirstBoxAtHome = "box_home_init";
constexpr int kMedicinePocket = 2;
constexpr int kOpenStand = 2;

bool isCharacterOpen() {
  const auto* player = PlayerManager::inventoryPlayer();
  const auto* window = player && player->characterUI ? windowOf(*player->characterUI) : nullptr;
  return window && window->isVisible();
}

const EquippableInventoryItem* asBag(const Framework::Inventory::InventoryItemBase* item) {
  const auto* equippable = dynamic_cast<const EquippableInventoryItem*>(item);
  return equippable && equippable->extendBySlots ? equippable : nullptr;
}

Framework::Inventory::InventoryUI* bagOfPlayer() {
  for (auto* collection : InventoryManager::GetLootToCollections()) {
    if (auto* bag = dynamic_cast<Framework::Inventory::InventoryUI*>(collection)) return bag;
  }
  return nullptr;
}

// Takes pieces out of a box; answers how many are still to be taken. `changed` hears of every change.
uint32_t takeFrom(BoxTrigger& box, uint32_t id, uint32_t amount, const std::function<void()>& changed) {
  for (const auto& item : box.items()) {
    if (!item || item->ID() != id) continue;
    const uint32_t taken = std::min(amount, item->currentStackSize);
    if (!taken) break;
    item->currentStackSize -= taken;
    amount -= taken;
    if (!item->currentStackSize) destroyNow(&item->object());
    changed();
  }
  return amount;
}

// What was made of the home's materials is missing in its boxes afterwards.
void takeFromHome(uint32_t id, uint32_t amount) {
  for (const auto& built : BuildingAssistant::buildedItemsGO) {
    auto* box = built.isBox && built.buildingItemGO ? built.buildingItemGO->find<BoxTrigger>() : nullptr;
    if (!box || !amount) continue;
    amount = takeFrom(*box, id, amount, [&] {
      if (auto* saver = box->object().find<ObjectSaverLoader>()) saver->Save(true);
    });
  }
  for (BoxTrigger* box : findEvery<BoxTrigger>(Inactive::Include)) {
    if (box->uniqueName() != kFirstBoxAtHome) continue;
    takeFrom(*box, id, amount, [&] { box->ChangedBoxCollection(); });
    return;
  }
}

}  // namespace

// One drag that has ended on a slot.
struct ItemCollectionSlot::Drag {
  UIDragModel model;
  Item* item;     // that is dragged
  Item* endItem;  // that lies where it ended
  const Framework::Inventory::ItemCollectionSlotUI* startSlot;
  const Framework::Inventory::ItemCollectionSlotUI* endSlot;

  Collection& from() const { return *model.startItemCollection; }
  Collection& to() const { return *model.endItemCollection; }
  uint32_t start() const { return static_cast<uint32_t>(model.startIndex); }
  uint32_t end() const { return static_cast<uint32_t>(model.endIndex); }
  bool fromBag() const { return from().collectionName == kBag; }
  bool toBag() const { return to().collectionName == kBag; }
  template <class Slot>
  bool startsOn() const {
    return dynamic_cast<const Slot*>(startSlot);
  }
  template <class Slot>
  bool endsOn() const {
    return dynamic_cast<const Slot*>(endSlot);
  }
};

void ItemCollectionSlot::onDragEnd(PointerEvent& event) {
  PassDragTo(scrollRect, &PointerListener::onDragEnd, event);
  const bool anyOpen = isOpen<TraderUIC>() || isOpen<MechanismUI>() || isCharacterOpen() || isOpen<BoxUI>() ||
                       isOpen<CraftingWindowLayout>() || isOpen<CapUI>() || isOpen<ReputationUI>() ||
                       isOpen<StandUI>() || isOpen<NpcUI>();
  if (!anyOpen || !CanDrag()) return FrameworkEndDrag(event);

  const UIDragModel* ended = InventoryUIDragUtility::OnEndDrag(event);
  const auto* target = InventoryUIUtility::SlotAt(event.position);
  if (!ended || !ended->startItemCollection || !target || !target->itemCollection()) return;
  Drag drag{*ended, item(), target->item(), this, target};
  drag.model.endItemCollection = target->itemCollection();
  drag.model.endIndex = static_cast<int>(target->index());
  if (PassesWindowRules(drag, event)) FrameworkEndDrag(event);
}

bool ItemCollectionSlot::PassesWindowRules(const Drag& drag, PointerEvent& event) {
  if (isOpen<TraderUIC>()) return PassesTrader(drag, event);
  if (isOpen<MechanismUI>()) return PassesMechanism(drag);
  if (isCharacterOpen()) return PassesCharacter(drag);
  if (isOpen<BoxUI>()) return PassesBox(drag);
  if (isOpen<CraftingWindowLayout>()) return PassesCrafting(drag, event);
  if (isOpen<CapUI>() || isOpen<ReputationUI>()) return drag.fromBag() == drag.toBag();
  if (isOpen<StandUI>()) return PassesStand(drag);
  return PassesNpc(drag);
}

bool ItemCollectionSlot::PassesTrader(const Drag& drag, PointerEvent& event) {
  if (drag.endsOn<ItemCollectionSlotTrader>()) {
    const auto* wanted = TraderUIC::Instance->currentBlueprintItems.find(drag.model.endIndex);
    return wanted && wanted->ID == drag.item->ID();
  }
  if (!drag.startsOn<ItemCollectionSlotTrader>()) return true;
  if (drag.endItem && drag.endItem->ID() != drag.item->ID()) return false;
  // A trader's slot holds as much as he wants; elsewhere stacks are as big as ever.
  FrameworkEndDrag(event);
  if (Item* moved = drag.to().itemAt(drag.end())) {
    moved->maxStackSize = ItemManager::database()->item(static_cast<int64_t>(moved->ID()))->maxStackSize;
  }
  return false;
}

bool ItemCollectionSlot::PassesMechanism(const Drag& drag) const {
  if (!drag.startsOn<ItemCollectionSlotTrader>() && !drag.endsOn<ItemCollectionSlotTrader>()) return true;
  const auto* wanted = MechanismUI::Instance->currentBlueprintItems.find(drag.model.endIndex);
  if (!drag.endsOn<ItemCollectionSlotTrader>() || !wanted || wanted->ID != drag.item->ID()) return false;
  return !drag.endItem || drag.endItem->currentStackSize < static_cast<uint32_t>(wanted->amount);
}

bool ItemCollectionSlot::PassesCharacter(const Drag& drag) {
  if (drag.fromBag() && !drag.toBag() && TellIfBroken()) return false;
  if (ExchangesBagByUse(drag)) return false;
  if (!SuitsMedicinePocket(drag.model, drag.item, drag.endItem)) return false;
  if (drag.fromBag() && drag.toBag()) return true;
  // A worn bag stays where it is while its slots are needed.
  auto* worn = dynamic_cast<EquippableInventoryItem*>(drag.item);
  if (worn && worn->isEquipped() && !drag.endItem) return CanTakeOff(*worn, drag.toBag());
  return !asBag(drag.endItem) || ExchangesBag(drag);
}

bool ItemCollectionSlot::IsMedicinePocketInvolved(const Collection& collectionStart, int startIndex,
                                                  const Collection& collectionEnd, int endIndex, const Item* endItem) {
  const bool fromPockets = collectionStart.collectionName == kPockets,
             toPockets = collectionEnd.collectionName == kPockets;
  if (toPockets && endIndex == kMedicinePocket) return true;
  if (fromPockets && startIndex == kMedicinePocket && endItem) return true;
  return fromPockets && toPockets && startIndex == kMedicinePocket;
}

ItemCollectionSlot::Item* ItemCollectionSlot::ItemGoingIntoMedicinePocket(const Collection& collectionEnd, int endIndex,
                                                                          Item* startItem, Item* endItem) {
  if (collectionEnd.collectionName == kPockets && endIndex == kMedicinePocket) return startItem;
  return endItem ? endItem : startItem;
}

bool ItemCollectionSlot::SuitsMedicinePocket(const UIDragModel& drag, Item* startItem, Item* endItem) {
  const Collection& to = *drag.endItemCollection;
  if (!IsMedicinePocketInvolved(*drag.startItemCollection, drag.startIndex, to, drag.endIndex, endItem)) return true;
  const Item* going = ItemGoingIntoMedicinePocket(to, drag.endIndex, startItem, endItem);
  return going && going->categoryName() == kMedicine;
}

// A bag from the pockets takes the place of the one that is worn.
bool ItemCollectionSlot::ExchangesBagByUse(const Drag& drag) {
  const auto* dragged = asBag(drag.item);
  const auto* worn = asBag(drag.endItem);
  const bool applies = drag.startsOn<ItemCollectionSlotUIKeyTrigger>() &&
                       !drag.endsOn<ItemCollectionSlotUIKeyTrigger>() && dragged && worn && !drag.toBag();
  if (!applies) return false;
  const uint32_t lost = worn->extendBySlots - std::min(worn->extendBySlots, dragged->extendBySlots);
  if (lost && !bagOfPlayer()->CanRemoveSlots(lost)) return true;
  drag.item->Use();
  return true;
}

// What lies in the slots of the old bag has to fit into the new one.
bool ItemCollectionSlot::ExchangesBag(const Drag& drag) const {
  const EquippableInventoryItem* dragged = asBag(drag.item);
  const EquippableInventoryItem* there = asBag(drag.endItem);
  if (!dragged || dragged == there) return false;
  const uint32_t before = (drag.fromBag() ? there : dragged)->extendBySlots,
                 after = (drag.fromBag() ? dragged : there)->extendBySlots;
  return after >= before || bagOfPlayer()->CanRemoveSlots(before - after);
}

bool ItemCollectionSlot::PassesBox(const Drag& drag) {
  tell(&LevelStartingTutorial::OnDraggedItem, drag.item, drag.model);
  tell(&TutorialArrowController::OnDraggedItem, drag.item, drag.model);
  tell(&TutorialManager::OnDraggedItem, drag.item, drag.model);
  if (EquipFromBox(drag)) return false;
  const bool isMedicine = drag.startsOn<ItemCollectionSlotUIBox>() && drag.item->categoryName() == kMedicine &&
                          !drag.fromBag() && &drag.from() != &drag.to() && drag.to().collectionName == kPockets;
  if (isMedicine) {
    const uint32_t before = drag.item->currentStackSize;
    InventoryManager::SetCurrentSkillbarItem(drag.item, kMedicinePocket);
    return drag.from().itemAt(drag.start()) == drag.item && drag.item->currentStackSize == before;
  }
  return SuitsMedicinePocket(drag.model, drag.item, drag.endItem);
}

bool ItemCollectionSlot::EquipFromBox(const Drag& drag) {
  const auto* equippable = dynamic_cast<EquippableInventoryItem*>(drag.item);
  if (!equippable || !drag.startsOn<ItemCollectionSlotUIBox>() || drag.endsOn<ItemCollectionSlotUIBox>()) return false;
  return PlaceToWear(*equippable, true) && drag.item->Use() >= 0;
}

bool ItemCollectionSlot::PassesCrafting(const Drag& drag, PointerEvent& event) {
  if (drag.from().collectionName == kMaterials || drag.to().collectionName == kMaterials) {
    return TakeMaterials(drag, event);
  }
  const bool returnsFuel = CraftingWindowLayout::Instance->generator && !drag.fromBag() && drag.toBag();
  const bool meetsBag = drag.endItem && !drag.fromBag() && drag.toBag();
  if (!returnsFuel && !meetsBag) return true;
  SwapOrMergeSlot(&drag.from(), drag.start(), &drag.to(), drag.end(), true);
  return false;
}

// Materials of the home are shown beside the bench. What is taken from there leaves the boxes in which it lies.
bool ItemCollectionSlot::TakeMaterials(const Drag& drag, PointerEvent& event) {
  if (drag.to().collectionName == kMaterials) return false;
  const uint32_t id = drag.item->ID();
  if (drag.endItem && (drag.endItem->ID() != id || drag.endItem->currentStackSize >= drag.endItem->maxStackSize))
    return false;
  const uint32_t before = drag.from().GetItemCount(id);
  // They never change places: what came here in exchange would be gone with the window.
  if (!drag.endItem) {
    FrameworkEndDrag(event);
  } else if (drag.from().CanMergeSlots(drag.start(), &drag.to(), drag.end())) {
    drag.from().MergeSlots(drag.start(), &drag.to(), drag.end());
  } else {
    MergeAddSlots(&drag.from(), drag.start(), &drag.to(), drag.end(), true, true);
  }
  const uint32_t moved = before - std::min(before, drag.from().GetItemCount(id));
  if (moved && scenes().active().name() == "Home") takeFromHome(id, moved);
  return false;
}

bool ItemCollectionSlot::PassesStand(const Drag& drag) const {
  if (drag.fromBag() && drag.toBag()) return true;
  if (drag.toBag()) return !drag.endItem;
  if (!dynamic_cast<EquippableInventoryItem*>(drag.item)) return false;
  const StandUI& stand = *StandUI::Instance;
  return drag.fromBag() ? stand.CanPut(*drag.item, drag.model.endIndex) : stand.standType == kOpenStand;
}

bool ItemCollectionSlot::PassesNpc(const Drag& drag) const {
  if (!NpcUI::Instance->inventoryWeapon() || !drag.fromBag()) return true;
  return drag.toBag() || drag.to().collectionName == kNpcMedicine;
}

}  // namespace Corvane::Inventory
