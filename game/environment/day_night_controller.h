#pragma once

#include <optional>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/environment/day_stage_model.h"

class Label;
class Light;
class Slider;

// What both kinds of sun for places without weather are made of: the hours of the stages, their colours, and a circle.
class SunCircle : public Component {
 public:
  DayStages _currentStage = DayStages::None;

  WorldTime DawnTime{4, 0}, DayTime{6, 0}, DuskTime{18, 0}, NightTime{20, 0};
  Colour DuskAmbience, DayAmbience, DawnAmbience, NightAmbience;
  Ref<Object> Center;
  float SunMoonRotationRadius = 20;
  Ref<Light> Sun;

  FIELDS(DawnTime, DayTime, DuskTime, NightTime, DuskAmbience, DayAmbience, DawnAmbience, NightAmbience, Center,
         SunMoonRotationRadius, Sun)

 protected:
  // False, and switched off, without a game or with hours out of order.
  bool makeModel();
  void placeSun(float sunAngle, float radius);

  std::optional<DayStageModel> dayNightModel;
};

// Lets the sun of a place without weather follow the hour. Its object is called "DayNightCycle".
class DayNightController : public SunCircle {
 public:
  static inline PerRun<Ref<DayNightController>> Instance;
  static inline PerRun<Event<DayStages>> OnChangedDayStage;

  void onCreate() override;
  void onFrame() override;

  float MaxLightIntensity = 1.2f;

  FIELDS(MaxLightIntensity)
};

// The same with a moon, which takes over at dusk.
class DayNightControllerBackup : public SunCircle {
 public:
  static inline PerRun<Ref<DayNightControllerBackup>> Instance;
  static inline PerRun<Event<DayStages>> OnChangedDayStage;

  void onCreate() override;
  void onFrame() override;

  float MaxSunlightIntensity = 2.4f;
  Ref<Light> MoonLight;
  float maxMoonIntensityMultiplayer = 0;

  FIELDS(MaxSunlightIntensity, MoonLight, maxMoonIntensityMultiplayer)

 private:
  DayStages stageAt(float time) const;

  float intensityMultiplier = 1;
  float moonIntensityMultiplayer = 0;
};

// Shows the hour in the label on its object.
class WorldTimeText : public Component {
 public:
  void onFrame() override;
};

// Lets the slider on its object show the hour, and set it.
class CurrentTimeSlider : public Component {
 public:
  void onCreate() override;
  void onLateFrame() override;
};
