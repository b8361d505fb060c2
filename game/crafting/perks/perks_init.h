#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Opens the window for perks, from anywhere.
class PerksInit : public Component {
 public:
  static inline PerRun<Ref<PerksInit>> Instance;

  Ref<Object> windowTemplate;
  Ref<Object> window;  // while it is open

  void OpenPerksWindow();

  void onCreate() override;

  FIELDS(windowTemplate)
  OPERATIONS(OpenPerksWindow)
};

// The button that the HUD shows after a new level; it leads to the perks.
class ButtonPerksNewLevel : public Component {
 public:
  void Show();

  OPERATIONS(Show)
};
