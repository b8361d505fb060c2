#include "game/building/building_assistant.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/inventory/windows/box_ui.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/journal.h"
#include "tests/game/quests/honest/honest_player.h"

bool HonestPlayer::fall() {
  if (!Hero::Instance) return false;
  GameManager::Instance->SaveHP(0, true);
  return hero().IsDying;
}

void HonestPlayer::loseEverything() {
  if (fall()) riseAgain(false);
}

void HonestPlayer::throwAwayAStack() {
  const auto things = Inventory::GetItemInventory();
  if (things.empty()) return;
  const Ref<Item> stack = things[mood.below(0, static_cast<int>(things.size()))];
  stack->itemCollection->RemoveItem(stack);
}

void HonestPlayer::stowEverything() {
  travelTo("Home");
  use("HomeBox");
  for (const auto& item : Inventory::GetItemInventory()) {
    if (homeBox().isOpen()) BoxUI::Instance->SendTapped(*item);
  }
  closeWindows();
  owned({});
}

void HonestPlayer::hoardRubbish() {
  const auto fillBag = [] {
    while (Inventory::GetCountEmptySlotsInventory() > 0) Inventory::AddItem(ItemName::Resources_Branch);
  };
  fillBag();
  if (here() != "Home") return;
  stowEverything();
  fillBag();
}

void HonestPlayer::meddleWith(ItemName furniture) {
  if (!stands(furniture)) return;
  travelTo("Home");
  if (!BuildingAssistant::Instance) throw Interruption{};  // some have woken up elsewhere
  BuildingAssistant& base = *BuildingAssistant::Instance;
  base.EnterToBuildingMode(BuildingType::Furniture);
  base.currentBuildingItemGameObject = base.recordOf(*built(furniture));
  switch (mood.below(0, 4)) {
    case 0:
      base.PutBackInInventoryCurrentBuildingItemGameObject();
      break;
    case 1:
      base.MoveCurrentBuildingItemGameObject();
      base.PlaceBuildingItem();
      break;
    case 2:
      base.BringDamageBuilding(*base.currentBuildingItemGameObject->buildingItem, built(furniture)->durability);
      break;
    default:
      base.RemoveCurrentBuildingItemGameObject();
  }
  base.ResetCurrentBuildingItem();
  base.ExitFromBuildingMode();
}

void HonestPlayer::abandonAll() {
  for (QuestRuntime::Quest* quest : QuestsController::Instance->questJournal->quests()) {
    if (quest->mayAbandon && quest->state() == QuestRuntime::QuestState::Active)
      QuestsController::Instance->questJournal->abandon(quest);
  }
}

void HonestPlayer::comeBackAfter(std::chrono::hours absence) {
  const std::string scene = here();
  const auto then = time().wall() + absence;
  restart();
  time().setWall(then);
  begin(scene);
}

void HonestPlayer::receive(const Things& gift) {
  for (const auto& [item, amount] : gift) Store::Instance->mailBoxData->NewMailItem(static_cast<int>(item), amount);
}
