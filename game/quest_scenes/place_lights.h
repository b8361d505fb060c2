#pragma once

#include <vector>

#include "engine/core/component.h"

// Switches on the lamp "GGSpotlight" of a place that never sees the day.
class GGLightsOn : public Component {
 public:
  void onStart() override;
};

// Of the lamps that are tagged "CaveLights" only those near the survivor burn.
class NearestLights : public Component {
 public:
  void onStart() override;

  int NeedDistance = 15;

  FIELDS(NeedDistance)

 private:
  void follow();

  std::vector<Ref<Object>> lights;
};

// Lanterns of pumpkins, which stand only in their season.
class PumpkinsOFF : public Component {
 public:
  void onCreate() override;
};
