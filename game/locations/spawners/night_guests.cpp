/*
 * Brings a guest to the survivor's home at night and steers him until he leaves.
 * NightGuestsControl decides once, in its first frame, whether he comes, looks for a place outside
 * the buildings and spawns him. From then on it only keeps morning up to date, which the guest
 * reads through ngScript in each of his frames. He hunts while there is a path to the hero, else
 * walks to a door and prowls there, and ReturnToDeath takes over when the night or the hero's life
 * ends.
 */
#include "game/locations/spawners/night_guests.h"

#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "engine/navigation/navigation.h"
#include "game/building/building_assistant.h"
#include "game/building/model/building_item.h"
#include "game/characters/combat.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/player/audio_settings.h"
#include "game/environment/day_stage.h"
#include "game/locations/spawners/spawning.h"
#include "game/quests/story/story_objects.h"
#include "game/world/scene_effects.h"

REGISTER(NightGuestsControl)
REGISTER(AdditionalControllerNightGuests)

namespace {

constexpr float kChancePerLevel = 0.02f;
constexpr float kMostChance = 0.5f;
constexpr float kYardReach = 32;
constexpr float kRoomFromBuildings = 15;
constexpr int kMostDraws = 500;

constexpr float kAtDoor = 5;
constexpr float kDoorReachToGround = 1;
constexpr float kPatrolReach = 8;
constexpr float kPatrolNearest = 2;
constexpr float kPatrolFarthest = 10;
constexpr float kPatrolRoomFromMiddle = 5;
constexpr float kPatrolReachToGround = 0.5f;
constexpr float kAtPatrolPoint = 3.5f;
constexpr float kPatrolTurnSpeed = 4;
constexpr float kHuntTurnSpeed = 10;

constexpr float kLeavingSpeed = 2.5f;
constexpr float kAtExit = 2;
constexpr float kOutOfSight = 20;

Vector3 anywhereAround(Vector3 middle, float reach) {
  const float x = middle.x + dice().between(-reach, reach);
  return {x, 0, middle.z + dice().between(-reach, reach)};
}

}  // namespace

bool NightGuestsControl::CalculateChance() {
  // Level 10 gives 0.2; from level 25 on it stays at 0.5.
  return dice().between(0, 1) <= std::min(static_cast<float>(survivorLevel()) * kChancePerLevel, kMostChance);
}

void NightGuestsControl::onFrame() {
  // Has to come before the early return, as the guest learns from it in later frames that the
  // night is over.
  morning = currentDayStage() != DayStages::Night;
  // The flag is set in the first frame whatever the outcome. If it is day then, nobody comes later
  // on, even when night falls.
  if (std::exchange(hasBegun_, true) || morning || typeOfEnemies.empty()) return;
  // A forced visit skips the story fight as well as the draw.
  if (!std::exchange(startSpawnBool, false) && (StoryFight::isAnyDue() || !CalculateChance())) return;
  FindPointForSpawn();
  SpawnNightGuests(*typeOfEnemies.front(), spawnPoint);
}

// He comes from outside. Where what is built leaves him too little room, he stands as far from it as he can.
void NightGuestsControl::FindPointForSpawn() {
  const std::vector<Object*> buildings = findAllByTag("Destructible");
  const Object* wayOut = destroyPoints.empty() ? nullptr : destroyPoints.front().get();
  const auto isOutside = [wayOut](Vector3 ground) {
    // A path may be found and yet end short of its goal, hence the check that it is complete.
    // Without an exit any ground counts as outside.
    NavigationPath way;
    return !wayOut || (navigation().findPath(wayOut->position(), ground, way) && way.complete());
  };
  const auto roomAround = [&](Vector3 spot) {
    // Room is counted up to 15 only, so reaching that value means enough and ends the search.
    float room = kRoomFromBuildings;
    for (const Object* piece : buildings) room = std::min(room, distance(piece->position(), spot));
    return room;
  };
  float most = 0;
  // Without buildings no draw is made, and spawnPoint stays as it was.
  for (int draws = 0; draws < kMostDraws && !buildings.empty() && most < kRoomFromBuildings; ++draws) {
    const auto ground = navigation().nearest(anywhereAround({}, kYardReach), kDoorReachToGround);
    const float room = ground ? roomAround(*ground) : 0;
    // Missing ground has room 0, which is never more than most, so the test ends before ground is
    // dereferenced. The path is searched only for a better spot: after one with room 6, one with 4
    // is dropped at once.
    if (room <= most || !isOutside(*ground)) continue;
    most = room;
    spawnPoint = *ground;
  }
}

void NightGuestsControl::SpawnNightGuests(Object& enemy, Vector3 place) {
  if (morning) return;
  // The guest looks for this controller above himself, so NightGuestsParent has to lie below it.
  // If he finds none, his onFrame does nothing.
  standApart(instantiate(enemy, place, {}, NightGuestsParent ? NightGuestsParent.get() : &object()));
  auto* sound = object().find<SoundSource>();
  if (!sound) return;
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(sound);
  sound->playOnce(bellSound);
}

