/*
 * Lets a creature flee from the hero, be killed, looted and saved. Each frame
 * FaunaCharacterController measures the distance and, if the creature is idle and the hero near
 * and not sneaking, has FaunaMovementController run away; a blow does so at any distance.
 * OnDestinationReached brings it back to Idle, from where it can be startled again.
 */
#include "game/characters/enemies/fauna_character_controller.h"

#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/navigation/navigation.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/names/tags.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/place_saving/saver_loader_object_base.h"
#include "game/quests/radio/quest_old.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(FaunaMovementController)
REGISTER(FaunaCharacterController)

namespace {

constexpr float kStartledWithin = 2.5f;
constexpr float kShortestFlight = 5;
constexpr float kLongestFlight = 15;
constexpr float kReachToGround = 2;
constexpr float kNearEnough = 0.5f;

}  // namespace

struct Fauna_LocationDataSO : PlacedLocationDataSO {
  std::vector<SaveItem> lootItems;
  std::string SavedDataJson;  // of its key-value saver, which knows its health

  FIELDS(lootItems, SavedDataJson)
  REQUIRED(lootItems)
};

// The goal lies straight away from the hero: with him at 0, the creature at 2 and a roll of 10, it
// is 12. If there is no ground within 2 of it, or MoveTo refuses, nothing changes, and a creature
// still idle and startled rolls again next frame.
void FaunaMovementController::RunAway() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero || IsDead()) return;
  const Vector3 away = (object().position() - hero->object().position()).normalised();
  const Vector3 goal = object().position() + away * dice().between(kShortestFlight, kLongestFlight);
  const auto ground = navigation().nearest(goal, kReachToGround, kPlainGround);
  if (!ground || !MoveTo(*ground, kNearEnough)) return;
  // A blow may start a new flight during the last one; removing first leaves a single handler.
  OnDestinationReached.remove(this);
  OnDestinationReached.add(this, &FaunaMovementController::StopMoving);
}

void FaunaMovementController::StopMoving() {
  OnDestinationReached.remove(this);
  ChangeState(CharacterState::Idle);
}

void FaunaMovementController::ChangeState(CharacterState newState) {
  if (newState == State || IsDead()) return;
  BaseMovementController::ChangeState(newState);
  // CloseRangeAttack uses the animator untested, so this has to be ruled out before.
  if (!IsDead() || !animator) return;
  CloseRangeAttack(false);
  animator->setTrigger("Dead");
}

void FaunaMovementController::LongRangeAttack() {
  animator->setTrigger("Attack1Trigger");
}

void FaunaMovementController::CloseRangeAttack(bool value) {
  // The flag still holds the last call's value here, so the trigger is set only when an attack
  // begins.
  if (value && !animator->flag("Attack2Bool")) animator->setTrigger("Attack2Trigger");
  animator->setFlag("Attack2Bool", value);
}

void FaunaCharacterController::onCreate() {
  LootCharacterController::onCreate();
  movementController = object().find<FaunaMovementController>();
}

void FaunaCharacterController::onStart() {
  LootCharacterController::onStart();
  start(CalculateDistanceToPlayer());
  joinLocation();
}

void FaunaCharacterController::onFrame() {
  const PlayerMovementController* hero = PlayerMovementController::Instance;
  if (!hero) return;
  movementController->distanceToPlayer = distance(object().position(), hero->object().position());
  // Without this a new goal would be rolled in every frame of a flight.
  const bool isAtEase = movementController->State == BaseMovementController::CharacterState::Idle;
  if (isAtEase && !hero->isSneaking && movementController->distanceToPlayer <= kStartledWithin)
    movementController->RunAway();
}

std::string FaunaCharacterController::Name() const {
  return nameOfNpc(LocalizationNameKey);
}

// A dead one only shows and returns the damage. With 5 Health a blow of 20 leaves -15, Die sets
// that to 0, and 20 is returned. Saving comes last so that the record includes the death.
int FaunaCharacterController::TakeDamage(int damage, DamageType tDamage, bool, bool, float) {
  if (!isDead()) {
    Health -= damage;
    showHit(tDamage);
    movementController->RunAway();
    if (Health < 1) Die();
    Save();
  }
  showDamage(damage);
  return damage;
}

void FaunaCharacterController::Die() {
  // Keeps the loot, the fall and the quest's kill from happening twice.
  if (isDead()) return;
  Health = 0;
  movementController->Die();
  object().setTag(Tags::kUntagged);
  hideMarkers(object());
  enableLoot();
  fall(kRestoredBodySeconds);
  if (auto* voice = object().find<EnemyAudioController>()) voice->PlayDie();
  if (QuestOld::Instance) QuestOld::Instance->RaiderQuestKillFinish(LocalizationNameKey);
}

void FaunaCharacterController::write(Fauna_LocationDataSO& record) const {
  record.lootItems = GetLootItems();
  if (const auto* saver = object().find<SaverLoaderObjectBase>()) record.SavedDataJson = saver->SavedDataJson();
}

void FaunaCharacterController::read(const Fauna_LocationDataSO& record) {
  StartPosition = record.position;
  // Health comes back with this data, so it must be loaded before the test below can tell a dead
  // creature from a living one.
  if (auto* saver = object().find<SaverLoaderObjectBase>()) saver->LoadData(record.SavedDataJson);
  fillLoot(record.lootItems);
  if (!startUpdateHealth && Health < 1) ActivateHowLootContainer();
}
