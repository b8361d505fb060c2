#pragma once

#include "engine/core/component.h"

class AlchemistLabEnter;
class Light;
class SoundSource;

// What keeps a place moving, humming and glowing.

// Turns for ever.
class RotateObj : public Component {
 public:
  void onFrame() override;

  float RotationSpeed = 0;  // degrees a second
  Vector3 Axis = kUp;       // its own

  FIELDS(RotationSpeed, Axis)
};

// Swings an object about its place.
class ShakeTheObject : public Component {
 public:
  void onStart() override;
  void onFrame() override;

  Ref<Object> objectToShake;
  float period = 1;
  Vector3 shakeDirections;

  FIELDS(objectToShake, period, shakeDirections)

 private:
  Vector3 startPos;
};

// Moves and stands still by turns.
class JackController : public Component {
 public:
  void onStart() override { start(fidget()); }

 private:
  Routine fidget();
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

// A fan in the bunker's wall, which turns and hums until it is stopped.
class Fan_Bunker : public Component {
 public:
  void StartWork();
  void StopWork();

  void onStart() override { StartWork(); }

  OPERATIONS(StartWork, StopWork)
};

// The home's generator is heard while it has fuel.
class GeneratorSoundController : public Component {
 public:
  void onStart() override;

 private:
  void check();
};

// The sea swells up together with the music of its coast.
class SeaMusicManager : public Component {
 public:
  void onCreate() override;
  void onFrame() override;

  std::vector<Ref<SoundSource>> seaPoints;

  FIELDS(seaPoints)
};

// Lifts its sounds from the ground to where the camera will pass, and puts them among the effects.
class SetAudioSourse : public Component {
 public:
  void onStart() override;
};
