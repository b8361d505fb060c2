#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/core/interaction/hero_area.h"

// What happens when somebody enters an area, or leaves it.

// Somebody is gone when the survivor has left this area.
class SurvivorDestroyer : public Component {
 public:
  void onAreaExit(Collider& other) override;

  Ref<Object> NPC;

  FIELDS(NPC)
};

// Tells the survivor who steps into this area that the portal works.
class TeleportMessage : public Component {
 public:
  void onAreaEnter(Collider& other) override;
};

// A vehicle that drives in here comes out elsewhere.
class TeleportMobileRun : public Component {
 public:
  void onAreaEnter(Collider& other) override;

  Ref<Object> teleportOut;

  FIELDS(teleportOut)
};

// A place about which the survivor has something to say, once.
class BunkerBubbleComputer : public HeroArea {
 public:
  std::string Bubble;

  FIELDS(Bubble)

 protected:
  void heroEntered() override;
};

// The camera comes closer while the survivor stands here.
class TriggerZoomCamera : public HeroArea {
 public:
  void PlayerIsInRange();
  void PlayerIsOutRange();

  OPERATIONS(PlayerIsInRange, PlayerIsOutRange)

 protected:
  void heroEntered() override { PlayerIsInRange(); }
  void heroLeft() override { PlayerIsOutRange(); }
};

// A corpse that groans and twitches when the survivor comes near, and then is dead for good.
class Moving_Corpse : public HeroArea {
 protected:
  void heroEntered() override;

 private:
  Routine twitch();

  bool OneTimeDeath = true;  // it has still to come
};

// The bed on this object, or above it, can't be used while the wounded sailor lies in it.
class BedContoller : public Component {
 public:
  void onAreaEnter(Collider& other) override { setTaken(other, true); }
  void onAreaExit(Collider& other) override { setTaken(other, false); }

 private:
  void setTaken(const Collider& by, bool isTaken);
};
