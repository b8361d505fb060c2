/*
 * Balances an actor's sound sources each late frame, and switches itself off once none of them
 * plays, until PlaySound enables it again.
 */
#include "game/quest_scenes/cutscenes/audio_support.h"

#include <algorithm>

#include "engine/audio/sound_source.h"

REGISTER(AudioSupport)

namespace {

constexpr float kReachOfVoices = 12;

}  // namespace

void AudioSupport::onStart() {
  attack = &CreateAudioSource();
  takeDamage = &CreateAudioSource();
}

SoundSource& AudioSupport::CreateAudioSource() {
  auto& source = (parentAudioSource ? *parentAudioSource : object()).add<SoundSource>();
  source.playsAtOnce = false;
  source.spatial = 1;
  source.farthest = kReachOfVoices;
  sources.emplace_back(&source);
  return source;
}

void AudioSupport::onLateFrame() {
  if (std::ranges::none_of(sources, [](const auto& source) { return source && source->isPlaying(); }))
    return setEnabled(false);
  for (const auto& source : sources) {
    // Shrinks by a share each frame: with stepFading at 0.4, a volume of 1 becomes 0.6, then 0.36.
    // The pace thus follows the frame rate.
    if (source && source != lastActiveAudiosource) source->volume *= 1 - clamp01(stepFading);
  }
  if (lastActiveAudiosource) lastActiveAudiosource->volume = 1;
}
