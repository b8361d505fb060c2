#pragma once

#include "engine/core/component.h"

namespace Corvane::Inventory {

// Places that only shine for those who have chosen the hardest game.
class RadiationController : public Component {
 public:
  Ref<Object> radiationPrefab;

  void onStart() override;

  FIELDS(radiationPrefab)
};

}  // namespace Corvane::Inventory
