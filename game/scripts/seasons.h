#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Button;

// What belongs to one night of the year.

// On the dark night of the year the survivor carries a light.
class HelloweenController : public Component {
 public:
  static inline PerRun<Ref<HelloweenController>> Instance;

  void onCreate() override;
  void onDestroy() override;
};

// What that night has to say. Both buttons close it.
class HelloweenPopup : public Component {
 public:
  static inline PerRun<Ref<HelloweenPopup>> Instance;

  void onClose();

  void onCreate() override;
  void onStart() override { onClose(); }

  Ref<Button> closeButton;
  Ref<Button> takeButton;
  Ref<Object> container;

  FIELDS(closeButton, takeButton, container)
};
