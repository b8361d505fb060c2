#pragma once

#include "engine/maths/colour.h"
#include "game/core/records/world_time.h"

ENUM(DayStages, None, Dawn, Day, Dusk, Night)

// Cuts the day into dawn, day, dusk and night, says what light belongs to the hour, and tells everyone when the next
// stage begins.
class DayStageModel {
 public:
  DayStageModel(float timeOfDay, bool isOnDayStageMode);
  // With the hours at which the stages begin.
  DayStageModel(const WorldTime& DawnTime, const WorldTime& DayTime, const WorldTime& DuskTime,
                const WorldTime& NightTime, float timeOfDay, bool isOnDayStageMode);

  // As a part of the day, 0 to 1.
  float CurrDayTime() const { return currDayTime; }
  void SetCurrDayTime(float time);

  // Whether the stages rule the light.
  void SetIsOnDayStageMode(bool isOn);
  void SetAmbienceColor(const Colour& DuskAmbience, const Colour& DayAmbience, const Colour& DawnAmbience,
                        const Colour& NightAmbience);
  bool IsSettingValid() const;

  DayStages DayStage() const { return currDayStage; }
  float LightIntensityMultiplier() const;
  Colour AmbientLightColor() const;
  static float WorldTimeToInt(const WorldTime& time) { return time.partOfDay(); }

  float dawnTime = 0.17f;
  float dayTime = 0.25f;
  float duskTime = 0.75f;
  float nightTimePre = 0.16f;
  float nightTimePost = 0.85f;

 private:
  DayStages stageAt(float time) const;
  float partOfDawn() const;
  float leftOfDusk() const;

  Colour duskAmbience{0, 0, 0, 0};
  Colour dayAmbience{0, 0, 0, 0};
  Colour dawnAmbience{0, 0, 0, 0};
  Colour nightAmbience{0, 0, 0, 0};
  DayStages currDayStage = DayStages::None;
  DayStages prevDayStage = DayStages::None;
  bool isOnDayStageMode = false;
  float currDayTime = 0;
};
