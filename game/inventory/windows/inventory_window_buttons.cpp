#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "game/building/building_assistant.h"
#include "game/core/game_manager.h"
#include "game/crafting/production/crafting_window_layout.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/player_deeds.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/windows/inventory_dialogs.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/ui/windows/ui_window.h"
#include "game/world/boxes/box_trigger.h"

// What the buttons of the bag do, and the materials that a bench at home finds in the boxes around it.

namespace Corvane::Inventory {

using Framework::General::UI::isOpen;
using Framework::General::UI::UIWindow;
using Framework::General::UI::windowOf;
using Framework::Inventory::BlueprintCategory;
using Framework::Inventory::BoxTrigger;
using Framework::Inventory::ConfirmationDialog;
using Framework::Inventory::ConsumableInventoryItem;
using Framework::Inventory::CraftingBlueprint;
using Framework::Inventory::EquippableInventoryItem;
using Framework::Inventory::InventoryManager;
using Framework::Inventory::InventorySettingsManager;
using Framework::Inventory::ItemManager;
using Framework::Inventory::ItemName;

namespace {

constexpr const char* kFurniture = "Furniture";
constexpr const char* kFirstBoxAtHome = "box_home_init";
constexpr uint32_t kLargeBag = 9;  // slots; a larger one is never thrown away by a button

bool isKit(const Framework::Inventory::InventoryItemBase& item) {
  return item.Is(ItemName::Resources_ArmorRepairKit) || item.Is(ItemName::Resources_WeaponRepairKit);
}

bool isGift(const Framework::Inventory::InventoryItemBase& item) {
  return item.Is(ItemName::Resources_GiftInARedBox) || item.Is(ItemName::Resources_GiftInABlueBox);
}

}  // namespace

void InventoryWindow::WireButtons() {
  const auto wire = [this](Button* button, void (InventoryWindow::*operation)()) {
    if (button) button->tapped.add(this, operation);
  };
  wire(chooseButton, &InventoryWindow::ChooseButton);
  wire(buildButton, &InventoryWindow::BuildButton);
  wire(separateButton, &InventoryWindow::SeparateButton);
  wire(sortButton, &InventoryWindow::SortButton);
  wire(dropButton, &InventoryWindow::DropButton);
  wire(closeButton, &InventoryWindow::CloseButton);
  wire(goldButton, &InventoryWindow::BuyGold);
  wire(capButton, &InventoryWindow::BuyCurrency);
  wire(creditButton, &InventoryWindow::BuyCurrency);
}

ItemCollectionSlot* InventoryWindow::ChosenSlot() const {
  const auto* group = object().find<ToggleGroup>();
  const Toggle* chosen = group ? group->on() : nullptr;
  return chosen ? chosen->object().find<ItemCollectionSlot>() : nullptr;
}

// Furniture is built, all else is used.
void InventoryWindow::ShowButtons() {
  const ItemCollectionSlot* slot = ChosenSlot();
  const Item* chosen = slot ? slot->item() : nullptr;
  const bool builds = chosen && chosen->categoryName() == kFurniture;
  if (chooseButton && buildButton) {
    chooseButton->object().setActive(!builds);
    chooseButton->setInteractive(false);
    buildButton->object().setActive(builds);
  }
  if (separateButton) separateButton->setInteractive(chosen);
  if (dropButton) dropButton->setInteractive(chosen && !chosen->isUniqueQuestItem);
}

void InventoryWindow::ChooseButtonStatus(const Item* item) {
  if (!chooseButton) return;
  const bool isUsable = item && (dynamic_cast<const EquippableInventoryItem*>(item) ||
                                 dynamic_cast<const ConsumableInventoryItem*>(item) || isGift(*item) || isKit(*item));
  chooseButton->setInteractive(isUsable);
}

void InventoryWindow::ChooseButton() {
  if (ItemCollectionSlot* slot = ChosenSlot()) slot->ChooseUse();
}

void InventoryWindow::BuildButton() {
  const ItemCollectionSlot* slot = ChosenSlot();
  const Item* furniture = slot ? slot->item() : nullptr;
  if (!furniture || furniture->categoryName() != kFurniture) return;
  const auto makesIt = [&](const CraftingBlueprint* blueprint) {
    const auto& results = blueprint->resultItems;
    return blueprint->constructionType == CraftingBlueprint::ConstructionTypes::Furniture &&
           std::any_of(results.begin(), results.end(),
                       [&](const auto& row) { return row.item && row.item->ID() == furniture->ID(); });
  };
  const auto blueprints = InventoryManager::GetBlueprints(BlueprintCategory::Furniture);
  const auto found = std::find_if(blueprints.begin(), blueprints.end(), makesIt);
  if (found == blueprints.end() || !BuildingAssistant::Instance) return;
  BuildingAssistant::Instance->AutoBuildFurniture(*found);
  PlayerDeeds::TappedBuild();
  windowOf(*this)->Hide();
  CloseButton();
}

void InventoryWindow::SeparateButton() {
  if (ItemCollectionSlot* slot = ChosenSlot()) slot->TriggerUnstack(slot->itemCollection(), -1);
}

// The choice goes with its item, or with the stack that has taken it up.
void InventoryWindow::SortButton() {
  const ItemCollectionSlot* slot = ChosenSlot();
  const Ref<Item> chosen = slot ? slot->item() : nullptr;
  const uint32_t id = chosen ? chosen->ID() : 0;
  const bool hadItem = chosen;
  for (Collection* collection : InventoryManager::GetLootToCollections()) collection->SortCollection();

  if (auto* group = object().find<ToggleGroup>()) group->switchAllOff();
  const Item* moved = chosen || !hadItem ? chosen.get() : InventoryManager::FindItemInventory(id);
  if (!moved || !moved->itemCollection) return;
  const auto* place = dynamic_cast<ItemCollectionSlot*>(&moved->itemCollection->Item(moved->index));
  if (place && place->toggle) place->toggle->setOn(true);
}

void InventoryWindow::DropButton() {
  ItemCollectionSlot* slot = ChosenSlot();
  Item* item = slot ? slot->item() : nullptr;
  if (!item || item->isUniqueQuestItem || !item->itemCollection) return;
  const auto* equippable = dynamic_cast<EquippableInventoryItem*>(item);
  const std::string& place = slot->itemCollection()->collectionName;
  if ((equippable && equippable->extendBySlots > kLargeBag) || place == "CapShopCollection" ||
      place == "CapItemsCollection")
    return;

  if (!MayLeaveItsPlace(*item, false)) return;

  const Ref<Item> dropped = item;
  const auto drop = [dropped] {
    if (dropped && dropped->itemCollection && dropped->itemCollection->RemoveItem(dropped)) destroy(&dropped->object());
  };
  if (!InventorySettingsManager::database().showConfirmationDialogWhenDroppingItem) return drop();
  ConfirmationDialog* dialog = InventoryManager::instance->confirmationDialog;
  if (!dialog) {
    return logError(
        "Trying to drop item with confimration dialog, but dialog is not assigned, please check your settings.");
  }
  const auto& message = InventoryManager::langDatabase().confirmationDialogDrop;
  dialog->ShowDialog(*slot->itemCollection(), message.title(), message.message(), *item, [drop](auto&) { drop(); });
}

void InventoryWindow::CloseButton() {
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(false);
}

void InventoryWindow::BuyGold() {
  if (!GameManager::Instance) return;
  GameManager::Instance->OpenStore("Bagpack", "coins");
  GameManager::Instance->HideInventoryWindows(false);
}

void InventoryWindow::BuyCurrency() {
  if (!GameManager::Instance) return;
  GameManager::Instance->OpenStore("", "coins");
  GameManager::Instance->HideInventoryWindows(false);
}

// Materials from the boxes of the home

void InventoryWindow::EmptyMaterials() {
  if (craftFromBoxCollection) craftFromBoxCollection->Resize(0, true);
  Object* parent = InventoryManager::instance ? InventoryManager::instance->craftFromBoxObjectsParent.get() : nullptr;
  if (parent) clearChildren(*parent);
}

void InventoryWindow::GetItemsFromBoxes() {
  EmptyMaterials();
  if (!craftFromBoxCollection || scenes().active().name() != "Home" || !isOpen<CraftingWindowLayout>()) return;
  const auto* category = CraftingWindowLayout::Instance->currentCategory.get();
  if (!category) return;

  // What some recipe of the bench needs, each item once.
  std::vector<Item*> materials;
  for (Item* item : ItemsInBoxes()) {
    const bool isNeeded =
        std::any_of(category->blueprints.begin(), category->blueprints.end(), [&](const auto* blueprint) {
          const auto& needs = blueprint->requiredItems;
          return blueprint->playerLearnedBlueprint && std::any_of(needs.begin(), needs.end(), [&](const auto& row) {
                   return row.item && row.item->ID() == item->ID();
                 });
        });
    if (isNeeded && !std::count(materials.begin(), materials.end(), item)) materials.push_back(item);
  }
  craftFromBoxCollection->Resize(static_cast<uint32_t>(materials.size()), true);
  for (const Item* item : materials) AddItemToCollection(*item);
  const uint32_t filled = craftFromBoxCollection->collectionSize() - craftFromBoxCollection->GetEmptySlotsCount();
  craftFromBoxCollection->Resize(filled, true);
  for (const auto& slot : craftFromBoxCollection->items()) slot->Repaint();
}

std::vector<InventoryWindow::Item*> InventoryWindow::ItemsInBoxes() const {
  std::vector<Item*> all;
  const auto add = [&](const BoxTrigger* box) {
    if (!box) return;
    for (const auto& item : box->items()) {
      if (item) all.push_back(item);
    }
  };
  if (BuildingAssistant::Instance) {
    for (const auto& built : BuildingAssistant::Instance->buildedItemsGO)
      add(built->buildingItemGO->find<BoxTrigger>());
  }
  const auto boxes = findEvery<BoxTrigger>(Inactive::Include);
  const auto first =
      std::find_if(boxes.begin(), boxes.end(), [](const auto* box) { return box->uniqueName() == kFirstBoxAtHome; });
  if (first != boxes.end()) add(*first);
  return all;
}

void InventoryWindow::AddItemToCollection(const Item& item) {
  Item& copy = ItemManager::database()->item(static_cast<int64_t>(item.ID()))->CreateCopy();
  copy.currentStackSize = item.currentStackSize;
  copy.SetDurability(item.durability());
  copy.repair = item.repair;
  copy.SetInstalledWeaponModifications(item.InstalledWeaponModifications());
  craftFromBoxCollection->AddItem(&copy, nullptr, true, true);
}

}  // namespace Corvane::Inventory
