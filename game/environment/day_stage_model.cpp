/*
 * Finds the stage for a time of day, and from both the strength and colour of the light.
 * SetCurrDayTime must come first, because the light methods read the time and stage it stored.
 * With the stage mode off they give full strength and a default colour, while stages are still
 * tracked and announced.
 */
#include "game/environment/day_stage_model.h"

#include "engine/core/log.h"
#include "game/core/event_manager.h"
#include "game/environment/environment_events.h"

namespace {

constexpr float kDarknessBeforeDawn = 0.03f;
constexpr float kMorning = 0.375f;  // how long the colour of dawn takes to become that of the day

}  // namespace

DayStageModel::DayStageModel(float timeOfDay, bool isOnDayStageMode) : isOnDayStageMode(isOnDayStageMode) {
  SetCurrDayTime(timeOfDay);
}

// nightTimePre is worked out from dawnTime, so dawnTime must stay declared before it in the class.
DayStageModel::DayStageModel(const WorldTime& DawnTime, const WorldTime& DayTime, const WorldTime& DuskTime,
                             const WorldTime& NightTime, float timeOfDay, bool isOnDayStageMode)
    : dawnTime(DawnTime.partOfDay()),
      dayTime(DayTime.partOfDay()),
      duskTime(DuskTime.partOfDay()),
      nightTimePre(dawnTime - kDarknessBeforeDawn),
      nightTimePost(NightTime.partOfDay()),
      isOnDayStageMode(isOnDayStageMode) {
  SetCurrDayTime(timeOfDay);
}

DayStages DayStageModel::stageAt(float time) const {
  if (time <= dawnTime || time >= nightTimePost) return DayStages::Night;
  if (time >= duskTime) return DayStages::Dusk;
  return time >= dayTime ? DayStages::Day : DayStages::Dawn;
}

// prevDayStage starts as None, so the first call, from the constructor, already sends the event.
// It is updated before the event goes out, so a listener that sets the same time again causes no
// second one.
void DayStageModel::SetCurrDayTime(float time) {
  currDayTime = time;
  currDayStage = stageAt(time);
  if (currDayStage == prevDayStage) return;
  logInfo("{}=>{}", textOf(prevDayStage), textOf(currDayStage));
  prevDayStage = currDayStage;
  EventManager::TriggerEvent(EnvironmentEvents::DAY_STAGE_CHANGED, currDayStage, isOnDayStageMode);
}

void DayStageModel::SetIsOnDayStageMode(bool isOn) {
  isOnDayStageMode = isOn;
  EventManager::TriggerEvent(EnvironmentEvents::DAY_STAGE_CHANGED, currDayStage, isOnDayStageMode);
}

void DayStageModel::SetAmbienceColor(const Colour& DuskAmbience, const Colour& DayAmbience, const Colour& DawnAmbience,
                                     const Colour& NightAmbience) {
  duskAmbience = DuskAmbience;
  dayAmbience = DayAmbience;
  dawnAmbience = DawnAmbience;
  nightAmbience = NightAmbience;
}

// Equal hours pass: the stage between them has no length, stageAt never gives it, and so its
// division by zero is not reached.
bool DayStageModel::IsSettingValid() const {
  return nightTimePost >= duskTime && duskTime >= dayTime && dayTime >= dawnTime;
}

float DayStageModel::partOfDawn() const {
  return clamp01((currDayTime - dawnTime) / (dayTime - dawnTime));
}

float DayStageModel::leftOfDusk() const {
  return clamp01((nightTimePost - currDayTime) / (nightTimePost - duskTime));
}

float DayStageModel::LightIntensityMultiplier() const {
  if (!isOnDayStageMode) return 1;
  switch (currDayStage) {
    case DayStages::Dawn:
      return partOfDawn();
    case DayStages::Dusk:
      return leftOfDusk();
    case DayStages::Night:
      return 0;
    default:
      return 1;
  }
}

Colour DayStageModel::AmbientLightColor() const {
  if (!isOnDayStageMode) return {};
  switch (currDayStage) {
    case DayStages::Dawn:
      return lerp(nightAmbience, dawnAmbience, partOfDawn());
    case DayStages::Day:
      return lerp(dawnAmbience, dayAmbience, (currDayTime - dayTime) / kMorning);
    case DayStages::Dusk: {
      // The dusk colour is reached halfway. With dusk from 0.75 to 0.85, 0.775 gives part 0.25,
      // midway from day to dusk; 0.825 gives 0.75, midway from dusk to night.
      const float part = 1 - leftOfDusk();
      return part < 0.5f ? lerp(dayAmbience, duskAmbience, 2 * part) : lerp(duskAmbience, nightAmbience, 2 * part - 1);
    }
    case DayStages::Night:
      return nightAmbience;
    default:
      return {};
  }
}
