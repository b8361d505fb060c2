/*
 * Small components that respond to the start of a scene, to colliders in their area or to a quest
 * message. They share no state with one another. The shepherd's depends on quests and level, and
 * the exit point on values in Stored that name the exit last used.
 */
#include "game/locations/spawners/spawn_points.h"

#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "game/core/names/tags.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_settings.h"
#include "game/locations/spawners/spawning.h"
#include "game/quests/quest_utilities.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/quest.h"

REGISTER(ShepherdSpawner)
REGISTER(SurvivorSpawner)
REGISTER(StoredExitPoint)
REGISTER(SpawnPointController)

namespace {

constexpr int kLevelForShepherd = 3;

}  // namespace

void ShepherdSpawner::decide() {
  // One known quest of his is enough to remove this object, whatever the level; only then does the
  // level count.
  if (std::ranges::any_of(questsShepherd, [](const auto& quest) { return quest && playerQuest(quest->id); }))
    return destroy(&object());
  if (survivorLevel() >= kLevelForShepherd) Shepherd->setActive(true);
}

void ShepherdSpawner::onAreaEnter(Collider& other) {
  if (!isHero(other)) return;
  QuestUtilities::ShowAllert({firstMessage.raw()});
  QuestUtilities::ShowAllert({secondMessage.raw()});
  // The area is switched off after the first visit, so both messages come once.
  if (auto* area = object().find<BoxCollider>()) area->setEnabled(false);
}

void StoredExitPoint::onStart() {
  const std::string here = scenes().active().name();
  // The name is kept per scene, and a point that doesn't match leaves it for the one that does.
  if (ExitName.empty() || Stored::kExitName.get(here) != ExitName) return;
  // Removed before the test for a vehicle, so it is used up either way and can't act on a later
  // visit.
  Stored::kExitName.remove(here);
  // Who comes by vehicle is placed by his arrival.
  if (Stored::kTransport.get() != Transport::None || !LocationSettings::Instance) return;

  Stored::kBunkerEnter.set(true);
  LocationSettings::Instance->BunkerEnterPosition = &object();
  LocationSettings::Instance->PlayerChangePosition(true);
}

void SpawnPointController::onAreaStay(Collider& other) {
  if (other.object().tag() == Tags::kEnemy) _areaFree = false;
}

void SpawnPointController::onAreaExit(Collider& other) {
  // With two enemies inside, the exit of one marks the point free until the next stay call for the
  // other.
  if (other.object().tag() == Tags::kEnemy) _areaFree = true;
}
