/*
 * Checks sounds without a loudspeaker: the clock is stepped, and the list of playing sounds, with
 * their gains and directions, is compared with what sources and playSoundAt should bring about.
 * The fixture supplies a half-second beep and a source for it, and many of the waits are chosen
 * around that half second. Two tests go through the game's own sounds and pieces instead and
 * measure their samples and notes.
 */
#include <sndfile.h>
#include <unistd.h>

#include <filesystem>

#include "engine/audio/playing_sounds.h"
#include "engine/audio/score.h"
#include "engine/storage/files.h"
#include "tests/game_test.h"

namespace {

class SoundTest : public GameTest {
 protected:
  SoundTest() {
    content("beep.json", R"({ "class": "Sound", "tones": [{ "wave": "Sine", "seconds": 0.5 }] })");
    beep = loadAsset<Sound>("beep");
    source = &createObject("radio").add<SoundSource>();
    source->sound = beep;
  }

  Sound* beep;
  SoundSource* source;
};

TEST_F(SoundTest, EverySoundOfTheGameIsHeardAndNoneIsCut) {
  const auto sounds = loadAssets<Sound>("sounds");
  EXPECT_FALSE(sounds.empty());
  for (const Sound* sound : sounds) {
    const auto& samples = sound->samples();
    EXPECT_NEAR(sound->length(), static_cast<float>(samples.size()) / kSampleRate, 0.001f) << sound->name();
    double power = 0;
    int cut = 0;
    for (const int sample : samples) {
      power += static_cast<double>(sample) * sample;
      // A sample at either end of the 16-bit range counts as cut; one is allowed, for a peak that
      // just touches it.
      cut += std::abs(sample) >= 32767;
    }
    EXPECT_GT(std::sqrt(power / static_cast<double>(samples.size())), 300) << sound->name();
    EXPECT_LE(cut, 1) << sound->name();
    for (const Tone& tone : sound->tones) EXPECT_LT(tone.wobble, 1) << sound->name() << ": that is a part of the pitch";
  }
}

// On a loading screen nothing else is heard.
TEST_F(SoundTest, SomebodyPlaysAtEveryMomentOfAPiece) {
  constexpr float kLongestRest = 1;
  for (const Sound* piece : loadAssets<Sound>("Audio/Background")) {
    const Score score = Score::read(*loadText(piece->score));
    std::vector<std::pair<float, float>> heard;
    for (const Score::Voice& voice : score.voices) {
      // The rings of a voice are counted in beats, and 60 / tempo turns them into seconds: 2 beats
      // at tempo 120 add 1 second.
      for (const Score::Note& note : voice.notes)
        heard.emplace_back(note.at, note.at + note.seconds + voice.rings * 60 / score.tempo);
    }
    // An empty stretch at the very end makes the loop below check the rest after the last note
    // too.
    heard.emplace_back(score.seconds(), score.seconds());
    std::ranges::sort(heard);
    float until = 0;
    for (const auto& [from, end] : heard) {
      EXPECT_LE(from, until + kLongestRest) << piece->name();
      // The latest end counts, not that of the note begun last: after 0 to 5 and 1 to 2, the next
      // may start as late as 6.
      until = std::max(until, end);
    }
  }
}

TEST_F(SoundTest, ASoundTakesItsTimeWithoutADevice) {
  run().clock.setScale(0);  // sounds don't stand still with the game
  source->play();
  source->playOnce(beep);
  advance(0.25);
  // The stop ends what play began; the beep played once goes on until 0.5, so it is there at 0.4
  // and gone at 0.55.
  source->stop();
  advance(0.15);
  EXPECT_TRUE(source->isPlaying());  // what is played once over it counts as well
  EXPECT_EQ(playingSounds().size(), 1u);
  advance(0.15);
  EXPECT_FALSE(source->isPlaying());
  EXPECT_TRUE(playingSounds().empty());

  source->loops = true;
  source->pitch = 2;
  source->play();
  advance(0.3);
  EXPECT_TRUE(source->isPlaying());
  // At double pitch 0.3 seconds cover 0.6 of the sound, which is one round of 0.5 and 0.1 of the
  // next.
  EXPECT_NEAR(source->seconds(), 0.1f, 0.05f);
  source->object().setActive(false);
  EXPECT_FALSE(source->isPlaying());
  advance(0.35);
  EXPECT_TRUE(playingSounds().empty());
}

TEST_F(SoundTest, ABedComesAndGoesSoftly) {
  const auto gain = [] { return playingSounds().empty() ? 0 : playingSounds()[0]->gain; };
  source->loops = true;
  // Switching the object off and on is what starts the source here; nothing calls play. After 0.15
  // seconds the gain is about half way up.
  source->object().setActive(false);
  source->object().setActive(true);
  advance(0.15);
  EXPECT_NEAR(gain(), 0.5f, 0.1f);
  advance(0.2);
  EXPECT_EQ(gain(), 1);
  // The sound stays in the list without its source and fades out as gradually as it came.
  destroyNow(&source->object());  // its place has gone
  advance(0.15);
  EXPECT_NEAR(gain(), 0.5f, 0.1f);
  advance(0.2);
  EXPECT_EQ(gain(), 0);
}

TEST_F(SoundTest, ASourceIsDoneHoweverManyOthersSoundAlike) {
  for (int other = 0; other < 20; ++other) playSoundAt(beep, {});
  source->play();
  EXPECT_TRUE(source->isPlaying());
  advance(0.6);
  EXPECT_FALSE(source->isPlaying());
}

TEST_F(SoundTest, DistanceAndMixerMakeItSofter) {
  content("mixer.json", R"({ "class": "Mixer", "levels": { "VolumeSound": 0 } })");
  content("effects.json", R"({ "class": "MixerGroup", "mixer": "mixer", "level": "VolumeSound" })");
  source->group = loadAsset<MixerGroup>("effects");
  source->spatial = 1;
  source->nearest = 2;
  source->farthest = 12;
  EXPECT_FLOAT_EQ(source->gainAt({0, 0, 1}), 1);
  // Half way between nearest and farthest: (12 - 7) / (12 - 2) = 0.5. With the mixer at -20
  // decibels, a factor of 0.1, the same place gives 0.05.
  EXPECT_FLOAT_EQ(source->gainAt({0, 0, 7}), 0.5f);
  EXPECT_FLOAT_EQ(source->gainAt({0, 0, 20}), 0);

  loadAsset<Mixer>("mixer")->set("VolumeSound", -20);
  EXPECT_FLOAT_EQ(source->gainAt({0, 0, 7}), 0.05f);
  // By the usual formula -80 decibels would leave 0.0001, yet the gain must be exactly 0.
  loadAsset<Mixer>("mixer")->set("VolumeSound", -80);
  EXPECT_EQ(source->gainAt({}), 0);
}

TEST_F(SoundTest, TheEffectsVolumeReachesWhatHasNoSource) {
  content("mixer.json", R"({ "class": "Mixer", "levels": { "VolumeSound": -20 } })");
  content("effects.json", R"({ "class": "MixerGroup", "mixer": "mixer", "level": "VolumeSound" })");
  setUsualGroup(loadAsset<MixerGroup>("effects"));
  playSoundAt(beep, {});
  frame();
  ASSERT_EQ(playingSounds().size(), 1u);
  EXPECT_FLOAT_EQ(playingSounds()[0]->gain, 0.1f);
}

TEST_F(SoundTest, ARoomIsNotCutOffAtItsEnd) {
  content("crow.json", R"({ "class": "Sound", "room": 0.3, "roomSize": 30, "tail": 0.4,
                            "tones": [{ "wave": "Sine", "seconds": 0.5 }] })");
  const auto& samples = loadAsset<Sound>("crow")->samples();
  int left = 0;
  // The last 5 milliseconds, a two-hundredth of the rate, must have died down, or the end would be
  // heard as a click.
  for (std::size_t place = samples.size() - kSampleRate / 200; place < samples.size(); ++place)
    left = std::max(left, std::abs(samples[place]));
  EXPECT_LT(left, 200);
}

