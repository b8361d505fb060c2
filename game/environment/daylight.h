#pragma once

#include <vector>

#include "engine/core/component.h"

class Light;
class SoundSource;

// The colours of one hour. Between two hours they blend.
struct DaylightHour {
  float hour = 0;
  Colour sun;
  Colour air;  // of what lies far away
  float haze = 0;

  FIELDS(hour, sun, air, haze)
};

// Gives each hour its colours, and thickens the air with the weather. How bright it is, the light controller on the
// same object decides.
class Daylight : public Component {
 public:
  void onLateFrame() override;

  Ref<Light> sun;
  std::vector<DaylightHour> hours;  // in order, from 0 on
  Colour tone;                      // of this place: on its sun and its air
  float haze = 0;                   // of this place, in any weather: 0 to 1

  FIELDS(sun, hours, tone, haze)
};

// What is heard at each stage of the day: birds at dawn, insects at noon, crickets at night. They pass into each other,
// and foul weather silences them.
class DaySounds : public Component {
 public:
  void onFrame() override;

  Ref<SoundSource> dawn, day, dusk, night;
  float volume = 1;

  FIELDS(dawn, day, dusk, night, volume)
};
