/*
 * Starts, stops and places the sounds of fans, a generator and the sea. The fan is switched by
 * calls, the generator looks at its fuel on a timer, and the sea follows the music frame by frame
 * until the music is at full volume.
 */
#include "game/scripts/humming.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/game_clock.h"
#include "game/core/player/audio_settings.h"
#include "game/core/saving/shared_values.h"
#include "game/environment/background_music.h"
#include "game/world/scene_effects.h"

REGISTER(Fan_Bunker)
REGISTER(GeneratorSoundController)
REGISTER(SeaMusicManager)
REGISTER(SetAudioSourse)

namespace {

constexpr float kVolumeOfAFan = 0.25f;
constexpr float kSecondsBetweenFuelChecks = 3;
constexpr float kFullVolume = 0.999f;

}  // namespace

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
  // The stored value is the date at which the fuel runs out, so a change is heard up to three
  // seconds late.
  if (auto* hum = object().find<SoundSource>()) hum->setEnabled(currentDate() < Stored::kGeneratorTime.get());
}

void SeaMusicManager::onCreate() {
  for (const auto& sea : seaPoints) AudioSettings::SetOutputMixerMusic(sea);
}

void SeaMusicManager::onFrame() {
  const auto* music = BackgroundMusicManager::Instance ? BackgroundMusicManager::Instance->currentMusic() : nullptr;
  // Without music there is nothing to follow, and the sea keeps the volume it has.
  if (!music) return setEnabled(false);
  for (const auto& sea : seaPoints) {
    if (sea) sea->volume = music->CurrentVolume();
  }
  // The limit lies just below 1, so that a rounding error cannot keep this running for ever.
  if (music->CurrentVolume() >= kFullVolume) setEnabled(false);
}

void SetAudioSourse::onStart() {
  // A source at (3, 0, 5) with a camera offset of (0, 10, -6) ends up at (3, 10, -1).
  if (const auto* camera = CameraController::Instance.get()) object().setPosition(object().position() + camera->offset);
  routeSoundsToEffects(object());
}
