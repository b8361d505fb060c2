#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class CraftingEffect;

// Keeps the looks of all benches of a place up to date as time passes.
class CraftingEffectController : public Component {
 public:
  static void Create();  // unless there is one
  static void AddEffect(CraftingEffect& effect);
  static bool Contains(const CraftingEffect* effect);

 private:
  static Routine showAll();

  static inline PerRun<std::vector<Ref<CraftingEffect>>> effects;
  static inline PerRun<Ref<CraftingEffectController>> _instance;
};
