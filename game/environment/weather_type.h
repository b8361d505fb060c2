#pragma once

#include "engine/content/asset.h"
#include "engine/maths/colour.h"
#include "engine/scenery/texture.h"

// One kind of weather: its light, clouds, birds and the rain or wind that comes with it.
class WeatherType : public Asset {
 public:
  float LifeTime = 30;    // minutes
  bool IsSpecial = true;  // never comes by chance
  Colour AmbienceColor{0, 0, 0, 0};
  float LightShadowStrengthMultiplier = 1;
  float LightIntensityMultiplier = 1;
  float Haze = 0;  // 0 is clear air, 1 as thick as it gets
  bool IsShowClouds = false;
  Ref<Texture> CloudTexture;
  float MinCloudsSpeedMultiplier = 0;
  float MaxCloudsSpeedMultiplier = 0;
  float MinCloudsIntensityMultiplier = 0;
  float MaxCloudsIntensityMultiplier = 0;
  bool IsShowSeagull = false;
  int SeagullAmount = 0;
  std::string effectResource;  // a template; empty for still weather

  Object* effect() const;

  FIELDS(LifeTime, IsSpecial, AmbienceColor, LightShadowStrengthMultiplier, LightIntensityMultiplier, Haze,
         IsShowClouds, CloudTexture, MinCloudsSpeedMultiplier, MaxCloudsSpeedMultiplier, MinCloudsIntensityMultiplier,
         MaxCloudsIntensityMultiplier, IsShowSeagull, SeagullAmount, effectResource)
};
