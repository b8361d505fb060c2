#pragma once

#include <memory>
#include <vector>

#include "engine/audio/sound_source.h"

// One sound on its way. It moves on in real time, whether a device plays it or not.
struct PlayingSound {
  Ref<Sound> sound;
  Ref<SoundSource> source;  // it follows this one
  bool hasSource = false;
  bool once = false;
  bool paused = false;
  bool ended = false;
  float loudness = 1;
  float variation = 1;     // of its pitch
  float strength = 1;      // a little louder or softer than the last time
  float presence = 1;      // of a loop, which comes and goes softly
  double played = 0;       // seconds of the sound
  std::int64_t begun = 0;  // the frame in which it began; it moves on from the next one

  // Of sounds without a source.
  Vector3 place;
  float farthest = 0;
  Ref<MixerGroup> group;

  // For the device, worked out anew in every frame.
  float gain = 0;
  float pitch = 1;
  bool loops = false;
  Vector3 direction;  // as the listener hears it, no longer than 1; zero is everywhere
};

using PlayingSounds = std::vector<std::shared_ptr<PlayingSound>>;

PlayingSounds& playingSounds();

// The group of every source that names none, so that nothing escapes the player's setting.
void setUsualGroup(MixerGroup* group);

// Whoever makes them heard.
class SoundOutput {
 public:
  virtual ~SoundOutput() = default;
  virtual void play(const PlayingSounds& sounds) = 0;
};
void setSoundOutput(std::unique_ptr<SoundOutput> output);
