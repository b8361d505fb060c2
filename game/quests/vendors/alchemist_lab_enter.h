#pragma once

#include "game/core/interaction/hero_area.h"

class Animator;

// The door in the rock behind which the alchemist works. It stands open while the survivor is before it.
class AlchemistLabEnter : public HeroArea {
 public:
  void onStart() override;

  Ref<Object> caveEntranceTrigger;
  Ref<Animator> wallDoorAnim;
  Ref<Object> intoAlchemistSceneExit;  // the door's clips switch it
  bool isDoorOpen = false;

  FIELDS(caveEntranceTrigger, wallDoorAnim, intoAlchemistSceneExit)

 private:
  void heroEntered() override;
  void heroLeft() override { setDoor(false); }
  void setDoor(bool isOpen);
};
