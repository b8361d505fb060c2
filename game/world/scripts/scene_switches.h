#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Button;

// Details of single places that depend on the season, on the state of the story or on chance.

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

// Nobody works on the home's pier before the story has allowed it.
class HomePierController : public Component {
 public:
  void onStart() override;

  Ref<Object> peirLevel0Triger;

  FIELDS(peirLevel0Triger)
};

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

// One of several heaps of debris, with the rubble that belongs to it.
class ModelRandomizer : public Component {
 public:
  void onEnable() override;

  std::vector<std::string> ModelNames;  // of templates below "RandomHomeDebris/"

  FIELDS(ModelNames)
};

// Hides the block that a scene keeps for its builders only.
class HideBakeCubeInStart : public Component {
 public:
  void onStart() override;

  Ref<Object> BakeCube;

  FIELDS(BakeCube)
};
