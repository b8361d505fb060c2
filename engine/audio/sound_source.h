#pragma once

#include <memory>

#include "engine/audio/mixer.h"
#include "engine/audio/sound.h"
#include "engine/core/component.h"
#include "engine/scenery/shown.h"

struct PlayingSound;

// Makes an object heard: one sound of its own, and others once over it. Without a sound device it plays all the same,
// in silence, and takes as long. It falls silent when it is switched off.
class SoundSource : public Component {
 public:
  Ref<Sound> sound;
  float volume = 1;
  float pitch = 1;
  bool loops = false;
  bool muted = false;
  bool playsAtOnce = true;
  Ref<MixerGroup> group;

  // 0 is heard everywhere alike; 1 comes from the object's place, at full volume up to `nearest` metres, then evenly
  // softer until nothing is left at `farthest`.
  float spatial = 0;
  float nearest = 1;
  float farthest = 20;

  void play();  // from the start
  void playSound(Sound* other);
  void playOnce(Sound* other, float loudness = 1);
  void pause();
  void resume();
  void stop();
  bool isPlaying() const;
  float seconds() const;  // since the start of the sound

  // What is left of it at a place.
  float gainAt(Vector3 ear) const;

  void onEnable() override;
  void onDisable() override;

  FIELDS(sound, volume, pitch, loops, muted, playsAtOnce, group, spatial, nearest, farthest)
  OPERATIONS(play, pause, resume, stop)

 private:
  std::shared_ptr<PlayingSound> playing_;
};

// Once at a place in the world, for things that may be gone before their sound is.
void playSoundAt(Sound* sound, Vector3 place, float volume = 1, MixerGroup* group = nullptr, float farthest = 20);

// The ears. Without one in the scene the main camera hears.
class SoundListener : public Component {
 public:
  void onEnable() override { Shown<SoundListener>::add(this); }
  void onDisable() override { Shown<SoundListener>::remove(this); }
};
