#pragma once

#include "engine/core/component.h"

// Whoever plays the survivor in a cutscene. Each time that he is shown he has the survivor's body, and wears and holds
// what the survivor does.
class ActorHeroForTimelineClothing : public Component {
 public:
  void SyncOfHeroClothes();

  void onEnable() override;

  bool disableWeapon = false;
  bool disableHead = false;
  bool disableBody = false;
  bool disableLegs = false;
  bool disableBoots = false;

  FIELDS(disableWeapon, disableHead, disableBody, disableLegs, disableBoots)
  OPERATIONS(SyncOfHeroClothes)

 private:
  Routine awaitClothes();
};
