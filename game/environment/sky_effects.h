#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/scenery/texture.h"

// What is in the air of a place. Shadows of clouds and fog are no things of their own: these components put their
// values among `sharedShaderValues()`, and every surface is drawn with them.

class SoundSource;

// Shadows of clouds that wander over the ground.
class CloudShadow : public Component {
 public:
  void SetCloudShadowTex(Texture* tex);

  float speedMultiplier = 1;
  float intensityMultiplier = 1;

  void onLateFrame() override;
  void onDisable() override;

  Vector2 speed{2, 2};
  Vector2 tiling{2, 2};
  float intensity = 1;

  FIELDS(speed, tiling, intensity)
};

// Thin clouds between the camera and the land, as seen from high above.
class CloudsEffect : public Component {
 public:
  void onFrame() override;
  void onDisable() override;

  Colour color;
  int cloudMapRotation = 315;  // where they drift to
  Ref<Texture> cloudsMapTex;   // where there are any
  Ref<Texture> cloudsTex;
  Ref<Texture> noiseTex;  // bends them

  FIELDS(color, cloudMapRotation, cloudsMapTex, cloudsTex, noiseTex)
};

// Fog on the ground. It leaves a little room around the survivor, and lies thicker in its blocks.
class FogEffect : public Component {
 public:
  static float GetFogScaleCoef();
  void lift() { isLifting_ = true; }  // slowly, as it has come

  void onStart() override;
  void onFrame() override;
  void onDisable() override;

  std::vector<Ref<Object>> fogBlockList;  // each as wide and deep as its scale
  // The wisps in it, where it is thick, and what bends both. Their tilings say how often they come round again.
  Ref<Texture> fogTex;
  Vector2 fogTexTiling{1, 1};
  Ref<Texture> fogNoiseTex;
  Vector2 fogNoiseTexTiling{1, 1};
  Ref<Texture> fogWiggleTex;
  Vector2 fogWiggleTexTiling{1, 1};
  Colour fogColor{0.5f, 0.5f, 0.5f, 1};
  float fogTransparency = 0;

  FIELDS(fogBlockList, fogTex, fogTexTiling, fogNoiseTex, fogNoiseTexTiling, fogWiggleTex, fogWiggleTexTiling, fogColor,
         fogTransparency)

 private:
  float risen_ = 0;
  bool isLifting_ = false;
};

// Keeps the rain where it is seen. The simplest picture does without it.
class RainMover : public Component {
 public:
  void CheckQualityGrafics(int level);

  void onLateFrame() override;

  Ref<Object> target;  // without one, the survivor
  Vector3 offset;
  Ref<Object> effect;

  FIELDS(target, offset, effect)
};

// Now and then the sky flashes, and the thunder follows.
class Lightning : public Component {
 public:
  void onStart() override { start(strike()); }
  void onLateFrame() override;

  Vector2 pause{7, 18};  // the shortest and the longest
  Ref<SoundSource> thunder;

  FIELDS(pause, thunder)

 private:
  Routine strike();

  float flash_ = 0;
};

// Birds that circle over the place.
class SeagullFlock : public Component {
 public:
  int amount = 0;

  void onFrame() override;

  Ref<Object> bird;  // a template whose children are its two wings
  Vector2 radius{5, 16};
  Vector2 height{5, 7.5f};
  float speed = 3.5f;

  FIELDS(bird, radius, height, speed)
};
