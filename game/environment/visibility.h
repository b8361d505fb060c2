#pragma once

#include <vector>

#include "engine/core/component.h"

class Material;
class Visual;

// Takes things out of the player's view while the survivor is in a certain place. A fade that interrupts another goes
// on from the part that the other had reached.
class FadingArea : public Component {
 public:
  void SetAlpha(float alpha);

  float turnOnTime = 0.2f, turnOffTime = 0.2f;
  float minAlpha = 0, maxAlpha = 1;

  FIELDS(turnOnTime, turnOffTime, minAlpha, maxAlpha)

 protected:
  void fadeTo(bool isOn);
  virtual void onFadedIn() {}

  std::vector<Ref<Visual>> faded_;

 private:
  RoutineHandle fading_;
  float alphaStep = 0;
};

// While he is in any of the presence areas below it, some things are gone at once and others fade.
class ObjectsVisibilityController : public FadingArea {
 public:
  void ItemAreaEnter();
  void ItemAreaExit();
  void ToggleHardVisiblityObjects(bool isOn);
  void SetAlphaMaterial();
  void SetNormalMaterial();

  void onCreate() override;
  void onEnable() override { areaStayCount = 0; }
  void onDisable() override { areaStayCount = 0; }
  void onDestroy() override { SetNormalMaterial(); }

  std::vector<Ref<Object>> hardControlGameObjects;
  std::vector<Ref<Object>> softControlGameObjects;

  FIELDS(hardControlGameObjects, softControlGameObjects)

 private:
  // What a faded thing was made of.
  struct SofthVisibilityObject {
    Ref<Visual> visual;
    std::vector<Ref<Material>> materials;
  };

  void onFadedIn() override { SetNormalMaterial(); }

  std::vector<SofthVisibilityObject> softVisibilityObjects;
  Ref<Material> alphaMaterial;  // while they fade
  int areaStayCount = 0;
};

// One of the areas of the visibility controller above it.
class PresencItemAreaController : public Component {
 public:
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

 private:
  ObjectsVisibilityController* controllerFor(const Collider& other) const;
};

// Fades the listed things while he stands in its own area.
class SimpleObjectsTransparency : public FadingArea {
 public:
  void onStart() override;
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  std::vector<Ref<Object>> transparencyObjects;

  FIELDS(transparencyObjects)
};

// For whoever makes a scene: puts copies of a template in the place of other things.
class ReplaceGameobjectsBehaviour : public Component {
 public:
  void ReplaceObjects();

  std::vector<Ref<Object>> originalGO;
  Ref<Object> newGO;

  FIELDS(originalGO, newGO)
  OPERATIONS(ReplaceObjects)
};
