#pragma once

#include "engine/audio/sound_source.h"

// The survivor's own sounds: steps, blows, breaking gear.
class PlayerAudioController : public Component {
 public:
  virtual void OnBrokenWeapon() = 0;
  virtual void OnBrokenOther() = 0;

  Ref<SoundSource> PlayerAudioSource;
};
