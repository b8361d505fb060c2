#pragma once

#include "engine/core/component.h"
#include "game/core/place_saving/i_saveable.h"

// A door that stands open from the moment when something has opened it, also at later visits.
class OpenDoorScript : public Component, public ISaveable {
 public:
  void DoorOpen();

  void Save() override;
  void Load(const std::string& dataJson) override;
  void Remove() override;

  void onStart() override;

  bool CanInteract = false;  // it is open

  FIELDS(CanInteract)
  OPERATIONS(DoorOpen)
};
