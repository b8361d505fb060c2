/*
 * Turns the game's hour into a sun on a circle, its strength and the ambient light. Both
 * controllers build a stage model in onCreate, and each frame they give it the time before they
 * read anything back, since stage, intensity and colour follow from the last time given. Each
 * raises its own event when its stage changes. The label and the slider follow the same clock.
 */
#include "game/environment/day_night_controller.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/scenery/air.h"
#include "engine/scenery/light.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"

REGISTER(SunCircle)
REGISTER(DayNightController)
REGISTER(DayNightControllerBackup)
REGISTER(WorldTimeText)
REGISTER(CurrentTimeSlider)

namespace {

constexpr float kCentreDepth = 0.5f;
constexpr float kSunrise = 0.2f;  // as a part of the day

}  // namespace

// The frame methods use the model and GameManager unchecked, so a false result also switches the
// component off. Building the model already sends DAY_STAGE_CHANGED, before the hours are checked.
bool SunCircle::makeModel() {
  setEnabled(GameManager::Instance);
  if (!isEnabled()) return false;
  dayNightModel =
      DayStageModel(DawnTime, DayTime, DuskTime, NightTime, GameManager::Instance->CurrentTimeOfDay(), true);
  dayNightModel->SetAmbienceColor(DuskAmbience, DayAmbience, DawnAmbience, NightAmbience);
  if (dayNightModel->IsSettingValid()) return true;
  logError("Day stages have not been correctly setup, disabling script.");
  setEnabled(false);
  return false;
}

// At angle 0 the sun stands radius away from the centre along x; a negative radius starts it on
// the opposite side.
void SunCircle::placeSun(float sunAngle, float radius) {
  const Vector3 centre = Center->position() - kUp * kCentreDepth;
  Sun->object().setPosition(centre + Rotation::about(kForward, sunAngle) * Vector3(radius, 0, 0));
  Sun->object().lookAt(centre);
}

void DayNightController::onCreate() {
  if (!makeModel()) return;
  // Taken here so that the first frame does not announce the opening stage as a change.
  _currentStage = dayNightModel->DayStage();
  if (Instance) return destroy(&object());
  Instance = this;
}

void DayNightController::onFrame() {
  const float now = GameManager::Instance->CurrentTimeOfDay();
  dayNightModel->SetCurrDayTime(now);
  const DayStages before = std::exchange(_currentStage, dayNightModel->DayStage());
  if (before != _currentStage) OnChangedDayStage(_currentStage);
  Sun->intensity = MaxLightIntensity * dayNightModel->LightIntensityMultiplier();
  air().ambient = dayNightModel->AmbientLightColor();
  placeSun((now - kSunrise) * 360, -SunMoonRotationRadius);
}

void DayNightControllerBackup::onCreate() {
  if (!makeModel()) return;
  if (Instance) return destroy(&object());
  Instance = this;
}

// In the last moments before dawn the stage stays what it was.
DayStages DayNightControllerBackup::stageAt(float time) const {
  // With dawn at 4:00, nightTimePre is about 3:17. Between the two the last stage is handed back:
  // Night after a night, None if the place began in that gap.
  const DayStageModel& hours = *dayNightModel;
  if (time <= hours.nightTimePre || time >= hours.nightTimePost) return DayStages::Night;
  if (time >= hours.duskTime) return DayStages::Dusk;
  if (time >= hours.dayTime) return DayStages::Day;
  return time >= hours.dawnTime ? DayStages::Dawn : _currentStage;
}

void DayNightControllerBackup::onFrame() {
  const float now = GameManager::Instance->CurrentTimeOfDay();
  dayNightModel->SetCurrDayTime(now);
  const DayStages before = std::exchange(_currentStage, stageAt(now));
  if (before != _currentStage) OnChangedDayStage(_currentStage);

  const bool isNight = _currentStage == DayStages::Night;
  const bool isDark = _currentStage != DayStages::Day && _currentStage != DayStages::None;
  // At 19:00, halfway through a dusk from 18:00 to 20:00, sun and moon each have half their full
  // strength. By day both multipliers keep their last values, at first 1 and 0.
  if (isDark) {
    intensityMultiplier = dayNightModel->LightIntensityMultiplier();
    moonIntensityMultiplayer = maxMoonIntensityMultiplayer * (1 - intensityMultiplier);
  }
  Sun->intensity = intensityMultiplier * MaxSunlightIntensity;
  if (_currentStage != DayStages::None) air().ambient = dayNightModel->AmbientLightColor();
  // The moon gains strength from dusk on, but its light is enabled only at night, when the sun's
  // object is switched off.
  if (MoonLight) {
    MoonLight->intensity = moonIntensityMultiplayer;
    MoonLight->setEnabled(isNight);
    Sun->object().setActive(!isNight);
  }
  placeSun((now - dayNightModel->dawnTime) * 360, SunMoonRotationRadius);
  if (PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance)
    hero->FlashlightState(isDark, isDark, isDark && !isNight ? moonIntensityMultiplayer : 1);
}

void WorldTimeText::onFrame() {
  if (GameManager::Instance) object().find<Label>()->setText(GameManager::Instance->LocalTime.ToString());
}

void CurrentTimeSlider::onCreate() {
  object().find<Slider>()->changed.add(this, [](float part) {
    if (GameManager::Instance) GameManager::Instance->SetCurrentTimeOfDay(part);
  });
}

void CurrentTimeSlider::onLateFrame() {
  if (GameManager::Instance) object().find<Slider>()->setValue(GameManager::Instance->CurrentTimeOfDay());
}
