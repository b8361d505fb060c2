#include "engine/animation/animator.h"
#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "game/characters/hero/captivity.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/capped_sum.h"
#include "game/core/game_manager.h"
#include "game/core/names/location_name.h"
#include "game/core/names/map_scenes.h"
#include "game/core/saving/shared_values.h"
#include "game/core/scene_files.h"
#include "game/events/houses/noise_controller.h"
#include "game/locations/location_manager.h"
#include "game/locations/save/backpack_marks.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/services/cloud_save_controller.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/offers/offers_condition.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"

// The survivor's death, and the two ways back. Each changes the saved game within one frame, so the game can end at any
// moment without losing or doubling what he carried.

namespace {

constexpr StoredValue<int> kBuildingNumberPrisonBackup{"BuildingNumberPrisonBackup"};

constexpr float kForceOfFall = 200;
constexpr int kPriorityOfTheDead = 0, kPriorityOfTheLiving = 50;
constexpr double kSecondsToSeeHimFall = 1.2;
constexpr double kSecondsAfterPopup = 0.35;
constexpr double kSecondsOfGlow = 3;

// Of an earlier bag, which still lies where it is when he is revived.
PerRun<BackpackMarks> marksBeforeDeath;

// Where he will wake.
std::string placeAfterDeath() {
  kBuildingNumberPrisonBackup.remove();
  if (const std::string blocked = Stored::kBlockedSceneName.get(); !blocked.empty()) return blocked;
  if (!Stored::kPrisonEventActive.get()) return SceneFiles::kHome;
  if (Stored::kBuildingNumberPrison.exists()) kBuildingNumberPrisonBackup.set(Stored::kBuildingNumberPrison.get());
  Stored::kBuildingNumberPrison.remove();
  Stored::kNeedClearPrisonLocationSave.set(true);
  return "Prison";
}

}  // namespace

// For death and capture alike: he lets go of everything and lies where he stood.
void PlayerMainCharacterController::collapse() {
  DeselectAllObjects();
  dropEverything();
  movementController->Stop();
  movementController->SetIsDead(true);
  if (Status::Instance) Status::Instance->ShowEnemyTargetStat(nullptr);
  if (GameManager* game = GameManager::Instance) {
    currentTransport = game->travelTransport;
    currentTransportName = game->travelTransportName;
    game->SaveTravelTransport(Transport::None, "");
  }
  MenuExit::closeAllWindows();
  if (ragdollDie) ragdollDie->EnableRagdoll(kForceOfFall);
}

void PlayerMainCharacterController::Die() {
  if (IsDying) return;
  // Between two places, on the map and on his vehicle there is no ground for his bag, and nobody to wake him. Whoever
  // is being carried off belongs to his captors, who have all that he had.
  const bool isNowhere =
      InTransit || seat_ || Captivity::kOnTheWayTo.exists() || SceneFiles::isMap(scenes().active().name());
  if (isNowhere && GameManager::Instance) return GameManager::Instance->SaveHP(1, true);
  IsDying = true;
  collapse();
  navAgent->priority = kPriorityOfTheDead;
  Health = 0;
  Stored::kDieCounts.set(cappedSum(Stored::kDieCounts.get(), 1));
  OffersCondition::noteDeath();

  locationToDeath = Stored::kCurrentLocation.get();
  Stored::kCurrentLocation.set(placeAfterDeath());
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->location1 = locationToDeath;
  Stored::kLocNameForeDie.set(Stored::kLocName.get());
  Stored::kLocName.set("");
  locationForDie = GameManager::GetCurrentLocationName(false);
  GameManager::SetCurrentLocationName(LocationName::Home);
  Stored::kSceneOfDeath.set(GameManager::GetNextOrParentSceneName());

  // What he carried passes to the bag on the ground.
  marksBeforeDeath = BackpackMarks::current();
  if (LocationManager::Instance) LocationManager::Instance->CreateHeroCorpse();
  if (GameManager* game = GameManager::Instance) {
    game->SaveHP(0, true);
    game->DeleteInventory();
  }
  GameManager::SetDoRestartHeroAfterDeath(true);
  PlayerPrefsExtend::Save();
  dying_ = start(tellOfDeath());
}

Routine PlayerMainCharacterController::tellOfDeath() {
  co_await realSeconds(kSecondsToSeeHimFall);
  if (Status::Instance) Status::Instance->ShowDeathPopup();
  co_await realSeconds(kSecondsAfterPopup);
  CloudSaveController::SaveGame(false);
  OnDeathEvent();
  QuestRuntime::send(this, "Hero", "Die");
}

void PlayerMainCharacterController::Reanimate() {
  GameManager* game = GameManager::Instance;
  if (!IsDying || !game) return;
  dying_.stop();
  takeDeathBack(*game);

  if (ragdollDie) ragdollDie->DisableRagdoll();
  animator->setTrigger("Reanimate");
  showWeapon(false);
  if (currentBodyController) currentBodyController->showReanimation(true);
  callLater(this, &PlayerMainCharacterController::DisableReanimationEffect, kSecondsOfGlow);
  if (Noise::NoiseController::Instance) Noise::NoiseController::Instance->ActivateHuntEnemies();

  OffersCondition::noteReanimation(game->reanimator());
  CloudSaveController::SaveGame(true);
  OnReanimate();
  QuestRuntime::send(this, "Hero", "Reanimate");
  IsDying = false;
}

void PlayerMainCharacterController::takeDeathBack(GameManager& game) {
  game.recoverFully();

  Stored::kCurrentLocation.set(locationToDeath);
  Stored::kLocName.set(Stored::kLocNameForeDie.get());
  GameManager::SetCurrentLocationName(locationForDie);
  Stored::kSceneOfDeath.remove();
  if (currentTransport != Transport::None) game.SaveTravelTransport(currentTransport, currentTransportName);
  Stored::kNeedClearPrisonLocationSave.remove();
  if (kBuildingNumberPrisonBackup.exists()) Stored::kBuildingNumberPrison.set(kBuildingNumberPrisonBackup.get());

  // He has never let go of his things; only their copies in the bag go.
  if (LocationManager::Instance) LocationManager::Instance->DeleteHerosCorpse();
  Resurrection::kDroneIsOnItsWay.remove();
  marksBeforeDeath.restore();
  HeroLootManager::forgetBag();
  GameManager::SetDoRestartHeroAfterDeath(false);
  GameManager::SetUniqueQuestItemAfterDeath("");
  game.SaveInventory();
}

void PlayerMainCharacterController::ReanimateCompleted() {
  comeBackToLife();
  OnReanimateCompleted();
}

void PlayerMainCharacterController::DisableReanimationEffect() {
  if (currentBodyController) currentBodyController->showReanimation(false);
}

void PlayerMainCharacterController::Ressurect() {
  IsDying = false;
  if (ragdollDie) ragdollDie->DisableRagdoll();
  comeBackToLife();
  QuestRuntime::send(this, "Hero", "Ressurect");
}

void PlayerMainCharacterController::comeBackToLife() {
  movementController->SetIsDead(false);
  navAgent->priority = kPriorityOfTheLiving;
  showWeapon(true);
  takeWeaponPose(true);
}
