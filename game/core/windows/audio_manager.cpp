/*
 * Short sounds go through a queue: AudioPlayOneShot puts a clip in, and onFrame takes one out per
 * frame and plays it on the first reserved source that is silent. Bites skip the queue and have a
 * source of their own. Both static calls reach the queue and the sources through `instance`, which
 * onCreate sets.
 */
#include "game/core/windows/audio_manager.h"

#include <algorithm>

#include "engine/audio/mixer.h"
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"

REGISTER(Framework::General::AudioManager)

namespace Framework::General {

void AudioManager::onCreate() {
  instance = this;
  pool_ = &createObject("_AudioSources", &object());
  for (int made = 0; made < reserveAudioSources; ++made) sources_.emplace_back(&makeSource());
}

SoundSource& AudioManager::makeSource() {
  SoundSource& source = pool_->add<SoundSource>();
  source.playsAtOnce = false;
  source.group = loadAsset<MixerGroup>("sounds/effects");
  return source;
}

void AudioManager::AudioPlayOneShot(const AudioClipInfo& clip) {
  if (!clip.audioClip) return;
  if (!instance) return logWarning("AudioManager not found, yet trying to play an audio clip....");
  auto& queue = instance->queue_;
  // Compared by sound alone: while one waits, a second request for it is dropped even if its
  // volume or pitch differs.
  const bool waits =
      std::any_of(queue.begin(), queue.end(), [&](const auto& one) { return one.audioClip == clip.audioClip; });
  if (!waits) queue.push_back(clip);
}

bool AudioManager::PlayEatingFood(Sound* clip, float volume) {
  if (!instance || !clip) return false;
  Ref<SoundSource>& source = instance->eatingFood_;
  // Made at the first bite and not listed in sources_, so onFrame can't give it to another sound.
  if (!source) source = &instance->makeSource();
  if (source->isPlaying()) return false;
  source->volume = clamp01(volume);
  source->playSound(clip);
  return true;
}

void AudioManager::onFrame() {
  if (queue_.empty()) return;
  const AudioClipInfo clip = queue_.front();
  // Taken out before a source is sought, so a clip that finds none doesn't hold up those behind
  // it.
  queue_.erase(queue_.begin());
  for (const auto& source : sources_) {
    if (!source->isPlaying()) return clip.Play(*source);
  }
  logWarning("All sources taken, can't play audio clip...");
}

}  // namespace Framework::General
