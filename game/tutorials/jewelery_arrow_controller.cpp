/*
 * Points the player to the map: take it from the chest, choose it in the bag, use it. Each tap
 * clears the arrows and asks SetHint for the next step, which checks chest, bag and quest before
 * it shows one. The quest message switches the object off.
 */
#include "game/tutorials/jewelery_arrow_controller.h"

#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/inventory/items/item_name.h"
#include "game/tutorials/tutorial_inventory_hints.h"

REGISTER(JeweleryArrowController)

using enum JeweleryStep;

namespace {

constexpr auto kMap = ItemName::Resources_OldPirateMap;

constexpr const char* kLootMap = "LootMap";
constexpr const char* kAssembleMap = "AssebleMap";

}  // namespace

void JeweleryArrowController::onEnable() {
  if (!Instance) Instance = this;
  if (!SecondQuestMessage.empty()) QuestRuntime::listen(this, SecondQuestMessage);
}

void JeweleryArrowController::onDisable() {
  BagTutorial::onDisable();
  QuestRuntime::unlisten(this);
}

void JeweleryArrowController::OnMessage(const QuestRuntime::Message&) {
  object().setActive(false);
}

void JeweleryArrowController::SetHint(JeweleryStep step) {
  if (!isInitialized || !tutorialInventoryHints || !heroObject()) return;
  const auto cell = cellOf(kMap);
  if (step == JeweleryTakeAll && isChestFull()) tutorialInventoryHints->SetHintTakeAllON();
  if (step == JeweleryChooseItem && cell && isNodeActive(QuestID, kAssembleMap))
    tutorialInventoryHints->SetChoseItemHintToCell(*cell);
  // Asks for no quest step, unlike the choice of the cell; it is enough that the map was tapped
  // and is in the bag.
  if (step == JeweleryUse && cell && hasChosen(kMap)) tutorialInventoryHints->SetHintUseON();
}

void JeweleryArrowController::ClickedChooseItemButton(InventoryItemBase* item) {
  clearHints();
  remember(item);
  if (item) SetHint(JeweleryUse);
}

void JeweleryArrowController::ClickedTakeAllButton() {
  clearHints();
  SetHint(JeweleryChooseItem);
}

void JeweleryArrowController::CleanAllInventoryHints(Object*, const std::string&) {
  clearHints();
}

void JeweleryArrowController::bagShown() {
  // Outside these two steps the opened bag is left as it is, and not even the hints are cleared.
  if (!isNodeActive(QuestID, kLootMap) && !isNodeActive(QuestID, kAssembleMap)) return;
  clearHints();
  SetHint(JeweleryTakeAll);
  // Finds no cell while the map is still in the chest; ClickedTakeAllButton asks again.
  SetHint(JeweleryChooseItem);
}
