/*
 * Stores the player's volumes, turns them into decibels on the mixer, and moves the listener along
 * with the hero. Setting a volume stores it first and then applies what is stored, so the
 * preference and the mixer agree. Muting touches the mixer alone, which is why the stored volume
 * can undo it. The one `AudioSettings` outlives its scene and creates the listener.
 */
#include "game/core/player/audio_settings.h"

#include <algorithm>

#include "engine/audio/playing_sounds.h"
#include "engine/core/scene.h"
#include "game/characters/hero/player_audio_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/saving/player_prefs_extend.h"

REGISTER(AudioSettings)
REGISTER(AudioListenerController)
REGISTER(TimelineAudioSettingsSignalReceiver)

namespace {

// Decibels of a group: silent, just above silence, and at full volume.
constexpr float MUTE_DB = -80;
constexpr float MIN_Db = -45;
constexpr float MAX_DB_Sound = 0;
// Music at full volume stays 10 decibels below effects at full volume.
constexpr float MAX_DB_Music = -10;

constexpr const char* AUDIOMIXER_PARAM_VOLUME_SOUND = "VolumeSound";
constexpr const char* AUDIOMIXER_PARAM_VOLUME_MUSIC = "VolumeMusic";
constexpr const char* PARAM_VOLUME_SOUND = "VolumeSoundFloat";
constexpr const char* PARAM_VOLUME_MUSIC = "VolumeMusicFloat";

constexpr float kListenerHeading = 315;  // as the camera looks

// A straight line in decibels from `MIN_Db` to `most`, with a jump down to `MUTE_DB` at 0. Volume
// 0.5 gives -45 + 0.5 * 45 = -22.5 for effects and -45 + 0.5 * 35 = -27.5 for music.
float levelOf(float volume, float most) {
  return volume <= 0 ? MUTE_DB : MIN_Db + volume * (most - MIN_Db);
}

}  // namespace

void AudioSettings::onCreate() {
  // A second one removes its own object here, before it can replace the instance or create another
  // listener.
  if (Instance) return destroy(&object());
  Instance = this;
  keepAcrossScenes(object());
  setUsualGroup(SoundMixerGroup);
  AudioListenerController::Init();
}

float AudioSettings::SoundVolume01() const {
  return PlayerPrefsExtend::GetFloat(PARAM_VOLUME_SOUND, 1);
}

void AudioSettings::SetSoundVolume01(float volume) {
  PlayerPrefsExtend::SetFloat(PARAM_VOLUME_SOUND, clamp01(volume));
  InitVolumeSound();
}

float AudioSettings::MusicVolume01() const {
  return PlayerPrefsExtend::GetFloat(PARAM_VOLUME_MUSIC, 1);
}

void AudioSettings::SetMusicVolume01(float volume) {
  PlayerPrefsExtend::SetFloat(PARAM_VOLUME_MUSIC, clamp01(volume));
  InitVolumeMusic();
}

void AudioSettings::SetSoundMixerVolume(float volume) {
  if (AudioMixer) AudioMixer->set(AUDIOMIXER_PARAM_VOLUME_SOUND, levelOf(volume, MAX_DB_Sound));
}

void AudioSettings::SetMusicMixerVolume(float volume) {
  if (AudioMixer) AudioMixer->set(AUDIOMIXER_PARAM_VOLUME_MUSIC, levelOf(volume, MAX_DB_Music));
}

void AudioSettings::SetMuteMusic(bool isMute) {
  SetMusicMixerVolume(isMute ? 0 : MusicVolume01());
}

float AudioSettings::SoundVolume() const {
  // Without a mixer the gain is 1; a level the mixer doesn't have counts as 0 decibels.
  return AudioMixer ? Mixer::gainOf(AudioMixer->level(AUDIOMIXER_PARAM_VOLUME_SOUND).value_or(0)) : 1;
}

SoundSource* AudioSettings::SetMixerSound(SoundSource* sourceForChange) const {
  if (sourceForChange) sourceForChange->group = SoundMixerGroup;
  return sourceForChange;
}

SoundSource* AudioSettings::SetMixerMusic(SoundSource* sourceForChange) const {
  if (sourceForChange) sourceForChange->group = MusicMixerGroup;
  return sourceForChange;
}

SoundSource* AudioSettings::SetOutputMixerMusic(SoundSource* sourceForChange) {
  // Before there are settings the source comes back with its group unchanged.
  return Instance ? Instance->SetMixerMusic(sourceForChange) : sourceForChange;
}

void AudioListenerController::Init() {
  Object& object = createObject("AudioListener");
  keepAcrossScenes(object);
  object.add<AudioListenerController>();
  listener = &object.add<SoundListener>();
}

void AudioListenerController::onFrame() {
  const auto* hero = PlayerMainCharacterController::Instance.get();
  // Without a hero the listener stays where it last was.
  if (!hero) return;
  object().setPosition(hero->object().position());
  object().setRotation(Rotation::fromEuler({0, kListenerHeading, 0}));
}

void TimelineAudioSettingsSignalReceiver::SetMuteMusic(bool isMute) {
  // The music comes first and doesn't depend on the hero: if he or his audio source is missing,
  // only his own sounds are left out.
  if (AudioSettings::Instance) AudioSettings::Instance->SetMuteMusic(isMute);
  const auto* hero = PlayerMainCharacterController::Instance.get();
  if (!hero || !hero->playerAudioController || !hero->playerAudioController->PlayerAudioSource) return;
  hero->playerAudioController->PlayerAudioSource->muted = isMute;
}
