#pragma once

#include "engine/core/per_run.h"
#include "engine/core/scene.h"

// Changes from one playable scene to the next behind the loading screen.
class LocationLoader : public Component {
 public:
  static inline PerRun<Ref<LocationLoader>> Instance;
  // The scene that has just been loaded; once for each change, after it is ready.
  static inline PerRun<Event<Scene&>> NextSceneLoaded;

  // Does nothing while a change is running.
  virtual void LoadSceneByName(const std::string& sceneName) = 0;
};
