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

// The way from the survivor's own window to his perks. Its badge says that a point can be spent.
class SkillsButton : public Component {
 public:
  Ref<Object> badge;

  void onCreate() override;
  void onFrame() override;

  FIELDS(badge)
};

// The button that the HUD shows after a new level; it leads to the perks.
class ButtonPerksNewLevel : public Component {
 public:
  void Show();

  OPERATIONS(Show)
};
