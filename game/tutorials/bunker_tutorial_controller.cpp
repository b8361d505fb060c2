/*
 * Operations for the beginning and the end of the bunker. The first script readies the survivor,
 * switches his tutorial mode and wounds him; the second empties the chest for him, settles the
 * stored flags and loads his home. The methods do not call each other, so their order is up to the
 * caller.
 */
#include "game/tutorials/bunker_tutorial_controller.h"

#include <utility>

#include "engine/storage/stored_settings.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_loader.h"
#include "game/tutorials/home_arrival.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/journal.h"

REGISTER(BunkerTutorialController)
REGISTER(BunkerTimelineController)

namespace {

constexpr auto kInHisPocket = ItemName::Food_WaterBottle;
constexpr int kWoundOfTheFall = 30;

void setTutorialMode(bool on) {
  if (PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance) hero->IsTutorial = on;
}

}  // namespace

// Whoever begins anew because his saved game is of an earlier version keeps what he has found.
void BunkerTutorialController::TakeWhatHeHas() {
  if (playerJournal() && playerJournal()->hasLostQuests()) return;
  InventoryManager::AddItem(kInHisPocket);
  // The bottle goes into the skillbar before the inventory is emptied, for it is what he is meant
  // to keep.
  InventoryManager::SetCurrentSkillbarItem(kInHisPocket, 0, 1);
  InventoryManager::RemoveAllItemsInventory(false);
}

void BunkerTutorialController::EnterTutorialMode() {
  isInTutorialMode_ = true;
  setTutorialMode(true);
}

void BunkerTutorialController::onDisable() {
  // Only a script that has switched the mode on switches it off, and only once, so others leave
  // the hero's flag alone.
  if (std::exchange(isInTutorialMode_, false)) setTutorialMode(false);
  QuestScript::onDisable();
}

void BunkerTutorialController::Bleed() {
  hurtHero(kWoundOfTheFall, DamageType::Hit);
}

// Whoever has hurried past the chest needs his backpack at home no less.
void BunkerTimelineController::TakeWhatIsInTheChest() {
  const Object* chest = objectCalled(textFor("Chest"));
  auto* box = chest ? chest->find<BoxTrigger>() : nullptr;
  if (!box) return;
  auto things = box->items();
  for (auto& thing : things) {
    if (!thing) continue;
    // Wearing comes before packing, which saves room in the bag for the rest. What is taken is
    // nulled in the list, so that SetItems does not give it back to the chest: of four things, one
    // put on and two packed leave one there.
    const bool isTaken = Corvane::Inventory::PutOnByItself(*thing) ||
                         (InventoryManager::CanAddItem(*thing) && InventoryManager::AddItem(thing));
    if (isTaken) thing = nullptr;
  }
  box->SetItems(std::move(things));
  box->ChangedBoxCollection();
}

void BunkerTimelineController::CloseTutorial() {
  Stored::kCurrentLocation.set(SceneFiles::kHome);
  Stored::kFlagTutorial.set(false);
  // StartingClothes reads this flag at its start, and dresses him only while it is false.
  StartingClothes::kWereGiven.set(false);
  // Of this device alone: until he has arrived, every start leads home.
  storedSettings().setInt("FlagNotArrivedHome", 1);
}

void BunkerTimelineController::DriveHome() {
  LocationExit::tellOfLeaving(*this, SceneFiles::kHome);
  if (LocationLoader::Instance) LocationLoader::Instance->LoadSceneByName(SceneFiles::kHome);
}
