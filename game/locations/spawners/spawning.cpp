/*
 * Puts copies of templates on walkable ground and keeps the bodies in them from overlapping
 * others. spawnAt picks the ground, makes the copy and hands it to standApart, which asks isTaken
 * about each character in it and moves those that collide to a place found by roomBeside. The
 * remaining functions serve the spawners around that step: they draw loot in a tree, wait for the
 * location and answer questions about its state and its quests.
 */
#include "game/locations/spawners/spawning.h"

#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "game/building/ways_at_home.h"
#include "game/characters/base_character_controller.h"
#include "game/core/interaction/interaction_object.h"
#include "game/locations/location_manager.h"
#include "game/locations/loot_generator_settings.h"
#include "game/quests/story/story_objects.h"
#include "game/world/boxes/loot_generators.h"
#include "quest_runtime/journal.h"

namespace {

constexpr float kRoomForBody = 0.9f;
constexpr float kStepAside = 1;
constexpr float kFarthestAside = 3;
constexpr int kWaysAside = 8;
constexpr float kReachAside = 0.2f;

// The nearest ground that nobody has taken and no wall parts from the spot.
std::optional<Vector3> roomBeside(Vector3 spot, const Object& newcomer) {
  // Rings at 1, 1.5, 2, 2.5 and 3 from the spot, each with eight directions 45 degrees apart, so
  // the first hit lies on the nearest ring that has room.
  for (float apart = kStepAside; apart <= kFarthestAside; apart += kStepAside / 2) {
    for (int way = 0; way < kWaysAside; ++way) {
      const Vector3 aside = spot + Rotation::about(kUp, 360.0f * way / kWaysAside) * kForward * apart;
      const auto ground = navigation().nearest(aside, kReachAside, kPlainGround);
      // The newcomer still stands at the spot. Ground on the first ring may lie 0.8 away, less
      // than kRoomForBody, so it has to be left out or it would block itself.
      if (ground && !isTaken(*ground, &newcomer) && !navigation().trace(spot, *ground, kPlainGround).interrupted)
        return ground;
    }
  }
  return std::nullopt;
}

}  // namespace

bool isTaken(Vector3 spot, const Object* newcomer) {
  const auto isThere = [&](const Component& one) {
    return &one.object() != newcomer && distance(one.object().position(), spot) < kRoomForBody;
  };
  const auto isSomebody = [&](BaseCharacterController* one) { return isThere(*one) && !one->isDead(); };
  // People and gates of the story count even while inactive, so nobody is put where they will
  // appear later.
  const auto isOfTheStory = [&](const InteractionObject* thing) {
    return isThere(*thing) &&
           (thing->object().find<StoryPerson>() || thing->object().findAbove<StoryGate>(Inactive::Include));
  };
  return std::ranges::any_of(findEvery<BaseCharacterController>(), isSomebody) ||
         std::ranges::any_of(findEvery<InteractionObject>(Inactive::Include), isOfTheStory);
}

// Newcomers are handled one by one, and each move counts for the next check. Of two on the same
// spot the first steps aside and the second then finds it free. Where no room is found, the
// newcomer stays put.
void standApart(Object& newcomers) {
  for (BaseCharacterController* one : newcomers.findAllBelow<BaseCharacterController>()) {
    const Vector3 spot = one->object().position();
    if (!isTaken(spot, &one->object())) continue;
    if (const auto room = roomBeside(spot, one->object())) one->object().setPosition(*room);
  }
}

Object* spawnAt(Object* pattern, const Object* point, float reach, Object* parent) {
  if (!pattern || !point) return nullptr;
  auto ground = groundWithWayOut(point->position());
  if (!ground) ground = navigation().nearest(point->position(), reach);
  if (!ground) return nullptr;
  Object& copy = instantiate(*pattern, *ground, point->rotation(), parent);
  // Only after copying, because the check looks for the bodies in the scene.
  standApart(copy);
  return &copy;
}

void rollLootBelow(Object& tree, LootGeneratorSettings* table) {
  for (auto* generator : tree.findAllBelow<InventoryItemPercentageLootGenerator>(Inactive::Include)) {
    // A null table leaves each generator its own settings.
    if (table) generator->GeneratorSettings = table;
    generator->GenerateLoot();
  }
}

Routine locationIsReady(float pause) {
  // The pause comes before the first look, so the caller waits once even if all is ready. Without
  // a LocationManager it ends after that one pause.
  do {
    co_await seconds(pause);
  } while (LocationManager::Instance && !LocationManager::Instance->isInitializationCompleted);
}

bool isRestoredLocation() {
  return LocationManager::Instance && !LocationManager::Instance->isNew;
}

bool isAnyActive(const std::vector<Ref<QuestRuntime::Quest>>& quests) {
  return std::ranges::any_of(quests, [](const auto& quest) { return quest && isQuestActive(quest->id); });
}
