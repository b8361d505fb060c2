#pragma once

#include <optional>

#include "engine/content/asset.h"

// The volumes that the player sets, by name and in decibels: 0 is full, every 20 less are a tenth, −80 is silence.
class Mixer : public Asset {
 public:
  Dictionary<std::string, float> levels;

  void set(const std::string& level, float decibels) { levels[level] = decibels; }
  std::optional<float> level(const std::string& name) const;

  static float gainOf(float decibels);

  FIELDS(levels)
};

// Sounds that get louder and softer together, as effects or music.
class MixerGroup : public Asset {
 public:
  Ref<Mixer> mixer;
  std::string level;  // of the mixer
  Ref<MixerGroup> within;

  float gain() const;

  FIELDS(mixer, level, within)
};
