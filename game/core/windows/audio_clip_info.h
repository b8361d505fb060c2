#pragma once

#include "engine/audio/sound.h"
#include "engine/audio/sound_source.h"

namespace Framework::General {

// A sound and how it is played.
struct AudioClipInfo {
  Ref<Sound> audioClip;
  float volume = 1;
  float pitch = 1;
  bool loop = false;

  void Play(SoundSource& source) const {
    source.volume = volume;
    source.pitch = pitch;
    source.loops = loop;
    source.playSound(audioClip);
  }

  FIELDS(audioClip, volume, pitch, loop)
};

}  // namespace Framework::General
