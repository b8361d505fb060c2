#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Image;
class Label;

// Knows the player's account with a social network.
class SocialManager : public Component {
 public:
  static inline PerRun<Ref<SocialManager>> Instance;

  // The player's picture, and his name behind the text.
  virtual void ShowPhoto(Image* image, Label* text) = 0;
};
