#pragma once

#include <cstdint>
#include <functional>

#include "engine/audio/tone.h"
#include "engine/content/asset.h"

// Something to hear, from a recorded file, played from a score or put together from tones. Its length is known without
// any sound device, since the game waits for sounds to end.
class Sound : public Asset {
 public:
  std::string file;         // a recording in the content folder: WAV, FLAC or Ogg
  std::string score;        // or a score there
  std::vector<Tone> tones;  // without either
  float volume = 0.8f;      // of its loudest moment; a recording is taken as it is
  float room = 0;           // how much comes back from the walls
  float roomSize = 4;       // metres to them
  float tail = 0;           // seconds that the room goes on sounding
  bool seamless = false;    // its end fades into its start, for loops of noise
  float round = 0;          // seconds of a loop with a beat: what still sounds after them sounds over its start
  float vary = 0;           // each time it is played, its pitch differs by up to this part

  float length() const { return length_; }
  int channels() const { return channels_; }
  int sampleRate() const { return sampleRate_; }
  // Mixed or read when first asked for.
  const std::vector<std::int16_t>& samples() const;
  // The same as a piece of work of its own, for another thread: a long sound must not hold up a frame.
  std::function<std::vector<std::int16_t>()> making() const;

  void onLoaded() override;

  FIELDS(file, score, tones, volume, room, roomSize, tail, seamless, round, vary)

 private:
  void measureRecording();
  void measureScore();

  float length_ = 0;
  int channels_ = 1;
  int sampleRate_ = kSampleRate;
  mutable std::vector<std::int16_t> samples_;
};
