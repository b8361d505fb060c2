#pragma once

// Names of what the hour and the weather tell the rest of the game.
struct EnvironmentEvents {
  static constexpr const char* DAY_STAGE_CHANGED = "DAY_STAGE_CHANGED";  // DayStages, and whether they rule the light
  static constexpr const char* WEATHER_CHANGED = "WEATHER_CHANGED";
};
