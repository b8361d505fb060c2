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
