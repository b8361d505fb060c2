#pragma once

#include <optional>
#include <vector>

#include "engine/audio/sound_source.h"

struct DataClipSound {
  Ref<Sound> clip;
  float volume = 1;

  FIELDS(clip, volume)
};

// The survivor's own sounds: fists, wounds, breaking gear and steps, each with its print on the ground. Most are called
// by his clips.
class PlayerAudioController : public Component {
 public:
  MEMBER_ENUM(TypeFoot, left, right)
  MEMBER_ENUM(TypePosition, squat, fullLenght)

  void OnHandAttack(bool wasEnemyAttacked) { PlayDataSound(wasEnemyAttacked ? soundFistAttack : soundSwingAttack); }
  void OnDoFistAttack() { PlayDataSound(soundFistAttack); }
  void OnDoSwingAttack() { PlayDataSound(soundSwingAttack); }
  void OnTakeDamage() { PlayDataSound(soundTakeDamage); }
  void OnCockingWeapon();
  void OnBrokenWeapon() { PlayDataSound(soundBrokenGun); }
  void OnBrokenOther() { PlayDataSound(soundBrokenOther); }
  void OnStepFootTemp(int step);  // 1 and 2: left and right; 3 and 4: the same, sneaking
  void OnStepFoot(TypeFoot foot, TypePosition pos);
  void PlayDataSound(const DataClipSound& dataSound, float scaleVolume = 1);

  void onCreate() override;

  Ref<SoundSource> PlayerAudioSource;  // left out: that of this object
  DataClipSound soundFistAttack, soundSwingAttack, soundTakeDamage, soundCockingWeapon, soundBrokenGun,
      soundBrokenOther;
  float minTimeBetweenSteps = 0.2f;
  std::vector<DataClipSound> soundSteps;  // in turn

  FIELDS(PlayerAudioSource, soundFistAttack, soundSwingAttack, soundTakeDamage, soundCockingWeapon, soundBrokenGun,
         soundBrokenOther, minTimeBetweenSteps, soundSteps)
  OPERATIONS(OnDoFistAttack, OnDoSwingAttack, OnCockingWeapon, OnStepFootTemp)

 private:
  std::size_t _indexSound = 0;
  std::optional<double> lastStep_;
};
