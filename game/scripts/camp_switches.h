#pragma once

#include <vector>

#include "engine/core/component.h"

// Whose camp stands in a place that several share.

// Larson's camp is there as long as the raiders have none.
class LarsonCampSwitcher : public Component {
 public:
  void onStart() override;
};

// Shows the one of its camps that is called like the raiders with whom the survivor is allied.
class RaiderCampSwitcher : public Component {
 public:
  void onStart() override;

  std::vector<Ref<Object>> camps;

  FIELDS(camps)
};
