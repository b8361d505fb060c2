/*
 * Lights lanterns at night and lets fires flicker. A group hears of the stage of the day through
 * the event manager and makes on or off of it, at once when it starts and as a fade later. The
 * lanterns keep no time themselves: the group has them note their brightness, then steps them all
 * together. The flicker is apart from this and goes on without end.
 */
#include "game/environment/lanterns.h"

#include "engine/scenery/light.h"
#include "engine/scenery/particles.h"
#include "game/core/event_manager.h"
#include "game/environment/environment_controller.h"
#include "game/environment/environment_events.h"
#include "game/environment/fade.h"

REGISTER(LanternController)
REGISTER(LanternGroupController)
REGISTER(SingleLanternController)
REGISTER(FireLightController)

namespace {

constexpr float kSmallestDrift = 0.25f;  // of the largest

}  // namespace

void LanternController::onCreate() {
  // The brightness that the light has at this moment counts as the full one from here on, so
  // nothing may dim it earlier.
  maxLightIntensity = light->intensity;
  ToggleLight(false);
}

void LanternController::Toggle(bool isOn) {
  ToggleFireParticleSystem(isOn);
  ToggleLight(isOn);
  light->intensity = lightIntencityCoef = currIntensity = isOn ? maxLightIntensity : 0;
}

void LanternController::ToggleFireParticleSystem(bool isOn) {
  if (fireParticleSystem) fireParticleSystem->emits = isOn;
}

void LanternController::ToggleLight(bool isOn) {
  light->setEnabled(isOn);
}

void LanternController::UpdateCurrIntensity() {
  currIntensity = lightIntencityCoef;
}

void LanternController::ChangeLightIntensity(bool isOn, float step) {
  light->intensity = lightIntencityCoef = smoothStep(currIntensity, isOn ? maxLightIntensity : 0, step);
}

void LanternGroupController::onEnable() {
  EventManager::StartListening(EnvironmentEvents::DAY_STAGE_CHANGED, this, &LanternGroupController::onStageChanged);
}

void LanternGroupController::onDisable() {
  EventManager::StopListening(EnvironmentEvents::DAY_STAGE_CHANGED, this, &LanternGroupController::onStageChanged);
}

void LanternGroupController::onStart() {
  if (!environmentController) environmentController = EnvironmentController::Instance.get();
  if (environmentController)
    ToggleLantern(environmentController->currDayStage, environmentController->IsOnDayStageMode(), true);
  isStarted = true;
}

void LanternGroupController::onStageChanged(DayStages dayStage, bool isOnDayStageMode) {
  // A stage that is announced before onStart() can be passed over, since onStart() reads the
  // current one itself.
  if (isStarted) ToggleLantern(dayStage, isOnDayStageMode, false);
}

void LanternGroupController::ToggleLantern(DayStages dayStage, bool isOnDayStageMode, bool isToggleImmediately) {
  ToggleLantern(isOnDayStageMode && dayStage == DayStages::Night, isToggleImmediately);
}

void LanternGroupController::ToggleLantern(bool isOn, bool isToggleImmediately) {
  // Two fades at once would pull the same lights in different directions.
  fading_.stop();
  // Lanterns that are gone leave the list here. The fade still tests each one, as more may vanish
  // between its frames.
  std::erase(lanterns, nullptr);
  if (isToggleImmediately) {
    for (LanternController* lantern : lanterns) lantern->Toggle(isOn);
  } else {
    fading_ = start(ToggleLanternRoutine(toggleTime, isOn));
  }
}

Routine LanternGroupController::ToggleLanternRoutine(float seconds, bool isOn) {
  for (LanternController* lantern : lanterns) {
    lantern->ToggleFireParticleSystem(isOn);
    // When lighting, the light is on from the beginning so that its rise is seen. When putting
    // out, it stays on until the last step has brought it to 0.
    if (isOn) lantern->ToggleLight(true);
    lantern->UpdateCurrIntensity();
  }
  co_await fade(seconds, [&](float step) {
    for (LanternController* lantern : lanterns) {
      if (!lantern) continue;
      lantern->ChangeLightIntensity(isOn, step);
      if (step == 1) lantern->ToggleLight(isOn);
    }
  });
}

void SingleLanternController::onStart() {
  // The list has to be filled before the base class goes through it. If there is no lantern, the
  // empty entry is dropped there.
  lanterns = {object().find<LanternController>()};
  LanternGroupController::onStart();
}

// Its own chance, so that no draw of the game depends on a flame.
Routine FireLightController::flicker() {
  if (!light) light = object().find<Light>();
  const Vector3 place = object().position();
  Random chance(std::hash<float>()(place.x * 31 + place.z) + 1);
  const auto drift = [&](float largest) { return chance.between(largest * kSmallestDrift, largest); };
  const float initRange = light->range, initIntensity = light->intensity;
  for (;;) {
    const float side = chance.happens(0.5f) ? 1 : -1;
    // Range and intensity move to the same side, and from the initial values, so the flame does
    // not wander off. With a range of 10 and a largest drift of 0.5, the next is from 10.125 to
    // 10.5 or from 9.5 to 9.875.
    const float prevRange = light->range, newRange = initRange + side * drift(dMaxRange);
    const float prevIntensity = light->intensity, newIntensity = initIntensity + side * drift(dMaxIntensity);
    co_await fade(drift(maxStepTime), [&](float step) {
      light->range = mix(prevRange, newRange, step);
      light->intensity = mix(prevIntensity, newIntensity, step);
    });
    // With a maxStepTime of 0 the fade does not wait at all, and without this the loop would never
    // give the frame back.
    co_await nextFrame();
  }
}
