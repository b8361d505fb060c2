/*
 * Small components that give a place its motion, light and sound, each working on its own object
 * or on those linked to it. Some compute their state each frame from the clock, others run a
 * routine or a repeated check, and Fan_Bunker and LightSwitcher also answer calls from outside.
 * SeaMusicManager and LightSwitcher disable themselves when there is nothing for them to follow.
 */
#include "game/world/scripts/ambience.h"

#include "engine/animation/animator.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/scenery/light.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/game_clock.h"
#include "game/core/if_present.h"
#include "game/core/player/audio_settings.h"
#include "game/core/saving/shared_values.h"
#include "game/environment/background_music.h"
#include "game/quests/givers/alchemist_lab_enter.h"
#include "game/quests/givers/alchimist_quest_controller.h"
#include "game/world/scene_effects.h"

REGISTER(RotateObj)
REGISTER(ShakeTheObject)
REGISTER(JackController)
REGISTER(LightForTest)
REGISTER(LightSwitcher)
REGISTER(Fan_Bunker)
REGISTER(GeneratorSoundController)
REGISTER(SeaMusicManager)
REGISTER(SetAudioSourse)

namespace {

constexpr float kSecondsOfATurn = 2;
constexpr float kVolumeOfAFan = 0.25f;
constexpr float kSecondsBetweenFuelChecks = 3;
constexpr float kFullVolume = 0.999f;

// Runs up and down for ever, or up once.
void grow(float& value, bool& changes, bool repeats, float speed, float most) {
  if (!changes) return;
  // The value comes straight from the running time, not from adding up steps. With speed 2 and
  // most 10, second 7 gives a way of 14: repeating, it has turned back to 6; otherwise it stops at
  // 10, and the caller's flag is cleared so that later frames leave it alone.
  const float way = static_cast<float>(time().now()) * speed;
  value = repeats ? pingPong(way, most) : std::min(way, most);
  changes = repeats || value < most;
}

}  // namespace

void RotateObj::onFrame() {
  // The step is scaled by the frame's length, so the speed doesn't depend on the frame rate: 90
  // degrees a second over 0.02 seconds makes 1.8 degrees.
  object().setLocalRotation(object().localRotation() * Rotation::about(Axis, RotationSpeed * time().delta()));
}

void ShakeTheObject::onStart() {
  if (!objectToShake) objectToShake = &object();
  startPos = objectToShake->position();
  // The period is a divisor in onFrame and must be above zero.
  if (period <= 0) period = 1;
}

void ShakeTheObject::onFrame() {
  // One period is a full swing to both sides: with a period of 4, the sine is 1 at second 1, 0 at
  // 2 and -1 at 3. The offset is added to startPos and not to the current position, so the object
  // never drifts away.
  const auto swing = static_cast<float>(std::sin(time().now() / period * 2 * kPi));
  if (objectToShake) objectToShake->setPosition(startPos + shakeDirections * swing);
}

Routine JackController::fidget() {
  for (bool moves = true;; moves = !moves) {
    // The wait comes first, so the flags stay untouched for two seconds; then "move" goes on, and
    // it changes every two seconds after that. Without an animator the routine ends.
    co_await seconds(kSecondsOfATurn);
    auto* animator = object().find<Animator>();
    if (!animator) co_return;
    animator->setFlag("explosion", false);
    animator->setFlag("move", moves);
  }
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
  // Counted from startTime, so that the fade begins at startColor. Without repeating, a colorSpeed
  // of 0.5 reaches the middle of the two colours after one second.
  myLight->colour = lerp(startColor, endColor, repeatColor ? std::sin(way) : way);
}

void LightSwitcher::onStart() {
  // lab also stays empty then, which makes SwitchLight return early even if something still calls
  // it.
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

void Fan_Bunker::StartWork() {
  if (auto* animator = object().find<Animator>()) animator->setTrigger("Loop");
  auto* hum = object().findBelow<SoundSource>();
  if (!hum) return;
  hum->volume = kVolumeOfAFan;
  hum->loops = true;
  hum->play();
}

void Fan_Bunker::StopWork() {
  if (auto* animator = object().find<Animator>()) animator->setTrigger("Stop");
  if (auto* hum = object().findBelow<SoundSource>()) hum->stop();
}

void GeneratorSoundController::onStart() {
  callRepeatedly(this, &GeneratorSoundController::check, 0, kSecondsBetweenFuelChecks);
}

void GeneratorSoundController::check() {
  // The stored value is compared as the moment at which the fuel runs out. It is looked at every
  // three seconds, so the hum may last that much longer.
  if (auto* hum = object().find<SoundSource>()) hum->setEnabled(currentDate() < Stored::kGeneratorTime.get());
}

void SeaMusicManager::onCreate() {
  for (const auto& sea : seaPoints) AudioSettings::SetOutputMixerMusic(sea);
}

void SeaMusicManager::onFrame() {
  const auto* music = BackgroundMusicManager::Instance ? BackgroundMusicManager::Instance->currentMusic() : nullptr;
  if (!music) return setEnabled(false);
  for (const auto& sea : seaPoints) {
    if (sea) sea->volume = music->CurrentVolume();
  }
  // The volume has just been copied, so the sea keeps it from here on. The limit lies slightly
  // below 1 so that a fade which ends a hair short still counts as full.
  if (music->CurrentVolume() >= kFullVolume) setEnabled(false);
}

void SetAudioSourse::onStart() {
  // Added once, to the position the object has at the start. Without a camera it stays in place,
  // but its sounds are still routed.
  if (const auto* camera = CameraController::Instance.get()) object().setPosition(object().position() + camera->offset);
  routeSoundsToEffects(object());
}
