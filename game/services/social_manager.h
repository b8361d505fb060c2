#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Image;
class Label;

// Knows the player's account with the platform's game service.
class SocialManager : public Component {
 public:
  static inline PerRun<Ref<SocialManager>> Instance;

  // The player's picture, and his name behind the text; nothing while nobody is signed in.
  void ShowPhoto(Image* img, Label* tf) const;

  void onCreate() override { Instance = this; }
};