TEST_F(SoundTest, ASoundOutlivesWhatItStruck) {
  Object& ears = createObject("ears");
  ears.add<SoundListener>();
  playSoundAt(beep, {5, 0, 0}, 1, nullptr, 9);
  frame();
  ASSERT_EQ(playingSounds().size(), 1u);
  // A fall from full at 1 to nothing at 9 gives (9 - 5) / (9 - 1) = 0.5 at this distance.
  EXPECT_FLOAT_EQ(playingSounds()[0]->gain, 0.5f);
  EXPECT_EQ(playingSounds()[0]->direction, (Vector3{1, 0, 0}));
  advance(0.6);
  EXPECT_TRUE(playingSounds().empty());
}

TEST_F(SoundTest, ALoopThatIsHeardOnceHasABeginningAndAnEnd) {
  content("hiss.json", R"({ "class": "Sound", "seamless": true, "tones": [{ "seconds": 2.5 }] })");
  playSoundAt(loadAsset<Sound>("hiss"), {});
  const auto gain = [] { return playingSounds()[0]->gain; };
  frame();
  EXPECT_LT(gain(), 0.5f);
  advance(1);
  EXPECT_FLOAT_EQ(gain(), 1);
  advance(0.9);
  EXPECT_LT(gain(), 0.3f);
}

TEST_F(SoundTest, ARecordingKnowsItsLength) {
  const auto file = std::filesystem::path(::testing::TempDir()) / ("sound_test_" + std::to_string(getpid()) + ".wav");
  SF_INFO info{0, 8000, 1, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 0, 0};
  SNDFILE* recording = sf_open(file.c_str(), SFM_WRITE, &info);
  const std::vector<std::int16_t> samples(2000, 1234);
  sf_write_short(recording, samples.data(), std::ssize(samples));
  // Closing completes the header, so it comes before the file is read. The 2000 samples at 8000 a
  // second make the 0.25 seconds expected below.
  sf_close(recording);

  content("call.wav", *readTextFile(file));
  content("birds.json", R"({ "class": "Sound", "file": "call.wav" })");
  const Sound* birds = loadAsset<Sound>("birds");
  ASSERT_TRUE(birds);
  EXPECT_FLOAT_EQ(birds->length(), 0.25f);
  EXPECT_EQ(birds->samples(), samples);
  std::filesystem::remove(file);
}

}  // namespace
