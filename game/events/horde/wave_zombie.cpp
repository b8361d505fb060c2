/*
 * Steers one zombie of the horde and settles whom his blows hurt. Each frame tries, in this order:
 * dead, got through, hunt the hero, beat the piece he touches, walk on. march has to hand him his
 * wave first, for without zmbScript a frame does nothing. The area callbacks keep touched_ and
 * isPlayer up to date; the first feeds the beating of walls, the second decides whether a swing
 * reaches the hero.
 */
#include "game/events/horde/wave_zombie.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"
#include "engine/text/strings.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/core/player/the_hero.h"
#include "game/events/horde/zombie_wave_control.h"

REGISTER(AdditionalControllerZombieWave)
REGISTER(InheritorCharController)

namespace {

constexpr float kSlowestPace = 0.7f, kFastestPace = 1.1f;

constexpr float kAtGoal = 5;
constexpr float kNearGoal = 20;  // is enough while the survivor is out of sight
constexpr float kOutOfSight = 50;
constexpr float kInTheBase = 1;
constexpr float kKeepsHunting = 1.5f;  // times his range

constexpr float kSecondsBetweenLooks = 0.6f;
constexpr float kSecondsOfDetour = 3;
constexpr float kSecondsUntilTired = 90;
constexpr float kLeastStride = 0.35f;
constexpr float kCloseUp = 0.15f;

constexpr float kSecondsBetweenBlows = 1.5f;
constexpr float kDamageToPiece = 7;
constexpr int kHurtByWall = 5;
constexpr int kHurtByStakes = 10;

BuildingItemController* builtPieceOf(const Collider& collider) {
  auto* piece =
      collider.object().tag() == "Destructible" ? collider.object().findAbove<BuildingItemController>() : nullptr;
  // Pieces that can't be ruined don't count as obstacles, or he would beat on them for ever.
  return piece && piece->buildingItem && piece->buildingItem->canBeRuined() ? piece : nullptr;
}

}  // namespace

void AdditionalControllerZombieWave::march(ZombieWaveControl& wave, Vector3 through) {
  zmbScript = &wave;
  through_ = through.atHeight(0);
}

void AdditionalControllerZombieWave::onStart() {
  // Set ahead of the base's onStart, so that it already finds them. He marches on and has no place
  // to go back to.
  shouldReturnToStart = ReturnToSpawnPosition = false;
  MovingSpeedMultiplayer = dice().between(kSlowestPace, kFastestPace);
  nextLookAt_ = time().now() + dice().between(0, kSecondsBetweenLooks);  // not all of them in one frame
  tiredAt_ = time().now() + kSecondsUntilTired;
  EnemyMovementController::onStart();
}

void AdditionalControllerZombieWave::onFrame() {
  const Object* hero = heroObject();
  if (IsStopMoving || !hero || !zmbScript) return;
  // This passes over EnemyMovementController::onFrame on purpose: hunting or marching is decided
  // below.
  BaseMovementController::onFrame();
  distanceToPlayer = distance(object().position(), hero->position());
  showVisualsIfNear();
  // zmbScript is emptied in the same step, so later frames end at the check above and he is
  // reported only once.
  if (IsDead()) return std::exchange(zmbScript, nullptr)->ClearListEnemies(object());
  if (hasGotThrough()) return DestroyEnemies();

  BaseCharacterController* prey =
      distanceToPlayer <= SearchRange * (isHunting ? kKeepsHunting : 1) ? heroToHunt() : nullptr;
  if (prey && characterController->isPathToPlayerAvailable()) {
    characterToHunt = prey;
    HeroSpotted();
    return HauntPlayer(*prey, distanceToPlayer);
  }

  stopHunting();
  characterToHunt = nullptr;
  recoverFromAttack();
  if (BuildingItemController* piece = obstacle()) return CollideWithWall(*piece);
  CloseRangeAttack(false);
  // A survivor who has locked himself in draws them to his walls.
  MovingZombies(prey ? hero->position().atHeight(0) : through_.value_or(zmbScript->tmpPointDirection));
}

bool AdditionalControllerZombieWave::hasGotThrough() const {
  if (State == CharacterState::Attacking || isHunting) return false;
  const float left = distance(object().position(), zmbScript->tmpPointDirection);
  // Within 5 of the goal he is through in any case; within 20 only if the hero is more than 50
  // away and won't see him vanish.
  return left <= kAtGoal || (left <= kNearGoal && distanceToPlayer > kOutOfSight);
}

