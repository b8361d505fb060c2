#pragma once

#include "engine/core/component.h"

class Image;
class Label;
class Sound;
class SoundSource;

namespace Corvane::Inventory {

// One symbol as a reel shows it.
class RewardSlotUI : public Component {
 public:
  Ref<Image> rewardIcon;
  Ref<Label> rewardNumber;

  FIELDS(rewardIcon, rewardNumber)
};

// A strip of symbols behind a slit. Set going, it runs a few turns, slows down clicking, and falls into its place.
class Reel : public Component {
 public:
  void InitSlots(int reel, int symbol);  // with that one on the line
  void StartRotating(int symbol);
  void turnTo(float position);  // at once
  bool is_moving() const { return !rotation_.done(); }

  Event<> stopped;

  Ref<Object> symbolTemplate;
  float cellHeight = 130;
  float secondsOfSpin = 1.9f;
  Ref<SoundSource> audioSource;
  Ref<Sound> clip;  // of each symbol that passes
  Ref<Sound> clipStop;

  FIELDS(symbolTemplate, cellHeight, secondsOfSpin, audioSource, clip, clipStop)

 private:
  Routine Rotate(int symbol);

  std::vector<Ref<Object>> symbols_;
  float position_ = 0;  // the symbol on the line, with the part of the way to the next
  RoutineHandle rotation_;
};

}  // namespace Corvane::Inventory
