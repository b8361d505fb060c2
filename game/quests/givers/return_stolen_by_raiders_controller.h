#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"

enum class SceneName : int;

// Leads the survivor to what raiders have taken from his home.
class ReturnStolenByRaidersController : public Component {
 public:
  static inline PerRun<Ref<ReturnStolenByRaidersController>> Instance;
  static constexpr StoredValue<int> MaraudersCoordinatesBought{"ReturnStolen_BuyCoordinates"};

  virtual bool CheckQuestState(SceneName sceneName) = 0;  // true: its next step takes this entry
};
