#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/maths/colour.h"

class Animator;
class Image;
class Slider;

// Small helpers that hide, fade or colour the object that they stand on.

// Hides it when its clip has played.
class HideAfterAnimation : public Component {
 public:
  void onEnable() override;
};

// Switches its object off a while after it was switched on.
class HideAfterTime : public Component {
 public:
  void onEnable() override;

  float delay = 0;

  FIELDS(delay)
};

// Mark what is meant for phones, and the picture between two scenes. Neither does anything by itself.
class HideNoAndroid : public Component {};
class TransitionPicture : public Component {};

// Lets a thing of the world fade away, and destroys it.
class DestroyAfterAnimation : public Component {
 public:
  void SetAlpha(float alpha);

  void onEnable() override { start(vanish()); }

  float dissappearDelay = 1;
  float dissappearTime = 1;

  FIELDS(dissappearDelay, dissappearTime)

 private:
  Routine vanish();
};

// Wipes lines that were cut off in the middle of their clip.
class ClearMessages : public Component {
 public:
  void onEnable() override;

  std::vector<Ref<Object>> ObjectsArray;

  FIELDS(ObjectsArray)
};

struct ValueColor {
  Colour color;
  float percent = 0;  // up to here

  FIELDS(color, percent)
};

// Colours a bar by how full it is.
class SliderChangeColor : public Component {
 public:
  void ValueChangeCheck();

  void onCreate() override;

  Ref<Slider> slider;
  Ref<Image> fillImage;
  std::vector<ValueColor> valueColorList;  // the highest first

  FIELDS(slider, fillImage, valueColorList)
};

// A pulse that rests while the survivor is busy.
class SpriteGreenPulse : public Component {
 public:
  void StopPulse();

  Ref<Animator> animator;

  FIELDS(animator)
  OPERATIONS(StopPulse)

 private:
  Routine CheckHeroState();

  RoutineHandle waiting_;
};
