#pragma once

#include "game/core/interaction/hero_area.h"

// What opens, shuts or gets out of the way by itself when somebody comes. Doors follow their animator's flag
// "OpenDoor".

// Open while the survivor or his assistant stands in its area.
class SimpleColliderDoorOpen : public HeroArea {
 protected:
  bool isAwaited(const Collider& other) const override;
  void heroEntered() override;
  void heroLeft() override;
};

// The same, from a certain level on.
class LvlSimpleColliderDoorOpen : public SimpleColliderDoorOpen {
 public:
  int minLVL = 0;

  FIELDS(minLVL)

 protected:
  bool isAwaited(const Collider& other) const override;
};

// Opens and shuts without end, but never on the survivor.
class Broken_Open_Door : public HeroArea {
 public:
  void onStart() override { cycle_ = start(cycle()); }

  float tTrapEnabled = 1.5f;  // seconds open
  float tTrapDisabled = 3;    // and shut

  FIELDS(tTrapEnabled, tTrapDisabled)

 protected:
  void heroEntered() override;
  void heroLeft() override;

 private:
  Routine cycle();

  RoutineHandle cycle_;
};

// The thing on its object is of no use to a survivor below that level.
class TerminalLvlRestriction : public Component {
 public:
  void onStart() override;
  int startOrder() const override { return 1; }  // after the thing has read its record

  int LvlRequired = 0;

  FIELDS(LvlRequired)
};

// Hides a roof or a wall while he is in the area.
class ColliderObjectHide : public HeroArea {
 public:
  Ref<Object> HideObject;

  FIELDS(HideObject)

 protected:
  void heroEntered() override { setHidden(true); }
  void heroLeft() override { setHidden(false); }

 private:
  void setHidden(bool hidden);
};

// The same for a threshold: crossing it hides the object, and crossing it again shows it.
class ColliderObjectHideNew : public HeroArea {
 public:
  Ref<Object> HideObject;
  int Check = 0;  // not 0 while it is hidden

  FIELDS(HideObject, Check)

 protected:
  void heroEntered() override;
};
