#pragma once

#include "game/world/interaction/door_object.h"

// A portal: whoever uses it leaves through the exit on its object, and arrives out of the other end.
class PortalEnter : public DoorObject {
 public:
  std::string GetInteractionIcon() const override { return "icon_opendoor"; }
  void OpenDoor() override;
};
