#include "game/ui/hud/pocket_button_ui.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/game_manager.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/ui/helpers/tap_sounds.h"
#include "game/ui/hud/steps_back.h"
#include "game/world/scene_effects.h"

REGISTER(PocketButtonUI)

using Corvane::Inventory::kMedicinePocket;

namespace {

constexpr float kReserveAlpha = 0.55f;
constexpr float kStrengthOfEmpty = 0.45f;
constexpr float kSecondsBetweenLooks = 0.3f;

const EquippableSlot* slotFor(const EquippableInventoryItem& gear) {
  const EquippableSlot* found = nullptr;
  for (const EquippableSlot* slot : PlayerManager::inventoryPlayer()->characterUI->equippableSlots()) {
    if (!slot->equipmentTypes.empty() && slot->equipmentTypes.front() == gear.equipmentType) found = slot;
  }
  return found;
}

// Whether that bag, in the place of the one he wears, would leave him no free slot.
bool wouldSpill(const EquippableInventoryItem& bag) {
  const auto* worn =
      dynamic_cast<EquippableInventoryItem*>(InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag, 0));
  return worn && worn->extendBySlots >= bag.extendBySlots &&
         worn->extendBySlots - bag.extendBySlots >= InventoryManager::GetCountEmptySlotsInventory();
}

bool onlyHeals(const InventoryItemBase& item) {
  return Framework::Inventory::statValue(item.stats, "HP") > 0 && std::ranges::all_of(item.stats, [](const auto& part) {
           return part.stat->statName == "HP" || part.stat->category == "Item";
         });
}

float healingOf(const InventoryItemBase& item) {
  return Framework::Inventory::statValue(item.stats, "HP");
}

// What comes nearest to his wound, and nothing that a quest wants.
InventoryItemBase* medicineInBag() {
  const GameManager* game = GameManager::Instance;
  const float wound = game ? static_cast<float>(game->GetMaxEHP()) - game->HP() : 0;
  const auto missesBy = [wound](const InventoryItemBase& item) { return std::abs(healingOf(item) - wound); };
  InventoryItemBase* medicine = nullptr;
  for (const auto& item : InventoryManager::GetItemInventory()) {
    if (!item || item->isUniqueQuestItem || !item->IsOf(ItemNameCategory::Heal) || !onlyHeals(*item)) continue;
    if (!medicine || missesBy(*item) < missesBy(*medicine)) medicine = item;
  }
  return medicine;
}

// Pills against radiation count as well; what a quest wants doesn't.
bool hasMedicineInBag() {
  return std::ranges::any_of(InventoryManager::GetItemInventory(), [](const auto& item) {
    return item && !item->isUniqueQuestItem && item->IsOf(ItemNameCategory::Heal);
  });
}

}  // namespace

void PocketButtonUI::onEnable() {
  start(followHisWounds());
}

// What the empty medicine pocket would take out of the bag depends on how badly he is hurt.
Routine PocketButtonUI::followHisWounds() {
  for (;; co_await seconds(kSecondsBetweenLooks)) {
    if (indexCurrent != kMedicinePocket || InventoryManager::GetCurrentSkillbarItem(kMedicinePocket)) continue;
    const InventoryItemBase* reserve = medicineInBag();
    if (reserve && reserve->icon() != PocketIcon->sprite()) Refresh();
  }
}

void PocketButtonUI::SetPocket(int index, const InventoryItemBase* item, uint32_t count) {
  indexCurrent = index;
  // While there is no medicine in its pocket, the one that a tap would take out of the bag is seen there, paler.
  const InventoryItemBase* reserve = !item && index == kMedicinePocket ? medicineInBag() : nullptr;
  if (reserve) {
    item = reserve;
    count = InventoryManager::GetItemCountLike(*reserve, false);
  }
  PocketIcon->setSprite(item ? item->icon() : iconButtonBackDefault);
  PocketIcon->setAlpha(reserve ? kReserveAlpha : 1);
  // Food and medicine go one after the other, but what he takes in hand stays there.
  object().find<Button>()->countsEveryTap = dynamic_cast<const ConsumableInventoryItem*>(item);
  if (auto* button = object().find<StepsBack>()) button->strength = item ? 1 : kStrengthOfEmpty;
  if (brokenPocketIcon) brokenPocketIcon->setEnabled(item && item->IsBroken());
  const bool isStack = item && count > 1;
  PocketCount->setText(isStack ? toText(count) : "");
  PocketCount->object().parent()->find<Image>()->setEnabled(isStack);
}

void PocketButtonUI::Refresh() {
  const InventoryItemBase* item = InventoryManager::GetCurrentSkillbarItem(indexCurrent);
  SetPocket(indexCurrent, item, item ? item->currentStackSize : 0);
}

void PocketButtonUI::OnPocketUse() {
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero || hero->isDead()) return;
  logInfo("OnPocketUse {}", indexCurrent);

  InventoryItemBase* item = InventoryManager::GetCurrentSkillbarItem(indexCurrent);
  // Nobody opens his bag in a fight, and each wound wants its own medicine. The pocket is left to what he puts there.
  if (!item && indexCurrent == kMedicinePocket) item = medicineInBag();
  const auto* gear = dynamic_cast<EquippableInventoryItem*>(item);
  if (gear && hero->movementController->State == BaseMovementController::CharacterState::Attacking)
    return TapSounds::refuse();

  const EquippableSlot* slot = gear ? slotFor(*gear) : nullptr;
  bool isUsed = false;
  if (slot && gear->extendBySlots == 0) {
    isUsed = item->itemCollection->SwapOrMerge(item->index, slot->characterCollection(), slot->index(), true);
    hero->WeaponSwitch();
  } else if (slot && wouldSpill(*gear)) {
    warnPlayer(localisation().textOrTerm("Inventory/BagTooSmall_Label"));
  } else if (item) {
    isUsed = item->Use() >= 0;
  }
  if (!isUsed) TapSounds::refuse();
  const bool hasNothingForIt = indexCurrent == kMedicinePocket && !hasMedicineInBag();
  if (!item && !emptyTerm.empty()) tellPlayer(hasNothingForIt ? "Hud/NoMedicine" : emptyTerm);
  hero->PocketChange();
}
