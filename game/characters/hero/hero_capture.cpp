#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_name.h"
#include "game/events/theft/loot_collection.h"
#include "game/global_map/classic/outing.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/location_loader.h"
#include "game/locations/save/location_saver.h"
#include "game/locations/scripts/external_loot_saver_by_key.h"
#include "game/tutorials/home_arrival.h"

// What the story does to the survivor: it takes him captive, and for one scene it takes the weapon out of his hand.

namespace {

constexpr const char* kSceneBegins = "KealohaActivateTimeline";
constexpr const char* kSceneEnds = "KealohaDeActivateTimeline";
constexpr double kSecondsOfScene = 3.8;
constexpr double kSecondsUnconscious = 3;
constexpr double kSecondsUntilCarried = 0.5;

const std::string kPrisonStash(Stored::kLootTakenInPrison.key);

struct Capture {
  const char* message;
  SceneName destination;
  std::string stash{};  // under which key he can win his things back
};

const Capture kCaptures[] = {{"OptionalCaptiveActivated", SceneName::Prison, kPrisonStash},
                             {"OptionalCaptiveSecondActivated", SceneName::Prison, kPrisonStash},
                             {"HospitalTutorialSpawnAgrs", SceneName::Home},
                             {"CN2_CaptiveActivated", SceneName::Nameless_cave, "CN2_NamelessCaveCollection"},
                             {"BH_CaptiveActivated", SceneName::Hospital, "BH_HospitalCollection"}};

InventoryManager::Items belongings() {
  InventoryManager::Items all = InventoryManager::GetItemInventory();
  for (const auto& item : InventoryManager::GetAllCurrentEquippableItemsInventory()) all.push_back(item);
  return all;
}

// They leave him in the same moment, so that a game which ends before he is carried off has them once. Whoever is
// caught again before he has his things back adds to them.
void stashAsStolen(const std::string& key) {
  LootCollection loot = LootCollection::Load(key);
  std::ranges::move(LootCollection::Of(belongings()).stolenItems, std::back_inserter(loot.stolenItems));
  loot.Save(key);
  InventoryManager::RemoveAllItemsInventory(false);
  InventoryManager::RemoveAllCurrentEquippableItems(false);
}

void prepare(const Capture& capture) {
  Classic::endOuting();
  if (capture.destination == SceneName::Prison) {
    Stored::kCurrentLocation.set("Prison");
    Stored::kPrisonEventActive.set(true);
    LocationSaver::ClearSave(SceneName::Prison);
    ExternalLootSaverByKey::SaveByKey(capture.stash, belongings());
    Stored::kNeedClearPrisonLocationSave.set(true);
  } else if (capture.destination == SceneName::Home) {
    Stored::kCurrentLocation.set("Home");
    Stored::kFlagTutorial.set(false);
    StartingClothes::kWereGiven.set(false);
  } else {
    stashAsStolen(capture.stash);
  }
}

}  // namespace

void PlayerMainCharacterController::onEnable() {
  for (const Capture& capture : kCaptures) QuestRuntime::listen(this, capture.message);
  QuestRuntime::listen(this, kSceneBegins);
  QuestRuntime::listen(this, kSceneEnds);
}

void PlayerMainCharacterController::onDisable() {
  QuestRuntime::unlisten(this);
}

void PlayerMainCharacterController::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == kSceneEnds) showWeapon(true);
  if (message.text == kSceneBegins && currentWeaponGO) {
    showWeapon(false);
    PlayIdleAnimation();
    callLater(this, &PlayerMainCharacterController::PlayIdleAnimation, kSecondsOfScene);
  }
  for (const Capture& capture : kCaptures) {
    if (message.text != capture.message) continue;
    heroCaptureEnabled = true;
    captureTransferToScene = capture.destination;
  }
}

void PlayerMainCharacterController::knockOut() {
  heroCaptureEnabled = false;
  // Until this blow he was free, and what he carried was his.
  const auto* capture = std::ranges::find(kCaptures, captureTransferToScene, &Capture::destination);
  if (capture != std::end(kCaptures)) prepare(*capture);
  collapse();
  start(carryOff(captureTransferToScene));
}

Routine PlayerMainCharacterController::carryOff(SceneName destination) {
  co_await realSeconds(kSecondsUnconscious);
  if (LocationLoader::Instance) LocationLoader::Instance->LoadScene(destination);
  if (destination != SceneName::Prison) {
    InventoryManager::RemoveAllItemsInventory(false);
    InventoryManager::RemoveAllCurrentEquippableItems(false);
  }
  co_await realSeconds(kSecondsUntilCarried);
  if (ragdollDie) ragdollDie->DisableRagdoll();
}
