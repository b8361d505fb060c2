#pragma once

#include "game/locations/location_settings.h"

// Puts the survivor's vehicles where they stand while he does not travel with them: the boat at the mooring of the
// place where he has left it, the ATV at home.
class TransportArrivePlaceController : public Component {
 public:
  // Each answers with the new vehicle.
  Object* SpawnAtv(bool isMoveCamera);
  Object* SpawnTransportAtArrivePlace(Object* vehicle, const TransportSettigns* transportSettings, int transportLevel,
                                      bool isMoveCamera);
  // Clears the way for a vehicle of that level, and blocks those of the others.
  static void ControlTransportArriveObstacle(const TransportSettigns& transportSettings, int transportLevel);
  void SpawnTransportInDefaultPlaces();
  void receiveFirstBoat();  // that somebody has built for him here

  void onCreate() override;
  void onStart() override { start(placeVehicles()); }

  Ref<Object> boatTemplate;
  Ref<Object> atvTemplate;
  Ref<Object> transportPlace;  // where the location's settings name none
  Ref<Object> parkedAtv;
  std::vector<TransportSettigns> landings;  // that it adds to those of the location

  FIELDS(boatTemplate, atvTemplate, transportPlace, parkedAtv, landings)
  OPERATIONS(receiveFirstBoat)

 private:
  Routine placeVehicles();
};
