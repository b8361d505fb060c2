#pragma once

#include "engine/core/component.h"
#include "game/core/place_saving/saved.h"

struct Resource_LocationDataSO;

// A door that stands open from the moment when something has opened it, also at later visits.
class OpenDoorScript : public Component, public Saved<Resource_LocationDataSO> {
 public:
  void DoorOpen();

  void onStart() override;

  bool CanInteract = false;  // it is open

  FIELDS(CanInteract)
  OPERATIONS(DoorOpen)

 protected:
  void write(Resource_LocationDataSO& record) const override;
  void read(const Resource_LocationDataSO& record) override;
};
