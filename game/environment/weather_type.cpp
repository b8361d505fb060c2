/*
 * Finds the template of a weather's effect, null without one.
 */
#include "game/environment/weather_type.h"

#include "engine/content/content.h"

REGISTER(WeatherType)

Object* WeatherType::effect() const {
  return effectResource.empty() ? nullptr : loadTemplate(effectResource);
}
