#pragma once

#include "engine/core/component.h"

class Image;
class Slider;

// A slider for the music whose knob shows whether there is any.
class MusicVolumeSettings : public Component {
 public:
  void ValueChangeCheck(float value);

  Ref<Slider> musicSlider;
  Ref<Object> handle;
  std::string offImage;
  std::string onImage;

  void onCreate() override;

  FIELDS(musicSlider, handle, offImage, onImage)

 private:
  Ref<Image> myImageComponent;
};
