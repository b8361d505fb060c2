#pragma once

#include <string>

#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/windows/audio_clip_info.h"

namespace Framework::Inventory::UI {

// Shows how much there is of something: as a text, a bar, a filled picture, or several of these.
struct UIShowValue {
  Ref<Label> textField;
  std::string textFormat = "{0}/{1}";  // {2} is the part of the whole
  int roundToDecimals = 1;
  bool clearTextWhenZero = false;
  Ref<Slider> slider;
  bool hideSliderWhenZero = false;
  Ref<Image> imageFill;
  Framework::General::AudioClipInfo activationClip;

  void Repaint(float current, float max);
  void HideAll();
  void Activate();

  FIELDS(textField, textFormat, roundToDecimals, clearTextWhenZero, slider, hideSliderWhenZero, imageFill,
         activationClip)
};

}  // namespace Framework::Inventory::UI