std::vector<Ref<Object>> NightGuestsControl::FindDoorInBuildings() {
  std::vector<Ref<Object>> doors;
  if (!BuildingAssistant::Instance) return doors;
  for (const auto& built : BuildingAssistant::Instance->buildedItemsGO) {
    const BuildingItem& piece = *built->buildingItem;
    if (!piece.isRuined() && piece.blueprintName.find("Door") != std::string::npos)
      doors.push_back(built->buildingItemGO);
  }
  return doors;
}

void AdditionalControllerNightGuests::onStart() {
  EnemyMovementController::onStart();
  ngScript = object().findAbove<NightGuestsControl>();
  // The order matters: FindDoor needs the list, and FindPointForPatrol draws around the door that
  // FindDoor has set. Doors built later are unknown to him.
  doors = NightGuestsControl::FindDoorInBuildings();
  FindDoor();
  FindPointForPatrol();
}

void AdditionalControllerNightGuests::onFrame() {
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero || !ngScript || IsDead() || isInJump()) return;
  // Calls the base of all movement directly and passes over the frame of EnemyMovementController,
  // whose part the lines below take.
  BaseMovementController::onFrame();
  distanceToPlayer = distance(object().position(), hero->object().position());
  recoverFromAttack();
  // Checked before the hunt, so he drops even a hero within reach.
  if (ngScript->morning || destroyNG || hero->isDead()) return ReturnToDeath();

  // He is not one of those whom the survivor counts.
  isHunting = true;
  characterToHunt = hero;
  heroToHunt() ? HauntPlayer(*hero, distanceToPlayer) : pauseHunt();
}

void AdditionalControllerNightGuests::HauntPlayer(BaseCharacterController& prey, float distanceToHunt) {
  if (characterController->isPathToPlayerAvailable()) {
    // When the path is lost again he first goes back to the door before he prowls.
    isPatroling = false;
    TurnSpeed = kHuntTurnSpeed;
    faceAhead(prey.object());
    distanceToHunt > CloseAttackRange&& canWalk() ? chase(prey) : attack(prey, distanceToHunt);
    return;
  }

  CloseRangeAttack(false);
  if (doors.empty() || !canWalk()) return;
  // Once within 5 of the door he goes over to prowling, and stays with it until a path to the hero
  // opens.
  if (!isPatroling && distance(object().position(), tmpPathToDoor) > kAtDoor) return MoveToDoor(tmpPathToDoor);
  isPatroling = true;
  Patroling(patrolPoint);
}

void AdditionalControllerNightGuests::FindDoor() {
  // Past the end of the list, or where the door is gone, the former position is kept.
  if (doorIndex < doors.size() && doors[doorIndex]) tmpPathToDoor = doors[doorIndex]->position();
}

void AdditionalControllerNightGuests::MoveToDoor(Vector3 door) {
  // Each failure moves on by one door. With two doors, the first failure leads to the second door
  // and the next one to prowling; doorIndex doesn't go back.
  const auto ground = navigation().nearest(door, kDoorReachToGround, kPlainGround);
  if (ground && MoveTo(*ground, kNearPoint)) return;
  // With no way to any of the doors, he prowls about the last one.
  isPatroling = ++doorIndex >= doors.size();
  FindDoor();
}

void AdditionalControllerNightGuests::FindPointForPatrol() {
  if (doors.empty()) return;
  for (int draws = 0; draws < kMostDraws; ++draws) {
    const Vector3 spot = anywhereAround(tmpPathToDoor, kPatrolReach);
    const float fromDoor = distance(spot, tmpPathToDoor);
    // The draw covers a square, whose corners lie about 11.3 from the door, so the limit of 10
    // cuts them off. Spots within 5 of the scene's origin are refused as well.
    if (fromDoor < kPatrolNearest || fromDoor > kPatrolFarthest || spot.length() <= kPatrolRoomFromMiddle) continue;
    // A fence that keeps him out is where he prowls.
    NavigationPath way;
    const auto ground = navigation().nearest(spot, kPatrolReachToGround, kPlainGround);
    if (!ground || !navigation().findPath(object().position(), *ground, way, kPlainGround)) continue;
    // The end of the path, not the drawn spot, since a path that isn't complete stops at the
    // obstacle.
    patrolPoint = way.corners.back();
    return;
  }
  // After 500 vain draws he stands idle, and the old patrolPoint remains.
  ChangeState(CharacterState::Idle);
}

void AdditionalControllerNightGuests::Patroling(Vector3 point) {
  TurnSpeed = kPatrolTurnSpeed;
  // The point he is given first was drawn around the first door. Once it is reached, or can't be,
  // the next is drawn around the door he has now.
  if (!MoveTo(point, 1) || distance(object().position(), point) < kAtPatrolPoint) FindPointForPatrol();
}

void AdditionalControllerNightGuests::ReturnToDeath() {
  isHunting = false;
  CloseRangeAttack(false);
  const Object* exit = ngScript->destroyPoints.empty() ? nullptr : ngScript->destroyPoints.front().get();
  // He vanishes when he is 20 or more from the hero or has come to the exit, and at once if there
  // is none. This relies on distanceToPlayer, which onFrame has just set.
  if (!exit || distanceToPlayer >= kOutOfSight || distance(object().position(), exit->position()) <= kAtExit)
    return destroy(&object());
  MovingSpeed = kLeavingSpeed;
  takeUpSpeed();
  MoveTo(exit->position(), kNearPoint);
}
