#pragma once

#include "engine/core/component.h"
#include "engine/core/scene.h"

// The black picture that hides a place while its cutscene gets ready.
class TimelineLoadingCover : public Component {
 public:
  static TimelineLoadingCover* Get() { return findFirst<TimelineLoadingCover>(Inactive::Include); }

  virtual void Show() = 0;
};
