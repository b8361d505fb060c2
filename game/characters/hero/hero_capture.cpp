#include <algorithm>

#include "game/characters/hero/captivity.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_name.h"
#include "game/events/theft/loot_collection.h"
#include "game/global_map/classic/outing.h"
#include "game/global_map/global_map.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_loader.h"
#include "game/locations/save/location_saver.h"
#include "game/locations/scripts/external_loot_saver_by_key.h"
#include "game/quests/belongings.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest.h"

// What the story does to the survivor: it takes him captive, and for one scene it takes the weapon out of his hand.

namespace {

constexpr const char* kSceneBegins = "KealohaActivateTimeline";
constexpr const char* kSceneEnds = "KealohaDeActivateTimeline";
constexpr const char* kPockets = "PocketsBeforeCapture";
constexpr double kSecondsOfScene = 3.8;
constexpr double kSecondsUnconscious = 3;
constexpr double kSecondsUntilCarried = 0.5;
constexpr double kSecondsAsleep = 1.5;

InventoryManager::Items belongings() {
  InventoryManager::Items all = InventoryManager::GetItemInventory();
  for (const auto& item : InventoryManager::GetAllCurrentEquippableItemsInventory()) all.push_back(item);
  return all;
}

bool liesWithCaptors(uint32_t kind) {
  const auto isThat = [kind](const auto& thing) { return static_cast<uint32_t>(thing.ID) == kind; };
  const auto liesAt = [&](const SettingLocation* place) {
    return !place->lootOfAmbushes.empty() &&
           std::ranges::any_of(LootCollection::Load(place->lootOfAmbushes).stolenItems, isThat);
  };
  const auto inPrison = ExternalLootSaverByKey::LoadByKey(Stored::kLootTakenInPrison.key);
  return std::ranges::count(inPrison, kind, &SaveItem::id) > 0 ||
         std::ranges::any_of(GlobalSettingsLocations::all(), liesAt);
}

// Whoever is caught again with empty pockets, before he has his things back, had them there the first time.
void rememberPockets() {
  std::vector<uint32_t> pockets = kindsInPockets();
  const std::vector<uint32_t> before = Captivity::pockets();
  for (std::size_t i = 0; i < std::min(pockets.size(), before.size()); ++i) {
    if (pockets[i] == 0 && before[i] != 0 && liesWithCaptors(before[i])) pockets[i] = before[i];
  }
  SettingsExtension::SetIntArray(kPockets, {pockets.begin(), pockets.end()});
}

// They leave him in the same moment, so that a game which ends before he is carried off has them once. Whoever is
// caught again before he has his things back adds to them.
void takeBelongings(SceneName destination) {
  const SettingLocation* place = GlobalSettingsLocations::settingOf(destination);
  if (destination == SceneName::Prison) {
    ExternalLootSaverByKey::addByKey(std::string(Stored::kLootTakenInPrison.key), belongings());
  } else if (place && !place->lootOfAmbushes.empty()) {
    LootCollection loot = LootCollection::Load(place->lootOfAmbushes);
    std::ranges::move(LootCollection::Of(belongings()).stolenItems, std::back_inserter(loot.stolenItems));
    loot.Save(place->lootOfAmbushes);
  } else {
    return;  // he is only sent home, and his things with him
  }
  InventoryManager::RemoveAllItemsInventory(false);
  InventoryManager::RemoveAllCurrentEquippableItems(false);
}

void prepare(SceneName destination) {
  Classic::endOuting();
  Captivity::kOnTheWayTo.set(destination);
  GlobalMap::GlobalMap::beginAt(destination);
  Resurrection::forgetWayDown(textOf(destination));
  Stored::kPrisonEventActive.set(destination == SceneName::Prison);
  if (destination == SceneName::Prison) {
    LocationSaver::ClearSave(SceneName::Prison);
    Stored::kNeedClearPrisonLocationSave.set(true);
  } else if (destination == SceneName::Home) {
    Stored::kFlagTutorial.set(false);
  }
  rememberPockets();
  takeBelongings(destination);
}

// Nobody lies in wait any more for one who has beaten them. Others may still do so elsewhere.
bool isBeatenAmbush(const QuestRuntime::Quest* quest) {
  return quest && quest->hasLabel(Captivity::kLabelOfQuests) && quest->state() != QuestRuntime::QuestState::Active;
}

// It belongs to the survivor, who outlives every place: whatever happens there, he gets up again.
Routine sleepItOff(PlayerMainCharacterController& hero) {
  // First the place puts him where he is to lie.
  co_await until([] { return !LocationLoader::isChangingScene(); });
  if (hero.isDead() || PlayerMainCharacterController::IsArriving) co_return;
  hero.SetSleeping();
  co_await until([] { return !LocationLoader::isCovering(); });
  co_await seconds(kSecondsAsleep);
  hero.StopSleep();
}

}  // namespace

void PlayerMainCharacterController::onEnable() {
  for (const SettingLocation* place : GlobalSettingsLocations::all()) {
    for (const Ambush& ambush : place->ambushes) QuestRuntime::listen(this, ambush.message);
  }
  QuestRuntime::listen(this, kSceneBegins);
  QuestRuntime::listen(this, kSceneEnds);
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
}

void PlayerMainCharacterController::onDisable() {
  QuestRuntime::unlisten(this);
}

void PlayerMainCharacterController::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == kSceneEnds) showWeapon(true);
  if (message.text == QuestRuntime::kStateChanged && captureTransferToScene == SceneName::Prison &&
      isBeatenAmbush(playerQuest(message.parameter)))
    heroCaptureEnabled = false;
  if (message.text == kSceneBegins && currentWeaponGO) {
    showWeapon(false);
    PlayIdleAnimation();
    callLater(this, &PlayerMainCharacterController::PlayIdleAnimation, kSecondsOfScene);
  }
  for (const SettingLocation* place : GlobalSettingsLocations::all()) {
    const auto ambush = std::ranges::find(place->ambushes, message.text, &Ambush::message);
    if (ambush == place->ambushes.end()) continue;
    heroCaptureEnabled = true;
    captureTransferToScene = place->nameScene;
    if (!ambush->quest.empty()) Captivity::kCaptors.set(ambush->quest);
  }
}

void PlayerMainCharacterController::knockOut() {
  heroCaptureEnabled = false;
  // What he has laid before a trader or a follower comes back to him first, and goes with the rest.
  collapse();
  prepare(captureTransferToScene);
  start(carryOff(captureTransferToScene));
}

Routine PlayerMainCharacterController::carryOff(SceneName destination) {
  co_await realSeconds(kSecondsUnconscious);
  co_await until([] { return !LocationLoader::isChangingScene(); });
  if (LocationLoader::Instance) LocationLoader::Instance->LoadScene(destination);
  co_await realSeconds(kSecondsUntilCarried);
  if (ragdollDie) ragdollDie->DisableRagdoll();
}

std::vector<uint32_t> Captivity::pockets() {
  const std::vector<int32_t> kinds = SettingsExtension::GetIntArray(kPockets);
  return {kinds.begin(), kinds.end()};
}

void Captivity::wakeThere() {
  if (PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance) hero->start(sleepItOff(*hero));
}

void Captivity::takeWhatReachedHim() {
  if (kOnTheWayTo.exists()) takeBelongings(kOnTheWayTo.get());
}
