/*
 * Drives lights, flames and one flickering image, each by its own clock. Torches gather their
 * lights and flames when created, and then follow the day's stage as events report it. The
 * alchemist's lamp copies the state of his door whenever SwitchLight() is called. The rest change
 * by themselves, frame by frame or physics step by physics step, except for the hero's lamp
 * underground, which is set once at the start.
 */
#include "game/scripts/lights.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/scenery/light.h"
#include "engine/scenery/particles.h"
#include "engine/widgets/image.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/environment/day_night_controller.h"
#include "game/environment/day_stage_model.h"
#include "game/environment/environment_controller.h"
#include "game/environment/environment_events.h"
#include "game/quests/vendors/alchemist_lab_enter.h"
#include "game/quests/vendors/alchimist_quest_controller.h"

REGISTER(TorchlightsController)
REGISTER(LightSwitcher)
REGISTER(LightForTest)
REGISTER(UndegroundHeroLightControll)
REGISTER(Lights_blinking)
REGISTER(RandomChangeAlphaImage)

namespace {

constexpr float kLampUnderground = 0.8f;
constexpr float kFaintestFlash = 0.1f, kBrightestFlash = 4;
constexpr float kLeastSecondsToFlash = 0.5f, kMostSecondsToFlash = 2;
constexpr float kFaintFlicker = 0.2f;

// Runs up and down for ever, or up once.
void grow(float& value, bool& changes, bool repeats, float speed, float most) {
  if (!changes) return;
  const float way = static_cast<float>(time().now()) * speed;
  value = repeats ? pingPong(way, most) : std::min(way, most);
  changes = repeats || value < most;
}

}  // namespace

void TorchlightsController::onCreate() {
  EventManager::StartListening(EnvironmentEvents::DAY_STAGE_CHANGED, this, &TorchlightsController::onStageChanged);
  if (!LightSource) return;
  // Gathered once: lights or flames added below LightSource later are not switched.
  for (Light* light : LightSource->findAllBelow<Light>()) lightSource.emplace_back(light);
  for (Particles* flame : LightSource->findAllBelow<Particles>()) lightParticles.emplace_back(flame);
}

// The hour may have been told before the torches came.
void TorchlightsController::onStart() {
  const EnvironmentController* sky = EnvironmentController::Instance;
  // At the start any stage but night leaves the torches out.
  if (sky) setBurning(sky->IsOnDayStageMode() && sky->currDayStage == DayStages::Night);
}

void TorchlightsController::onStageChanged(DayStages stage, bool rulesTheLight) {
  // Stages between day and night change nothing, so torches burn on through them until day comes.
  if (rulesTheLight && (stage == DayStages::Night || stage == DayStages::Day)) setBurning(stage == DayStages::Night);
}

void TorchlightsController::setBurning(bool burns) {
  for (Light* light : lightSource) light->object().setActive(burns);
  for (Particles* flame : lightParticles) burns ? flame->play() : flame->stop();
}

void LightSwitcher::onStart() {
  // Without the quest there is no lab to look up, and SwitchLight() then does nothing.
  if (!AlchimistQuestController::Instance) return setEnabled(false);
  lab = findFirst<AlchemistLabEnter>();
}

void LightSwitcher::SwitchLight() {
  if (!lab) return;
  if (lightPoint) lightPoint->setEnabled(lab->isDoorOpen);
  setShown(lab->intoAlchemistSceneExit, lab->isDoorOpen);
}

void LightSwitcher::Sound() {
  if (auto* sound = object().find<SoundSource>()) sound->play();
}

void LightForTest::onStart() {
  startTime = time().now();
}

void LightForTest::onFrame() {
  auto* myLight = object().find<Light>();
  if (!myLight) return;
  grow(myLight->range, changeRange, repeatRange, rangeSpeed, maxRange);
  grow(myLight->intensity, changeIntensity, repeatIntensity, intensitySpeed, maxIntensity);
  if (!changeColors) return;
  const float way = static_cast<float>(time().now() - startTime) * colorSpeed;
  // When repeating, the sine carries the colour towards endColor and back; otherwise it goes there
  // in a straight line, in one second at speed 1.
  myLight->colour = lerp(startColor, endColor, repeatColor ? std::sin(way) : way);
}

void UndegroundHeroLightControll::onStart() {
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero) return;
  hero->FlashlightState(true, true, kLampUnderground);
  // Where he comes from, the sun may have outshone his lamp.
  hero->ChangeFlashlightIntensity(kLampUnderground);
  // The whole object goes, with everything else on it, so that no change of day reaches the light
  // down here.
  if (DayNightController::Instance) destroy(&DayNightController::Instance->object());
}

void Lights_blinking::onPhysicsStep() {
  auto* light = object().find<Light>();
  if (!light) return;
  // Set back at every step before the countdown is looked at, which is what ends a flash after one
  // step. A flash may also be fainter than the steady light, as it is drawn between 0.1 and 4.
  light->intensity = constantIntens;
  TimeDown -= time().physicsDelta();
  if (TimeDown > 0) return;
  light->intensity = dice().between(kFaintestFlash, kBrightestFlash);
  TimeDown = dice().between(kLeastSecondsToFlash, kMostSecondsToFlash);
}

void RandomChangeAlphaImage::onFrame() {
  // At a rate of 5 a picture lasts 0.2 seconds, at 20 only 0.05. Real time is used, so a paused
  // game does not stop it.
  progress_ += time().realDelta() * rate;
  if (progress_ >= 1) refresh();
}

void RandomChangeAlphaImage::refresh() {
  // With coeffAlpha at 0.8 the bright turns reach up to 0.8 and the faint ones up to 0.16. The
  // first turn is a bright one.
  const float alpha = dice().between(0, 1) * coeffAlpha * (lowCoeffAlpha ? kFaintFlicker : 1);
  if (auto* image = object().find<Image>()) image->setColour({1, 1, 1, alpha});
  rate = dice().between(rateMin, rateMax);
  lowCoeffAlpha = !lowCoeffAlpha;
  progress_ = 0;
}
