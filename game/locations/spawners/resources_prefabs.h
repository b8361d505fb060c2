#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Finds enemies by name: among the game's templates, then among those that the scene has brought along.
class ResourcesPrefabs : public Component {
 public:
  static inline PerRun<Ref<ResourcesPrefabs>> Instance;

  Object* GetPrefabEnemyByName(const std::string& path) const;

  void onCreate() override;

  std::vector<Ref<Object>> enemies;

  FIELDS(enemies)
};
