/*
 * Turns decibels into factors for a sound's volume and multiplies a group's factor by that of the
 * group around it: −20 within −20 gives 0.1 * 0.1 = 0.01.
 */
#include "engine/audio/mixer.h"

#include <cmath>

REGISTER(Mixer)
REGISTER(MixerGroup)

namespace {

constexpr float kSilence = -80;

}  // namespace

std::optional<float> Mixer::level(const std::string& name) const {
  const float* known = levels.find(name);
  return known ? std::optional(*known) : std::nullopt;
}

float Mixer::gainOf(float decibels) {
  return decibels <= kSilence ? 0 : std::pow(10.0f, decibels / 20);
}

// A level that the mixer doesn't know counts as 0 decibels, which is full.
float MixerGroup::gain() const {
  const float own = mixer ? Mixer::gainOf(mixer->level(level).value_or(0)) : 1;
  return within ? own * within->gain() : own;
}