void AdditionalControllerZombieWave::DestroyEnemies() {
  // He leaves the list first, as the wave counts by it. Callers must do nothing more with him in
  // that frame.
  zmbScript->ClearListEnemies(object());
  destroy(&object());
}

BuildingItemController* AdditionalControllerZombieWave::obstacle() {
  // Fallen pieces are dropped here, without waiting for him to leave their area. Of the rest, he
  // keeps to the one he touched first.
  std::erase_if(touched_, [](const auto& piece) { return !piece || piece->buildingItem->isRuined(); });
  return touched_.empty() ? nullptr : touched_.front().get();
}

void AdditionalControllerZombieWave::MovingZombies(Vector3 target) {
  if (time().now() < nextLookAt_ || !canWalk()) return;
  // Who has been at it for long takes the way that there is, and no longer runs up and down behind a fence.
  if (time().now() < tiredAt_ && headFor(target)) return;
  nextLookAt_ = time().now() + kSecondsOfDetour;
  // From here on he makes for the far goal only. This is also how a place in the base is ticked
  // off once he is there, since headFor then returns false.
  through_.reset();
  // Who has no way left at all is lost in the thicket, as soon as nobody sees it.
  if (!MoveTo(zmbScript->tmpPointDirection, kNearPoint) && distanceToPlayer > kNearGoal) DestroyEnemies();
}

// Straight on, as far as the ground lets him. False where he gets no farther.
bool AdditionalControllerZombieWave::headFor(Vector3 target) {
  nextLookAt_ = time().now() + kSecondsBetweenLooks;
  const Vector3 here = object().position();
  const MeshTrace ahead = navigation().trace(here, target);
  const Vector3 end = ahead.interrupted ? ahead.point : target;
  // With the target 30 away and the ground ending after 12, he walks those 12. At the next look he
  // gets less than 0.35 farther, and the detour below is tried.
  if (distance(here, end) > (ahead.interrupted ? kLeastStride : kInTheBase) && MoveTo(end, kCloseUp)) return true;

  // He is there, or stands before something that he can't break: a tree, the edge of a floor.
  nextLookAt_ = time().now() + kSecondsOfDetour;
  // Only a blocked way needs this. If the way was free, he has as good as arrived, and the empty
  // result makes the method return false.
  const auto ground = ahead.interrupted ? navigation().nearest(target, kAtGoal, kPlainGround) : std::nullopt;
  return ground && distance(here, *ground) > kAtGoal && MoveTo(*ground, kNearPoint);
}

void AdditionalControllerZombieWave::CollideWithWall(BuildingItemController& piece) {
  // Between two blows, 1.5 seconds apart, the swing is switched off again.
  if (time().now() < nextBlowAt_) return CloseRangeAttack(false);
  nextBlowAt_ = time().now() + kSecondsBetweenBlows;
  ChangeState(CharacterState::Attacking);
  face(piece.object().position());
  CloseRangeAttack(true);

  const std::string& name = piece.object().name();
  // Goes by the name of the piece's object: anything with "Stakes" or "Trap" in it costs him 10 a
  // blow, the rest 5.
  const int hurt = contains(name, "Stakes") || contains(name, "Trap") ? kHurtByStakes : kHurtByWall;
  // The piece is hit before he is hurt, so a blow that kills him still counts.
  HitOnWall(piece);
  characterController->TakeDamage(hurt, DamageType::Hit, false, false, 0);
}

void AdditionalControllerZombieWave::HitOnWall(BuildingItemController& piece) {
  if (BuildingAssistant::Instance)
    BuildingAssistant::Instance->BringDamageBuilding(*piece.buildingItem, kDamageToPiece);
  if (enemyAudioController) enemyAudioController->PlayAtack(true);
}

void AdditionalControllerZombieWave::onAreaEnter(Collider& other) {
  if (isHero(other)) isPlayer = true;
  if (BuildingItemController* piece = builtPieceOf(other)) touched_.emplace_back(piece);
}

void AdditionalControllerZombieWave::onAreaExit(Collider& other) {
  if (isHero(other)) isPlayer = false;
  // If the collider belongs to no such piece, left is null, and only entries that are empty
  // already can go.
  std::erase_if(touched_, [left = builtPieceOf(other)](const auto& piece) { return piece.get() == left; });
}

void InheritorCharController::Hit() {
  // Expects the walking half on the same object. With the hero out of reach, the swing simply
  // comes to nothing.
  if (object().find<AdditionalControllerZombieWave>()->isPlayer) EnemyCharacterController::Hit();
}
