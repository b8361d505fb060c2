/*
 * Runs the lifts of the ring as small state machines. LiftUp and LiftDown set a moving state and
 * the animator's flag, and LiftIsUp or LiftIsDown settles the state once the clip has arrived.
 * Spawning only puts a load on a lowered platform; raising it takes a separate LiftUp. The load
 * joins the fight on arrival at the top and leaves it as soon as the lift starts to sink.
 * ElevatorsController hands out loads in list order, one to a lift, until Clear starts the count
 * again.
 */
#include "game/events/arena/elevators.h"

#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "game/characters/devices/sweeping_turrets.h"
#include "game/core/names/tags.h"
#include "game/events/arena/enemy_catalogue.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"

REGISTER(Arena::Elevator)
REGISTER(Arena::ElevatorsController)

namespace Arena {

namespace {

constexpr NameHash kRaised = "TurretON";
constexpr float kSecondsToSink = 4;

}  // namespace

void Elevator::onCreate() {
  animator = object().find<Animator>();
}

// The path is taken by value because the routine may wait over several frames, by which time the
// caller's string can be gone.
Routine Elevator::SpawnAndLiftUp(std::string prefabPath) {
  if (state != ElevatorState::isDown) LiftDown();
  while (state != ElevatorState::isDown) co_await nextFrame();
  // The children are copied first, since discard destroys them at once and would change the list
  // under the loop.
  for (Object* leftover : std::vector(pointSpawn->children())) Catalogue::discard(*leftover);
  spawnedObject = Catalogue::create(prefabPath, *pointSpawn, pointSpawn);
  // A name that stands for nothing leaves the platform empty, and LiftUp then refuses to raise it.
  if (spawnedObject) prepareLoad();
}

void Elevator::prepareLoad() {
  if (auto* character = spawnedObject->find<BaseCharacterController>())
    character->OnDeath.add(this, &Elevator::OnEnemyDead);
  // The range has to be noted before setInPlay below sets it to 0, or the gun would come up unable
  // to shoot.
  if (auto* gun = spawnedObject->find<EnemyTurretController>()) rangeOfGun_ = gun->ShootRange;
  if (auto* contents = spawnedObject->find<Framework::Inventory::BoxInit>()) {
    contents->Init();
    // There is no time for a search.
    if (auto* crate = spawnedObject->find<ContainerObject>()) crate->IsCheked = true;
    // It goes down with the lift, and is not seen again.
    if (auto* crate = spawnedObject->find<Framework::Inventory::BoxTrigger>()) crate->onlyGives = true;
  }
  setInPlay(false);
}

void Elevator::setInPlay(bool inPlay) {
  if (!spawnedObject) return;
  if (auto* crate = spawnedObject->find<ContainerObject>()) crate->canInteract = inPlay;
  auto* gun = spawnedObject->find<EnemyTurretController>();
  // A destroyed gun is left as it is, so that an arriving lift does not tag the wreck as an enemy
  // again.
  if (!gun || gun->isDie) return;
  gun->ShootRange = inPlay ? rangeOfGun_ : 0;
  spawnedObject->setTag(inPlay ? Tags::kEnemy : Tags::kUntagged);
  inPlay ? gun->Register() : gun->UnRegister();
}

void Elevator::LiftUp() {
  logInfo("@@@ Lift up");
  auto* character = spawnedObject ? spawnedObject->find<BaseCharacterController>() : nullptr;
  // This comes before the test of the state, so even a raised lift goes down when its load is dead
  // or gone. A load without a character controller passes.
  if (!spawnedObject || (character && (!character->MovementController() || character->isDead()))) return LiftDown();
  if (state == ElevatorState::isUp || state == ElevatorState::movingUp) return;
  state = ElevatorState::movingUp;
  animator->setFlag(kRaised, true);
}

void Elevator::LiftDown() {
  logInfo("@@@ Lift down");
  // A lift on its way up may be turned round; one that is sinking or already down ignores the
  // order.
  if (state == ElevatorState::movingDown || state == ElevatorState::isDown) return;
  state = ElevatorState::movingDown;
  animator->setFlag(kRaised, false);
  setInPlay(false);
}

// A clip that was under way when the order changed still arrives.
void Elevator::LiftIsUp() {
  if (state != ElevatorState::movingUp) return;
  state = ElevatorState::isUp;
  setInPlay(true);
}

void Elevator::LiftIsDown() {
  if (state == ElevatorState::movingDown) state = ElevatorState::isDown;
}

void Elevator::Clear() {
  if (!spawnedObject) return;
  // The lift must start down while `spawnedObject` is still set, because LiftDown takes the load
  // out of play through it.
  LiftDown();
  callLater(
      [load = std::exchange(spawnedObject, nullptr)] {
        if (load) Catalogue::discard(*load);
      },
      kSecondsToSink);
}

void ElevatorsController::LiftDownAll() {
  for (Elevator* lift : elevatorsList) lift->LiftDown();
}

void ElevatorsController::LiftUpAll() {
  for (Elevator* lift : elevatorsList) lift->LiftUp();
}

void ElevatorsController::Clear() {
  for (Elevator* lift : elevatorsList) lift->Clear();
  elevatorIndexCurrent = 0;
}

void ElevatorsController::SpawnTurret(const std::string& prefabPath) {
  if (elevatorIndexCurrent < elevatorsList.size()) elevatorsList[elevatorIndexCurrent++]->Spawn(prefabPath);
}

}  // namespace Arena
