#include <fmt/format.h>

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/text/format.h"
#include "game/crafting/crafting_window_layout.h"
#include "game/crafting/repair_kit_ui.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/framework_logger.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/box_ui.h"
#include "game/inventory/windows/info_box.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/npcs/cap_ui.h"
#include "game/npcs/trader_ui_c.h"
#include "game/quest_scenes/stone_head_ui.h"
#include "game/quests/alchimist_quest_controller.h"
#include "game/store/store.h"
#include "game/tutorials/hospital_tutorial_manager.h"
#include "game/tutorials/jewelery_arrow_controller.h"
#include "game/tutorials/level_starting_tutorial.h"
#include "game/tutorials/new_hospital_tutorial_controller.h"
#include "game/tutorials/present.h"
#include "game/tutorials/tutorial_arrow_controller.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/windows/ui_window.h"
#include "game/world/transport_ui.h"

// What a tap on an item does, and how stacks are filled up. The first open window decides.

namespace Corvane::Inventory {

using Framework::General::PlayerManager;
using Framework::General::UI::isOpen;
using Framework::General::UI::windowOf;
using Framework::Inventory::BoxUI;
using Framework::Inventory::CharacterUI;
using Framework::Inventory::ConsumableInventoryItem;
using Framework::Inventory::EquippableInventoryItem;
using Framework::Inventory::EquippableSlot;
using Framework::Inventory::EventType;
using Framework::Inventory::InventoryManager;
using Framework::Inventory::InventorySettingsManager;
using Framework::Inventory::ItemManager;
using Framework::Inventory::ItemName;
using Framework::Inventory::MobileUIActions;
using Framework::Inventory::StoneHeadUI;

namespace {

constexpr const char* kBag = "Inventory";
constexpr const char* kMaterials = "CraftFromBox";
constexpr const char* kFurniture = "Furniture";

bool liesIn(const Framework::Inventory::InventoryItemBase& item, std::string_view collectionName) {
  return item.itemCollection && item.itemCollection->collectionName == collectionName;
}

CharacterUI* character() {
  const auto* player = PlayerManager::inventoryPlayer();
  return player ? player->characterUI.get() : nullptr;
}

bool isCharacterOpen() {
  const auto* window = character() ? windowOf(*character()) : nullptr;
  return window && window->isVisible();
}

bool isKit(const Framework::Inventory::InventoryItemBase& item) {
  return item.Is(ItemName::Resources_ArmorRepairKit) || item.Is(ItemName::Resources_WeaponRepairKit);
}

// The bench burns fuel, and always keeps a piece of it.
bool isGenerator() {
  return isOpen<CraftingWindowLayout>() && CraftingWindowLayout::Instance->generator;
}

// What belongs into a slot of a trader or a machine; none where it does not matter.
const Framework::Inventory::InventoryItemBase* wantedIn(const Dictionary<int, CurrentBlueprintItems>& wanted,
                                                        uint32_t slot) {
  const CurrentBlueprintItems* entry = wanted.find(static_cast<int>(slot));
  return entry && entry->ID != CurrentBlueprintItems::kNone
             ? ItemManager::database()->item(static_cast<int64_t>(entry->ID))
             : nullptr;
}

// Gives an item to whoever still wants some of it.
template <class Window>
void give(const Framework::Inventory::InventoryItemBase& item) {
  if (!isOpen<Window>() || !item.itemCollection || !Window::Instance->mainItemsCollection) return;
  auto* collection = Window::Instance->mainItemsCollection.get();
  for (const auto& [slot, wanted] : Window::Instance->currentBlueprintItems) {
    const auto* there = collection->itemAt(static_cast<uint32_t>(slot));
    if (wanted.ID != item.ID() || (there && there->currentStackSize >= static_cast<uint32_t>(wanted.amount))) continue;
    item.itemCollection->SwapOrMerge(item.index, collection, static_cast<uint32_t>(slot), true);
    return;
  }
}

}  // namespace

EquippableSlot* PlaceToWear(const EquippableInventoryItem& item, bool onlyFree) {
  if (!character()) return nullptr;
  for (const auto& slot : character()->equippableSlots()) {
    if (slot && slot->IsInUse() && slot->Takes(item.equipmentType) && (!onlyFree || !slot->item())) return slot;
  }
  return nullptr;
}

// Gestures

bool ItemCollectionSlot::CheckMobileInput(MobileUIActions tap, EventType eventUsed, const PointerEvent& eventData) {
  const auto& settings = InventorySettingsManager::database();
  if (settings.unstackKeys.AllPressed(tap, eventUsed, &eventData)) return ShowInformation();
  if (settings.useItemKeys.AllPressed(tap, eventUsed, &eventData)) {
    if (item() && liesIn(*item(), "Skillbar") && !dynamic_cast<ConsumableInventoryItem*>(item())) return false;
    // The first tap only chooses: otherwise nobody could part a stack of food without eating from it.
    if (toggle && toggle->isInteractive() && !toggle->isOn()) return true;
    TriggerUse();
    return true;
  }
  if (settings.useContextMenu && settings.triggerContextMenuKeys.AllPressed(tap, eventUsed, &eventData)) {
    TriggerContextMenu();
    return true;
  }
  return false;
}

bool ItemCollectionSlot::ShowInformation() {
  if (!InfoBox::Instance) return true;
  if (const Item* explained = ItemToExplain()) InfoBox::Instance->HandleInfoBox(const_cast<Item*>(explained));
  return true;
}

// An empty slot of a trader or a machine tells what it waits for.
const ItemCollectionSlot::Item* ItemCollectionSlot::ItemToExplain() const {
  const auto* hovered = currentlyHoveringSlot.get();
  if (!hovered) return nullptr;
  if (hovered->item()) return hovered->item();
  if (isOpen<TraderUIC>()) {
    const TraderUIC& trader = *TraderUIC::Instance;
    const bool isTraders = trader.mainItemsCollection && hovered->itemCollection() &&
                           trader.mainItemsCollection->object().name() == hovered->itemCollection()->object().name();
    if (isTraders && trader.currentBlueprintItems.contains(static_cast<int>(hovered->index()))) {
      return wantedIn(trader.currentBlueprintItems, hovered->index());
    }
    return ItemManager::database()->item(trader.uniqueName == "Quest" ? ItemName::Food_CookedMeat
                                                                      : ItemName::Clothes_AssaultPants);
  }
  return isOpen<MechanismUI>() ? wantedIn(MechanismUI::Instance->currentBlueprintItems, hovered->index()) : nullptr;
}

// Choosing

void ItemCollectionSlot::Click() {
  if (!toggle) return;
  if (InventoryWindow::Instance) ShowButtons(toggle->isOn());
  if (!toggle->isOn()) return;
  tell(&TutorialManager::ClickedChooseItemButton, item());
  tell(&HospitalTutorialManager::ClickedChooseItemButton, item());
  tell(&JeweleryArrowController::ClickedChooseItemButton, item());
  tell(&NewHospitalTutorialController::ClickedChooseItemButton, item());
  if (item()) {
    tell(&TutorialArrowController::ClickOnItem, item()->ID());
    tell(&LevelStartingTutorial::ClickOnItem, item()->ID());
  } else {
    tell(&LevelStartingTutorial::InventoryAllClean);
  }
}

void ItemCollectionSlot::ShowButtons(bool chosen) {
  InventoryWindow& window = *InventoryWindow::Instance;
  const bool builds = chosen && item() && item()->categoryName() == kFurniture;
  if (windowOf(window) && windowOf(window)->isVisible()) {
    SetActive(window.buildButton, builds);
    SetActive(window.chooseButton, !builds);
  }
  const auto allow = [](Button* button, bool allowed) {
    if (button) button->setInteractive(allowed);
  };
  if (chosen) {
    window.ChooseButtonStatus(item());
  } else {
    allow(window.chooseButton, false);
  }
  allow(window.dropButton, chosen && item() && !item()->isUniqueQuestItem);
  allow(window.separateButton, chosen && item());
}

// Using

bool ItemCollectionSlot::GoesByReference() const {
  return itemCollection() && itemCollection()->useReferences;
}

// Tutorials hear of the tap, whatever comes of it.
bool ItemCollectionSlot::MayBeUsed() {
  tell(&NewHospitalTutorialController::ClickedUseButton);
  tell(&HospitalTutorialManager::ClickedUseButton);
  tell(&JeweleryArrowController::ClickedUseButton);
  if (!item()) return false;
  tell(&LevelStartingTutorial::ClickOnUse);
  tell(&TutorialArrowController::ClickOnUse);
  return !GoesByReference() || (item()->itemCollection && item()->itemCollection->canUseItemsFromReference);
}

void ItemCollectionSlot::TriggerUse() {
  if (!MayBeUsed()) return;
  if (UseKitOrGift()) return;

  if (isOpen<BoxUI>()) {
    PutIntoBox();
  } else if (isOpen<CraftingWindowLayout>()) {
    if (liesIn(*item(), kMaterials)) return;
    PutOntoBench();
  } else if (isOpen<TraderUIC>() || isOpen<MechanismUI>()) {
    GiveToTrader();
  } else if (isOpen<StoneHeadUI>()) {
    GiveToStoneHead();
  } else if (isOpen<TransportUI>()) {
    TakeFromTransport();
  } else {
    if (isCharacterOpen() && liesIn(*item(), kBag) && TellIfBroken()) return;
    UseItem();
  }
  FinishUse();
}

void ItemCollectionSlot::ChooseUse() {
  if (!MayBeUsed()) return;

  if (isOpen<StoneHeadUI>()) {
    if (liesIn(*item(), kBag)) GiveToStoneHead();
  } else if (isCharacterOpen()) {
    if (liesIn(*item(), kBag) && TellIfBroken()) return;
    UseItem();
  } else if (isOpen<BoxUI>()) {
    if (TellIfBroken()) return;
    EquipBesideBox();
  } else {
    item()->Use();
  }
  FinishUse();
}

void ItemCollectionSlot::UseItem() {
  auto* worn = dynamic_cast<EquippableInventoryItem*>(item());
  if (!worn || !worn->isEquipped() || CanTakeOff(*worn, true)) item()->Use();
}

// While there is no room for it, or for what lies in its slots, it stays on, and the player learns why.
bool ItemCollectionSlot::CanTakeOff(EquippableInventoryItem& worn, bool intoBag) {
  if (worn.CanUnEquip(intoBag)) return true;
  InventoryManager::langDatabase().collectionFull.Show(
      {worn.nameLocalize(), worn.description(),
       localisation().textOr("Inventory/StaysOn_Label", "Inventories is full")});
  return false;
}

void ItemCollectionSlot::FinishUse() {
  if (GoesByReference() && item()) itemCollection()->NotifyReferenceUsed(item(), item()->ID(), index(), 1);
  Repaint();
  if (AlchimistQuestController::Instance) AlchimistQuestController::Instance->UpdateData();
  tell(&TutorialManager::CleanAllInventoryHints, nullptr, "");
  tell(&HospitalTutorialManager::CleanAllInventoryHints, nullptr, "");
}

// A thing that was never meant to last can't be worn.
bool ItemCollectionSlot::TellIfBroken() {
  const auto* equippable = dynamic_cast<EquippableInventoryItem*>(item());
  if (!equippable || equippable->MaxDurability() >= 1) return false;
  const std::string reason =
      formatText(localisation().textOr("Inventory/ItemCannotBeUsed_Label", " "), {item()->nameLocalize()});
  InventoryManager::langDatabase().collectionFull.Show({item()->name(), item()->description(), reason});
  return true;
}

bool ItemCollectionSlot::UseKitOrGift() {
  if (isKit(*item())) {
    if ((isOpen<CapUI>() && !liesIn(*item(), kBag)) || !RepairKitUI::Instance) return true;
    RepairKitUI::Instance->repairItem = item();
    windowOf(*RepairKitUI::Instance)->Show();
    return true;
  }
  const bool isRed = item()->Is(ItemName::Resources_GiftInARedBox);
  if (!isRed && !item()->Is(ItemName::Resources_GiftInABlueBox)) return false;
  if (isOpen<CraftingWindowLayout>() && !liesIn(*item(), kBag)) return false;
  const char* const pack = isRed ? "pack_181_1" : "pack_182_1";
  if (Store::Instance && Store::Instance->ActivateGift(pack)) item()->itemCollection->RemoveItem(item()->ID(), 1);
  return true;
}

void ItemCollectionSlot::PutIntoBox() {
  BoxUI::Instance->AddItemAndRemove(item());
}

// Into the first place of the grid where a recipe wants it.
void ItemCollectionSlot::PutOntoBench() {
  CraftingWindowLayout& bench = *CraftingWindowLayout::Instance;
  if (!liesIn(*item(), kBag)) {
    if (!bench.generator) TakeBack();
    return;
  }
  if (!bench.currentCategory || !bench.mainItemsCollection) return;
  for (const auto* blueprint : bench.currentCategory->blueprints) {
    for (const auto& layout : blueprint->blueprintLayouts) {
      if (!layout.enabled) continue;
      uint32_t place = 0;
      for (const auto& row : layout.rows) {
        for (const auto& cell : row.columns) {
          const uint32_t at = place++;
          if (!cell.item || cell.amount <= 0 || cell.item->ID() != item()->ID()) continue;
          const Item* there = bench.mainItemsCollection->itemAt(at);
          if (there && (there->ID() != item()->ID() || there->currentStackSize >= there->maxStackSize)) continue;
          item()->itemCollection->SwapOrMerge(item()->index, bench.mainItemsCollection, at, true);
          return;
        }
      }
    }
  }
}

void ItemCollectionSlot::GiveToTrader() {
  const Ref<Item> given = item();
  give<TraderUIC>(*given);
  if (given && given->itemCollection) give<MechanismUI>(*given);
}

void ItemCollectionSlot::GiveToStoneHead() {
  StoneHeadUI& stoneHead = *StoneHeadUI::Instance;
  if (!liesIn(*item(), kBag)) {
    TakeBack();
  } else if (stoneHead.collectionSize()) {
    item()->itemCollection->SwapOrMerge(item()->index, stoneHead.Item(0).itemCollection(), 0, true);
  }
}

void ItemCollectionSlot::TakeFromTransport() {
  if (!liesIn(*item(), kBag)) TakeBack();
}

// Into the bag, if there is room.
bool ItemCollectionSlot::TakeBack() {
  return InventoryManager::AddItemAndRemove(item());
}

void ItemCollectionSlot::EquipBesideBox() {
  auto* equippable = dynamic_cast<EquippableInventoryItem*>(item());
  const EquippableSlot* place = equippable ? PlaceToWear(*equippable, false) : nullptr;
  if (place && !equippable->extendBySlots) {
    item()->itemCollection->SwapOrMerge(item()->index, place->characterCollection(), place->index(), true);
  } else if (place || !equippable) {
    item()->Use();
  }
}

// Filling up stacks

bool ItemCollectionSlot::SwapOrMergeSlot(Collection* handler1, uint32_t slot1, Collection* handler2, uint32_t slot2,
                                         bool repaint) {
  if (!handler1 || !handler2 || (handler1 == handler2 && slot1 == slot2) || !handler2->canPutItemsInCollection)
    return false;
  if (handler1->CanMergeSlots(slot1, handler2, slot2))
    return handler1->MergeSlots(slot1, handler2, slot2, repaint, true);
  if (CanMergeAddSlots(handler1, slot1, handler2, slot2)) {
    return MergeAddSlots(handler1, slot1, handler2, slot2, repaint, true);
  }
  if (isGenerator()) return SwapSlots2(handler1, slot1, handler2, slot2, repaint, true);
  return handler1->SwapSlots(slot1, handler2, slot2, repaint, true);
}

bool ItemCollectionSlot::CanMergeAddSlots(Collection* collection1, uint32_t slot1, Collection* collection2,
                                          uint32_t slot2) const {
  const Item* source = collection1->itemAt(slot1);
  const Item* target = collection2->itemAt(slot2);
  if (!source || !target || !collection1->canStackItemsInCollection || !collection2->canPutItemsInCollection)
    return false;
  if (collection1->useReferences || collection2->useReferences || !source->Equals(target, false)) return false;

  const bool isFuel = isGenerator() && CraftingWindowLayout::Instance->IsFuel(*source);
  if (isFuel && source->currentStackSize < 2) return false;
  const uint32_t moved = source->currentStackSize - (isFuel ? 1 : 0), most = target->maxStackSize;
  return target->currentStackSize + moved > most && moved != most && target->currentStackSize < most;
}

bool ItemCollectionSlot::MergeAddSlots(Collection* collection1, uint32_t slot1, Collection* collection2, uint32_t slot2,
                                       bool repaint, bool fireEvents) {
  if (!CanMergeAddSlots(collection1, slot1, collection2, slot2)) return false;
  Item& source = *collection1->itemAt(slot1);
  Item& target = *collection2->itemAt(slot2);
  const uint32_t amount = target.maxStackSize - target.currentStackSize;
  target.currentStackSize += amount;
  source.currentStackSize -= amount;
  ReportMove(collection1, slot1, collection2, slot2, target, amount, repaint, fireEvents);
  return true;
}

bool ItemCollectionSlot::SwapSlots2(Collection* collection1, uint32_t slot1, Collection* collection2, uint32_t slot2,
                                    bool repaint, bool fireEvents) {
  Item* source = collection1->itemAt(slot1);
  if (!source || !isGenerator() || !CraftingWindowLayout::Instance->IsFuel(*source)) return false;
  if (source->currentStackSize < 2 || collection2->itemAt(slot2)) return false;

  Item& moved = source->CreateCopy();
  moved.currentStackSize = source->currentStackSize - 1;
  if (!collection2->SetItem(slot2, &moved)) {
    destroy(&moved.object());
    return false;
  }
  source->currentStackSize = 1;
  ReportMove(collection1, slot1, collection2, slot2, moved, moved.currentStackSize, repaint, fireEvents);
  return true;
}

void ItemCollectionSlot::ReportMove(Collection* collection1, uint32_t slot1, Collection* collection2, uint32_t slot2,
                                    Item& moved, uint32_t amount, bool repaint, bool fireEvents) {
  Item* source = collection1->itemAt(slot1);
  if (collection1 != collection2) {
    collection2->NotifyItemAdded(&moved, amount, true);
    collection1->NotifyItemRemoved(source, source->ID(), slot1, amount);
    Framework::General::FrameworkLogger::LogVerbose(fmt::format(
        "Merged an item in another collection {} -> {}: {} of #{}, now {} and {}", collection1->collectionName,
        collection2->collectionName, amount, source->ID(), source->currentStackSize, moved.currentStackSize));
  }
  if (fireEvents) collection1->OnMergedSlots(collection1, slot1, collection2, slot2);
  if (!repaint) return;
  collection1->Item(slot1).Repaint();
  collection2->Item(slot2).Repaint();
}

}  // namespace Corvane::Inventory
