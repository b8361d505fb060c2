#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/environment/day_stage_model.h"

class EnvironmentController;
class Light;
class Particles;

// A lamp, with or without a flame, that somebody else lights and puts out.
class LanternController : public Component {
 public:
  void Toggle(bool isOn);
  void ToggleFireParticleSystem(bool isOn);
  void ToggleLight(bool isOn);
  // A fade sets out from the brightness that there is.
  void UpdateCurrIntensity();
  void ChangeLightIntensity(bool isOn, float step);

  void onCreate() override;

  Ref<Particles> fireParticleSystem;
  Ref<Light> light;

  FIELDS(fireParticleSystem, light)

 private:
  float maxLightIntensity = 0;
  float currIntensity = 0;
  float lightIntencityCoef = 0;
};

// Lets its lanterns burn at night.
class LanternGroupController : public Component {
 public:
  void ToggleLantern(DayStages dayStage, bool isOnDayStageMode, bool isToggleImmediately);
  void ToggleLantern(bool isOn, bool isToggleImmediately);

  void onEnable() override;
  void onDisable() override;
  void onStart() override;

  Ref<EnvironmentController> environmentController;
  std::vector<Ref<LanternController>> lanterns;
  float toggleTime = 3;

  FIELDS(environmentController, lanterns, toggleTime)

 private:
  void onStageChanged(DayStages dayStage, bool isOnDayStageMode);
  Routine ToggleLanternRoutine(float seconds, bool isOn);

  RoutineHandle fading_;
  bool isStarted = false;
};

// The same for the one lantern on its own object.
class SingleLanternController : public LanternGroupController {
 public:
  SingleLanternController() { toggleTime = 5; }

  void onStart() override;
};

// Makes a light flicker like a fire.
class FireLightController : public Component {
 public:
  void onStart() override { start(flicker()); }

  Ref<Light> light;
  float dMaxRange = 0.5f;
  float dMaxIntensity = 0.5f;
  float maxStepTime = 1;

  FIELDS(light, dMaxRange, dMaxIntensity, maxStepTime)

 private:
  Routine flicker();
};
