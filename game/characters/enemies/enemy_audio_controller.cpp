/*
 * Plays an enemy's sounds, each kind through its own source, and lets the kinds silence one
 * another. The Play methods ask which sources are busy before they start: a running death sound
 * holds back running, blows, footfalls and cries of pain, and a blow stops the running sound.
 * onCreate() has to come first, because source() adds its component to the parent set there.
 */
#include "game/characters/enemies/enemy_audio_controller.h"

#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "game/characters/combat.h"
#include "game/core/player/audio_settings.h"

REGISTER(EnemyAudioController)

namespace {

constexpr float kEarshot = 12;
constexpr double kSecondsBetweenCries = 3.5;
constexpr float kCryChance = 0.6f;
constexpr float kLastBreathSeconds = 5;

// The main sound or one of the others, all alike.
Sound* anyOf(const DataSound& kind) {
  // The extra place stands for the main clip. With two added clips the roll is 0, 1 or 2: 0 gives
  // clip, 1 and 2 give addedClips[0] and addedClips[1].
  const int place = dice().index(kind.addedClips.size() + 1);
  return place == 0 ? kind.clip : kind.addedClips[place - 1];
}

void playOnce(DataSound& kind, Sound* sound) {
  if (sound) kind.source().playOnce(sound, kind.volume);
}

}  // namespace

SoundSource& DataSound::source() {
  if (_source) return *_source;
  _source = &parent->add<SoundSource>();
  _source->spatial = 1;
  _source->playsAtOnce = false;
  _source->farthest = kEarshot;
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(_source);
  return *_source;
}

bool DataSound::isPlaying() const {
  return _source && _source->isPlaying();
}

void EnemyAudioController::onCreate() {
  for (DataSound* kind : {&atackSound, &atackSpecialSound, &HeroSpottedSound, &dieSound, &runSound, &takeDamageSound,
                          &JumpLandSound, &footstepSound, &startWaveSound})
    kind->parent = &object();
  // Creation counts as a cry, so he stays quiet about wounds for his first 3.5 seconds.
  timeLastTakeDamage = time().realNow();
}

void EnemyAudioController::onDestroy() {
  fallSilent();
  if (dieSound.WasSourceCreated()) destroy(dieSound._source, kLastBreathSeconds);
}

void EnemyAudioController::PlayHeroSpotted() {
  if (!CheckDataSound(HeroSpottedSound) || HeroSpottedSound.isPlaying()) return;
  if (dice().between(0, 1) <= HeroSpottedSound.SoundChance) playOnce(HeroSpottedSound, HeroSpottedSound.clip);
}

void EnemyAudioController::PlayStartNewWave() {
  if (!startWaveSound.isPlaying()) playOnce(startWaveSound, startWaveSound.clip);
}

void EnemyAudioController::PlayRun() {
  if (!CheckDataSound(runSound) || runSound.isPlaying() || dieSound.isPlaying() || !livingHero()) return;
  // playSound() takes no volume, unlike playOnce(), so the source itself is set first.
  runSound.source().volume = runSound.volume;
  runSound.source().playSound(runSound.clip);
}

void EnemyAudioController::playBlow(DataSound& blow, Sound* miss, bool hasHit) {
  if (!CheckDataSound(blow) || dieSound.isPlaying()) return;
  if (runSound.WasSourceCreated()) runSound.source().stop();
  // A miss plays its one clip alone. A hit plays the main clip and all the added ones together,
  // where anyOf() would choose one of them.
  if (!hasHit) return playOnce(blow, miss);
  playOnce(blow, blow.clip);
  for (Sound* added : blow.addedClips) playOnce(blow, added);
}

void EnemyAudioController::playFootfall(DataSound& footfall) {
  if (!footfall.addedClips.empty() && !dieSound.isPlaying()) playOnce(footfall, dice().pick(footfall.addedClips));
}

void EnemyAudioController::PlayTakeDamage() {
  if (!CheckDataSound(takeDamageSound)) return;
  if (takeDamageSound.isPlaying() || atackSound.isPlaying() || dieSound.isPlaying()) return;
  if (time().realNow() - timeLastTakeDamage <= kSecondsBetweenCries) return;
  // With a SoundChance of 0.5 the chance is 0.6 * 0.5 = 0.3. A failed roll leaves
  // timeLastTakeDamage as it was, so the next wound may try again at once.
  if (!dice().happens(kCryChance * takeDamageSound.SoundChance)) return;
  playOnce(takeDamageSound, anyOf(takeDamageSound));
  timeLastTakeDamage = time().realNow();
}

void EnemyAudioController::PlayDie() {
  if (!CheckDataSound(dieSound)) return;
  // Blows, running and pain are cut off before the death sound starts, so that it is not mixed
  // with them.
  fallSilent();
  playOnce(dieSound, anyOf(dieSound));
  destroy(dieSound._source, dieSound.clip->length() + 1);
}

void EnemyAudioController::DeleteSource(DataSound& dataSound) {
  if (!dataSound.WasSourceCreated()) return;
  dataSound._source->stop();
  destroy(dataSound._source);
}

void EnemyAudioController::fallSilent() {
  for (DataSound* kind : {&atackSound, &runSound, &takeDamageSound}) DeleteSource(*kind);
}
