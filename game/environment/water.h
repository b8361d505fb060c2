#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/scenery/shown.h"

class Light;
class Material;

// Makes the model on its object water: it gets a material of its own, and ripples.
class WaterController : public Component {
 public:
  void ApplyMaterialSettings();
  void SetSettingsToMaterial() { ApplyMaterialSettings(); }
  void SetSettingsFromMaterial();

  void onStart() override;
  void onFieldsWritten() override { ApplyMaterialSettings(); }
  void onDestroy() override;

  // Each of these is a value of the material, with "_" before its name.
  Colour WaterTint;
  Vector2 WaveDirection{0.8f, 0.6f};
  float WaveScale = 1;  // ripples of about so many metres
  float WaveSpeed = 1;
  float Glossiness = 1;  // how much the crests glitter
  float Alpha = 1;

  FIELDS(WaterTint, WaveDirection, WaveScale, WaveSpeed, Glossiness, Alpha)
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
  float m_ClipPlaneOffset = 0.07f;  // what dips into the water ends so far above it

  void onEnable() override { Shown<WaterReflection>::add(this); }
  void onDisable() override { Shown<WaterReflection>::remove(this); }
  void onStart() override { start(watchForWater()); }

  FIELDS(changeLayers, m_TextureSize, m_ClipPlaneOffset)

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
