#pragma once

#include <vector>

#include "engine/core/component.h"

class AlchemistLabEnter;
class Light;
class Particles;
enum class DayStages : int;

// Lamps and torches that are lit, put out or changed.

// Torches that are lit at nightfall and put out by day.
class TorchlightsController : public Component {
 public:
  void onCreate() override;
  void onStart() override;

  Ref<Object> LightSource;

  FIELDS(LightSource)

 private:
  void onStageChanged(DayStages stage, bool rulesTheLight);
  void setBurning(bool burns);

  std::vector<Ref<Light>> lightSource;
  std::vector<Ref<Particles>> lightParticles;
};

// The lamp at the alchemist's laboratory. It burns, and the way in is there, while his door is open.
class LightSwitcher : public Component {
 public:
  void SwitchLight();
  void Sound();

  void onStart() override;

  Ref<Light> lightPoint;

  FIELDS(lightPoint)
  OPERATIONS(SwitchLight, Sound)

 private:
  Ref<AlchemistLabEnter> lab;
};

// A light whose range, strength and colour grow, or swell and ebb.
class LightForTest : public Component {
 public:
  void onStart() override;
  void onFrame() override;

  bool changeRange = false;
  bool repeatRange = false;
  float rangeSpeed = 1;
  float maxRange = 10;
  bool changeIntensity = false;
  bool repeatIntensity = false;
  float intensitySpeed = 1;
  float maxIntensity = 10;
  bool changeColors = false;
  bool repeatColor = false;
  float colorSpeed = 1;
  Colour startColor;
  Colour endColor;

  FIELDS(changeRange, repeatRange, rangeSpeed, maxRange, changeIntensity, repeatIntensity, intensitySpeed, maxIntensity,
         changeColors, repeatColor, colorSpeed, startColor, endColor)

 private:
  double startTime = 0;
};

// Below ground the survivor carries his own light, and there is no day.
class UndegroundHeroLightControll : public Component {
 public:
  void onStart() override;
};

// A lamp with a loose contact: steady, but for a flash of one physics step now and then.
class Lights_blinking : public Component {
 public:
  void onPhysicsStep() override;

  float constantIntens = 1;

  FIELDS(constantIntens)

 private:
  float TimeDown = 1;  // until the next flash
};

// A white image that flickers, bright and faint by turns, also while the game stands still.
class RandomChangeAlphaImage : public Component {
 public:
  void onStart() override { refresh(); }
  void onFrame() override;

  float rateMin = 5;  // changes in a second
  float rateMax = 20;
  float coeffAlpha = 0.8f;  // at its brightest

  FIELDS(rateMin, rateMax, coeffAlpha)

 private:
  void refresh();

  float rate = 1;
  float progress_ = 0;  // towards the next change
  bool lowCoeffAlpha = false;
};
