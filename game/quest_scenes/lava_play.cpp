/*
 * Fades the sound of lava up when the hero enters and down when he leaves. Either fade stops the
 * other first, or both would pull at one volume.
 */
#include "game/quest_scenes/lava_play.h"

#include "engine/audio/sound_source.h"

REGISTER(LavaPlay)

namespace {

constexpr float kFarOff = 0.05f, kClose = 0.4f;
constexpr float kSecondsOfFade = 3;

}  // namespace

void LavaPlay::heroEntered() {
  fading_.stop();
  fading_ = start(swell());
}

void LavaPlay::heroLeft() {
  fading_.stop();
  fading_ = start(dieDown());
}

Routine LavaPlay::swell() {
  if (!audioSource) co_return;
  for (audioSource->volume = kFarOff; audioSource->volume < kClose;) {
    // A third of full volume per second: from 0.05 to 0.4 takes about 1 second.
    audioSource->volume += static_cast<float>(time().delta()) / kSecondsOfFade;
    co_await nextFrame();
  }
}

Routine LavaPlay::dieDown() {
  if (!audioSource) co_return;
  for (const float loudest = audioSource->volume; audioSource->volume > kFarOff;) {
    // The speed depends on the volume at the start: from 0.4 down to 0.05 takes about 2.6 seconds.
    audioSource->volume -= loudest * static_cast<float>(time().delta()) / kSecondsOfFade;
    co_await nextFrame();
  }
}
