#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

class Scene;

namespace Corvane::Inventory {

// Furniture that makes life at home easier: with it the survivor gets hungry or thirsty more slowly. Each further piece
// adds a little.
class FurnitureStatAffector : public Component {
 public:
  static inline PerRun<Ref<AreaStatAffector>> HungerAffector;
  static inline PerRun<Ref<AreaStatAffector>> WaterAffector;
  static inline PerRun<int> HungerAffectorCount;
  static inline PerRun<int> WaterAffectorCount;

  Ref<StatDefinition> _stat;
  float BaseReduction = 5;  // percent
  float AdditionReduction = 1;

  void onStart() override;

  FIELDS(_stat, BaseReduction, AdditionReduction)

 private:
  void ease(AreaStatAffector* affector, int& count) const;

  static inline PerRun<Ref<Scene>> countedIn;  // pieces only count in their own scene
};

}  // namespace Corvane::Inventory
