#pragma once

#include "engine/core/component.h"

// Light and air around everything: what no lamp lights, and how distance fades away.
struct Air {
  Colour ambient{0.45f, 0.47f, 0.5f, 1};
  Colour sky{0.55f, 0.68f, 0.8f, 1};
  bool fog = false;
  Colour fogColour{0.6f, 0.66f, 0.7f, 1};
  float fogStart = 30;  // it thickens evenly from here to its end
  float fogEnd = 120;

  FIELDS(ambient, sky, fog, fogColour, fogStart, fogEnd)
};

// The air of this run. The game changes it with the hour and the weather.
Air& air();

// Gives a scene its air when the scene wakes.
class SceneAir : public Component {
 public:
  Air air;

  void onEnable() override { ::air() = air; }

  FIELDS(air)
};
