/*
 * Moves a tornado across the map and damages what is inside its area. `TornadoMovement` steers the
 * agent between points and breaks the way up with short detours. `TornadoController`, on the same
 * object, sorts what enters into three lists, each with its own one-second timer, and sends the
 * movement to its last place when the lifetime nears its end. The movement then destroys the
 * object on arrival.
 */
#include "game/environment/tornado.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/navigation/agent.h"
#include "engine/physics/collider.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/building/model/building_item.h"
#include "game/characters/base_character_controller.h"
#include "game/core/game_clock.h"
#include "game/core/names/tags.h"

REGISTER(TornadoMovement)
REGISTER(TornadoController)

namespace {

// `takeNextPoint` rules out two points, so a third is needed to have one left.
constexpr int kFewestPoints = 3;
constexpr float kWidestDetour = 3;
// How near counts as there, as the square of the distance.
constexpr float kAtDetour = 0.5f, kAtPoint = 20, kAtEnd = 10;
constexpr float kSpin = 620;  // degrees a second

// Gives null for whatever is no building, can't be ruined or has no durability left.
BuildingItem* ruinableIn(const Object& object) {
  const auto* built = object.find<BuildingItemController>();
  BuildingItem* item = built ? built->buildingItem.get() : nullptr;
  return item && item->canBeRuined() && item->durability > 0 ? item : nullptr;
}

// The list is taken by value, because damage may remove a victim from the caller's list during the
// loop.
void hurt(std::vector<Ref<Object>> victims, int damage, DamageType kind) {
  for (const Object* victim : victims) {
    auto* character = victim ? victim->find<BaseCharacterController>() : nullptr;
    if (character) character->TakeDamage(damage, kind, true, false, 0);
  }
}

}  // namespace

void TornadoMovement::onStart() {
  std::erase(tornadoPoints, nullptr);
  if (std::ssize(tornadoPoints) < kFewestPoints) return destroy(&object());
  object().setPosition(spawnPoint->position());
  agent = object().find<Agent>();
  agent->setEnabled(true);
  takeNextPoint();
  // `takeNextPoint` has set this to 0, which lets a detour begin on the next frame. Only the first
  // stretch waits the full `deltaMoveTime`.
  rndMoveTimer = deltaMoveTime;
}

void TornadoMovement::GoToDiePoint() {
  isNeedToDie = true;
  if (agent) agent->setDestination(diePoint->position());
}

// Never straight back to where it has just been.
void TornadoMovement::takeNextPoint() {
  timer = rndMoveTimer = 0;
  isMovingToRnd = false;
  prevPoint = std::exchange(currentPoint, nextPonit);
  std::vector<Ref<Object>> candidates = tornadoPoints;
  std::erase_if(candidates, [&](const Object* point) { return point == currentPoint || point == prevPoint; });
  // The points must be distinct, since the range counts on exactly two being ruled out. At the
  // first two calls fewer are, and the last candidates are just not drawn. With points A, B and C
  // the range is 1, so the way is A, B, C and then A again.
  nextPonit = candidates[dice().index(tornadoPoints.size() - 2)];
  agent->setDestination(nextPonit->position());
}

void TornadoMovement::tryDetour() {
  const float across = dice().between(-kWidestDetour, kWidestDetour);
  rndDestination = object().position() + Vector3(across, 0, dice().between(-kWidestDetour, kWidestDetour));
  NavigationPath path;
  // If no complete path is found the flag stays false, and the next frame tries another spot.
  isMovingToRnd = agent->findPath(rndDestination, path) && path.complete() && agent->setPath(path);
  // The path may end beside the spot that was drawn; arrival has to be measured from where it
  // really ends.
  if (isMovingToRnd) rndDestination = path.corners.back();
}

bool TornadoMovement::isNear(Vector3 place, float squaredDistance) const {
  return (place - object().position()).squaredLength() < squaredDistance;
}

void TornadoMovement::onFrame() {
  if (!agent) return;
  // Taken from the clock, not added up: after one second 620 degrees wrap to 260.
  if (funnel) funnel->setRotation(Rotation::about(kUp, wrap(static_cast<float>(time().now()) * kSpin, 360)));
  timer += time().delta();
  if (!isMovingToRnd && timer >= rndMoveTimer) tryDetour();
  if (isMovingToRnd && isNear(rndDestination, kAtDetour)) {
    isMovingToRnd = false;
    // With the default of 3 the next detour comes 1.5 to 3 seconds later.
    rndMoveTimer = timer + dice().between(deltaMoveTime / 2, deltaMoveTime);
    agent->setDestination((isNeedToDie ? diePoint : nextPonit)->position());
  }

  if (isNeedToDie) {
    // On its last way it takes no new points, though detours can still happen.
    if (isNear(diePoint->position(), kAtEnd)) destroy(&object());
  } else if (isNear(nextPonit->position(), kAtPoint) || timer >= timeToChangeNextPoint) {
    logInfo("Go to the next point");
    takeNextPoint();
  }
}

void TornadoController::onStart() {
  auto* movement = object().find<TornadoMovement>();
  // A lifetime of 5 minutes gives (5 - 1) * 60 = 240 seconds before it leaves.
  callLater(movement, &TornadoMovement::GoToDiePoint, (lifeTime - 1) * kSecondsInMinute);
}

TornadoController::Caught* TornadoController::kindOf(const Object& object) {
  if (object.tag() == Tags::kPlayer) return &hero_;
  if (object.tag() == Tags::kEnemy) return &enemyObjects;
  return ruinableIn(object) ? &buildingItems : nullptr;
}

void TornadoController::onAreaEnter(Collider& other) {
  Caught* caught = kindOf(other.object());
  // Keeps an object with several colliders from being listed, and hurt, twice.
  if (caught && std::count(caught->objects.begin(), caught->objects.end(), &other.object()) == 0)
    caught->objects.emplace_back(&other.object());
}

void TornadoController::onAreaExit(Collider& other) {
  // Searches all three lists instead of asking `kindOf`, which no longer recognises a building
  // that was ruined meanwhile.
  for (Caught* caught : {&hero_, &enemyObjects, &buildingItems}) std::erase(caught->objects, &other.object());
}

bool TornadoController::Caught::isDue() {
  std::erase(objects, nullptr);
  if (!objects.empty()) waited += time().delta();
  if (waited < 1) return false;
  // Keeps the remainder, so the beat does not drift: 0.98 + 0.05 = 1.03 is due and leaves 0.03.
  // Time already waited also stays when the list empties, so the next to enter may be hit sooner
  // than after a full second.
  waited -= 1;
  return true;
}

void TornadoController::onFrame() {
  if (hero_.isDue()) hurt(hero_.objects, damageToPlayer, DamageType::None);
  if (enemyObjects.isDue()) hurt(enemyObjects.objects, damageToEnemy, DamageType::Hit);
  if (buildingItems.isDue()) damageBuildings();
}

void TornadoController::damageBuildings() {
  // Goes through a copy, as a building that falls may leave the area and change the list.
  for (const Object* built : std::vector(buildingItems.objects)) {
    BuildingItem* item = built ? ruinableIn(*built) : nullptr;
    if (item && BuildingAssistant::Instance)
      BuildingAssistant::Instance->BringDamageBuilding(*item, static_cast<float>(damageToBuilding));
  }
  // Ruined buildings would otherwise keep the timer running with nothing left to damage.
  std::erase_if(buildingItems.objects, [](const Object* built) { return !built || !ruinableIn(*built); });
}
