#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/maths/colour.h"
#include "engine/scenery/material.h"

class Image;

// A map under fog, which is clear only in circles around spots. These components work the circles out and hand them to
// a material; `FogVeil` shows them. Nothing of it is saved.

struct FogEvents {
  static constexpr const char* UPDATE_FOG_SPOTS = "UPDATE_FOG_SPOTS";
  static constexpr const char* UPDATE_FOG_MAP_SETTINGS = "UPDATE_FOG_MAP_SETTINGS";
  static constexpr const char* UPDATE_FOG_MAP = "UPDATE_FOG_MAP";
};

// The middle of a clear circle, on an object with the tag "FogSpot".
class Spot : public Component {
 public:
  void ChangeState(float radius, Vector3 position);

  float circleRadius = 50;
  std::vector<Ref<Object>> objectsToshow;

  void onStart() override;

  FIELDS(circleRadius, objectsToshow)
};

// Fog as the material of a model.
class FogOfWar : public Component {
 public:
  struct Point {
    Vector3 pos;
    float radius = 0;

    bool operator==(const Point&) const = default;
  };

  static void UpdateFogMapAction();  // has all fogs do the next
  virtual void UpdateFogMap();
  void RecalculateSpots(Vector3 origin = {});  // a circle that lies wholly in a larger one is left out

  std::vector<Point> points;
  Ref<Material> currentMaterial;  // left out: that of the model

  void onCreate() override;
  void onStart() override { UpdateFogMap(); }
  void onEnable() override;
  void onDisable() override;

 protected:
  void handOver(const std::vector<Point>& circles, int count);
};

// Fog over all that a camera sees.
class FogOfWarPE : public FogOfWar {
 public:
  void UpdateFogMap() override;
  virtual void UpdateFogMapSettings();

  Ref<Material> Shader;  // each effect works with a copy
  Colour fogTint{0.5f, 0.5f, 0.5f, 1};
  float foggyRingSize = 10;
  float fogWaveSpeed = 1;
  float fogWaveIntensity = 10;
  float fogWavePower = 0.5f;
  Colour edgeColor{1, 0.549f, 0.0392f, 1};
  float threshold = 0.7f;
  float fogScaleCoef = 2;

  void onCreate() override;
  void onDestroy() override { discardMaterial(currentMaterial); }

  FIELDS(Shader, fogTint, foggyRingSize, fogWaveSpeed, fogWaveIntensity, fogWavePower, edgeColor, threshold)
};

// The same with clouds, for a map that is dragged about: only the circles near the screen are handed over.
class FogOfWarEffect : public FogOfWarPE {
 public:
  FogOfWarEffect() { threshold = 0.1f; }

  static void UpdateSpotsAction();
  static void UpdateFogMapSettingsAction();
  static float GetFogScaleCoef();

  void UpdateFogMap() override;
  void UpdateFogMapSettings() override;
  void UpdateSpots();
  void RecalculateVisibleSpots();
  bool IsPointOnScreen(Vector3 pointPos, float radius, Vector3 scrPos) const;

  Ref<Object> locationParentsWrapper;  // what is dragged
  float edgeOpacity = 0.7f;
  Ref<Texture> cloudTex;
  float cloudAlpha = 1;
  float cloudTilingX = 4, cloudTilingY = 2;
  float cloudScrollXSpeed = 1.5f, cloudScrollYSpeed = 1.5f;
  float rollSpeed = 3;

  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

  FIELDS(locationParentsWrapper, edgeOpacity, cloudTex, cloudAlpha, cloudTilingX, cloudTilingY, cloudScrollXSpeed,
         cloudScrollYSpeed, rollSpeed)

 private:
  Vector3 origin() const { return locationParentsWrapper ? locationParentsWrapper->position() : Vector3(); }

  Vector3 lastScreenPos;
};

// Draws a line where the colours of a map change.
class MapEdgesPE : public Component {
 public:
  Ref<Material> Shader;
  Colour _Luminance{1, 0.549f, 0.0392f, 1};
  Colour edgeColor{1, 0.549f, 0.0392f, 1};
  float threshold = 0.7f;

  void onFrame() override;

  FIELDS(Shader, _Luminance, edgeColor, threshold)
};

// Clouds over a map.
class CloudPE : public Component {
 public:
  Ref<Material> Shader;
  Ref<Texture> cloudTex;
  float cloudTilingX = 4, cloudTilingY = 2;
  float cloudScrollXSpeed = 1.5f, cloudScrollYSpeed = 1.5f;
  float rollSpeed = 3;

  void onFrame() override;

  FIELDS(Shader, cloudTex, cloudTilingX, cloudTilingY, cloudScrollXSpeed, cloudScrollYSpeed, rollSpeed)
};

// The line from a pin to its place.
class PinLine : public Component {
 public:
  void SetColor(Colour colour);

  std::vector<Ref<Image>> Images;

  FIELDS(Images)
};
