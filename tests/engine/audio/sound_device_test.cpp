/*
 * Plays a looping sound through OpenAL and compares the gains of the sources that are playing with
 * what the game asked for, through pause, resume, a new volume and a restart.
 */
#include "engine/audio/sound_device.h"

#include <AL/al.h>

#include <cstdlib>

#include "engine/audio/playing_sounds.h"
#include "tests/game_test.h"

namespace {

// The gains at which the loudspeakers sound now.
std::vector<float> heard() {
  std::vector<float> gains;
  // OpenAL has no call that lists its sources, so the names from 1 to 99 are tried; a name that is
  // no source stays at AL_STOPPED and is passed over.
  for (ALuint source = 1; source < 100; ++source) {
    ALint state = AL_STOPPED;
    if (alIsSource(source)) alGetSourcei(source, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING) continue;
    alGetSourcef(source, AL_GAIN, &gains.emplace_back());
  }
  return gains;
}

TEST_F(GameTest, LoudspeakersSoundAsLongAsTheGameSaysSo) {
  // OpenAL Soft reads this when it chooses its driver, so it must be set before the device opens.
  setenv("ALSOFT_DRIVERS", "null", 1);  // loudspeakers that nobody hears
  ASSERT_TRUE(openSoundDevice());
  content("hum.json", R"({ "class": "Sound", "tones": [{ "wave": "Sine", "seconds": 0.5 }] })");
  auto& radio = createObject("radio").add<SoundSource>();
  radio.sound = loadAsset<Sound>("hum");
  radio.loops = true;
  radio.volume = 0.25f;
  radio.play();
  // It is made beside the frames.
  happensMeanwhile([] { return !heard().empty(); });
  EXPECT_EQ(heard(), std::vector<float>{0.25f});

  radio.pause();
  frame();
  EXPECT_TRUE(heard().empty());
  radio.resume();
  radio.volume = 0.5f;
  frame();
  EXPECT_EQ(heard(), std::vector<float>{0.5f});
  restart();
  frame();
  EXPECT_TRUE(heard().empty());
  closeSoundDevice();
}

}  // namespace
