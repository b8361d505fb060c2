#pragma once

#include <vector>

#include "engine/core/component.h"

class Sound;
class SoundSource;

// One kind of sound that an enemy makes. Each kind has a source of its own, made when it is first heard.
struct DataSound {
  SoundSource& source();
  bool isPlaying() const;
  bool WasSourceCreated() const { return _source; }

  float SoundChance = 1;
  Ref<Sound> clip;
  std::vector<Ref<Sound>> addedClips;
  float volume = 1;
  Ref<Object> parent;
  Ref<SoundSource> _source;

  FIELDS(SoundChance, clip, addedClips, volume)
};

// The voice of an enemy. It never talks over itself: no cry of pain during a blow, nothing at all over its death.
class EnemyAudioController : public Component {
 public:
  void PlayHeroSpotted();
  void PlayStartNewWave();
  void PlayRun();
  void PlayAtack(bool wasAttack) { playBlow(atackSound, missAttackClip, wasAttack); }
  void PlaySpecialAtack(bool wasAttack) { playBlow(atackSpecialSound, missSpecialAttackClip, wasAttack); }
  void PlayJumpLand() { playFootfall(JumpLandSound); }
  void OnStepFootTemp() { playFootfall(footstepSound); }
  void PlayTakeDamage();
  void PlayDie();

  static bool CheckDataSound(const DataSound& dataSound) { return dataSound.clip; }
  static void DeleteSource(DataSound& dataSound);

  DataSound atackSound;
  Ref<Sound> missAttackClip;
  DataSound atackSpecialSound;
  Ref<Sound> missSpecialAttackClip;
  DataSound HeroSpottedSound;
  DataSound dieSound;
  DataSound runSound;
  DataSound takeDamageSound;
  DataSound JumpLandSound;
  DataSound footstepSound;
  DataSound startWaveSound;

  void onCreate() override;
  void onDestroy() override;

  FIELDS(atackSound, missAttackClip, atackSpecialSound, missSpecialAttackClip, HeroSpottedSound, dieSound, runSound,
         takeDamageSound, JumpLandSound, footstepSound, startWaveSound)
  OPERATIONS(OnStepFootTemp, PlayStartNewWave)

 private:
  void playBlow(DataSound& blow, Sound* miss, bool hasHit);
  void playFootfall(DataSound& footfall);
  void fallSilent();

  double timeLastTakeDamage = 0;  // real seconds of the run
};
