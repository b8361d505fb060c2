#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/windows/audio_clip_info.h"

namespace Framework::General {

// Plays the short sounds of windows and items from a few sources that are kept ready. The same sound is not heard twice
// at once, and one for which no source is free is left out.
class AudioManager : public Component {
 public:
  static inline PerRun<Ref<AudioManager>> instance;

  int reserveAudioSources = 8;

  static void AudioPlayOneShot(const AudioClipInfo& clip);
  // A bite is only heard when the last one is finished.
  static bool PlayEatingFood(Sound* clip, float volume);

  void onCreate() override;
  void onFrame() override;

  FIELDS(reserveAudioSources)

 private:
  SoundSource& makeSource();

  std::vector<AudioClipInfo> queue_;
  std::vector<Ref<SoundSource>> sources_;
  Ref<SoundSource> eatingFood_;
  Ref<Object> pool_;
};

}  // namespace Framework::General
