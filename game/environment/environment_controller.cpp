// The sun and the light of the hour.

#include "game/environment/environment_controller.h"

#include "engine/scenery/air.h"
#include "engine/scenery/light.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/environment/environment_events.h"
#include "game/environment/fade.h"
#include "game/environment/sky_effects.h"
#include "game/environment/weather_type.h"

REGISTER(EnvironmentController)

namespace {

constexpr float kSecondsOfCloudFade = 5;

}  // namespace

void EnvironmentController::onEnable() {
  if (!GameManager::Instance) return setEnabled(false);
  Instance = this;
  // Listening starts before the model is built, because its constructor sends the first stage.
  EventManager::StartListening(EnvironmentEvents::DAY_STAGE_CHANGED, this, &EnvironmentController::DayStageChanged);
  InitDayStageModel();
}

void EnvironmentController::onDisable() {
  EventManager::StopListening(EnvironmentEvents::DAY_STAGE_CHANGED, this, &EnvironmentController::DayStageChanged);
  stopRoutines();
}

// The model is built once and outlives a disabling, so an existing one is first brought up to the
// present hour.
void EnvironmentController::InitDayStageModel() {
  const float now = GameManager::Instance->CurrentTimeOfDay();
  if (!dayStageModel) dayStageModel = DayStageModel(now, isOnDayStageMode);
  dayStageModel->SetCurrDayTime(now);
  currDayStage = dayStageModel->DayStage();
  InitWeather();
}

// The survivor arrives after the place has woken, and brings the lights of the last one.
void EnvironmentController::onStart() {
  // Kept for ResetEnvironment, as moveSun carries the light away from here.
  initLightPos = light->object().position();
  FlashlightToggle(isOnDayStageMode);
}

// The model's event comes last, so DayStageChanged can light the flashlight again after
// ResetEnvironment has put it out. Before there is a model the flag is only stored, and its
// constructor receives it later.
void EnvironmentController::SetIsOnDayStageMode(bool isOn) {
  isOnDayStageMode = isOn;
  if (isOn) ResetEnvironment();
  if (dayStageModel) dayStageModel->SetIsOnDayStageMode(isOn);
}

void EnvironmentController::ResetEnvironment() {
  FlashlightToggle(false);
  light->shadowStrength = 1;
  light->intensity = maxLightIntensity;
  light->object().setPosition(initLightPos);
  air().ambient = DayAmbience;
}

void EnvironmentController::DayStageChanged(DayStages dayStage, bool isOn) {
  currDayStage = dayStage;
  FlashlightToggle(isOn);
  // While the model is still being constructed this is empty, so the opening stage starts no cloud
  // fade.
  if (!dayStageModel) return;

  // The fade starts from the present value, so one that cuts another short goes on without a jump.
  const float from = intensityCloudDayStageMultiplier;
  const float to = dayStage == DayStages::Night ? nightCloudIntensityMultiplier : normalCloudIntensityMultiplier;
  changeDayStageCloudIntensityMultiplierRoutine.stop();
  changeDayStageCloudIntensityMultiplierRoutine = start(fade(kSecondsOfCloudFade, [this, from, to](float part) {
    intensityCloudDayStageMultiplier = smoothStep(from, to, part);
  }));
}

// Night gives full strength, and the other stages apart from Day give half. There may be no hero
// yet, which is why onStart calls this again.
void EnvironmentController::FlashlightToggle(bool isOn) {
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero) return;
  const bool shines = isOn && currDayStage != DayStages::Day;
  hero->FlashlightState(shines, shines, !shines ? 0 : currDayStage == DayStages::Night ? 1 : 0.5f);
}

void EnvironmentController::onFrame() {
  float intensityLight = maxLightIntensity;
  ambientLightColor = DayAmbience;
  if (isOnDayStageMode) {
    // This must come before moveSun: a change of stage reaches currDayStage through the event it
    // sends, and the sun's arc depends on that stage.
    dayStageModel->SetCurrDayTime(GameManager::Instance->CurrentTimeOfDay());
    dayStageModel->SetAmbienceColor(DuskAmbience, DayAmbience, DawnAmbience, NightAmbience);
    moveSun();
    ambientLightColor = dayStageModel->AmbientLightColor();
    intensityLight *= dayStageModel->LightIntensityMultiplier();
  }
  if (currWeatherType) {
    intensityLight *= lightIntensityMultiplier;
    ambientLightColor = ambientLightColor * ambienceColorMultiplier;
    UpdateCloudShadowParams();
  }
  // The model's multiplier is 0 at night, so minLightIntensity is what remains then, and foul
  // weather cannot go below it either.
  light->intensity = clamp(intensityLight, minLightIntensity, maxLightIntensity);
  air().ambient = ambientLightColor;

  // The darker the sky, the brighter his own lights.
  if (PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance; hero && isOnDayStageMode)
    hero->ChangeFlashlightIntensity(1 - partOfWay(minLightIntensity, maxLightIntensity, light->intensity));
}

// The part of the whole day serves directly as the blend: at noon, 0.5, the light stands midway
// between duskLightAngle and dawnLightAngle. Night has its own pair of angles.
void EnvironmentController::moveSun() {
  const float now = dayStageModel->CurrDayTime();
  const float lightAngle = currDayStage == DayStages::Night ? smoothStep(minNightLightAngle, maxNightLightAngle, now)
                                                            : smoothStep(duskLightAngle, dawnLightAngle, now);
  light->object().setPosition(Rotation::about(kForward, lightAngle) * Vector3(lightRotationRadius, 0, 0));
  light->object().lookAt(center);
}

// Reads currWeatherType unchecked, so call it only while there is a weather type. The swing runs
// from 0 to 1 and back: at a rate of 0.1 the shadows take ten seconds from the weather's lowest
// strength to its highest, and ten to return.
void EnvironmentController::UpdateCloudShadowParams() {
  if (!cloudShadow) return;
  const float swing = pingPong(static_cast<float>(time().now()) * rateChangingCloudIntensity, 1);
  const float intensityCloudLifeMultiplier =
      mix(currWeatherType->MinCloudsIntensityMultiplier, currWeatherType->MaxCloudsIntensityMultiplier, swing);
  cloudShadow->intensityMultiplier =
      intensityCloudDayStageMultiplier * intensityCloudToggleMultiplier * intensityCloudLifeMultiplier;
}
