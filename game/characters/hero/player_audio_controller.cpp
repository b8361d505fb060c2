/*
 * Plays the survivor's sounds once each through one source, and turns step events into a sound and
 * a footprint. OnStepFootTemp translates a number for OnStepFoot, which first drops steps that do
 * not count.
 */
#include "game/characters/hero/player_audio_controller.h"

#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "game/characters/base_movement_controller.h"
#include "game/characters/hero/player_character_body_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/names/map_scenes.h"
#include "game/core/scene_files.h"
#include "game/locations/kit/footing.h"

REGISTER(PlayerAudioController)

namespace {

constexpr float kSneakingVolume = 0.5f;

}  // namespace

void PlayerAudioController::onCreate() {
  if (!PlayerAudioSource) PlayerAudioSource = object().find<SoundSource>();
}

void PlayerAudioController::PlayDataSound(const DataClipSound& dataSound, float scaleVolume) {
  if (dataSound.clip && PlayerAudioSource) PlayerAudioSource->playOnce(dataSound.clip, dataSound.volume * scaleVolume);
}

void PlayerAudioController::OnCockingWeapon() {
  if (!SceneFiles::isMap(scenes().active().name())) PlayDataSound(soundCockingWeapon);
}

void PlayerAudioController::OnStepFootTemp(int step) {
  if (step < 1 || step > 4) return;
  // Odd is left and above 2 is sneaking, so 3 is the left foot, sneaking.
  OnStepFoot(step % 2 ? TypeFoot::left : TypeFoot::right, step > 2 ? TypePosition::squat : TypePosition::fullLenght);
}

void PlayerAudioController::OnStepFoot(TypeFoot foot, TypePosition pos) {
  using State = BaseMovementController::CharacterState;
  const auto* legs = object().find<BaseMovementController>();
  if (!legs || (legs->State != State::Moving && legs->State != State::Sneaking)) return;
  if (PlayerMainCharacterController::Instance && PlayerMainCharacterController::Instance->InTransit) return;
  // Both feet share this timer, in real time. At 0.2 seconds, a step 0.1 after the last is dropped
  // and does not move the timer on.
  if (lastStep_ && time().realNow() - *lastStep_ < minTimeBetweenSteps) return;
  lastStep_ = time().realNow();

  if (!soundSteps.empty()) {
    // Moved on before use, so a list of three begins with its second entry.
    _indexSound = (_indexSound + 1) % soundSteps.size();
    DataClipSound step = soundSteps[_indexSound];
    // The floor replaces only the clip in this copy; the volume stays that of the list's entry.
    // With an empty list the floor is silent too, but the print is still left.
    if (Sound* onFloor = Footing::at(object().position())) step.clip = onFloor;
    PlayDataSound(step, pos == TypePosition::squat ? kSneakingVolume : 1);
  }
  if (auto* body = object().findBelow<PlayerCharacterBodyController>()) body->leaveFootprint(foot == TypeFoot::right);
}
