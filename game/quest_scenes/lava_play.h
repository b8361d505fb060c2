#pragma once

#include "game/core/interaction/hero_area.h"

class SoundSource;

// Lava that is heard louder the longer the survivor stands near it, and dies down behind him.
class LavaPlay : public HeroArea {
 public:
  Ref<SoundSource> audioSource;

  FIELDS(audioSource)

 private:
  void heroEntered() override;
  void heroLeft() override;
  Routine swell();
  Routine dieDown();

  RoutineHandle fading_;
};
