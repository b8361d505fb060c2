#pragma once

#include "engine/audio/sound_source.h"
#include "engine/core/per_run.h"

// How loud the player wants effects and music, from 0 to 1, and the mixer that makes it so.
class AudioSettings : public Component {
 public:
  static inline PerRun<Ref<AudioSettings>> Instance;

  float SoundVolume01() const;
  void SetSoundVolume01(float volume);
  float MusicVolume01() const;
  void SetMusicVolume01(float volume);

  // Apply what is stored.
  void InitVolumeSound() { SetSoundMixerVolume(SoundVolume01()); }
  void InitVolumeMusic() { SetMusicMixerVolume(MusicVolume01()); }
  void SetSoundMixerVolume(float volume);
  void SetMusicMixerVolume(float volume);
  void SetMuteMusic(bool isMute);

  // The gain of effects now, for sounds outside the mixer.
  float SoundVolume() const;

  // Puts a source among the effects or the music, and gives it back.
  SoundSource* SetMixerSound(SoundSource* sourceForChange) const;
  SoundSource* SetMixerMusic(SoundSource* sourceForChange) const;
  static SoundSource* SetOutputMixerMusic(SoundSource* sourceForChange);

  void onCreate() override;

  Ref<Mixer> AudioMixer;
  Ref<MixerGroup> SoundMixerGroup;
  Ref<MixerGroup> MusicMixerGroup;

  FIELDS(AudioMixer, SoundMixerGroup, MusicMixerGroup)
};

// The ears of the game. They follow the survivor and never turn with him, so that left stays left on the screen.
class AudioListenerController : public Component {
 public:
  static void Init();  // once, before the first scene

  void onFrame() override;

  static inline PerRun<Ref<SoundListener>> listener;
};

// Silences the music and the survivor's own sounds while a cutscene plays.
class TimelineAudioSettingsSignalReceiver : public Component {
 public:
  void MuteMusic() { SetMuteMusic(true); }
  void UnmuteMusic() { SetMuteMusic(false); }
  static void SetMuteMusic(bool isMute);

  void onCreate() override { SetMuteMusic(false); }

  OPERATIONS(MuteMusic, UnmuteMusic)
};
