#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/scenery/material.h"
#include "engine/scenery/shown.h"

class Light;

// Makes the model on its object water: it gets a material of its own, and moves.
class WaterController : public Component {
 public:
  void ApplyMaterialSettings();
  void SetSettingsToMaterial() { ApplyMaterialSettings(); }
  void SetSettingsFromMaterial();

  void onStart() override;
  void onFieldsWritten() override { ApplyMaterialSettings(); }
  void onDestroy() override;

  // Each of these is a value of the material, with "_" before its name. Scales are the metres after which a picture
  // comes round again, speeds are metres a second. A picture that is left out stays as the material has it.
  Ref<Texture> RippleTex;  // what glitters
  Ref<Texture> BumpMap;    // the waves: bright on their crests
  Ref<Texture> ShoreTex;   // foam
  Ref<Texture> WiggleTex;  // bends all of them, so that nothing runs in a straight line
  Colour WaterTint;
  Vector4 WaveDirection{0.8f, 0.6f, -0.6f, 0.8f};  // of the waves, and of what glitters on them
  float WaveScale = 5;
  float WaveSpeed = 0.5f;
  float WaveFrequency = 1;  // how much closer the crests follow each other than the picture says
  float RippleScale = 3;
  float RippleSpeed = 0.2f;
  float WiggleScale = 7;
  float WigglePower = 0.1f;
  Colour FoamColor;
  float FoamScale = 0.4f;    // how far from the shore it reaches
  float DepthFactor = 0.5f;  // how soon it gets deep
  Colour FogColor;           // of deep water,
  float FogPower = 0.5f;     // and how much that hides of the bottom
  float Glossiness = 1;      // how much it glitters
  float Metallic = 1;        // how clearly it mirrors
  float Alpha = 1;

  FIELDS(RippleTex, BumpMap, ShoreTex, WiggleTex, WaterTint, WaveDirection, WaveScale, WaveSpeed, WaveFrequency,
         RippleScale, RippleSpeed, WiggleScale, WigglePower, FoamColor, FoamScale, DepthFactor, FogColor, FogPower,
         Glossiness, Metallic, Alpha)
  OPERATIONS(ApplyMaterialSettings, SetSettingsFromMaterial)

 private:
  Ref<Material> _material;
};

// Tells a material that knows nothing of the sky how bright the day is.
class LegacyWaterController : public Component {
 public:
  void onFrame() override;

  Ref<Light> directionalLight;
  float minIntensity = 0.4f;
  float maxIntensity = 1;

  FIELDS(directionalLight, minIntensity, maxIntensity)
};

// Makes the level surface on its object a mirror for what stands around it. The player program draws what is in it.
class WaterReflection : public Component {
 public:
  bool isInSight() const { return isInSight_; }

  bool changeLayers = false;  // leaves out the scenery, so that only what moves is mirrored
  int m_TextureSize = 256;
  float m_ClipPlaneOffset = 0.07f;   // what dips into the water ends so far above it
  bool m_DisablePixelLights = true;  // lamps are not worth their cost in there, only what shines by itself is lit
  int m_ReflectLayers = -1;          // one bit for each layer whose things are mirrored

  void onEnable() override { Shown<WaterReflection>::add(this); }
  void onDisable() override { Shown<WaterReflection>::remove(this); }
  void onStart() override { start(watchForWater()); }

  FIELDS(changeLayers, m_DisablePixelLights, m_TextureSize, m_ClipPlaneOffset, m_ReflectLayers)

 private:
  Routine watchForWater();

  bool isInSight_ = false;
};

// Chooses between real water, which is its first child, and the plain puddles that stand in for it. It goes by the
// quality of the picture.
class ChangeWaterQuality : public Component {
 public:
  int ChangeWaterQualityGraphics(int stateWater);  // 0 low, 1 medium, 2 high
  bool ActiveLowQualityPuddle(bool activePuddle);

  bool showLOD = false;

  void onStart() override;

  OPERATIONS(ChangeWaterQualityGraphics)

 private:
  std::vector<Ref<Object>> puddles;
};

// Shows water in less detail the further the camera is from it.
class LODwater : public Component {
 public:
  void SetLOD(int lvl);

  void onStart() override;
  void onFrame() override;

  std::vector<Ref<Object>> models;  // the nearest first
  std::vector<int> dist;            // up to which each is shown

  FIELDS(models, dist)

 private:
  int numModel = 0;
};
