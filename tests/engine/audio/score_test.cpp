#include "engine/audio/score.h"

#include <gmock/gmock.h>

#include <cmath>

#include "engine/audio/tone.h"

namespace {

constexpr const char* kBeginning = "tempo 120\nharp plays harp\n";

TEST(ScoreTest, StepsShareTheirBarAndPhrasesRepeat) {
  // At tempo 120 a bar lasts 2 seconds, so four steps take 0.5 each. The lone - holds Eb4 through
  // the second bar: 0.5 + 2 = 2.5 seconds. Then the phrase comes twice, twelve keys lower, 60
  // becoming 48.
  const Score score = Score::read(std::string(kBeginning) + "up = !C4 - . ,Eb4\nharp | up | - | up down12 x2");
  EXPECT_EQ(score.seconds(), 8);
  std::vector<std::tuple<float, float, int>> notes;
  for (const Score::Note& note : score.voices[0].notes) notes.emplace_back(note.at, note.seconds, note.key);
  EXPECT_EQ(notes,
            (decltype(notes){{0, 1, 60}, {1.5, 2.5, 63}, {4, 1, 48}, {5.5, 0.5, 51}, {6, 1, 48}, {7.5, 0.5, 51}}));
  EXPECT_GT(score.voices[0].notes[0].force, score.voices[0].notes[1].force);
}

TEST(ScoreTest, MistakesAreNamed) {
  for (const auto& [lines, mistake] :
       {std::pair("harp | H4", "line 3: \"H\" is no note"), std::pair("oboe | C4", "nobody called \"oboe\""),
        std::pair("saw plays saw", "\"saw\" is no instrument"),
        std::pair("kit plays drums\nharp | C4", "kit has 0 bars")}) {
    EXPECT_THAT([text = std::string(kBeginning) + lines] { Score::read(text); },
                testing::ThrowsMessage<Score::Mistake>(testing::HasSubstr(mistake)));
  }
}

TEST(ScoreTest, WhatRingsAtTheEndSoundsOverTheStart) {
  const std::vector<float> samples = Score::read(std::string(kBeginning) + "harp | . . . !C3").play();
  ASSERT_EQ(samples.size(), 2u * 2 * kSampleRate);
  const auto loudness = [&](float from) {
    float sum = 0;
    // Two channels lie interleaved, so a fifth of the rate is a tenth of a second.
    for (int place = 0; place < kSampleRate / 5; ++place)
      sum += std::fabs(samples[static_cast<int>(from * 2 * kSampleRate) + place]);
    return sum;
  };
  EXPECT_GT(loudness(1.55f), 2 * loudness(1.3f));
  // The note begins at 1.5 and the score ends at 2, so what still rings is laid over its start.
  EXPECT_GT(loudness(0), 2 * loudness(1.3f));
}

}  // namespace
