#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Points the way on the first day at home.
class NewArrowHomeController : public Component {
 public:
  static inline PerRun<Ref<NewArrowHomeController>> Instance;

  void onCreate() override;  // begins to follow the player

  virtual void ClickedTakeAllButton() = 0;
};
