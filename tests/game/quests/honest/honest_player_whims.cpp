/*
 * Gives a simulated player his whims and habits: dying, hoarding, breaking furniture, dropping
 * quests, resting, clearing places and storing goods. Each method acts directly on the game's live
 * singletons, so the game has to be running with a scene loaded. Most of what concerns storage or
 * furniture travels home first, and windows opened there are closed again before the method ends.
 * Resting builds on putting things away, which in turn first picks up empty boxes so that they can
 * be stored too.
 */
#include <fmt/format.h>

#include "game/building/building_assistant.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/location_settings.h"
#include "game/quests/story/story_objects.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "game/world/interaction/pick_up_object.h"
#include "quest_runtime/journal.h"
#include "tests/game/quests/honest/honest_player.h"

namespace {

constexpr float kFitForTidying = 60;

// Not the branches and stones that lie about everywhere.
bool isLeftByTheStory(const InteractionObject& thing) {
  const bool isTakenUp = dynamic_cast<const PickUpObject*>(&thing) || dynamic_cast<const PickUpQuestObject*>(&thing);
  return isTakenUp && thing.object().findAbove<StoryGate>(Inactive::Include);
}

}  // namespace

// True only if he is really dying afterwards; without a hero nothing happens and the answer is
// false, so callers can rely on it before they let him rise or throw.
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
  // Holds its own reference, so the item outlives its removal from the collection.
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

// Counts empty slots, not branches, so filling ends once the last slot holds something. At home
// the first bagful goes into the box and the bag is filled again; elsewhere only the bag is
// filled.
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
  // The calls below work on this current piece, so it must be set before them and reset before
  // building mode is left.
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

void HonestPlayer::comeBackAfter(std::chrono::minutes absence) {
  const std::string scene = here();
  // Scene and time are read before the restart, and the clock is set before the scene begins, so
  // that it starts with the absence already past.
  const auto then = time().wall() + absence;
  restart();
  time().setWall(then);
  begin(scene);
}

// Longer than an evening nobody leaves the game running.
void HonestPlayer::goHomeFor(std::chrono::minutes rest) {
  putAway();  // and has something to put on there after a death
  note(fmt::format("stays at home for {} minutes", rest.count()));
  // A rest of 75 minutes only moves the clock, while 26 hours go through a restart; exactly six
  // hours still count as staying.
  if (rest > std::chrono::hours(6)) return comeBackAfter(rest);
  time().setWall(time().wall() + rest);
  live(2);
}

void HonestPlayer::tidyUp() {
  note("tidies up");
  // Walks over a copy, since looting and using can change the scene's own list.
  for (const auto& thing : std::vector(LocationSettings::Instance->Interactables)) {
    if (!thing || !thing->canInteract || std::ranges::count(givenUp_, thing)) continue;
    const auto* box = dynamic_cast<const ContainerObject*>(thing.get());
    // A container is passed over when it has no trigger or is empty, anything else unless it
    // belongs to the story.
    if (box ? !box->boxTrigger || box->boxTrigger->isEmpty() : !isLeftByTheStory(*thing)) continue;
    // Otherwise he would carry his own stores back out.
    if (here() == "Home" && box && box->boxTrigger == &homeBox()) continue;
    // Else he comes for the rest after his next step.
    if (Inventory::GetCountEmptySlotsInventory() == 0 || statHP.value() < kFitForTidying) return;
    box ? loot(thing->object()) : use(*thing);
  }
}

void HonestPlayer::takeUpEmptyBoxes() {
  BuildingAssistant& base = *BuildingAssistant::Instance;
  for (const auto& piece : BuildingItems(GameManager::Instance->BuildingDataModel->GetAllBuildingItems())) {
    // A ruined piece gets no record, hence no box, and is skipped below.
    const auto record = piece->isRuined() ? nullptr : base.recordOf(*piece);
    const auto* box = record ? record->buildingItemGO->findBelow<BoxTrigger>() : nullptr;
    if (!box || !box->isEmpty() || Inventory::GetCountEmptySlotsInventory() == 0) continue;
    base.EnterToBuildingMode(BuildingType::Furniture);
    base.currentBuildingItemGameObject = record;
    base.PutBackInInventoryCurrentBuildingItemGameObject();
    base.ResetCurrentBuildingItem();
    base.ExitFromBuildingMode();
  }
}

void HonestPlayer::putAway() {
  travelTo("Home");
  needed_.clear();
  takeUpEmptyBoxes();
  use("HomeBox");
  for (const auto& item : Inventory::GetItemInventory()) {
    const bool isProvision = dynamic_cast<ConsumableInventoryItem*>(item.get()) && !item->isUniqueQuestItem;
    if ((isProvision && isKept(*item)) || !homeBox().isOpen()) continue;
    // Of gear he keeps one of each kind, or his box would soon be full.
    const bool isSecond = dynamic_cast<EquippableInventoryItem*>(item.get()) && BoxUI::Instance->Find(item->ID());
    // With two of the same gear and none in the box, the first is sent there and the second, now
    // found, is destroyed.
    isSecond ? item->itemCollection->RemoveItem(item) : BoxUI::Instance->SendTapped(*item);
  }
  closeWindows();
  owned({});
}

// Gifts come as mail, one per kind of item, so they need no room in his bag.
void HonestPlayer::receive(const Things& gift) {
  for (const auto& [item, amount] : gift) Store::Instance->mailBoxData->NewMailItem(static_cast<int>(item), amount);
}
