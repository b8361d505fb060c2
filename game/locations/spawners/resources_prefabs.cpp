/*
 * Turns a path into an enemy template: loadTemplate is asked first, then the scene's own list, and
 * a miss in both is logged and gives null.
 */
#include "game/locations/spawners/resources_prefabs.h"

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/text/strings.h"

REGISTER(ResourcesPrefabs)

void ResourcesPrefabs::onCreate() {
  if (!Instance) Instance = this;
}

Object* ResourcesPrefabs::GetPrefabEnemyByName(const std::string& path) const {
  if (Object* found = loadTemplate(path)) return found;
  // The list is searched by bare name, so "Enemy/Wolf" is looked up as "Wolf".
  const std::string name = replaced(replaced(path, "Enemy\\", ""), "Enemy/", "");
  for (Object* enemy : enemies) {
    if (enemy && enemy->name() == name) return enemy;
  }
  logError("Resource or prefab {{{}}} not exitst", path);
  return nullptr;
}
