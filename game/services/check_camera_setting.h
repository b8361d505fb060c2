#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Parts of a scene that are there for one distance of the camera only.
class CheckCameraSetting : public Component {
 public:
  static inline PerRun<Ref<CheckCameraSetting>> Instance;

  void Refresh();

  void onCreate() override;

  std::vector<Ref<Object>> whenFurther, whenCloser;

  FIELDS(whenFurther, whenCloser)
};
