#include "game/locations/spawners/spawning.h"

#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "game/building/ways_at_home.h"
#include "game/locations/location_manager.h"
#include "game/locations/loot_generator_settings.h"
#include "game/world/boxes/loot_generators.h"
#include "quest_runtime/journal.h"

Object* spawnAt(Object* pattern, const Object* point, float reach, Object* parent) {
  if (!pattern || !point) return nullptr;
  auto ground = groundWithWayOut(point->position());
  if (!ground) ground = navigation().nearest(point->position(), reach);
  return ground ? &instantiate(*pattern, *ground, point->rotation(), parent) : nullptr;
}

void rollLootBelow(Object& tree, LootGeneratorSettings* table) {
  for (auto* generator : tree.findAllBelow<InventoryItemPercentageLootGenerator>(Inactive::Include)) {
    if (table) generator->GeneratorSettings = table;
    generator->GenerateLoot();
  }
}

Routine locationIsReady(float pause) {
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
