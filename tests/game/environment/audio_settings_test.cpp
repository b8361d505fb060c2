/*
 * Sets the volumes of effects and music, reads the decibels back from the mixer, and then mutes
 * and unmutes the music.
 */
#include "game/core/player/audio_settings.h"

#include "tests/game_test.h"

using AudioSettingsTest = GameTest;

TEST_F(AudioSettingsTest, VolumesBecomeDecibelsAndMutingKeepsThem) {
  auto& settings = createObject("Audio").add<AudioSettings>();
  settings.AudioMixer = loadAsset<Mixer>("sounds/mixer");
  // Each row holds a volume and the levels expected for effects and music. Half volume gives -22.5
  // and -27.5, while zero drops both to -80.
  const std::tuple<float, float, float> volumes[] = {{2, 0, -10}, {0.5f, -22.5f, -27.5f}, {0, -80, -80}};
  for (const auto& [volume, effects, music] : volumes) {
    settings.SetSoundVolume01(volume);
    settings.SetMusicVolume01(volume);
    EXPECT_FLOAT_EQ(*settings.AudioMixer->level("VolumeSound"), effects);
    EXPECT_FLOAT_EQ(*settings.AudioMixer->level("VolumeMusic"), music);
  }
  settings.SetMusicVolume01(1);
  TimelineAudioSettingsSignalReceiver::SetMuteMusic(true);
  EXPECT_FLOAT_EQ(*settings.AudioMixer->level("VolumeMusic"), -80);
  // The level returns to that of volume 1 without being set again.
  TimelineAudioSettingsSignalReceiver::SetMuteMusic(false);
  EXPECT_FLOAT_EQ(*settings.AudioMixer->level("VolumeMusic"), -10);
}
